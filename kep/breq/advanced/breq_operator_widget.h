#pragma once

#include "widget/breq_panel.h"

class QStandardItemModel;
class QTreeView;

// The library of operators and inputs for drawn conditions, from which boxes are dragged onto the canvas.
class BREQ_OPERATOR_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    explicit BREQ_OPERATOR_WIDGET(QWidget* parent);

    // The library from whose list something is dragged; null for other sources.
    static const BREQ_OPERATOR_WIDGET* find(const QObject* source);

    // The entries that are dragged; a group stands for all that is in it.
    QStringList get_selected_entries() const;

private:
    QStandardItemModel* m_model;
    QTreeView* m_tree;
};
