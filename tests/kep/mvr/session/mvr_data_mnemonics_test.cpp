/*
 * Checks symbol tables that translate bus values into names, and the collections that hold them.
 * The first two tests open a session from an XML fragment and take the collection from it. The
 * third builds two collections of its own over one DOM document, so that the second reads what the
 * first has written. Pattern matching, unique names, bucket order and the claiming of tables are
 * covered in turn.
 */
#include "signal_set_file.h"

#include "mvr_data_mnemonics.h"
#include "mvr_data_static_plugin_mnemonics.h"

TEST(MnemonicsTable, ShowsValuesAsSymbols) {
    const SIGNAL_SET_FILE file("");
    MVR_DATA_MNEMONICS* tables = file.session->get_mnemonics();
    MVR_DATA_MNEMONICS_TABLE* table = tables->create_table("t", 4);
    // X stands for 0 or 1, so 1XX0 takes 1010 and 1100 but not 1001, which falls through to HLLH.
    // H and L match 1 and 0 as well as themselves, in upper case only. The entry added first wins:
    // 0000 gives A although D has the same pattern. The value 000 finds nothing, even though it
    // begins like 0X, because it is shorter than the table width of 4.
    const std::pair<const char*, const char*> entries[] = {{"A", "0000"}, {"B", "1XX0"}, {"C", "HLLH"},
                                                           {"E", "R111"}, {"A", "0110"}, {"D", "0000"},
                                                           {"S", "0X"}};
    for (const auto& [symbol, value] : entries)
        table->add_entry(symbol, value);
    // A shorter pattern looks at the start of the value only.
    const std::pair<const char*, const char*> cases[] = {
        {"0000", "A"}, {"1010", "B"}, {"1100", "B"},    {"1001", "C"},     {"HLLH", "C"},    {"0110", "A"},
        {"R111", "E"}, {"0001", "S"}, {"000", nullptr}, {"1111", nullptr}, {"hllh", nullptr}};
    for (const auto& [value, symbol] : cases)
        EXPECT_STREQ(table->get_first_symbol(value), symbol) << value;
    // Symbol A was added twice and both entries count towards the 7, but the lookup by symbol
    // returns the first one.
    EXPECT_STREQ(table->get_value("A"), "0000");
    EXPECT_STREQ(table->get_value("C"), "HLLH");
    EXPECT_EQ(table->get_value("X"), nullptr);
    EXPECT_EQ(table->get_num_entries(), 7);

    // A copy is complete in the file too.
    MVR_DATA_MNEMONICS_TABLE* copy = tables->create_table("copy", 0);
    // The copy starts with width 0, so the clone has to bring the width as well as the entries.
    copy->clone(table);
    const MVR_DATA_MNEMONICS_TABLE reread(copy->get_dom_node());
    EXPECT_STREQ(reread.get_first_symbol("1010"), "B");
    EXPECT_EQ(reread.get_num_entries(), 7);
}

TEST(Mnemonics, HoldsOneTableOfEachName) {
    const SIGNAL_SET_FILE file(
        "", "6",
        R"(<mnemonics><table name="a" width="2"><symbol name="s" value="01"/><symbol name="x"/>
        </table><table name="a" width="3"/><table/><table name="b" width="2147483647"/></mnemonics>)");
    MVR_DATA_MNEMONICS* tables = file.session->get_mnemonics();
    // Four table elements leave two tables: the second "a" and the one without a name are dropped.
    // The first "a" stays with width 2, and its symbol x isn't counted because it has no value.
    ASSERT_EQ(tables->get_num_tables(), 2);
    EXPECT_EQ(tables->find_table("a")->get_width(), 2);
    EXPECT_EQ(tables->find_table("a")->get_num_entries(), 1);
    EXPECT_EQ(tables->find_table("b")->get_width(), 2048) << "no bus is wider";
    EXPECT_EQ(tables->create_table("a", 1), nullptr);
    EXPECT_EQ(tables->create_table("", 1), nullptr);
    // "$" and "a" (36 and 97) share a bucket of 61, where the newest comes first.
    MVR_DATA_MNEMONICS_TABLE* newest = tables->create_table("$", 1);
    // Tables are numbered by bucket, not by age: 97 and 36 both leave 36 when divided by 61, while
    // "b" (98) leaves 37 and comes after them.
    EXPECT_EQ(tables->get_table(0), newest);
    EXPECT_EQ(tables->get_table(1), tables->find_table("a"));
    EXPECT_EQ(tables->get_table(2), tables->find_table("b"));
    EXPECT_EQ(tables->get_table(3), nullptr);
    EXPECT_TRUE(tables->delete_table(newest));
    EXPECT_TRUE(tables->delete_table(tables->find_table("a")));
    EXPECT_FALSE(tables->delete_table("a"));
    EXPECT_EQ(tables->get_table(0), tables->find_table("b"));
}

TEST(StaticPluginMnemonics, KeepsWhatALogHasClaimed) {
    const SIGNAL_SET_FILE file("");
    xercesc::DOMDocument* document = file.session->get_dom_doc();
    MVR_DATA_STATIC_PLUGIN_MNEMONICS saved(document);
    for (const char* name : {"a", "b"})
        saved.create_table(name, 1);
    EXPECT_EQ(saved.find_table_reference("a"), nullptr); // not read from a file

    // A table read from the node can be claimed once, and a second request for it returns null.
    MVR_DATA_STATIC_PLUGIN_MNEMONICS tables(document, saved.get_dom_node());
    EXPECT_EQ(tables.find_table_reference("a"), tables.find_table("a"));
    EXPECT_EQ(tables.find_table_reference("a"), nullptr);
    tables.clear_all_unreferenced_tables();
    EXPECT_EQ(tables.get_num_tables(), 1);
    EXPECT_NE(tables.find_table("a"), nullptr);
    // The claim outlives the first clearing, so "a" survives a second one too.
    tables.clear_all_unreferenced_tables();
    EXPECT_EQ(tables.get_num_tables(), 1);
}
