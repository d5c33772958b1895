#include "hob_search_toolbar.h"

#include "hob_locate.h"
#include "tool_functions.h"

#include <mivq_actions.h>
#include <mivq_safe_connect.h>
#include <QLayout>
#include <QLineEdit>
#include <zyl_cfg_ini.h>

HOB_SEARCH_TOOLBAR::HOB_SEARCH_TOOLBAR(QWidget* frame)
    : MIVQ_TOOL_BAR(QString())
    , m_search_textbox(new QLineEdit(this)) {
    if (!frame) MSG_INTERNAL_ERROR("no frame window associated with menu", "HOB");
    // No higher than the menu bar that it stands in.
    constexpr QSize ICON_SIZE(16, 16);
    setIconSize(ICON_SIZE);
    setContentsMargins({});
    layout()->setContentsMargins({});
    // The site belongs to the installation.
    const QString site = QString::fromStdString(cfg_get_value("hob_search_site"));
    m_search_textbox->setPlaceholderText((tr("Search") + u' ' + site).trimmed());
    mivq_safe_connect(m_search_textbox, SIGNAL(returnPressed()), this, SLOT(zarq_action()));
    addWidget(m_search_textbox);
    m_search_textbox->clearFocus();
    m_search_textbox->setFocusPolicy(Qt::ClickFocus);
    QAction* search = mivq_create_action(MIVQ_SEARCH_ACTION, this);
    mivq_safe_connect(search, SIGNAL(triggered()), this, SLOT(zarq_action()));
    addAction(search);
}

void HOB_SEARCH_TOOLBAR::zarq_action() {
    const QString text = m_search_textbox->text();
    if (text.isEmpty()) return;
    if (cfg_is_on("hob_use_hlz_app")) {
        // Without a self-help tool the search finds nothing; that is no reason to stop.
        constexpr char ANY_TOPIC[] = "-1";
        hob_open_self_help(text.toStdString(), ANY_TOPIC);
        return;
    }
    hob_call_tool(ZARQ_LAUNCH_BROWSER, text, 0);
}
