#pragma once

#include "mivq_dialog.h"

#include <vector>
#include <zyl_msg.h>

// A text with buttons, of which the Enter key presses the first. Scripts answer it like any dialog: accept()
// means OK or Yes, reject() means Cancel, or No where there is no Cancel.
class MIVQ_PROMPT_DLG : public MIVQ_DIALOG {
    Q_OBJECT

public:
    MIVQ_PROMPT_DLG(const QString& text, const std::vector<MSG_PROMPT::MSG_VALUE>& values);

    // Runs the dialog and returns the button.
    MSG_PROMPT::MSG_VALUE ask();

    void done(int result) override;

private:
    MSG_PROMPT::MSG_VALUE get_value_of_result(int result) const;

    std::vector<MSG_PROMPT::MSG_VALUE> m_values;
    int m_pressed = 0;
};
