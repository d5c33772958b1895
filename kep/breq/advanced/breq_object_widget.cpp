#include "advanced/breq_object_widget.h"

BREQ_OBJECT_WIDGET::BREQ_OBJECT_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager, MIVQ_LOCATE_MENU*)
    : QWidget(parent)
    , m_manager(manager) {
    setFocusPolicy(Qt::ClickFocus);
}
