/*
 * Lists the revisions of the open project and lets the user switch between them, create them and
 * delete them. The list is rebuilt from ZEB_MANAGER by refresh(), which runs when the dialog is
 * shown, after a create or delete attempt, and on certain notifications while it is visible. The
 * bold font of a row is also state: refresh() sets it for the current revision, and
 * enable_buttons() reads it back to decide what may be done with the selected row. Creating and
 * deleting ask their questions first, then act, refresh and report errors.
 */
#include "tolm_revisions_dlg.h"

#include <fio_failure.h>
#include <hob_frame_wnd.h>
#include <hob_prj_ui_mgr.h>
#include <kep_ogh.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <mivq_message_box.h>
#include <QHBoxLayout>
#include <QInputDialog>
#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>
#include <tool_functions.h>
#include <yux_zeb.h>

TOLM_REVISIONS_DLG::TOLM_REVISIONS_DLG(QWidget* parent)
    : MIVQ_DIALOG(parent)
    , m_list(new QListWidget)
    , m_current(new QPushButton(tr("&Set Current")))
    , m_create(new QPushButton(tr("C&reate...")))
    , m_delete(new QPushButton(tr("&Delete"))) {
    setWindowTitle(tr("Revisions"));
    m_list->setObjectName("m_list");
    auto* close_button = new QPushButton(tr("Close"));
    auto* buttons = new QVBoxLayout;
    for (QPushButton* button : {m_current, m_create, m_delete})
        buttons->addWidget(button);
    buttons->addStretch();
    buttons->addWidget(close_button);
    auto* layout = new QHBoxLayout(this);
    layout->addWidget(m_list, 1);
    layout->addLayout(buttons);
    // The button and a double click share one slot, but a double click still arrives while the
    // button is disabled, so make_current() has to check the button itself.
    connect(m_current, &QPushButton::clicked, this, &TOLM_REVISIONS_DLG::make_current);
    connect(m_list, &QListWidget::itemDoubleClicked, this, &TOLM_REVISIONS_DLG::make_current);
    connect(m_list, &QListWidget::currentItemChanged, this, &TOLM_REVISIONS_DLG::enable_buttons);
    connect(m_create, &QPushButton::clicked, this, &TOLM_REVISIONS_DLG::create_revision);
    connect(m_delete, &QPushButton::clicked, this, &TOLM_REVISIONS_DLG::delete_revision);
    connect(close_button, &QPushButton::clicked, this, &QDialog::reject);
}

void TOLM_REVISIONS_DLG::showEvent(QShowEvent* event) {
    // Notifications are ignored while the dialog is hidden, so the list may be out of date by the
    // time it is shown again.
    refresh();
    MIVQ_DIALOG::showEvent(event);
}

bool TOLM_REVISIONS_DLG::on_ntfq_notify(int id, std::uint64_t, bool ok) {
    // Being static, the message ids are looked up once, on the first notification. Flow start and
    // finish are among them because a running flow disables the buttons.
    static const int changes[] = {ntfq_get_message(NTFQ_MSG_POST_NOTIFY_PROJECT_OPEN),
                                  ntfq_get_message(NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE),
                                  ntfq_get_message(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED),
                                  ntfq_get_message(NTFQ_MSG_POST_NOTIFY_FLOW_START),
                                  ntfq_get_message(NTFQ_MSG_POST_NOTIFY_FLOW_FINISH)};
    if (isVisible() && std::ranges::find(changes, id) != std::end(changes)) refresh();
    return ok;
}

void TOLM_REVISIONS_DLG::refresh() {
    // The selection is kept by name, since clear() below deletes the items. If that revision is
    // gone afterwards, no row matches and nothing is selected again.
    const QString selected = get_selected();
    const QString current = QString::fromStdString(HOB_PRJ_UI_MGR::get_prj_ui_mgr()->get_revision_name());
    std::vector<std::string> names;
    ZEB_MANAGER::get_zeb_manager()->get_list_of_revisions_for_project(&names);
    m_list->clear();
    for (const std::string& name : names) {
        // Passing the list to the constructor appends the item and gives the list ownership of it.
        auto* item = new QListWidgetItem(QString::fromStdString(name), m_list);
        QFont font = item->font();
        font.setBold(item->text() == current);
        item->setFont(font);
        // Must come after setFont(): changing the current item triggers enable_buttons(), which
        // reads the bold font.
        if (item->text() == selected) m_list->setCurrentItem(item);
    }
    // Called even if the selection stays the same, because the buttons also depend on the project
    // being open and on the flow.
    enable_buttons();
}

void TOLM_REVISIONS_DLG::enable_buttons() {
    const bool can_change = HOB_PRJ_UI_MGR::get_prj_ui_mgr()->project_is_open() && !flow_is_active();
    const QListWidgetItem* item = m_list->currentItem();
    // The current revision can be neither made current again nor deleted. With "a" current and "b"
    // selected this is true; with "a" selected it is false.
    const bool other = can_change && item && !item->font().bold();
    m_create->setEnabled(can_change);
    m_current->setEnabled(other);
    m_delete->setEnabled(other);
}

QString TOLM_REVISIONS_DLG::get_selected() const {
    return m_list->currentItem() ? m_list->currentItem()->text() : QString();
}

void TOLM_REVISIONS_DLG::make_current() {
    const QString name = get_selected();
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (main && m_current->isEnabled()) main->sq2_revision_change(name);
}

