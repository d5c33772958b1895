#pragma once

#include <QWidget>

class BREQ_PROPERTY;
class QComboBox;
class QLineEdit;

// The page of the Object Properties dialog that tells what the boxes are and how they are called.
class BREQ_GENERAL_WIDGET : public QWidget {
    Q_OBJECT

public:
    // Edits the set.
    BREQ_GENERAL_WIDGET(BREQ_PROPERTY* properties, bool are_several, bool has_fixed_type);

signals:
    void type_chosen(int type);

public slots:
    void object_type_combo_changed(int index);
    void object_alias_edit_changed(const QString& text);

private:
    BREQ_PROPERTY* m_properties;
    QComboBox* m_type_combo;
    QLineEdit* m_alias_edit;
    QLineEdit* m_name_edit;
};
