#pragma once

#include "dialog/breq_dialog.h"

class QListWidget;

// Asks which instance of a core an analyzer plug-in is to serve.
class BREQ_PLUGIN_HIERARCHY_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    BREQ_PLUGIN_HIERARCHY_DLG(QWidget* parent, const QStringList& hierarchies);

    QString get_hierarchy() const; // empty while none is selected

private:
    QListWidget* m_hierarchies;
};
