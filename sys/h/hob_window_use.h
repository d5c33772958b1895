#pragma once

#include <fio_clsid.h>
#include <functional>

class HOB_FRAME_WND;
class QWidget;

// In which order the user works in the suite's windows. Commands act on the one that he used last.

// The window of a matching class that the user works in or worked in last; null without one. It is also null,
// and `is_closed` true, when somebody else has closed the one that the running script worked in.
HOB_FRAME_WND* hob_find_used_window(const std::function<bool(const GUID& clsid)>& matches,
                                    bool* is_closed = nullptr);

// For the windows themselves: one is new, or was activated; one closes, or is being destroyed. Once the user
// works beside a script, only what the script's own commands open or raise counts for it.
void hob_note_window_use(HOB_FRAME_WND* window, bool is_by_user = false);
void hob_forget_window_use(HOB_FRAME_WND* window);
// A command is about to press a key or the mouse in the widget. All other presses are the user's.
void hob_note_press(const QWidget* widget);
