/*
 * Checks what crosses between C++ and the interpreter: error messages, texts in Tcl's encoding,
 * pointers as handles, and the global array kettric. Values are written on one side and read on
 * the other, through the fixture's interpreter. The last test compares names with patterns and
 * needs no script.
 */
#include "ztcl_fixture.h"

class Results : public ZTCL_FIXTURE {};

TEST_F(Results, MessagesOfOneCommandAreJoined) {
    const auto fail = [](ClientData, Tcl_Interp* interp, int, const char* words[]) {
        ztcl_error_msg(interp, "first %s", words[1]);
        ztcl_error_msg(interp, "second");
        return TCL_ERROR;
    };
    Tcl_CreateCommand(m_interp, "fail", fail, nullptr, nullptr);
    // The word is an argument of the format, not the format, so its percent signs come back as
    // they are. The second call must not show messages of the first.
    EXPECT_EQ(eval("fail %s%n"), TCL_ERROR);
    EXPECT_EQ(result(), "first %s%n\nsecond");
    EXPECT_EQ(eval("fail b"), TCL_ERROR);
    EXPECT_EQ(result(), "first b\nsecond");
}

TEST_F(Results, AnyCharacterComesBack) {
    // As Tcl has it when it reads a file.
    const std::string in_tcl = value("encoding convertfrom utf-8 \\xF0\\x9F\\x98\\x80\\xC3\\xA4");
    // Tcl holds the first character as two surrogates of 3 bytes and the second in 2, which makes
    // 8; plain UTF-8 would take 6.
    EXPECT_EQ(in_tcl.size(), 8u);
    Tcl_SetVar2(m_interp, "kettric", "settings", in_tcl.c_str(), TCL_GLOBAL_ONLY);
    EXPECT_EQ(ztcl_get_global_kettric_variable_value("settings"), "\U0001F600\u00E4");
    ztcl_tcl_output(m_interp, "\U0001F600\u00E4", false);
    EXPECT_EQ(result(), in_tcl);
    // The first four are broken or cut UTF-8 and have to come back byte by byte. Each pass expects
    // its own text alone, so adding replaces the old value.
    for (const char* text : {"\xF0", "a\xF0\x9F", "\xED\xA0", "\xE4", "\U0010FFFF"}) {
        ztcl_add_to_global_kettric_variable(m_interp, "settings", text);
        EXPECT_EQ(ztcl_get_global_kettric_variable_value("settings"), text);
    }
}

TEST_F(Results, HandlesWorkOnce) {
    int object = 0;
    int* found = nullptr;
    const std::string handle = ztcl_ptr_to_string(&object);
    double* other = nullptr;
    // Asking for the wrong type fails without using up the handle, as the next call shows.
    EXPECT_EQ(ztcl_get_ptr(m_interp, handle.c_str(), &other), TCL_ERROR);
    EXPECT_EQ(ztcl_get_ptr(m_interp, handle.c_str(), &found), TCL_OK);
    EXPECT_EQ(found, &object);
    for (const std::string& text : {handle, std::string("0x7fff1234"), std::string()}) {
        // Set beforehand to show that a failed call clears the pointer.
        found = &object;
        EXPECT_EQ(ztcl_get_ptr(m_interp, text.c_str(), &found), TCL_ERROR) << text;
        EXPECT_EQ(found, nullptr);
    }
}

TEST_F(Results, GlobalVariable) {
    EXPECT_EQ(ztcl_get_global_kettric_variable_value("settings"), "");
    ztcl_add_to_global_kettric_variable(m_interp, "settings", "rev 1");
    EXPECT_EQ(value("set kettric(settings)"), "rev 1");
    EXPECT_EQ(ztcl_get_global_kettric_variable_value("settings"), "rev 1");
}

TEST_F(Results, BusPatterns) {
    // Brackets stand for themselves, not for a set of characters, so "data[3]" does not match
    // "data3", while "*" and "?" keep their meaning between them.
    const struct {
        const char *text, *pattern;
        bool matches;
    } cases[] = {{"data[3]", "data[3]", true},     {"data3", "data[3]", false},
                 {"data[3]", "data[?]", true},     {"data[31]", "d*[3*]", true},
                 {"data[3]", "data\\[3\\]", true}, {"data[3]", "Data[3]", false}};
    for (const auto& c : cases)
        EXPECT_EQ(ztcl_tcl_stringmatch_for_bus(c.text, c.pattern, true), c.matches)
            << c.text << " " << c.pattern;
}
