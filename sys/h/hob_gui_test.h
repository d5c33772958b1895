#pragma once

#include <QAction>
#include <QList>
#include <QString>

class QDeadlineTimer;
class QWidget;

// The property of a disabled action that says why it can't be chosen. Scripts that try hear it.
inline constexpr char HOB_ACTION_OBSTACLE[] = "obstacle";

// The widget with that window title, or null.
QWidget* hob_find_widget_by_title(const QString& title);
// The first action with that status tip, depth first into the sub-menus; or null.
QAction* hob_find_action_by_status_tip(const QString& status_tip, QList<QAction*> actions);
// Whether somebody can answer a dialog: a user, or the script of a test.
bool hob_can_ask();
// How many commands of scripts run inside one another.
int hob_get_command_depth();
// Whether a script of a test answers the dialog that is up, or may do so before the limit. The dialog came at
// that depth.
bool hob_is_answer_coming(int depth, const QDeadlineTimer& limit);
// In regression-test mode has the script answer the modal dialog that is up after that many milliseconds.
void hob_prepare_for_modal_dlg_if_in_test(const QString& script, int milliseconds);
// Takes back the script that still waits for its dialog; false when none does.
bool hob_forget_modal_dlg_script();
