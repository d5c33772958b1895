/*
 * Checks the export dialog on a demo session with one hand-filled log: the file name it proposes
 * and completes, the sample period, the questions and messages, and what is then on disk. A test
 * calls capture() where the log needs samples, makes a dialog on a file in the test folder and
 * presses OK. Pictures go to a callback of the fixture, which notes the name and returns
 * picture_result. Messages gather until take_ids() takes them, so each check sees those since the
 * last one.
 */
#include "dialog/breq_export_dlg.h"

#include "dialog_test.h"

#include <fstream>
#include <mivq_line_edit_browse_button.h>
#include <mvr_data_log.h>
#include <mvr_data_trigger.h>
#include <sstream>
#include <value/breq_waveform_export_data.h>

namespace {

class BREQ_EXPORT : public CONTROLLER_TEST {
protected:
    BREQ_EXPORT() {
        open_demo();
        log = manager.get_tx_session()->create_new_log(0);
    }

    // Without this call the log has no samples and an export ends with the failed-export message.
    void capture() {
        log->start_acquisition();
        log->translate_bit_stream(u"0000111110101", 2, 0, false);
        log->end_acquisition();
        log->end_post_acq_processing();
        manager.set_view_log(0, log);
    }
    std::unique_ptr<BREQ_EXPORT_DLG> make_dialog(const std::string& file = "data") {
        // The callback reads picture_result when it is called, and holds the fixture, so a dialog
        // must not outlive the test.
        auto dialog = std::make_unique<BREQ_EXPORT_DLG>(nullptr, log, "", [this](const QString& picture) {
            pictures.append(picture);
            return picture_result;
        });
        field<MIVQ_LINE_EDIT_BROWSE_BUTTON>(*dialog, "file")->set_text(path(file).c_str());
        return dialog;
    }
    std::string read(const std::string& name) const {
        std::stringstream text;
        text << std::ifstream(path(name)).rdbuf();
        return text.str();
    }

