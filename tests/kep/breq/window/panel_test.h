#pragma once

#include "window_test.h"

#include <kep_dosk.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <QAbstractItemView>
#include <QAction>
#include <zyl_cfg_ini.h>

// The analyzer's window with its panels. The project is open, its design compiled and on the modelled device.
class PANEL_TEST : public WINDOW_TEST {
protected:
    void SetUp() override {
        WINDOW_TEST::SetUp();
        EXPECT_EQ(PROJ_PROJECT::open(path("crossing").toStdString(), "", false), PROJ_SUCCESS);
        cfg_set_value("dosk_chain_file", path("device.txt").toUtf8());
        FLOW_ARGUMENTS arguments;
        arguments.flow = FSTR_FLOW_FULL_COMPILATION;
        EXPECT_EQ(flow_execute(&arguments), GEN_EXE_RETURN_CODE_SUCCESSFUL);
        kep_refresh_hardware();
        open();
    }
    void TearDown() override {
        WINDOW_TEST::TearDown();
        cfg_set_value("dosk_chain_file", "");
        proj_dyn_impl_close_project();
    }

    // A panel may look at a hint in the turn after the one that brings it.
    static void settle() {
        for (int turn = 0; turn < 3; ++turn)
            WINDOW_TEST::settle();
    }

    QAction* action(MIVQ_ACTION_ENUM id) const { return manager()->get_action(id); }
    void trigger(MIVQ_ACTION_ENUM id) {
        EXPECT_TRUE(action(id)->isEnabled()) << action(id)->text().toStdString();
        action(id)->trigger();
        settle();
    }

    template <class CONDITION> bool wait_for(CONDITION&& condition) {
        for (int i = 0; i < 2000 && !condition(); ++i) {
            QCoreApplication::processEvents();
            thr_msleep(5);
        }
        return condition();
    }
    bool wait_for_end() {
        const bool is_over = wait_for([this] { return !manager()->is_any_instance_acquiring(); });
        settle();
        return is_over;
    }
};

// The texts of a table or tree, a line for each row, deeper ones indented.
inline std::string get_text(const QAbstractItemView* view, int column_count = 1,
                            const QModelIndex& parent = {}, const std::string& indent = "") {
    std::string text;
    const QAbstractItemModel* model = view->model();
    for (int row = 0; row < model->rowCount(parent); ++row) {
        text += indent;
        for (int column = 0; column < column_count; ++column)
            text += (column ? ", " : "") + model->index(row, column, parent).data().toString().toStdString();
        text += '\n' + get_text(view, column_count, model->index(row, 0, parent), indent + "  ");
    }
    return text;
}
