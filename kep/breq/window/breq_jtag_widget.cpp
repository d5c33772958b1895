/*
 * Lets the user choose the JTAG hardware, the device and the programming file of a session, and
 * manage the SOF files embedded in it. The base class has the controls and the programming, and
 * the overrides here answer its questions from the BREQ_TX_MANAGER. Edits go to the manager or its
 * session first; on_update() then reads them back into the controls and the table, so the session
 * and not the table decides what is there. An attached file is programmed by way of a temporary
 * copy, which m_extracted_file names while the base asks for the file.
 */
#include "window/breq_jtag_widget.h"

#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_dialog.h"
#include "widget/breq_controls.h"
#include "window/breq_frame_wnd.h"

#include <filesystem>
#include <fio_failure.h>
#include <hob_frame_mgr.h>
#include <kep_ogh.h>
#include <mivq_action_enum.h>
#include <mivq_actions_menu.h>
#include <mivq_file_dlg.h>
#include <mivq_icons.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <QDir>
#include <QFileInfo>
#include <QGridLayout>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QPointer>
#include <QPushButton>
#include <QStandardItemModel>
#include <QStyle>
#include <QTemporaryDir>
#include <QToolButton>
#include <QTreeView>
#include <tad_control.h>
#include <yux_zeb.h>

namespace {

// Places in the base's layout.
constexpr int PLACE_GRID = 2;
// The list goes in at 3 and pushes the stretch to 4, which on_sof_manager_toggle() reaches as
// PLACE_LIST + 1.
constexpr int PLACE_LIST = 3; // before the stretch
constexpr int ROW_FILE = 2;   // of the grid

MIVQ_FILE_DLG* create_file_dialog(QWidget* parent, const QString& title) {
    auto* dialog = new MIVQ_FILE_DLG(parent);
    dialog->setWindowTitle(title);
    dialog->setNameFilters(
        {"Setup Output Files (*.sof)", "*.sof", "Programmer Output File (*.pof)", "*.pof"});
    return dialog;
}

} // namespace

BREQ_JTAG_WIDGET::BREQ_JTAG_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager)
    : KEPQ_JTAG_WIDGET(parent)
    , m_manager(manager)
    , m_toggle_button(new QPushButton(">>", this))
    , m_model(new QStandardItemModel(this))
    , m_list(new QTreeView(this)) {
    m_client = KEPQ_BREQ;
    m_visible_action = manager->get_action(MIVQ_SHOW_JTAG_ACTION);
    change_file_row();
    create_file_list();
    // Called from here because virtual calls made during the base's constructor would not reach
    // the overrides of this class.
    initialize();
    // Queued, so that an update is handled from the event loop and not in the middle of the edit
    // that caused it. Until then the table may be behind the session.
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_JTAG_WIDGET::on_update, Qt::QueuedConnection);
    show_files();
}

// Rebuilds the base's row for the file: its label, field and buttons move into one horizontal row
// that spans the four columns, with the toggle before them and the attach button among them. It
// relies on the places that the base gives them, the label in column 0 and the layout of buttons
// in column 2.
void BREQ_JTAG_WIDGET::change_file_row() {
    m_toggle_button->setToolTip(tr("Toggle the SOF Manager"));
    m_toggle_button->setAccessibleName(m_toggle_button->toolTip());
    m_toggle_button->setFixedWidth(m_toggle_button->fontMetrics().horizontalAdvance("  >>  "));
    connect(m_toggle_button, &QPushButton::clicked, this, &BREQ_JTAG_WIDGET::on_sof_manager_toggle);
    auto* attach = new QToolButton(this);
    attach->setIcon(mivq_get_icon(MIVQ_ICON_ATTACH_FILE));
    attach->setToolTip(tr("Attach SOF File"));
    attach->setAccessibleName(attach->toolTip());
    attach->setEnabled(false);
    connect(attach, &QToolButton::clicked, this, &BREQ_JTAG_WIDGET::on_sof_manager_embed);
    // setText() emits textChanged as well, so a name that show_names() fills in enables the button
    // just as typing does.
    connect(m_sof_edit, &QLineEdit::textChanged, attach,
            [attach](const QString& name) { attach->setEnabled(!name.isEmpty()); });

    auto* grid = qobject_cast<QGridLayout*>(layout()->itemAt(PLACE_GRID)->layout());
    auto* label = qobject_cast<QLabel*>(grid->itemAtPosition(ROW_FILE, 0)->widget());
    QLayout* buttons = grid->itemAtPosition(ROW_FILE, 2)->layout();
    grid->removeWidget(label);
    grid->removeWidget(m_sof_edit);
    // A layout can have only one parent. Taking it out of the grid releases it, so that
    // addLayout() below can adopt it.
    grid->removeItem(buttons);
    label->setText(tr("SOF Manager:"));
    auto* row = new QHBoxLayout;
    row->setSpacing(grid->horizontalSpacing());
    row->addWidget(m_toggle_button);
    row->addWidget(label);
    row->addWidget(m_sof_edit);
    row->addWidget(attach);
    row->addLayout(buttons);
    grid->addLayout(row, ROW_FILE, 0, 1, 4);
}

