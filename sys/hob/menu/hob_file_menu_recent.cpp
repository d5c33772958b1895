#include "hob_file_menu.h"
#include "hob_frame_wnd.h"
#include "hob_prj_ui_mgr.h"

#include <gix_cfgq.h>
#include <QPointer>
#include <wux_dev.h>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_msg.h>

// The lists of recent files and projects. Each entry has two actions, one in the File menu and one in the
// list's own sub-menu; the settings say which of them shows.

namespace {

constexpr int ENTRY_COUNT = 9, KEPT_COUNT = 100;

// Newest first, as the menus of all windows show them. The settings may have more by now, from other
// programs.
QStringList& get_list(bool files) {
    static QStringList lists[2];
    return lists[files];
}

bool is_never_cascaded() {
    static const bool never = cfg_is_on("hob_no_cascade_mru", false);
    return never;
}

} // namespace

QString HOB_FILE_MENU::get_reg(bool files) const {
    return QString::fromStdString(gen_get_module_filename()) +
           QLatin1String(files ? CFGQ_MIVQ_MRU_FILES : CFGQ_MIVQ_MRU_PROJECTS);
}

QStringList HOB_FILE_MENU::read_mru(bool files) const {
    QStringList list;
    for (const QString& entry : CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).value(get_reg(files)).toStringList()) {
        if (list.size() == KEPT_COUNT) break;
        const QString name = entry.trimmed();
        if (!name.isEmpty() && !list.contains(name, Qt::CaseInsensitive)) list.append(entry);
    }
    return list;
}

void HOB_FILE_MENU::create_mru(bool files) {
    QList<QAction*>& inline_actions = files ? m_file_actions : m_project_actions;
    HOB_QMENU* sub_menu = files ? m_file_menu : m_project_menu;
    for (HOB_QMENU* menu : {static_cast<HOB_QMENU*>(this), sub_menu}) {
        for (int i = 0; i < ENTRY_COUNT; ++i) {
            QAction* action = menu->addAction(QString());
            action->setData(i);
            action->setStatusTip(files ? tr("Opens this file") : tr("Opens this project"));
            action->setVisible(false);
            connect(action, &QAction::triggered, this,
                    files ? &HOB_FILE_MENU::mru_file : &HOB_FILE_MENU::mru_project);
            if (menu == this) inline_actions.append(action);
        }
    }
}

void HOB_FILE_MENU::update_mru(const QString& path, bool files, bool save) {
    QStringList& list = get_list(files);
    list = read_mru(files);
    if (!path.isEmpty()) {
        list.removeAll(path);
        list.prepend(path);
        if (list.size() > KEPT_COUNT) list.removeLast();
    }
    if (save) CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value(get_reg(files), list);
    update_mru_text(list, files ? m_file_actions : m_project_actions);
    update_mru_text(list, (files ? m_file_menu : m_project_menu)->actions());
}

void HOB_FILE_MENU::remove_mru(const QString& path, bool files) {
    QStringList list = read_mru(files);
    list.removeAll(path);
    CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value(get_reg(files), list);
    update_mru(QString(), files, false);
}

void HOB_FILE_MENU::update_mru_text(const QStringList& list, const QList<QAction*>& actions) {
    for (qsizetype i = 0; i < actions.size(); ++i) {
        const QString path = list.value(i).replace('&', "&&");
        actions[i]->setText(path.isEmpty() ? QString() : QStringLiteral("&%1 ").arg(i + 1) + path);
    }
}

void HOB_FILE_MENU::show_recent_lists() {
    constexpr int DEFAULT_COUNT = 5;
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
    int count = key.value(CFGQ_MIVQ_NUMBER_MRU_LISTS, DEFAULT_COUNT).toInt();
    if (count < 1 || count > ENTRY_COUNT) count = DEFAULT_COUNT;
    if (is_never_cascaded()) count = ENTRY_COUNT;
    const bool cascade = !is_never_cascaded() && key.value(CFGQ_MIVQ_CASCADE_MRU_MENUS, true).toBool();
    show_mru_action(count, cascade, true);
    show_mru_action(count, cascade, false);
}

void HOB_FILE_MENU::show_mru_action(int count, bool cascade, bool files) {
    const bool empty = get_list(files).isEmpty();
    HOB_QMENU* sub_menu = files ? m_file_menu : m_project_menu;
    sub_menu->menuAction()->setVisible(cascade || empty);
    sub_menu->menuAction()->setEnabled(!empty);
    show_action_list(cascade, sub_menu->actions(), count);
    show_action_list(!cascade, files ? m_file_actions : m_project_actions, count);
}

void HOB_FILE_MENU::show_action_list(bool show, const QList<QAction*>& actions, int count) {
    for (qsizetype i = 0; i < actions.size(); ++i)
        actions[i]->setVisible(show && i < count && !actions[i]->text().isEmpty());
}

int HOB_FILE_MENU::get_sender_action_data_int() const {
    const auto* action = qobject_cast<QAction*>(sender());
    MSG_CHECK(action != NULL, "HOB");
    return action->data().toInt();
}

void HOB_FILE_MENU::mru_file() {
    const QString path = get_list(true).value(get_sender_action_data_int());
    if (path.isEmpty() || m_frame->find_open_file(path, true) || !m_frame->save_modified(true)) return;
    const QPointer<HOB_FILE_MENU> self(this);
    if (m_frame->open_file(path, false, false, !m_frame->is_main_window(), true, true)) return;
    if (self) remove_mru(path, true);
}

void HOB_FILE_MENU::mru_project() {
    const QString path = get_list(false).value(get_sender_action_data_int());
    HOB_PRJ_UI_MGR* mgr = HOB_FRAME_WND::get_prj_ui_mgr();
    if (path.isEmpty() || !mgr) return;
    // The project takes other windows away, perhaps the one of this menu.
    const QPointer<HOB_FILE_MENU> self(this);
    if (mgr->open_project(path.toStdString(), "") || FIO_FILE_SYSTEM::exists(path.toStdString())) return;
    std::vector<DEV_FAMILY_ENUM> families;
    if (!DEV_FAMILY_MANAGER::filter_family_list(&families, DEV_FAMILY_NONE, {DEV_FAMILY_TRAIT_INSTALLED_5},
                                                true))
        return;
    if (self) remove_mru(path, false);
}
