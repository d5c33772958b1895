/*
 * Drives the preferences dialog through its widgets and checks that a window already open takes
 * over what was chosen. The helper change() opens the modal dialog, lets a timer make the caller's
 * edits from inside it, accepts it and settles, so the expectations that follow see the finished
 * state. The second round builds on the first: it finds the earlier choices in the dialog again
 * and alters one of them.
 */
#include "window_test.h"

#include <gix_cfgq.h>
#include <QCheckBox>
#include <QSpinBox>
#include <tool_functions.h>
#include <view/breq_grid.h>
#include <view/breq_view.h>
#include <zyl_cfg_ini.h>

namespace {

// An analyzer whose tabs have groups of their own, and the preferences dialog.
class BREQ_OPTION_PAGES_TEST : public WINDOW_TEST {
protected:
    void SetUp() override {
        WINDOW_TEST::SetUp();
        cfg_set_value("use_mvr_tx_gen1", "on");
        open();
        cfg_set_value("use_mvr_tx_gen1", "");
    }

    void TearDown() override {
        // Choices accepted in the dialog must not reach the next test.
        CFGQ_REGISTRY::delete_current_settings();
        WINDOW_TEST::TearDown();
    }

    // Makes the changes and presses OK.
    void change(const std::function<void(const QDialog*)>& change) {
        QTimer timer;
        QObject::connect(&timer, &QTimer::timeout, [&] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            // Stopped before the edits, so that no further tick can make them a second time.
            timer.stop();
            change(dialog);
            dialog->accept();
        });
        timer.start(1);
        hob_call_tool(VELQ_OPTIONS_DLG, main, window->get_option_dlg_page_list(),
                      window->get_option_dlg_initial_page());
        settle();
    }

    // The dialog's widgets bear the name of their setting as object name, so the setting's
    // constant finds the widget too.
    static QCheckBox* box(const QDialog* dialog, const char* name) {
        return dialog->findChild<QCheckBox*>(name);
    }
    static QSpinBox* number(const QDialog* dialog, const char* name) {
        return dialog->findChild<QSpinBox*>(name);
    }

    int row_height() const { return layout()->get_view()->make_grid().get_row_height(3); }
};

} // namespace

TEST_F(BREQ_OPTION_PAGES_TEST, OpenWindowsFollowTheUsersChoices) {
    const int old_height = row_height();
    change([](const QDialog* dialog) {
        box(dialog, CFGQ_BREQ_SHOW_TIME_BARS_STR)->setChecked(false);
        box(dialog, CFGQ_BREQ_LINK_GROUPS_STR)->setChecked(false);
        EXPECT_FALSE(box(dialog, CFGQ_BREQ_LINK_ORDER_STR)->isEnabled());
        number(dialog, CFGQ_BREQ_INTER_LINE_SPACING_STR)->setValue(7);
        EXPECT_FALSE(number(dialog, CFGQ_BREQ_PAGES_WIDE_STR)->isEnabled());
        // Has to come before the number of pages, whose field is disabled until this box is
        // checked.
        box(dialog, CFGQ_BREQ_FIT_DATA_STR)->setChecked(true);
        EXPECT_FALSE(number(dialog, CFGQ_BREQ_ROWPP_STR)->isEnabled());
        number(dialog, CFGQ_BREQ_PAGES_WIDE_STR)->setValue(3);
    });
    EXPECT_FALSE(manager()->cfg_show_time_bars() || manager()->cfg_link_groups() ||
                 manager()->cfg_link_order());
    // Holds only if the spacing was 0 before, as the 7 comes on top of the old height.
    EXPECT_EQ(row_height(), old_height + 7);
    EXPECT_EQ(manager()->get_page_fit_type(), 1);
    EXPECT_EQ(manager()->get_pages_wide(), 3);

    // Another choice leaves alone what a window has been told since.
    manager()->set_cfg_align_left(true);
    change([](const QDialog* dialog) {
        EXPECT_FALSE(box(dialog, CFGQ_BREQ_SHOW_TIME_BARS_STR)->isChecked());
        EXPECT_TRUE(box(dialog, CFGQ_BREQ_FIT_DATA_STR)->isChecked());
        EXPECT_EQ(number(dialog, CFGQ_BREQ_PAGES_WIDE_STR)->value(), 3);
        box(dialog, CFGQ_BREQ_LINK_GROUPS_STR)->setChecked(true);
    });
    // The order is linked again without a click of its own: its box was only disabled, never
    // unchecked.
    EXPECT_TRUE(manager()->cfg_link_groups() && manager()->cfg_link_order());
    EXPECT_TRUE(manager()->cfg_align_left());
}