// Sets up the table of attached files, hidden at first, and its commands. The actions belong to
// the manager and are shared with the list, whose context menu is made of them in the order in
// which they are added here.
void BREQ_JTAG_WIDGET::create_file_list() {
    m_list->setFrameShape(QFrame::NoFrame);
    m_list->setAccessibleName(tr("Attached SOF Files"));
    m_list->setRootIsDecorated(false);
    m_list->setSelectionMode(QAbstractItemView::ExtendedSelection);
    m_list->setAllColumnsShowFocus(true);
    // Clicks and keys open no editor; only the rename command does, by calling edit() itself.
    m_list->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_list->setModel(m_model);
    m_list->hide();
    static_cast<QBoxLayout*>(layout())->insertWidget(PLACE_LIST, m_list, 1);

    const auto add = [this](MIVQ_ACTION_ENUM id, auto slot) {
        QAction* action = m_manager->get_action(id);
        connect(action, &QAction::triggered, this, slot);
        m_list->addAction(action);
    };
    add(MIVQ_SOF_DELETE_ACTION, &BREQ_JTAG_WIDGET::on_sof_manager_delete);
    QAction* separator = breq_new_separator_action();
    // addAction() takes no ownership, so the list is made the parent that deletes the separator.
    separator->setParent(m_list);
    m_list->addAction(separator);
    add(MIVQ_SOF_ATTACH_ACTION, &BREQ_JTAG_WIDGET::on_sof_manager_attach);
    add(MIVQ_SOF_RENAME_ACTION, &BREQ_JTAG_WIDGET::on_sof_manager_rename);
    add(MIVQ_SOF_EXTRACT_ACTION, &BREQ_JTAG_WIDGET::on_sof_manager_extract);
    add(MIVQ_SOF_PROGRAM_ACTION, &BREQ_JTAG_WIDGET::on_sof_manager_program);
    // The state of the actions depends on the device and on acquisitions, too, so it is brought up
    // to date for the menu and not only when the selection changes.
    connect(m_list, &QWidget::customContextMenuRequested, this,
            &BREQ_JTAG_WIDGET::on_sof_manager_update_actions);
    mivq_set_actions_menu(m_list);
    connect(m_model, &QStandardItemModel::itemChanged, this, &BREQ_JTAG_WIDGET::on_sof_manager_item_renamed);
    connect(m_list->selectionModel(), &QItemSelectionModel::selectionChanged, this,
            &BREQ_JTAG_WIDGET::on_sof_manager_update_actions);
}

// --- what the session has ---

void BREQ_JTAG_WIDGET::on_update(QObject*, int hint) {
    // One of the three branches below is taken at most, with idle before running before refresh.
    // The bare BREQ_HINT_JTAG that the commands here send takes none, and updates just the table
    // and the actions.
    if (!breq_has_hint(hint, BREQ_HINT_JTAG)) return;
    if (breq_has_hint(hint, BREQ_HINT_IDLE))
        set_running(false);
    else if (breq_has_hint(hint, BREQ_HINT_RUNNING))
        set_running(true);
    else if (breq_has_hint(hint, BREQ_HINT_REFRESH))
        show_names();
    show_files(); // any edit may make them compatible, or no longer so
    on_sof_manager_update_actions();
}

