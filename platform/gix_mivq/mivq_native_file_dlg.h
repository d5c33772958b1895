#pragma once

#include "mivq_file_dlg.h"

class QCheckBox;
class QComboBox;

// File dialog with what the suite asks beside the name.
class MIVQ_NATIVE_FILE_DLG : public MIVQ_FILE_DLG {
    Q_OBJECT

public:
    enum SPECIAL_MODE : int {
        NOTHING = 0,
        ADD_TO_PROJECT_AND_OPEN_AS = 1,
        ADD_TO_PROJECT = 2,
        NEW_PROJECT = 3
    };

    explicit MIVQ_NATIVE_FILE_DLG(QWidget* parent = nullptr);

    // 1: check box "Add file to current project" and combo box "Open as" (0 automatic, 1 text); 2: the check
    // box alone; 3: check box "Create new project based on this file"; 0: nothing.
    void set_special_mode(int mode);

    // Null when the mode has none.
    QCheckBox* get_check_box() { return m_check_box; }
    QComboBox* get_open_as_combo() { return m_open_as; }

private:
    QCheckBox* m_check_box = nullptr;
    QComboBox* m_open_as = nullptr;
    QWidget* m_extras = nullptr;
};
