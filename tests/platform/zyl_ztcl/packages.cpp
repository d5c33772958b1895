/*
 * Takes a sample package through requiring, unregistering and requiring again, and walks a C++
 * collection from Tcl scripts. The fixture announces sample_init to Tcl as a static package, so it
 * runs when a test requires the package and not before. It registers its callback table between
 * the begin and the end of a package setup, then reports the package as provided. The tests count
 * its runs in inits and see the command come and go.
 */
#include "ztcl_fixture.h"
#include <vector>

namespace {

int inits = 0;

int hello_cmd(ClientData, Tcl_Interp* interp, int, const char*[]) {
    ztcl_tcl_output(interp, "hello", false);
    return TCL_OK;
}

void open_setup(bool unregistering) {
    ztcl_begin_package_setup("::kettric::sample_tool", "1.0", nullptr, nullptr, unregistering);
}

int sample_init(Tcl_Interp*) {
    // The table is handed over without a length; the row of null pointers ends it.
    static const ZTCL_CALLBACK callbacks[] = {{hello_cmd, "say_hello", nullptr}, {nullptr, nullptr, nullptr}};
    ++inits;
    open_setup(false);
    ztcl_register_callbacks(callbacks);
    ztcl_end_package_setup();
    return Tcl_PkgProvide(ztcl_get_interpreter(), "::kettric::sample_tool", "1.0");
}

// Counts down from its length.
class NUMBERS : public ZTCL_TCL_COLLECTION_ITER {
public:
    explicit NUMBERS(std::vector<unsigned> numbers)
        : m_numbers(std::move(numbers)) {}
    std::uintptr_t current() override { return m_numbers.at(m_place); }
    void first() override { m_place = 0; }
    // Tells whether there is an element at the new place: over three numbers it returns true,
    // true, false. It must not be called at the end, because is_done() compares for equality and
    // would not hold one place further.
    bool next() override {
        ++m_place;
        return !is_done();
    }
    bool is_done() override { return m_place == m_numbers.size(); }
    bool is_valid() override { return !is_done(); }
    std::size_t count() override { return m_numbers.size(); }

private:
    std::vector<unsigned> m_numbers;
    std::size_t m_place = 0;
};

} // namespace

class Packages : public ZTCL_FIXTURE {
protected:
    Packages() {
        // The counter outlives the interpreter, so each test starts it anew.
        inits = 0;
        Tcl_StaticPackage(nullptr, "Sample_tool", sample_init, nullptr);
    }
};

TEST_F(Packages, AreInitialisedOnceAndReachableWithoutNamespace) {
    EXPECT_EQ(eval("say_hello"), TCL_ERROR);
    ASSERT_EQ(ztcl_package_require(m_interp, "sample_tool"), TCL_OK) << result();
    ASSERT_EQ(ztcl_package_require(m_interp, "sample_tool"), TCL_OK) << result();
    EXPECT_EQ(inits, 1);
    EXPECT_EQ(value("say_hello"), "hello");
    EXPECT_EQ(value("::kettric::sample_tool::say_hello"), "hello");
    EXPECT_EQ(ztcl_package_require(m_interp, "no_such_tool"), TCL_ERROR);
    // Version 1.0 is provided by now and does not satisfy a request for 2.0.
    EXPECT_EQ(ztcl_package_require(m_interp, "sample_tool", "2.0"), TCL_ERROR);
}

TEST_F(Packages, CanComeBackAfterTheyWereUnregistered) {
    ztcl_package_require(m_interp, "sample_tool");
    // The same namespace is opened as in sample_init, this time for unregistering, and has to be
    // closed again after the package is gone.
    open_setup(true);
    ztcl_unregister_package(m_interp);
    ztcl_end_package_setup();
    EXPECT_EQ(eval("say_hello"), TCL_ERROR);
    EXPECT_EQ(ztcl_package_require(m_interp, "sample_tool"), TCL_OK) << result();
    EXPECT_EQ(value("say_hello"), "hello");
}

TEST_F(Packages, HelpListsWhatThereIs) {
    static const ZTCL_CALLBACK callbacks[] = {{ztcl_help_cmd, "help", nullptr}, {nullptr, nullptr, nullptr}};
    ztcl_register_callbacks(callbacks);
    ASSERT_EQ(ztcl_package_require(m_interp, "misc"), TCL_OK) << result();
    EXPECT_EQ(value("load_package sample_tool"), "");
    EXPECT_NE(value("help").find("sample_tool"), std::string::npos);
    EXPECT_EQ(value("help sample_tool"), "say_hello");
    EXPECT_EQ(value("help load_package"), "Usage: load_package <name>");
    // Replaces the registered command by a Tcl procedure, which help must still be able to
    // describe.
    eval("proc ::kettric::sample_tool::say_hello args {}");
    EXPECT_EQ(value("help say_hello"), "Usage: say_hello");
    EXPECT_EQ(eval("help nonsense"), TCL_ERROR);
}

TEST_F(Packages, CollectionsAreWalkedByName) {
    ztcl_package_require(m_interp, "misc");
    // The script reaches the collection by its name; the test does not delete the object.
    const std::string name = ztcl_create_collection(new NUMBERS({3, 1, 2}), false);
    ASSERT_NE(ztcl_get_collection_iter(name.c_str()), nullptr);
    EXPECT_EQ(ztcl_get_collection_iter("collection"), nullptr);
    const std::string loop = "set seen {}; collection_foreach n " + name;
    EXPECT_EQ(value(loop + " {if {$n == 1} continue; lappend seen $n}; set seen"), "3 2");
    EXPECT_EQ(value(loop + " {lappend seen $n; if {$n == 1} break}; set seen"), "3 1");
    EXPECT_EQ(ztcl_get_collection_iter(name.c_str())->current(), 1u); // the place where the loop ended
    // Both loops move the one place that the collection has. The inner loop rewinds and uses it
    // up, so the outer one ends after one pass: "3 1 2" appears once, not three times.
    EXPECT_EQ(value(loop + " {collection_foreach m " + name + " {lappend seen $m}}; set seen"), "3 1 2");
    EXPECT_EQ(eval(loop + " {error no}"), TCL_ERROR);
}
