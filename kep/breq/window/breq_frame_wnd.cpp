/*
 * Runs the analyzer's window by tying together the session controller, the layout widget that
 * shows the session, and the suite's frame. Opening and saving pass through both the controller
 * and the base class, and a failure in the first stops the second. Notices of a finished flow or
 * changed settings end in update_all_views, whose hint bits tell the views what to refresh. Edit
 * commands go by keyboard focus to the canvas, the view or the controller. Text still being typed
 * is taken before a save, a second reading of the file, an undo or a redo.
 */
#include "window/breq_frame_wnd.h"

#include "advanced/breq_object_widget.h"
#include "advanced/breq_state_text_edit.h"
#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_plugin_hierarchy_dlg.h"
#include "dialog/breq_plugin_option_dlg.h"
#include "view/breq_view.h"
#include "window/breq_hierarchy_widget.h"
#include "window/breq_layout_widget.h"
#include "window/breq_option_pages.h"

#include <gix_cfgq.h>
#include <hob_window_use.h>
#include <mivq_action_enum.h>
#include <mivq_file_dlg.h>
#include <mivq_filter.h>
#include <mivq_wait_cursor.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <QApplication>
#include <QMenuBar>
#include <QPaintEngine>
#include <QPrinter>
#include <utility>
#include <zyl_msg.h>
#include <zyl_ztcl.h>

// The Tcl package is asked for before the window is built. Note that `state` and `info` change
// places between this function and the constructor.
extern "C" HOB_FRAME_WND* kep_breq_create_frame_wnd(HOB_FW_STATE_ENUM state, HOB_FRAME_INFO* info) {
    MSG_CHECK(ztcl_package_require(ztcl_get_interpreter(), "breq") == TCL_OK, "BREQ");
    return new BREQ_FRAME_WND(info, state);
}

// The controller is made in the initializer list because fill_menus already takes actions from it.
// The layout widget comes after the menus, so code that runs while they are filled must cope with
// a null m_layout_widget.
BREQ_FRAME_WND::BREQ_FRAME_WND(HOB_FRAME_INFO* info, HOB_FW_STATE_ENUM state, QWidget* parent,
                               Qt::WindowFlags flags)
    : HOB_FRAME_WND(info, state, parent, flags)
    , m_tx_manager(std::make_unique<BREQ_TX_MANAGER>(this)) {
    fill_menus();
    get_option_dlg_page_list()->append(breq_create_option_pages());
    set_option_dlg_initial_page(BREQ_OPTION_PAGE);
    // Has to follow fill_menus, since the trimming looks for entries put there, such as the run
    // action in the Processing menu.
    if (is_main_window()) trim_for_own_program();
    m_layout_widget = new BREQ_LAYOUT_WIDGET(this);
    setCentralWidget(m_layout_widget);
    // As the connection's context object, the listener ends the connection when it is deleted.
    m_focus_listener = std::make_unique<QObject>();
    connect(qApp, &QApplication::focusChanged, m_focus_listener.get(),
            [this](QWidget* former, const QWidget* widget) {
                // When the application loses the focus, `widget` is null and counts as outside, so
                // the remembered widget and the action states stay.
                if (!is_in_window(widget)) return;
                // Without this, an Edit command chosen from the menu bar by keyboard would find
                // the menu bar itself as its target.
                if (qobject_cast<const QMenuBar*>(widget)) m_focused_before_menu = former;
                update_undo_actions();
            });
}

BREQ_FRAME_WND::~BREQ_FRAME_WND() {
    // The pointer is null before the widget's destructor starts, so a focus change or a question
    // from the controller meets the null tests in update_undo_actions and get_shown_tab, not a
    // widget half taken apart.
    delete std::exchange(m_layout_widget, nullptr); // it uses the controller until its end
}

BREQ_FRAME_WND* BREQ_FRAME_WND::get_current(bool* is_closed) {
    const auto is_analyzer = [](const GUID& clsid) { return clsid == MIV_CLSID_BRE_DEFAULT_DOC; };
    return qobject_cast<BREQ_FRAME_WND*>(hob_find_used_window(is_analyzer, is_closed));
}