void TOLM_REVISIONS_DLG::create_revision() {
    QInputDialog dialog(this);
    dialog.setWindowTitle(tr("Create Revision"));
    dialog.setLabelText(tr("Name of the new revision:"));
    dialog.resize(320, 0); // as wide as the title
    // Cancel and a name of nothing but blanks both give an empty string and end quietly; " rev2 "
    // becomes "rev2".
    const std::string name =
        dialog.exec() == QDialog::Accepted ? dialog.textValue().trimmed().toStdString() : "";
    if (name.empty()) return;
    const QString error = add_revision(name);
    refresh();
    if (!error.isEmpty()) mivq_message_box(error, MSG_PROMPT_TYPE_OK);
    activateWindow(); // a second box gives the keyboard to the main window
}

// Adds a copy of the current revision, or one with settings of that name that lie there when the user wants
// them. Empty unless something went wrong.
QString TOLM_REVISIONS_DLG::add_revision(const std::string& name) {
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    zeb_mgr->take_over_project_file();
    const QString shown_name = QString::fromStdString(name);
    // The message quotes the name that find_revision() returned, not the one typed.
    if (const std::string present = zeb_mgr->find_revision(name); !present.empty())
        return tr("The project has a revision %1 already.").arg(QString::fromStdString(present));
    // Has to precede the paths below, which are built from the name.
    if (PROJ_PROJECT::contains_illegal_characters(name))
        return tr("A revision can't have the name %1.").arg(shown_name);
    const std::string settings = zeb_mgr->get_project_path() + name + ".ksf";
    const std::string simulation = zeb_mgr->get_project_path() + name + ".sim.vcd";
    const bool has_settings = !FIO_FILE_SYSTEM::is_missing(settings);
    const auto is_wanted = [](const QString& question, const std::string& file) {
        return mivq_message_box(question.arg(QString::fromStdString(file)), MSG_PROMPT_TYPE_OK_CANCEL) ==
               MSG_PROMPT::MSG_VALUE_OK;
    };
    // On Cancel the empty result means "no error" to create_revision(), so no message follows.
    if (has_settings && !is_wanted(tr("There are already settings %1, perhaps of another project. Use and "
                                      "change them for the new revision?"),
                                   settings))
        return {};
    const std::string current =
        std::string(zeb_mgr->get_project_path()) + zeb_mgr->get_active_revision_name() + ".sim.vcd";
    // The question comes last, so it is asked only if no settings were accepted above, the
    // simulation has input and its bytes differ from those of the current revision's simulation.
    if (!has_settings && PROJ_PROJECT::has_input(simulation) &&
        !PROJ_PROJECT::have_same_bytes(simulation, current) &&
        !is_wanted(tr("There is already a simulation %1, perhaps of a deleted revision. Use it for the new "
                      "revision?"),
                   simulation))
        return {};
    // An empty base stands for using the settings already there. For a new "b" while "a" is
    // active, the base is "a" unless b.ksf exists.
    const std::string based_on = has_settings ? "" : zeb_mgr->get_active_revision_name();
    std::string unwritten;
    if (PROJ_PROJECT::add_revision_based_on(based_on, name, &unwritten)) {
        if (!has_settings) ogh_outdate_design_image(name);
        return {};
    }
    // The most specific cause wins: a named file that couldn't be written, then the manager's own
    // failure text for file errors, then a general message.
    if (!unwritten.empty())
        return tr("Can't write the file %1.")
            .arg(QString::fromStdString(unwritten + fio_get_failure(unwritten)));
    const auto status = zeb_mgr->get_last_error_status();
    return status == ZEB_MANAGER::FILE_NOT_WRITTEN || status == ZEB_MANAGER::FILE_NOT_READ
               ? QString::fromStdString(zeb_mgr->get_failure())
               : tr("Can't create a revision %1.").arg(shown_name);
}

void TOLM_REVISIONS_DLG::delete_revision() {
    const QString name = get_selected();
    // Looked up before asking, because it decides both the wording of the question and, through
    // the last argument of remove_revision_from_project(), whether the settings go too. The two
    // must agree.
    const QString sharing = QString::fromStdString(PROJ_PROJECT::find_sharing_project(name.toStdString()));
    const QString question =
        sharing.isEmpty()
            ? tr("Delete the revision %1 and its settings?").arg(name)
            : tr("Delete the revision %1? Its settings stay for the project %2.").arg(name, sharing);
    if (mivq_message_box(question, MSG_PROMPT_TYPE_OK_CANCEL) != MSG_PROMPT::MSG_VALUE_OK) return;
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    const auto status = zeb_mgr->remove_revision_from_project(name.toUtf8().constData(), sharing.isEmpty());
    // Runs after a failure as well, so the list shows what the project really holds; name is a
    // copy and outlives the cleared items.
    refresh();
    if (status == ZEB_MANAGER::FILE_NOT_WRITTEN || status == ZEB_MANAGER::FILE_NOT_READ)
        mivq_message_box(
            tr("Can't delete the revision %1. %2.").arg(name, QString::fromStdString(zeb_mgr->get_failure())),
            MSG_PROMPT_TYPE_OK);
    else if (status != ZEB_MANAGER::SUCCESS)
        mivq_message_box(tr("Can't delete the revision %1.").arg(name), MSG_PROMPT_TYPE_OK);
    activateWindow();
}

extern "C" QWidget* tolm_dyn_get_revisions_dlg(HOB_FRAME_WND* parent) {
    return new TOLM_REVISIONS_DLG(parent);
}

// Stops the build if the function's signature no longer fits its entry in tool_functions.h.
static_assert(tool_matches(TOLM_GET_REVISIONS_DLG, tolm_dyn_get_revisions_dlg));
