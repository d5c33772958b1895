#pragma once

#include "controller/breq_plugin_struct.h"
#include "dialog/breq_dialog.h"

#include <QMap>

class BREQ_TX_MANAGER;
class QLabel;
class QLineEdit;
class QTreeWidget;

// Lets the user set the options of plug-in tables. Options of one name share a row; what the user changes
// there goes to all of them. OK hands the settings over, and the dialog stays open while a plug-in refuses
// one.
class BREQ_PLUGIN_OPTION_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    BREQ_PLUGIN_OPTION_DLG(QWidget* parent, BREQ_TX_MANAGER* manager, const BREQ_PLUGIN_STRUCT_LIST& tables);

public slots:
    void accept() override;

private:
    void place_fields();
    void on_selection_changed();
    void on_text_changed(const QString& text);
    void on_file_browse();
    BREQ_PLUGIN_STRUCT_LIST get_changed_tables() const; // with the user's settings

    BREQ_TX_MANAGER* m_manager;
    const BREQ_PLUGIN_STRUCT_LIST m_tables;
    QMap<QString, BREQ_PLUGIN_USER_OPTION> m_options; // the last one of each name
    QMap<QString, QString> m_changes;                 // new settings by the options' names
    QLabel* m_name;
    QLineEdit* m_setting;
    QPushButton* m_browse;
    QLabel* m_description;
    QTreeWidget* m_list;
};