void BREQ_JTAG_WIDGET::show_names() {
    QString name;
    get_jtag_chain_name(&name);
    // A name that the combo box does not have gives -1, which leaves nothing selected.
    m_hardware_combo->setCurrentIndex(m_hardware_combo->findText(name));
    get_jtag_device_name(&name);
    m_device_combo->setCurrentIndex(m_device_combo->findText(name));
    get_sof_file_name(&name);
    // Text that the user is still typing is kept. Once the field loses the focus, or was not
    // edited, the session's name replaces it.
    if (!m_sof_edit->hasFocus() || !m_sof_edit->isModified()) m_sof_edit->setText(name);
    enable_program_button();
}

// Fills the table with a row for each file and, after the column of names, a column for each
// instance. Cells that exist are reused and only get a new text, so a refresh leaves the selection
// alone.
void BREQ_JTAG_WIDGET::show_files() {
    const BREQ_GUI_UPDATE filling;
    QStringList titles{tr("Attached SOF Files")};
    std::vector<int> rows;
    for (int row = 0; row < m_manager->get_num_instances(); ++row) {
        // Columns and the manager's rows differ because of this: if row 1 of rows 0 to 2 is a
        // power-up row, the rows 0 and 2 get the columns 1 and 2.
        if (m_manager->is_power_up_row(row)) continue;
        rows.push_back(row);
        titles += QString::fromUtf8(m_manager->get_instance_name_at(row));
    }
    const int count = get_file_count();
    // Has to be found out before the counts are set. The name column is fitted only when the
    // number of files changes or at the first filling, so that a width set by the user survives
    // other updates.
    const bool is_resized = m_model->rowCount() != count || m_model->columnCount() == 0;
    m_model->setColumnCount(static_cast<int>(titles.size()));
    m_model->setHorizontalHeaderLabels(titles);
    m_model->setRowCount(count);
    const auto show = [this](int file, int column, const QString& text) {
        if (!m_model->item(file, column)) {
            auto* item = new QStandardItem;
            // Only names can be edited; the compatibility is derived.
            item->setEditable(column == 0);
            if (column == 0) item->setIcon(style()->standardIcon(QStyle::SP_FileIcon));
            m_model->setItem(file, column, item);
        }
        m_model->item(file, column)->setText(text);
    };
    // May be null, but then the count is 0 and the loop does not use it.
    const MVR_TX_SESSION* session = m_manager->get_tx_session();
    for (int file = 0; file < count; ++file) {
        show(file, 0, QString::fromUtf8(session->get_embedded_sof_filename_at(file)));
        const char* record = session->get_embedded_sof_inst_id_crc_at(file);
        for (std::size_t i = 0; i < rows.size(); ++i) {
            // A file without a record is not compared with the instances, and its cells stay
            // blank.
            const bool is_compatible = record && *m_manager->get_sof_compatibility_state(rows[i], record);
            show(file, static_cast<int>(i) + 1,
                 !record         ? QString()
                 : is_compatible ? "compatible"
                                 : "not compatible");
        }
    }
    if (is_resized) m_list->resizeColumnToContents(0);
}

bool BREQ_JTAG_WIDGET::is_file_list_shown() const {
    // isVisible() would also be false while the whole panel is hidden, and the next toggle would
    // then go the wrong way.
    return !m_list->isHidden();
}

void BREQ_JTAG_WIDGET::on_sof_manager_toggle() {
    const bool is_shown = !is_file_list_shown();
    // Read before the list is hidden, as it is what the panel can shrink by.
    const int height = m_list->height();
    m_toggle_button->setText(is_shown ? "<<" : ">>");
    m_list->setVisible(is_shown);
    // The stretch takes the spare height only while the list is hidden; otherwise it gets 0 and
    // the list has the room.
    static_cast<QBoxLayout*>(layout())->setStretch(PLACE_LIST + 1, !is_shown);
    if (!is_shown) emit height_changed(-height);
    m_manager->set_visible_state("sof manager visible", is_shown);
}