bool BREQ_FRAME_WND::is_in_window(const QWidget* widget) const {
    // The parent in the main window has the focus when nothing in the window takes it.
    const QWidget* whole = is_main_window() ? this : parentWidget();
    return whole && (whole == widget || whole->isAncestorOf(widget));
}

// --- documents ---

bool BREQ_FRAME_WND::new_file() {
    // The base class goes first, since the controller makes its document under the path that
    // get_filepath then returns.
    if (!HOB_FRAME_WND::new_file() || !m_tx_manager->new_document(get_filepath().fullpath().c_str()))
        return false;
    m_layout_widget->restore_layout_from_session();
    focus_signals();
    return true;
}

bool BREQ_FRAME_WND::open_file(const QString& path) {
    bool was_renamed = false;
    std::string name = path.toStdString();
    // `name` goes in as the path to open and can come back changed. The base class gets the
    // result, so that the frame and the controller work on the same path.
    if (!m_tx_manager->open_document(name.c_str(), &was_renamed, &name)) return false;
    if (!HOB_FRAME_WND::open_file(QString::fromStdString(name))) return false;
    m_tx_manager
        ->update_modified_flag(); // the base cleared the mark, which an update of the file may have set
    m_layout_widget->restore_layout_from_session();
    focus_signals();
    return true;
}

bool BREQ_FRAME_WND::read_changed_file() {
    // A file counts as changed only with a session open, no instance acquiring and the file still
    // on disk, so a deleted file is not read again.
    const auto is_changed = [this] {
        const MVR_TX_SESSION* session = m_tx_manager->get_session();
        return session && !m_tx_manager->is_any_instance_acquiring() &&
               FIO_FILE_SYSTEM::exists(get_filepath()) &&
               session->get_data_session()->is_file_changed_on_disk();
    };
    if (!is_changed()) return false;
    // Taken before isWindowModified() is asked, so that an edit not yet entered can still count as
    // a modification.
    m_typed_text.take();
    if (m_typed_text.is_refused()) return false; // the user may want to type it again
    const auto question = breq_msg_ynbreq_show_changed_file(get_filepath().fullpath().c_str());
    // An unmodified window reads the file without a question; a modified one needs the answer yes.
    if (isWindowModified() && question->prompt() != MSG_PROMPT::MSG_VALUE_YES) return false;
    if (!is_changed()) return false; // the question runs the event loop
    const MIVQ_WAIT_CURSOR wait;
    return open_file(get_qstring_filepath());
}

void BREQ_FRAME_WND::focus_signals() {
    // The tabs are made when the controller's news arrives.
    QMetaObject::invokeMethod(m_layout_widget, &BREQ_LAYOUT_WIDGET::focus_signals, Qt::QueuedConnection);
}

void BREQ_FRAME_WND::on_open_action() {
    if (!is_main_window()) {
        HOB_FRAME_WND::on_open_action();
        return;
    }
    // A program of its own opens nothing but sessions, in this window.
    auto* files = new MIVQ_FILE_DLG(this);
    files->setWindowTitle(tr("Open File"));
    files->setNameFilter(mivq_create_filter(FIO_FILE_TYPE_FLAG_ANALYZER));
    files->setFileMode(QFileDialog::ExistingFile);
    const auto dialog = breq_run_dialog(files);
    if (!dialog || !dialog->result()) return;
    // With nothing selected, value(0) gives an empty path rather than reading past the end of the
    // list.
    const QString file = dialog->selectedFiles().value(0);
    // The search comes first, so choosing a file that is already open does not lead to a save. If
    // save_modified returns false, the present session stays.
    if (find_open_file(file, true) || !save_modified(true)) return;
    const MIVQ_WAIT_CURSOR wait;
    open_file(file, false, false, false, true, true);
}

bool BREQ_FRAME_WND::save_file(const QString& path) {
    // What is being typed has to reach the session before it is written. A refused text does not
    // stop the save here.
    m_typed_text.take();
    return m_tx_manager->save_document(path.toUtf8()) && HOB_FRAME_WND::save_file(path);
}

bool BREQ_FRAME_WND::save_modified(bool ask) {
    m_typed_text.take();
    // With `ask` false, a refused text does not keep the method from going on to save.
    if (ask && m_typed_text.is_refused()) return false; // who closes the window may want to type it again
    return m_tx_manager->save_modified() && HOB_FRAME_WND::save_modified(ask);
}

