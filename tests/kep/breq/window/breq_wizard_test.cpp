/*
 * Drives the wizard through its public calls, as an embedding program would: a session is created,
 * its values are initialized, a document is made from them, and the document is then queried,
 * edited, saved and shown. The fixture performs the first steps before each test, so the tests
 * start from the same instance. Initializing comes before create_document(), while the set, toggle
 * and node calls work on the finished document. The last test repeats only part of that order, to
 * show which calls are refused without a document or a session.
 */
#include <advanced/breq_object_widget.h>
#include <condition/breq_trigger_object.h>
#include <gtest/gtest.h>
#include <mvr_data_manager.h>
#include <QFile>
#include <QSplitter>
#include <QTemporaryDir>
#include <QTest>
#include <view/breq_view.h>
#include <window/breq_wizard.h>

namespace {

// An instance with three nodes and two levels, of which the second one is drawn.
class BREQ_WIZARD_TEST : public testing::Test {
protected:
    // The order matters: the session first, then the initial values, then the document. The last
    // step is an ASSERT, because a fatal failure here makes the framework skip the test body,
    // which would have no document to work on.
    void SetUp() override {
        wizard.create_session();
        EXPECT_TRUE(wizard.initialize_trigger_nodes_allocated(3));
        EXPECT_TRUE(wizard.initialize_data_nodes_allocated(5));
        EXPECT_TRUE(wizard.initialize_sample_depth(512));
        EXPECT_TRUE(wizard.initialize_segment_size(64));
        EXPECT_TRUE(wizard.initialize_ram_type("lutram"));
        EXPECT_TRUE(wizard.initialize_trigger_level(2));
        EXPECT_TRUE(wizard.initialize_trigger_in(true));
        EXPECT_TRUE(wizard.initialize_trigger_out(false));
        // A refused value does no lasting harm: the next call still sets the type, and the
        // document can be created.
        EXPECT_FALSE(wizard.initialize_storage_qualifier_type("port"));
        EXPECT_TRUE(wizard.initialize_storage_qualifier_type("OFF"));
        EXPECT_TRUE(wizard.initialize_record_data_discontinuities(true));
        EXPECT_TRUE(wizard.initialize_advanced_trigger_expression(0, "NONE"));
        // Levels count from 0, so this is the second of the two, and index 2 below is already out
        // of range.
        EXPECT_TRUE(wizard.initialize_advanced_trigger_expression(
            1, "(mbpm('R1',{'acq_trigger_in[0]','acq_trigger_in[2]'}))#2"));
        EXPECT_FALSE(wizard.initialize_advanced_trigger_expression(2, "NONE"));
        ASSERT_TRUE(wizard.create_document());
    }

    // Calls a query through a member pointer and drops its result, so a query that writes nothing
    // yields an empty string.
    static std::string get(bool (BREQ_WIZARD::*query)(QString*) const, const BREQ_WIZARD& wizard) {
        QString text;
        (wizard.*query)(&text);
        return text.toStdString();
    }
    std::string get(bool (BREQ_WIZARD::*query)(QString*) const) const { return get(query, wizard); }

    BREQ_WIZARD wizard;
    QTemporaryDir folder;
};

} // namespace

TEST_F(BREQ_WIZARD_TEST, DescribesAnInstance) {
    EXPECT_EQ(get(&BREQ_WIZARD::get_trigger_level), "2");
    EXPECT_EQ(get(&BREQ_WIZARD::get_sample_depth), "512");
    EXPECT_EQ(get(&BREQ_WIZARD::get_data_nodes_allocated), "5");
    EXPECT_EQ(get(&BREQ_WIZARD::get_trigger_nodes_allocated), "3");
    EXPECT_EQ(get(&BREQ_WIZARD::get_ram_type), "Lornet/LUTRAM/Pelmo");
    // 512 samples in segments of 64 make 8 segments. The two trailing spaces belong to the
    // expected text.
    EXPECT_EQ(get(&BREQ_WIZARD::get_number_of_segments), "8  ");
    EXPECT_EQ(wizard.get_segment_size(), 64);
    EXPECT_TRUE(wizard.is_segmented_acquisition_enabled());
    EXPECT_TRUE(wizard.is_trigger_in_enabled());
    EXPECT_FALSE(wizard.is_trigger_out_enabled());
    EXPECT_TRUE(wizard.is_record_data_discontinuities_enabled());
    EXPECT_FALSE(wizard.is_advanced_trigger(0));
    EXPECT_TRUE(wizard.is_advanced_trigger(1));
    EXPECT_FALSE(wizard.is_advanced_trigger(2));
    // With -1 the question is not about one level. It turns false below once level 0 is switched
    // to a drawn condition that is still empty, although level 1 by itself remains complete.
    EXPECT_TRUE(wizard.is_advanced_trigger_complete(-1));

    EXPECT_TRUE(wizard.toggle_segmented_acquisition());
    EXPECT_TRUE(wizard.set_storage_qualifier_type("Input port"));
    EXPECT_TRUE(wizard.is_port_storage_qualifier_type());
    // Groups three edits of different kinds into one action. Their results are read only after
    // end_action().
    wizard.begin_action();
    EXPECT_TRUE(wizard.set_sample_depth("1 K"));
    EXPECT_TRUE(wizard.toggle_trigger_out());
    EXPECT_TRUE(wizard.set_advanced_trigger(0, true));
    wizard.end_action();
    // The text "1 K" is read in binary units, 1 * 1024.
    EXPECT_EQ(wizard.get_sample_depth(), 1024);
    EXPECT_TRUE(wizard.is_trigger_out_enabled());
    EXPECT_FALSE(wizard.is_advanced_trigger_complete(-1)) << "nothing is drawn yet";
    EXPECT_TRUE(wizard.is_advanced_trigger_complete(1));
}