    MVR_DATA_LOG* log;
    QStringList pictures;
    std::optional<bool> picture_result = true;
};

TEST_F(BREQ_EXPORT, proposes_the_name_of_the_session) {
    // Only the ending of the file name is replaced: the dot in "runs.d" stays, and the star of
    // "stp1*" goes. A name without a folder is put in the current one.
    const std::pair<const char*, QString> names[] = {
        {"/runs.d/top.wdk", "/runs.d/top.csv"},
        {"/runs/stp1*", "/runs/stp1.csv"},
        {"top.wdk", QDir::currentPath() + "/top.csv"},
    };
    for (const auto& [session, file] : names)
        EXPECT_EQ(BREQ_EXPORT_DLG(nullptr, log, session, nullptr).get_file_name(), file);
}

TEST_F(BREQ_EXPORT, asks_before_a_file_is_replaced) {
    capture();
    std::ofstream(path("data.csv")) << "mine";
    const unsigned question = breq_msg_ynbreq_overwrite_file.get_id();
    // No leaves both the file and the dialog as they are, so the same dialog can be accepted again
    // with Yes.
    messages.answers[question] = MSG_PROMPT::MSG_VALUE_NO;
    const auto dialog = make_dialog();
    EXPECT_FALSE(press_ok(*dialog));
    EXPECT_EQ(messages.take_ids(), std::vector{question});
    EXPECT_EQ(read("data.csv"), "mine");
    messages.answers[question] = MSG_PROMPT::MSG_VALUE_YES;
    EXPECT_TRUE(press_ok(*dialog));
    EXPECT_NE(read("data.csv"), "mine");
}

TEST_F(BREQ_EXPORT, puts_the_extension_at_the_end_of_the_name) {
    // What follows a ".csv" in the file name is cut off, but one in a folder name is left alone.
    // Another ending is taken as part of the name, so "data.tbl" becomes "data.tbl.csv".
    const std::pair<const char*, const char*> names[] = {{"data.csv", "data.csv"},
                                                         {"data.csv.bak", "data.csv"},
                                                         {"run.csv.d/data", "run.csv.d/data.csv"},
                                                         {"data.tbl", "data.tbl.csv"}};
    for (const auto& [typed, file] : names)
        EXPECT_EQ(make_dialog(typed)->get_file_name(), path(file).c_str());
}

TEST_F(BREQ_EXPORT, tells_the_length_of_a_sample) {
    const auto dialog = make_dialog();
    // Intervals are in picoseconds: 20 ns gives 20000, and a frequency becomes its period, 1e6 /
    // 100 = 10000 for 100 MHz. The unit is still reported as chosen.
    struct {
        const char *period, *unit;
        double interval;
        BIG_TIME::TIME_UNIT code;
    } const cases[] = {{"20", "ns", 20000, BIG_TIME::NS},
                       {"100", "MHz", 10000, BIG_TIME::MHZ},
                       {"133", "MHz", 1e6 / 133, BIG_TIME::MHZ},
                       {"1.5", "s", 1500000000000, BIG_TIME::S}};
    for (const auto& c : cases) {
        type(*dialog, "clock_period", c.period);
        choose(*dialog, "time_unit", c.unit);
        EXPECT_DOUBLE_EQ(dialog->get_request().get_clock_interval(), c.interval);
        EXPECT_EQ(dialog->get_request().get_time_unit(), c.code);
    }
}

TEST_F(BREQ_EXPORT, begins_with_the_period_given_last) {
    // The field takes 1 to 10000, so values outside are shown in another unit: 0.5 ns as 500 ps,
    // 25000 ns as 25 us, and 0.5 MHz as its period of 2 us. 0.5 ps is shown unchanged.
    struct {
        double period;
        const char *unit, *shown, *shown_unit;
    } const cases[] = {{2.5, "us", "2.5", "us"},  {100, "MHz", "100", "MHz"}, {0.5, "ns", "500", "ps"},
                       {25000, "ns", "25", "us"}, {0.5, "MHz", "2", "us"},    {0.5, "ps", "0.5", "ps"}};
    const auto dialog = make_dialog();
    for (const auto& c : cases) {
        dialog->set_sample_period(c.period, c.unit);
        EXPECT_EQ(field<QLineEdit>(*dialog, "clock_period")->text(), c.shown);
        EXPECT_EQ(dialog->get_period_unit(), c.shown_unit);
    }
}

TEST_F(BREQ_EXPORT, asks_for_no_period_where_samples_have_no_times) {
    log->get_trigger()->set_storage_qualifier_type(MVR_SQTYPE_TRANSITIONAL);
    capture();
    const auto dialog = make_dialog();
    EXPECT_FALSE(field<QLineEdit>(*dialog, "clock_period")->isEnabled());
    // This value would be refused if the field were enabled; a disabled one must not keep OK from
    // working.
    dialog->set_sample_period(0.5, "ps");
    EXPECT_TRUE(press_ok(*dialog)) << "whatever stands there";
    EXPECT_TRUE(read("data.csv").starts_with("sample,"));
}

TEST_F(BREQ_EXPORT, writes_the_capture_that_was_shown) {
    capture();
    const auto dialog = make_dialog();
    type(*dialog, "clock_period", "0.5");
    EXPECT_FALSE(press_ok(*dialog));
    EXPECT_EQ(messages.text, "Enter a value between 1 and 10000");
    type(*dialog, "clock_period", "2;5");
    EXPECT_FALSE(press_ok(*dialog)) << "and not 25";
    // The upper bound itself is allowed.
    type(*dialog, "clock_period", "10000");

    // It goes when its conditions are edited, for example.
    manager.remove_log_tree_item(manager.get_signal_set(), manager.get_trigger(), manager.get_log());
    ASSERT_TRUE(log->is_gone());
    // Drops the messages of the two refused periods, so that the next check sees the export's
    // alone.
    messages.take_ids();
    EXPECT_TRUE(press_ok(*dialog));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_successful_export.get_id()});
    EXPECT_NE(read("data.csv"), "");

    // The folder does not exist, so the file cannot be opened. The dialog is accepted all the
    // same, and only the message tells of it.
    const auto other = make_dialog("no folder/data");
    EXPECT_TRUE(press_ok(*other));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_cannot_save.get_id()});
}

TEST_F(BREQ_EXPORT, tells_that_there_is_nothing_to_write) {
    EXPECT_TRUE(press_ok(*make_dialog()));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_failed_export.get_id()});
}

TEST_F(BREQ_EXPORT, leaves_pictures_to_who_shows_them) {
    capture();
    // The callback's answer decides the message: true reports success, false that the file cannot
    // be saved, and no value gives no message at all.
    const std::pair<std::optional<bool>, std::vector<unsigned>> results[] = {
        {true, {breq_msg_obreq_successful_export.get_id()}},
        {false, {breq_msg_obreq_cannot_save.get_id()}},
        {std::nullopt, {}}};
    for (const auto& [result, ids] : results) {
        picture_result = result;
        const auto dialog = make_dialog("view");
        // An empty period is no obstacle here, because choosing a picture format disables the
        // field.
        type(*dialog, "clock_period", "");
        choose(*dialog, "format", "JPEG Image File - (*.jpg)");
        EXPECT_FALSE(field<QLineEdit>(*dialog, "clock_period")->isEnabled());
        EXPECT_TRUE(press_ok(*dialog));
        EXPECT_EQ(pictures.takeLast(), path("view.jpg").c_str());
        EXPECT_EQ(messages.take_ids(), ids);
    }
}

} // namespace
