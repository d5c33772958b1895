#pragma once

#include "dialog/breq_dialog.h"
#include "dialog/breq_find.h"

class QCheckBox;
class QComboBox;
class QLineEdit;

// Asks for a text and shows where it stands, again and again until it is closed.
class BREQ_FIND_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    enum SEARCHED { NODE_LIST, DRAWN_CONDITION };

    BREQ_FIND_DLG(QWidget* parent, SEARCHED searched, const BREQ_FIND_OPTIONS& options,
                  BREQ_FIND_SOURCE source);

    // Those of the last search, or the ones that the dialog began with.
    const BREQ_FIND_OPTIONS& get_options() const { return m_options; }

public slots:
    void find_next(); // the first search begins at the end of the list

private:
    using BOXES = std::vector<std::pair<QCheckBox*, int>>; // with the bits that they stand for

    void place_fields();
    static int get_bits(const BOXES& boxes); // of those that are checked
    void update_controls();

    const BREQ_FIND_SOURCE m_source;
    BREQ_FIND_OPTIONS m_options;
    bool m_has_searched = false;
    QLineEdit* m_text;
    BOXES m_option_boxes;
    BOXES m_find_in_boxes;
    QComboBox* m_direction;
    QCheckBox* m_all;
    QPushButton* m_find_next;
};