TEST_F(BREQ_WIZARD_TEST, WritesDrawnConditionsAsHardware) {
    // The percent sign must reach the file name unchanged, neither decoded nor taken for a format.
    // File names count levels from 1: index 0 has no drawn condition and gets no file, index 1
    // becomes level_2.
    EXPECT_TRUE(wizard.create_triggers("a%2b", folder.path()));
    EXPECT_FALSE(QFile::exists(folder.filePath("a%2b_level_1.v")));
    EXPECT_TRUE(QFile::exists(folder.filePath("a%2b_level_2.v")));
    EXPECT_TRUE(wizard.is_advanced_trigger_used());
    EXPECT_EQ(wizard.get_pipeline_latency(0), 1);
    EXPECT_EQ(wizard.get_pipeline_latency(1), 3);
    // The delays even out the latencies above: 3 - 1 = 2 for the faster level and 3 - 3 = 0 for
    // the slower one. A level that does not exist has a delay of 0.
    EXPECT_EQ(wizard.get_delay(0), 2);
    EXPECT_EQ(wizard.get_delay(1), 0);
    EXPECT_EQ(wizard.get_delay(10), 0);
    EXPECT_EQ(get(&BREQ_WIZARD::get_sample_depth), "512");
    EXPECT_FALSE(wizard.create_triggers("x", folder.filePath("missing")));
    EXPECT_TRUE(wizard.save_document(folder.filePath("x.wdk").toUtf8()));
}

TEST_F(BREQ_WIZARD_TEST, EditsNodes) {
    EXPECT_TRUE(wizard.insert_node("x"));
    // A name that is already among the nodes is refused.
    EXPECT_FALSE(wizard.insert_node("x"));
    // The result is the position of the new group, which the calls below use to address it.
    EXPECT_EQ(wizard.insert_nodes("state", {"s[1]", "s[0]"}, 0, false), 4);
    EXPECT_TRUE(wizard.create_mnemonic_table(4, "states", {"idle", "busy"}, {"00", "01"}));
    // Names and values go in pairs, so one name without a value is refused.
    EXPECT_FALSE(wizard.create_mnemonic_table(4, "states", {"idle"}, {}));
    EXPECT_TRUE(wizard.toggle_node(4));
    EXPECT_TRUE(wizard.ungroup_node(4));
    // Both ends of the range count: rows 0 to 2 are three nodes, and with the new group itself the
    // deletion below reports 4.
    EXPECT_TRUE(wizard.group_node(0, 2));
    EXPECT_EQ(wizard.delete_node(0, 0), 4) << "with its members";
    // A range outside the list deletes nothing and is no error.
    EXPECT_EQ(wizard.delete_node(-5, 1 << 30), 0);
}

TEST_F(BREQ_WIZARD_TEST, ShowsItsWidgetsInOneOfTheCaller) {
    // On the heap, so that the test can destroy the parent while the wizard lives on.
    auto parent = std::make_unique<QWidget>();
    parent->resize(800, 600);
    wizard.create_frame(parent.get());
    parent->show();
    wizard.resize_frame();
    const auto* splitter = parent->findChild<QSplitter*>();
    EXPECT_EQ(splitter->sizes().first(), 211);
    EXPECT_TRUE(wizard.set_trigger_level(1));
    EXPECT_FALSE(wizard.set_trigger_level(5));
    EXPECT_TRUE(parent->findChild<BREQ_OBJECT_WIDGET*>()->can_edit());
    // Runs the event loop for a moment, so that events still pending from the changes above are
    // handled before the widgets go.
    QTest::qWait(20);
    parent.reset(); // takes them along
    // The wizard's widgets died with their parent, so this call has to notice that there is no
    // frame left.
    wizard.resize_frame();

    QWidget other;
    wizard.create_frame(&other);
    EXPECT_NE(other.findChild<BREQ_VIEW*>(), nullptr);
    // The widgets and the layout must be gone when this returns, since no event loop runs before
    // the checks. The caller's own widget stays and could take a new frame.
    wizard.destroy_frame();
    EXPECT_EQ(other.findChild<BREQ_VIEW*>(), nullptr);
    EXPECT_EQ(other.layout(), nullptr);
}

TEST_F(BREQ_WIZARD_TEST, KeepsNothingOfFormerSessions) {
    const MVR_DATA_MANAGER* const manager = MVR_DATA_MANAGER::get_data_repository_manager();
    // A second session replaces the one from SetUp() together with its document. Until
    // create_document() is called again, edits and saving are refused and the queries answer with
    // zero.
    wizard.create_session();
    EXPECT_FALSE(wizard.set_sample_depth("1 K"));
    EXPECT_FALSE(wizard.insert_node("x"));
    EXPECT_FALSE(wizard.create_triggers("x", folder.path()));
    EXPECT_FALSE(wizard.save_document("x.wdk"));
    EXPECT_EQ(get(&BREQ_WIZARD::get_data_nodes_allocated), "0");
    EXPECT_EQ(wizard.get_segment_size(), 0);
    EXPECT_TRUE(manager->is_session_opened("kep_reserved_hdl_session*"));
    // Closes the session too, so that even initializing is refused afterwards and a new
    // create_session() would have to come first.
    wizard.destroy_document();
    EXPECT_FALSE(manager->is_session_opened("kep_reserved_hdl_session*"));
    EXPECT_FALSE(wizard.initialize_sample_depth(64));
    EXPECT_FALSE(wizard.create_document());
}