// --- notifications ---

bool BREQ_FRAME_WND::ntfq_msg_pre_notify_project_close(std::uint64_t data, bool ok) {
    // Here the base class answers first, and the session is saved only if it agrees to the close.
    return HOB_FRAME_WND::ntfq_msg_pre_notify_project_close(data, ok) && m_tx_manager->save_modified();
}

bool BREQ_FRAME_WND::ntfq_msg_post_notify_flow_finish(std::uint64_t data, bool ok) {
    HOB_FRAME_WND::ntfq_msg_post_notify_flow_finish(data, ok);
    // The nodes are checked before the views are told, so that these update from nodes already
    // checked against the finished flow.
    m_tx_manager->check_node_validity(-1);
    const unsigned state = m_tx_manager->is_any_instance_acquiring() ? BREQ_HINT_RUNNING : BREQ_HINT_IDLE;
    m_tx_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | state | BREQ_HINT_JTAG | BREQ_HINT_INSTANCES |
                                                BREQ_HINT_TRIGGER);
    return true;
}

bool BREQ_FRAME_WND::ntfq_msg_zeb_assignments_changed(std::uint64_t data, bool ok) {
    HOB_FRAME_WND::ntfq_msg_zeb_assignments_changed(data, ok);
    m_tx_manager->check_node_validity(-1);                        // another revision may be the current one
    m_tx_manager->update_all_views(nullptr, BREQ_HINT_INSTANCES); // the project may compile another session
    return true;
}

bool BREQ_FRAME_WND::ntfq_msg_velq_updated(std::uint64_t data, bool ok) {
    HOB_FRAME_WND::ntfq_msg_velq_updated(data, ok);
    m_tx_manager->cfg_initialize_user_registry_settings();
    m_tx_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_JTAG | BREQ_HINT_INSTANCES |
                                                BREQ_HINT_LOGS | BREQ_HINT_TRIGGER);
    return true;
}

// --- what the controller asks ---

BREQ_WINDOW::TAB BREQ_FRAME_WND::get_shown_tab(int row) const {
    // There is no layout widget while the window is being built or taken apart; an empty TAB is
    // the answer then.
    return m_layout_widget ? m_layout_widget->get_shown_tab(row) : TAB();
}

bool BREQ_FRAME_WND::is_any_hierarchy_hidden() const {
    const BREQ_HIERARCHY_WIDGET* hierarchy =
        m_layout_widget ? m_layout_widget->get_hierarchy_widget() : nullptr;
    return hierarchy && hierarchy->is_any_hierarchy_unchecked();
}

// Without a hierarchy widget no node is hidden.
bool BREQ_FRAME_WND::is_hidden_by_hierarchy(const QString& node_name) const {
    const BREQ_HIERARCHY_WIDGET* hierarchy =
        m_layout_widget ? m_layout_widget->get_hierarchy_widget() : nullptr;
    return hierarchy && hierarchy->is_hierarchy_unchecked(node_name);
}

void BREQ_FRAME_WND::store_layout() {
    m_layout_widget->save_layout_to_session();
}

void BREQ_FRAME_WND::mark_modified(bool modified) {
    setWindowModified(modified);
    // Sent even when the mark has not changed. `this->` is needed because the parameter hides the
    // signal of the same name.
    emit this->modified();
}

bool BREQ_FRAME_WND::save_modified() {
    return save_modified(
        CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(CFGQ_HOB_CONFIRM_BEFORE_SAVE, true).toBool());
}

// `prepare` is not called without a main window or when its set-up for the flow returns false. If
// `prepare` itself returns false, set_setup_for_flow_starting(true) is called in place of the
// flow.
void BREQ_FRAME_WND::start_compilation(const std::function<bool()>& prepare) {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main || !main->flow_starting_setup(FSTR_FLOW_FULL_COMPILATION, true)) return;
    if (prepare())
        start_flow(FSTR_FLOW_FULL_COMPILATION, "", false, false, false);
    else
        main->set_setup_for_flow_starting(true);
}

bool BREQ_FRAME_WND::choose_plugin_hierarchy(const QStringList& choices, QString* hierarchy) {
    const auto dialog = breq_run_dialog(new BREQ_PLUGIN_HIERARCHY_DLG(this, choices));
    // Written only after the dialog was accepted, so the caller's value survives a cancel.
    if (!dialog || !dialog->result()) return false;
    *hierarchy = dialog->get_hierarchy();
    return true;
}