// --- commands ---

int BREQ_JTAG_WIDGET::get_file_count() const {
    const MVR_TX_SESSION* session = m_manager->get_tx_session();
    // Without a session there are no files, which spares the callers a test of their own.
    return session ? session->get_embedded_sof_file_count() : 0;
}

// Gives -1 unless exactly one row is selected. The comparison with the session's count covers a
// table that still has more rows than the session has files.
int BREQ_JTAG_WIDGET::get_selected_file() const {
    const QModelIndexList rows = m_list->selectionModel()->selectedRows();
    return rows.size() == 1 && rows.first().row() < get_file_count() ? rows.first().row() : -1;
}

void BREQ_JTAG_WIDGET::on_sof_manager_update_actions() {
    const auto count = m_list->selectionModel()->selectedRows().size();
    QString hardware;
    QString device;
    // True only if the session has both, hardware and device; programming needs them and also that
    // no instance is acquiring.
    const bool has_device = m_manager->get_jtag_hardware(&hardware) && m_manager->get_jtag_device(&device);
    m_manager->enable_action(MIVQ_SOF_DELETE_ACTION, count > 0);
    m_manager->enable_action(MIVQ_SOF_ATTACH_ACTION, true);
    m_manager->enable_action(MIVQ_SOF_RENAME_ACTION, count == 1);
    m_manager->enable_action(MIVQ_SOF_EXTRACT_ACTION, count == 1);
    m_manager->enable_action(MIVQ_SOF_PROGRAM_ACTION,
                             count == 1 && has_device && !m_manager->is_any_instance_acquiring());
}

void BREQ_JTAG_WIDGET::on_sof_manager_embed() {
    store_file(); // the button leaves the focus, and what was typed, in the field
    if (m_manager->embed_sof_file(m_sof_edit->text(), nullptr) && !is_file_list_shown())
        on_sof_manager_toggle();
    // Called directly and not by a queued signal, so the new file is in the table when the command
    // returns.
    on_update(nullptr, BREQ_HINT_JTAG);
}

void BREQ_JTAG_WIDGET::on_sof_manager_attach() {
    MIVQ_FILE_DLG* files = create_file_dialog(this, tr("Attach SOF File"));
    files->setFileMode(QFileDialog::ExistingFiles);
    const auto dialog = breq_run_dialog(files);
    // There may be no dialog at all afterwards, so that is tested before its result.
    if (!dialog || !dialog->result()) return;
    for (const QString& file : dialog->selectedFiles())
        m_manager->embed_sof_file(file, nullptr);
    on_update(nullptr, BREQ_HINT_JTAG);
}

void BREQ_JTAG_WIDGET::on_sof_manager_delete() {
    // The prompt may let other events run, and the panel may be gone when it returns. The pointer
    // is null then, and no member may be touched.
    const QPointer panel(this);
    if (!m_list->selectionModel()->hasSelection() ||
        breq_msg_ynbreq_no_undo_support()->prompt() != MSG_PROMPT::MSG_VALUE_YES || !panel)
        return;
    // Runs from the end because a removal moves the later files up: with 1 and 3 selected,
    // removing 1 first would turn 3 into 2. The table's selection still has the old numbers here.
    for (int file = get_file_count() - 1; file >= 0; --file)
        if (m_list->selectionModel()->isRowSelected(file))
            m_manager->get_tx_session()->remove_embedded_sof_at(file);
    // The selected row numbers would stand for other files after the update.
    m_list->clearSelection();
    m_manager->update_modified_flag();
    on_update(nullptr, BREQ_HINT_JTAG);
}

void BREQ_JTAG_WIDGET::on_sof_manager_rename() {
    // The editor reports its result through itemChanged, which leads to
    // on_sof_manager_item_renamed().
    if (const int file = get_selected_file(); file >= 0) m_list->edit(m_model->index(file, 0));
}

