/*
 * Drives the editor windows of the main window by Tcl commands and then looks at the result
 * through Qt, or in the files and pictures the commands write. Windows stay open from one step to
 * the next within a test, so the order of the steps matters. Two cases need a dialog to be open
 * while a command runs, which they arrange with a script or a timer.
 */
#include "../tcl_test.h"

#include <gix_cfgq.h>
#include <mivq_prompt_dlg.h>
#include <mivq_zoom_scroll_area.h>
#include <QImage>
#include <QTimer>
#include <zyl_tst.h>

namespace {

class HOB_EDITOR_COMMANDS_TEST : public TCL_TEST {
protected:
    void SetUp() override {
        TCL_TEST::SetUp();
        install_tool("pov_tedq");
    }
};

// A window that shows what it has selected.
class SELECTING_WND : public TEST_WND {
public:
    using TEST_WND::TEST_WND;
    bool has_selected_elements() const override { return true; }
    // Gives b before a, so that a sorted dump differs from an unsorted one.
    void get_selected_elements(QStringList& elements) override { elements = {"b", "a"}; }
};

} // namespace

TEST_F(HOB_EDITOR_COMMANDS_TEST, OpeningAndClosing) {
    write(path("a b.v"), "module a; endmodule\n");
    const std::string file = "{" + path("a b.v") + "}";
    const auto no_editor = [](const std::string& name) {
        return "! ERROR: There is no editor: " + name + ". Specify one that \"kettric_info editors\" lists.";
    };
    // The editor is found regardless of case. A file that is open already is recognized by its
    // full path as well as by its relative name, and the message repeats the name as it was given.
    // The blank in the file name is why the path is wrapped in braces.
    check({
        {"hob_is_frame_open {text editor}", "False"},
        {"hob_is_frame_open {}", ""},
        {"hob_open_editor {}", no_editor("")},
        {"hob_open_editor none", no_editor("none")},
        {"hob_open_editor {text editor}", ""},
        {"hob_is_frame_open {text editor}", "True"},
        {"hob_open_editor -nowait -path " + file + " {Text Editor}", ""},
        {"hob_open_editor -path " + file + " {Text Editor}",
         "! ERROR: The file is open already: " + path("a b.v") + ". Its window has come to front."},
        {"hob_open_editor -path {a b.v} {Text Editor}",
         "! ERROR: The file is open already: a b.v. Its window has come to front."},
        {"hob_close_editor {Text Editor} -path none", "! ERROR: There is no such window: none."},
    });
    // One window has no file and one has a b.v; the refused calls opened no further ones.
    EXPECT_EQ(main->get_mdi_area()->subWindowList().size(), 2);
    check({
        {"hob_close_editor {text editor} -path " + file, ""},
        {"hob_close_editor {text editor}", ""},
        {"hob_close_editor {text editor}", "! ERROR: There is no such window: text editor."},
    });
}

TEST_F(HOB_EDITOR_COMMANDS_TEST, WindowsOpenWhereAsked) {
    // Makes the text editor open as a detached window, which has a place on the screen of its own
    // to compare with the one asked for.
    CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value("mivq_detach_on_openingText_Editor", true);
    const QRect asked(10, 20, 640, 480);
    // The whole text must have the form width x height + x + y, so a trailing blank spoils it.
    // Numbers beyond the int range are not taken, and neither is a window whose right edge would
    // pass it, as with 2147483647 + 2147483647. In these cases the window still opens without an
    // error, only elsewhere.
    const struct {
        const char* geometry;
        bool taken;
    } cases[] = {{"640x480", false}, // of another form
                 {"640x480+10+20 ", false},
                 {"99999999999x480+10+20", false},
                 {"2147483647x480+2147483647+20", false},
                 {"640x480+10+20", true}};
    for (const auto& test : cases) {
        check({{std::string("hob_open_editor {Text Editor} -geometry {") + test.geometry + "}", ""}});
        ASSERT_EQ(main->get_detached_list()->size(), 1);
        const QMdiSubWindow* window = main->get_detached_list()->first();
        EXPECT_EQ(QRect(window->pos(), window->size()) == asked, test.taken) << test.geometry;
        check({{"hob_close_editor {Text Editor}", ""}});
    }
    // Drops the stored setting again, since it would make the editor open detached in later tests
    // too.
    CFGQ_REGISTRY::delete_current_settings();
}