bool BREQ_FRAME_WND::edit_plugin_options(BREQ_PLUGIN_STRUCT_LIST* tables) {
    const auto dialog = breq_run_dialog(new BREQ_PLUGIN_OPTION_DLG(this, m_tx_manager.get(), *tables));
    return dialog && dialog->result();
}

// --- the Edit menu ---

QWidget* BREQ_FRAME_WND::get_focused_widget() const {
    QWidget* widget = focusWidget();
    // The remembered widget is a QPointer, so the result is null if that widget was deleted in the
    // meantime.
    return qobject_cast<QMenuBar*>(widget) ? m_focused_before_menu.get() : widget;
}

bool BREQ_FRAME_WND::has_canvas_focus() const {
    return get_focused_widget() == m_layout_widget->get_canvas();
}

void BREQ_FRAME_WND::on_print_file() {
    QPrinter* const printer = get_printer();
    BREQ_VIEW* const view = m_layout_widget->get_view();
    // A preview paints into a picture, so it goes through on_print even when the printer is set to
    // PDF. Writing a file directly takes PDF output and a file name as well.
    const bool is_preview = printer->paintEngine()->type() == QPaintEngine::Picture;
    if (is_preview || printer->outputFormat() != QPrinter::PdfFormat || printer->outputFileName().isEmpty())
        view->on_print(printer);
    else if (!view->print_to_file(printer).value_or(true))
        breq_msg_obreq_cannot_save(breq_name_unwritten(printer->outputFileName().toStdString()).c_str())
            ->prompt();
}

void BREQ_FRAME_WND::on_undo_action() {
    m_typed_text.take();
    // The text editor gets the first chance: if it restores its text, the undo ends there and the
    // session keeps its last step.
    auto* program = qobject_cast<BREQ_STATE_TEXT_EDIT*>(get_focused_widget());
    if (program && program->restore_emptied_text()) return;
    has_canvas_focus() ? m_layout_widget->get_canvas()->on_edit_undo() : m_tx_manager->on_edit_undo();
}

void BREQ_FRAME_WND::on_redo_action() {
    m_typed_text.take();
    has_canvas_focus() ? m_layout_widget->get_canvas()->on_edit_redo() : m_tx_manager->on_edit_redo();
}

void BREQ_FRAME_WND::update_undo_actions() {
    if (!m_layout_widget || has_canvas_focus()) return; // the canvas sets them itself
    m_tx_manager->on_update_edit_undo();
    m_tx_manager->on_update_edit_redo();
}

void BREQ_FRAME_WND::on_cut_action() {
    if (has_canvas_focus()) m_layout_widget->get_canvas()->on_edit_cut();
}

void BREQ_FRAME_WND::on_copy_action() {
    if (has_canvas_focus()) m_layout_widget->get_canvas()->on_edit_copy();
}

void BREQ_FRAME_WND::on_paste_action() {
    if (has_canvas_focus()) m_layout_widget->get_canvas()->on_edit_paste();
}

// Without the canvas focus, Delete goes to the view, even when the view does not have the focus
// itself.
void BREQ_FRAME_WND::on_delete_action() {
    has_canvas_focus() ? m_layout_widget->get_canvas()->on_edit_delete()
                       : m_layout_widget->get_view()->on_edit_delete();
}

// Stricter than Delete and Find: the view must have the focus itself, so with the focus in a third
// widget nothing is selected.
void BREQ_FRAME_WND::on_select_all_action() {
    if (has_canvas_focus())
        m_layout_widget->get_canvas()->on_edit_select_all();
    else if (get_focused_widget() == m_layout_widget->get_view())
        m_layout_widget->get_view()->on_edit_select_all();
}

void BREQ_FRAME_WND::on_find_action() {
    has_canvas_focus() ? m_layout_widget->get_canvas()->on_edit_find()
                       : m_layout_widget->get_view()->on_edit_find();
}

void BREQ_FRAME_WND::on_find_next_action() {
    has_canvas_focus() ? m_layout_widget->get_canvas()->on_edit_find_next()
                       : m_layout_widget->get_view()->on_edit_find_next();
}