void BREQ_JTAG_WIDGET::on_sof_manager_item_renamed(QStandardItem* item) {
    // show_files() changes items, too. Without this test its own texts would be taken for renames
    // by the user.
    if (BREQ_TX_MANAGER::m_updating_gui || item->column() != 0) return;
    // An empty name is not stored, and the update below brings the former one back.
    if (!item->text().isEmpty() && item->row() < get_file_count()) {
        m_manager->get_tx_session()->rename_embedded_sof_filename_at(item->row(), item->text().toUtf8());
        m_manager->update_modified_flag();
    }
    m_manager->update_all_views(nullptr, BREQ_HINT_JTAG); // with the name that the session has
}

// Writes an attached file to the path. On failure it has told the user already when it returns
// false: that the path cannot be written if a failure is known for it, else that the extraction
// failed.
bool BREQ_JTAG_WIDGET::extract(int file, const QString& path) {
    if (m_manager->get_tx_session()->extract_sof_file(file, path.toUtf8())) return true;
    const std::string name = path.toStdString();
    (fio_get_failure(name).empty() ? breq_msg_obreq_error_extract_embedded_sof_file()
                                   : breq_msg_obreq_cannot_save(breq_name_unwritten(name).c_str()))
        ->prompt();
    return false;
}

void BREQ_JTAG_WIDGET::on_sof_manager_extract() {
    const int file = get_selected_file();
    if (file < 0) return;
    MIVQ_FILE_DLG* target = create_file_dialog(this, tr("Extract SOF File"));
    target->setAcceptMode(QFileDialog::AcceptSave);
    target->setDefaultSuffix("sof");
    // The name comes from the session's file, which may come from anywhere.
    const QFileInfo session(QString::fromUtf8(m_manager->get_session()->get_data_session()->get_name()));
    // Only the last part of the name is proposed: "../other/top.sof" becomes "top.sof" in the
    // folder of the session.
    target->selectFile(session.absoluteDir().filePath(QFileInfo(m_model->item(file)->text()).fileName()));
    const auto dialog = breq_run_dialog(target);
    if (dialog && dialog->result()) extract(file, dialog->selectedFiles().value(0));
}

void BREQ_JTAG_WIDGET::on_sof_manager_program() {
    const int file = get_selected_file();
    // The folder is deleted with the file in it when this function returns, also after a failed
    // extraction.
    const QTemporaryDir folder;
    const QString path = folder.filePath(".vandrel_reserved_wdk_temp.sof");
    if (file < 0 || !extract(file, path)) return;
    // From here until it is cleared, get_sof_file_name() gives this path, so the base programs the
    // copy while the name in the session stays as it is.
    m_extracted_file = path;
    on_program();
    m_extracted_file.clear();
}

// A copied revision has the same session, which names the programming file of the first one.
void BREQ_JTAG_WIDGET::on_program() {
    QString file;
    get_sof_file_name(&file);
    // Only the last suffix goes: "top.v2.sof" gives the revision "top.v2".
    const std::string revision = QFileInfo(file).completeBaseName().toStdString();
    const std::string design = ogh_get_design_image_path(revision);
    std::error_code error; // of a file that isn't there
    // The user is asked only if the file's name is that of a revision in the project, the image of
    // that revision is not the current one's, and the file really is that image. With the error
    // code, a missing file gives false instead of an exception.
    const bool is_other = ZEB_MANAGER::get_zeb_manager()->is_revision_included_in_project(revision.c_str()) &&
                          design != ogh_get_design_image_path() &&
                          std::filesystem::equivalent(file.toStdString(), design, error);
    const QPointer panel(this);
    if (is_other &&
        (breq_msg_ynbreq_other_revision(revision.c_str())->prompt() != MSG_PROMPT::MSG_VALUE_YES || !panel))
        return;
    KEPQ_JTAG_WIDGET::on_program();
}

// --- what the base asks and tells ---