TEST_F(HOB_EDITOR_COMMANDS_TEST, ScriptAnswersTheClosingWindow) {
    check({{"hob_open_editor {Text Editor}", ""}});
    auto* window = qobject_cast<HOB_FRAME_WND*>(main->get_mdi_area()->subWindowList().value(0)->widget());
    // An unsaved change is what makes the window ask before it closes.
    window->setWindowModified(true);
    MSG_DISPLAY::m_no_msg_box = false;
    tst_set_regtest_mode(true);
    const std::string script = "{set asked [hob_get_active_modal_dialog_name]; expr 0}";
    check({{"catch {hob_close_editor {Text Editor} -script " + script + "}", "1"},
           {"expr {$asked ne {<none>}}", "1"}});
    tst_set_regtest_mode(false);
    // Clears the mark, so that closing the window later raises no question.
    window->setWindowModified(false);
}

TEST_F(HOB_EDITOR_COMMANDS_TEST, AWindowStaysWhileAQuestionWaits) {
    check({{"hob_open_editor {Text Editor}", ""}});
    MIVQ_PROMPT_DLG question("Go on?", {MSG_PROMPT::MSG_VALUE_YES, MSG_PROMPT::MSG_VALUE_NO});
    // The timer has to be set before ask(), which does not return until the dialog is answered. It
    // fires once the dialog's event loop runs, tries to close the window and then accepts, which
    // ask() reports as yes.
    QTimer::singleShot(0, &question, [&] {
        check({{"hob_close_editor {Text Editor}", "! ERROR: The window waits for the answer to a dialog."}});
        question.accept();
    });
    EXPECT_EQ(question.ask(), MSG_PROMPT::MSG_VALUE_YES);
    check({{"hob_close_editor {Text Editor}", ""}});
}

TEST_F(HOB_EDITOR_COMMANDS_TEST, WorkspaceAsFiles) {
    write(path("a.v"), "");
    check({{"hob_open_editor {Text Editor}", ""},
           {"hob_open_editor -path " + path("a.v") + " {Text Editor}", ""},
           {"hob_dump_workspace -files files.txt -workspace all.txt", ""}});
    // Only a window with a file appears in the first list. The second has a class id, a path and
    // an empty line for each window, so the one without a file leaves its path line empty.
    EXPECT_EQ(read(path("files.txt")), path("a.v") + "\n");
    EXPECT_EQ(read(path("all.txt")), fio_clsid_to_str(MIV_CLSID_TED_DEFAULT_DOC) + "\n\n\n" +
                                         fio_clsid_to_str(MIV_CLSID_TED_VERILOG_DOC) + "\n" + path("a.v") +
                                         "\n\n");
    // The two files are written independently: the missing folder stops the first, but again.txt
    // is still complete.
    check({{"hob_dump_workspace -files none/files.txt -workspace again.txt",
            "! ERROR: Can't create file: none/files.txt: its folder does not exist."}});
    EXPECT_EQ(read(path("again.txt")), read(path("all.txt")));

    const auto is_on = [](const char* name) {
        return CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(name, false).toBool();
    };
    check({{"hob_restore_workspace -files checked -workspace checked", ""},
           {"hob_restore_workspace -files unchecked -workspace unchecked", ""}});
    EXPECT_FALSE(is_on(CFGQ_MIVQ_RELOAD_LAST_WORKSPACE_FILES));
    EXPECT_TRUE(is_on(CFGQ_MIVQ_RELOAD_LAST_PROJECT_WORKSPACE));
}

TEST_F(HOB_EDITOR_COMMANDS_TEST, WindowsAsPicturesAndLists) {
    add_tool(true)->resize(200, 100);
    const std::string name = "{Wendrak II Logic Analyzer}";
    // These commands want the editor's name in its exact case, unlike hob_open_editor. The name
    // Kettric II stands for the main window.
    check({
        {"hob_take_screenshot " + name + " -file_path a.png", ""},
        {"hob_take_screenshot " + name + " -file_path none/a.png",
         "! Could not save pixmap: its folder does not exist"},
        {"hob_take_screenshot {wendrak ii logic analyzer} -file_path a.png",
         "! Cannot find editor \"wendrak ii logic analyzer\""},
        {"hob_take_screenshot {Kettric II} -file_path main.png", ""},
        {"hob_dump_selected_elements " + name + " -filename a.txt",
         "! Editor \"Wendrak II Logic Analyzer\" has no list of selected elements"},
    });
    EXPECT_FALSE(QImage(QString::fromStdString(path("a.png"))).isNull());
    // A refused dump must not leave an empty file behind.
    EXPECT_EQ(read(path("a.txt")), "(no file)");

    add_tool<SELECTING_WND>(true);
    check({
        {"hob_dump_selected_elements " + name + " -filename a.txt", ""},
        {"hob_dump_selected_elements " + name + " -filename a.txt -sort", ""},
        {"hob_dump_selected_elements " + name + " -filename none/a.txt",
         "! ERROR: Can't create file: none/a.txt: its folder does not exist."},
    });
    const std::string header =
        "Wendrak II Logic Analyzer has 2 element(s) currently displayed or selected:\n";
    // The second dump is added to the file and does not replace the first, so the header appears
    // twice, followed by the unsorted and then the sorted names.
    EXPECT_EQ(read(path("a.txt")), header + "b\na\n" + header + "a\nb\n");
}

