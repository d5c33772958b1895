/*
 * Imports sessions from text files and checks the signal set and the trigger that come out of
 * them. TEXT_SESSION writes a text to a temporary file, has the shared manager open it and looks
 * up the imported objects, which the tests then read. Its destructor closes the session before it
 * deletes the file.
 */
#include "signal_set_file.h"

#include <filesystem>
#include <fstream>

using namespace std::string_literals;

namespace {

// Walks the siblings and calls itself for the members of each bus, so that a whole view can be
// compared as one string such as "a bus(b c)". A null node gives an empty string.
std::string describe(MVR_DATA_SIGNAL_VIEW_NODE node) {
    std::string text;
    for (; !node.is_null(); node = node.get_next_sibling())
        text += std::string(text.empty() ? "" : " ") + node.get_name() +
                (node.is_bus() ? "(" + describe(node.get_first_child()) + ")" : "");
    return text;
}

struct TEXT_SESSION {
    // The process id keeps parallel test runs apart, and the running number separates several
    // sessions within one process.
    explicit TEXT_SESSION(const std::string& text)
        : path(std::filesystem::temp_directory_path() /
               ("text_session_" + std::to_string(getpid()) + "_" + std::to_string(number++) + ".wdk")) {
        // The stream is a temporary that ends with this statement, so the text is flushed and the
        // file closed before the manager opens it.
        std::ofstream(path) << text;
        MVR_DATA_MANAGER* manager = MVR_DATA_MANAGER::get_data_repository_manager();
        const bool is_marked = text.starts_with("[@"); // then it is told from the current format
        session =
            is_marked ? manager->open_session(path.c_str()) : manager->open_session_from_wdk(path.c_str());
        set = session->get_instance_at(0)->find_signal_set("signals_imported");
        // This is null when the text has no signal section, so such a test must not use it
        // unchecked.
        trigger = set->find_trigger("trigger_imported");
    }
    ~TEXT_SESSION() {
        MVR_DATA_MANAGER::get_data_repository_manager()->close_session(path.c_str());
        std::filesystem::remove(path);
    }

    static inline int number = 0;
    std::string path;
    MVR_DATA_SESSION* session;
    MVR_DATA_SIGNAL_SET* set;
    MVR_DATA_TRIGGER* trigger;
};

} // namespace

TEST(TextSession, IsImported) {
    // The text mixes line endings and letter case, puts one name in backquotes and gives a debug
    // port to an unknown signal. Lines outside a section have no effect: a=7 comes too early, and
    // clk=no follows [end], so the clock stays sysclk.
    const TEXT_SESSION file(
        "[@\\Wdk=1.0]\na=7\n[SIGNAL]\r\n`a`=0\r\nb=1\r\nc=2\r\na:P1=\"R\"\r\nbus=\"b\",\"c\"\r\n"
        "[ACQ=\"Kettric ELA\"]\nclk=\"sysclk\"\nDEPTH=256\ntpos=90\nti=\"F\"\nto=\"L\"\ndpo\ndpo:c\n"
        "dpo:lost\n[end]\nclk=no\n");
    EXPECT_EQ(describe(file.set->get_data_view()->get_first_node()), "a bus(b c)");
    EXPECT_EQ(describe(file.set->get_setup_view()->get_first_node()), "a bus(b c)");
    EXPECT_STREQ(file.set->get_clock_name(), "sysclk");
    EXPECT_EQ(file.set->get_sample_depth(), 256);
    EXPECT_STREQ(file.set->get_wire("c")->get_debug_port_name(), "auto_wdk_debug_out_0_0");
    // The text states each setting once, and the import has to apply it to both the power-up and
    // the normal trigger.
    for (const bool power_up : {false, true}) {
        EXPECT_EQ(file.trigger->get_condition(0, 0, power_up), MVR_CTYPE_RISING_EDGE);
        EXPECT_EQ(file.trigger->get_condition(0, 1, power_up), MVR_CTYPE_DONT_CARE);
        EXPECT_EQ(file.trigger->get_trigger_position(power_up), MVR_PTYPE_POST);
        EXPECT_EQ(file.trigger->get_trigger_in(power_up), MVR_CTYPE_FALLING_EDGE);
        EXPECT_EQ(file.trigger->get_trigger_out(power_up), MVR_CTYPE_ACTIVE_LOW);
    }
}

TEST(TextSession, ConditionsFollowTheirWires) {
    // Number 1 is missing, a comes twice, one number is larger than any file, and a name begins with its end.
    const TEXT_SESSION file("[Signal]\na=0\na=2\nb=3\nhuge=2000000000\n\0c=4\nb:P1=\"H\"\n"s);
    EXPECT_EQ(file.set->get_trigger_wire_width(), 2);
    // Signal b has number 3 in the text, but only two wires remain, so its condition must be
    // looked up by the wire's own index.
    EXPECT_EQ(file.trigger->get_condition(0, file.set->get_wire("b")->get_trigger_wire_index(), false),
              MVR_CTYPE_HIGH);
    EXPECT_EQ(file.trigger->get_condition(0, 0, false), MVR_CTYPE_DONT_CARE);
}

TEST(TextSession, MayLackASection) {
    const TEXT_SESSION acquisition("[ACQ=\"Kettric ELA\"]\ndepth=512\n");
    EXPECT_EQ(acquisition.set->get_sample_depth(), 512);
    EXPECT_STREQ(acquisition.set->get_clock_name(), "auto_wdk_external_clock");
    EXPECT_EQ(acquisition.trigger, nullptr);

    // A header right after another one is no header.
    const TEXT_SESSION signals("[Signal]\n[ACQ=\"Kettric ELA\"]\ndepth=512\n");
    // The depth line therefore isn't read as an acquisition setting, and the default of 128
    // remains. The signal section alone is enough to create the trigger.
    EXPECT_EQ(signals.set->get_sample_depth(), 128);
    EXPECT_NE(signals.trigger, nullptr);
}

TEST(TextSession, FindsNamesInAnOlderCharacterSet) {
    const TEXT_SESSION file("[Signal]\ncaf\xE9=0\ncaf\xE9:P1=\"H\"\n");
    MVR_DATA_SIGNAL_VIEW_NODE node = file.set->get_data_view()->get_first_node();
    // The single byte E9 becomes the UTF-8 pair C3 A9. The view and the wire must both get the
    // converted name, or the node would no longer find its wire.
    EXPECT_STREQ(node.get_name(), "caf\xC3\xA9");
    EXPECT_EQ(node.get_data_wire(false), file.set->get_data_wire_at(0));
}
