#include "widget/breq_panel.h"

#include "widget/breq_controls.h"
#include "widget/breq_line_widget.h"

#include <mivq_icons.h>
#include <QAction>
#include <QApplication>
#include <QHBoxLayout>
#include <QLabel>
#include <QToolButton>

BREQ_PANEL::BREQ_PANEL(const QString& title, QAction* visible_action, QWidget* parent)
    : QFrame(parent)
    , m_title_row(new QHBoxLayout)
    , m_contents(new QVBoxLayout) {
    constexpr int TITLE_HEIGHT = 22;
    constexpr int TITLE_MARGIN = 7;
    setFrameStyle(QFrame::Panel | QFrame::Sunken);
    // The page behind it may have a colour that disabled controls cannot be read on.
    setPalette(breq_make_palette(QPalette::Window, QApplication::palette().window()));

    auto* top = new QHBoxLayout;
    top->setContentsMargins(TITLE_MARGIN, 0, 0, 0);
    top->addLayout(m_title_row, 1);
    m_title_row->addStrut(TITLE_HEIGHT);
    if (!title.isEmpty()) m_title_row->addWidget(new QLabel(title, this));
    if (visible_action) {
        auto* close = new QToolButton(this);
        close->setAutoRaise(true);
        close->setFocusPolicy(Qt::NoFocus); // the space bar must not close a panel that just opened
        close->setIcon(mivq_get_icon(MIVQ_ICON_CLOSE));
        close->setToolTip(tr("Close"));
        close->setAccessibleName(close->toolTip());
        top->addWidget(close);
        connect(close, &QToolButton::clicked, visible_action,
                [visible_action] { visible_action->setChecked(false); });
        connect(visible_action, &QAction::toggled, this, &QWidget::setVisible);
        if (!visible_action->isChecked()) hide();
    }

    // On a small screen only the title may have room.
    auto* contents = new QWidget(this);
    contents->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Ignored);
    contents->setLayout(m_contents);
    m_contents->setContentsMargins(0, 0, 0, 0);

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addLayout(top);
    layout->addWidget(new BREQ_LINE_WIDGET(this));
    layout->addWidget(contents, 1);
}
