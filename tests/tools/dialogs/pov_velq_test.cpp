/*
 * Opens the options dialog through hob_call_tool and checks what its changes leave in the
 * registry, the user ini file, new windows, colors and fonts. The fixture points XDG_CONFIG_HOME
 * at a temporary directory for each test and puts the former value back afterwards. The call that
 * opens the dialog blocks until it closes, so change() works on it from a timer that fires in the
 * dialog's event loop. It returns the texts of the boxes it met, and an empty list means that
 * nothing was reported.
 */
#include "../../sys/hob/frame_test.h"

#include <gix_cfgq.h>
#include <mivq_line_edit_browse_button.h>
#include <mivq_resources.h>
#include <QCheckBox>
#include <QDir>
#include <QPushButton>
#include <QTemporaryDir>
#include <tool_functions.h>
#include <velq_page_info.h>
#include <zyl_cfg_ini.h>

namespace {

// The preferences dialog, with options files of its own.
class OPTIONS_TEST : public FRAME_TEST {
protected:
    void SetUp() override {
        FRAME_TEST::SetUp();
        qputenv("XDG_CONFIG_HOME", m_directory.path().toUtf8());
    }

    void TearDown() override {
        qputenv("XDG_CONFIG_HOME", m_old_home);
        CFGQ_REGISTRY::delete_current_settings();
        FRAME_TEST::TearDown();
    }

    // Makes the changes and presses OK. Boxes that follow are pressed away; their texts.
    QStringList change(const std::function<void(QDialog*)>& change, QList<MIVQ_PAGE_INFO*>* pages = nullptr) {
        QStringList said;
        QTimer timer;
        // The timer keeps running after the first dialog, so a box that follows is met by a later
        // tick. A dialog with a label named "text" counts as a box; another one is handed to the
        // callback.
        QObject::connect(&timer, &QTimer::timeout, [&] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            if (const auto* text = dialog->findChild<QLabel*>("text"))
                said.append(text->text());
            else
                change(dialog);
            dialog->accept();
        });
        timer.start(1);
        hob_call_tool(VELQ_OPTIONS_DLG, main, pages, -1);
        return said;
    }

    // The name has to be the object name of such a widget in the dialog, since the result of
    // findChild is used unchecked.
    static void set_text(const QDialog* dialog, const char* name, const QString& text) {
        dialog->findChild<MIVQ_LINE_EDIT_BROWSE_BUTTON*>(name)->set_text(text);
    }

    const QTemporaryDir m_directory;

private:
    // Read when the fixture is constructed, which is before SetUp() replaces the variable.
    const QByteArray m_old_home = qgetenv("XDG_CONFIG_HOME");
};

} // namespace

TEST_F(OPTIONS_TEST, StartDirectorySimulatorAndWindowsAreTheUsersChoice) {
    install_tool("pov_tedq");
    const QString box_text = "Open the Text Editor in a window of its own";
    const QStringList said = change([&](const QDialog* dialog) {
        set_text(dialog, "m_directory", "/designs");
        set_text(dialog, "m_programs", "/sim/bin");
        set_text(dialog, "m_editor", "sh");
        for (auto* box : dialog->findChildren<QCheckBox*>())
            if (box->text() == box_text) box->setChecked(true);
    });
    EXPECT_EQ(said, QStringList());
    EXPECT_EQ(CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(CFGQ_MIVQ_DEFAULT_DIRECTORY).toString(), "/designs");
    EXPECT_EQ(cfg_get_user_ini_value(CFG_USER_INI_TOOLVANE_PATH), "/sim/bin");
    EXPECT_TRUE(QFile::exists(m_directory.filePath("kettric/kettric_user.ini")));

    HOB_FRAME_MGR* mgr = hob_get_app()->get_frame_wnd_mgr();
    EXPECT_TRUE(mgr->get_compatible_pte().endsWith("/sh")) << "is used, and found by its name";
    CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value(CFGQ_HOB_USE_ETE, false);
    mgr->create_new(MIV_CLSID_TED_DEFAULT_DOC, false);
    // value(0) gives a null pointer for an empty list, so a window that never opened fails the
    // assertion below instead of crashing.
    const HOB_FRAME_WND* window = mgr->get_opened_frame_wnd_list(MIV_CLSID_TED_DEFAULT_DOC).value(0);
    ASSERT_NE(window, nullptr);
    EXPECT_TRUE(window->get_detached());
    main->close_all_windows(FIO_CLSID_NULL);
    settle();
}

TEST_F(OPTIONS_TEST, ChangedColorsAndFontsCanBeSetBack) {
    const std::vector<VELQ_CATEGORY> colors{{"Grid", MIVQ_COLOR_GRID, nullptr}},
        fonts{{"Groups", MIVQ_FONT_GROUP, nullptr}};
    const QColor chosen(Qt::green);
    // Both are changed before the dialog opens, so that finding the defaults afterwards shows the
    // effect of the buttons.
    mivq_set_user_color(MIVQ_COLOR_GRID, chosen);
    mivq_set_user_font(MIVQ_FONT_GROUP, QFont("Courier", 20));
    main->get_option_dlg_page_list()->append(new VELQ_COLOR_INFO(1, &colors));
    main->get_option_dlg_page_list()->append(new VELQ_FONT_INFO(2, &fonts));
    const auto press_default = [](const QDialog* dialog) {
        for (auto* button : dialog->findChildren<QPushButton*>())
            if (button->text() == "Default") button->click();
    };
    change(press_default, main->get_option_dlg_page_list());
    EXPECT_EQ(MIVQ_COLOR(MIVQ_COLOR_GRID).get_color(), mivq_get_default_color(MIVQ_COLOR_GRID));
    EXPECT_EQ(*MIVQ_FONT(MIVQ_FONT_GROUP).get_font(), mivq_get_default_font(MIVQ_FONT_GROUP));
}

TEST_F(OPTIONS_TEST, OptionsThatAreNotSavedAreSaid) {
    // A plain file takes the name of the directory that the ini file needs, so
    // kettric/kettric_user.ini can't be created.
    QFile in_the_way(m_directory.filePath("kettric"));
    ASSERT_TRUE(in_the_way.open(QFile::WriteOnly));
    const QStringList said = change([](const QDialog* dialog) { set_text(dialog, "m_programs", "/other"); });
    ASSERT_EQ(said.size(), 1);
    EXPECT_TRUE(said[0].contains(m_directory.filePath("kettric/kettric_user.ini"))) << said[0].toStdString();
    EXPECT_EQ(cfg_get_user_ini_value(CFG_USER_INI_TOOLVANE_PATH), "/other") << "until the program ends";
    // With the name free again the same write succeeds. The value is emptied first because the
    // failed save left it in memory.
    in_the_way.remove();
    cfg_set_user_ini_value(CFG_USER_INI_TOOLVANE_PATH, "");
    EXPECT_TRUE(cfg_write_user_ini_file());
}