bool BREQ_JTAG_WIDGET::get_jtag_chain_name(QString* name) {
    // The manager's result is turned round: it is true when there is hardware, so true from here
    // means that there is none. The same holds for the device below.
    return !m_manager->get_jtag_hardware(name);
}

bool BREQ_JTAG_WIDGET::get_jtag_device_name(QString* name) {
    return !m_manager->get_jtag_device(name);
}

bool BREQ_JTAG_WIDGET::store_sof_file_name(const QString& name) {
    return m_manager->set_jtag_chain(name);
}

bool BREQ_JTAG_WIDGET::get_sof_file_name(QString* name) {
    // Whoever asks while an attached file is being programmed gets the temporary path,
    // show_names() included.
    if (m_extracted_file.isEmpty()) return m_manager->get_sof_file_name(name);
    *name = m_extracted_file;
    return true;
}

bool BREQ_JTAG_WIDGET::store_jtag_hardware(const QString& name, bool notify) {
    return m_manager->set_jtag_hardware(name, notify);
}

bool BREQ_JTAG_WIDGET::store_jtag_device(const QString& name, bool notify) {
    return m_manager->set_jtag_device(name, notify);
}

void BREQ_JTAG_WIDGET::on_jtag_state_changed(int flags) {
    if (!(flags & STATE_CHANGED)) return;
    // While the device is read or programmed only this window's views are told to wait. The end of
    // it goes to the instances of all analyzer windows.
    if (flags & (STATE_READING | STATE_PROGRAMMING)) {
        m_manager->update_all_views(nullptr, BREQ_HINT_INSTANCES | BREQ_HINT_WAIT_FOR_JTAG);
        return;
    }
    // All windows use the device, which may have another design now.
    for (HOB_FRAME_WND* window :
         HOB_FRAME_MGR::get_frame_mgr()->get_opened_frame_wnd_list(MIV_CLSID_BRE_DEFAULT_DOC))
        if (auto* analyzer = qobject_cast<BREQ_FRAME_WND*>(window))
            analyzer->get_tx_manager()->update_all_views(nullptr, BREQ_HINT_INSTANCES);
}

// A run of another window would end, as its samples would with it.
QString BREQ_JTAG_WIDGET::find_obstacle() {
    const bool is_in_use = TAD_CONTROL::is_device_in_use(m_hardware_combo->currentText().toUtf8(),
                                                         m_device_combo->currentText().toUtf8());
    // An empty text means that nothing is in the way. The question is about the hardware and
    // device that the combo boxes show.
    return QString::fromStdString(is_in_use ? breq_msg_ebreq_jtag_err_handware_busy.get_text() : "");
}

MSG_I* BREQ_JTAG_WIDGET::create_ready_message() {
    // release() gives up the ownership, here and in the functions below, so the caller has to
    // delete the message.
    return breq_msg_ibreq_jtag_ready().release();
}
MSG_I* BREQ_JTAG_WIDGET::create_running_message() {
    return breq_msg_ibreq_jtag_running().release();
}
MSG_I* BREQ_JTAG_WIDGET::create_looking_for_devices_message() {
    return breq_msg_ibreq_jtag_looking_for_devices().release();
}
MSG_I* BREQ_JTAG_WIDGET::create_programming_device_message() {
    return breq_msg_ibreq_jtag_programming_device().release();
}
MSG_I* BREQ_JTAG_WIDGET::create_no_device_selected_message() {
    return breq_msg_ibreq_jtag_no_device_selected().release();
}
MSG_I* BREQ_JTAG_WIDGET::create_no_devices_detected_message() {
    return breq_msg_ibreq_jtag_no_devices_detected().release();
}
MSG_I* BREQ_JTAG_WIDGET::create_selected_device_not_found_message() {
    return breq_msg_ibreq_jtag_selected_device_not_found().release();
}
// The same message that the instance table puts in its status line when a read fails without a
// known obstacle.
MSG_I* BREQ_JTAG_WIDGET::create_communication_error_message() {
    return breq_msg_ibreq_jtag_communication_error().release();
}