TEST_F(HOB_EDITOR_COMMANDS_TEST, ZoomingAndPanning) {
    const std::string missing = "! Cannot find editor \"X\"";
    const std::string unable = "\nUnable to retrieve the zoom scroll area of the editor";
    const std::string name = "{Wendrak II Logic Analyzer} ";
    TEST_WND* window = add_tool(true);
    // The order of the checks shows in the messages: zooming looks for the editor first and
    // reports X although the point is wrong too, whereas panning and the bird's eye view judge
    // their argument first.
    check({
        {"hob_zoom_fit X", missing},
        {"hob_zoom_in X -point 1", missing + unable},
        {"hob_zoom_on_area X -area 1", missing + unable},
        {"hob_pan_view X -offset 1",
         "! Wrong number of arguments. offset needs 2 coordinates (numbers) separated by spaces"},
        {"hob_pan_view X -offset {1 1}", missing},
        {"hob_set_visible_birds_eye_view X -state {0 1}",
         "! Wrong argument to state. needs to be '0' or '1'"},
        {"hob_get_canvas_area " + name, "! Cannot zoom or scroll in editor \"Wendrak II Logic Analyzer\""},
    });

    auto* area = new MIVQ_ZOOM_SCROLL_AREA;
    auto* drawing = new QWidget;
    drawing->resize(1000, 1000);
    area->setWidget(drawing);
    window->setCentralWidget(area);
    window->resize(300, 300);
    // Lets Qt lay out the new central widget, so that zooming starts from real sizes.
    QCoreApplication::processEvents();
    // An area is given by two corners, so {10 10 5 20} runs from 10 back to 5 and is empty.
    // 2147483647 is refused as a coordinate although it fits an int.
    check({
        {"hob_zoom_in " + name + "-point {10 10}", ""},
        {"hob_zoom_out " + name + "-point {10 10 10}",
         "! Wrong number of arguments. Point needs 2 coordinates (numbers) separated by spaces"},
        {"hob_zoom_out " + name + "-point {10 x}",
         "! Wrong number of arguments. Point needs 2 coordinates (numbers) separated by spaces"},
        {"hob_zoom_out " + name + "-point {10 2147483647}",
         "! Wrong number of arguments. Point needs 2 coordinates (numbers) separated by spaces"},
        {"hob_zoom_on_area " + name + "-area {1 2 3}",
         "! Wrong number of arguments. Area needs 4 coordinates (numbers) separated by spaces"},
        {"hob_zoom_on_area " + name + "-area {10 10 5 20}", "! Can't zoom on an empty rectangle."},
    });
    // One step in multiplies the width by 1.25, from 1000 to 1250, and the step out below brings
    // it back to 1000. The refused commands in between must not have zoomed.
    EXPECT_EQ(drawing->width(), 1250);
    check({{"hob_zoom_out " + name + "-point {10 10}", ""}});
    EXPECT_EQ(drawing->width(), 1000);
    check({{"hob_zoom_on_area " + name + "-area {0 0 99 99}", ""}});
    EXPECT_GT(drawing->width(), 1000);
    check({{"hob_zoom_fit " + name, ""}});
    // The drawing is 1000 wide and the window 300, so fitting has to shrink it below its original
    // size.
    EXPECT_LT(drawing->width(), 1000);
    EXPECT_EQ(run("lindex [hob_get_canvas_area " + name + "] 0"), "Rect");
    EXPECT_EQ(run("llength [hob_get_canvas_area " + name + "]"), "5");
    check({{"hob_pan_view " + name + "-offset {5 5}", ""},
           {"hob_set_visible_birds_eye_view " + name + "-state 5", ""},
           {"hob_set_visible_birds_eye_view " + name + "-state 1", ""}});
    EXPECT_TRUE(area->get_birds_eye_view_action()->isChecked());
}
