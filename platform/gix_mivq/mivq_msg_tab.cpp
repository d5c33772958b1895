#include "mivq_msg_tab.h"

#include "mivq_msg_view.h"
#include "mivq_tree_filter_model.h"

#include <QComboBox>
#include <QHeaderView>
#include <QLineEdit>
#include <QVBoxLayout>
#include <zyl_msg.h>

namespace {

struct TYPE_FILTER {
    const char* name;
    int type; // -1 for all
};
constexpr TYPE_FILTER TYPE_FILTERS[] = {
    {QT_TRANSLATE_NOOP("MIVQ_MSG_TAB", "All messages"), -1},
    {QT_TRANSLATE_NOOP("MIVQ_MSG_TAB", "Errors"), MSG_POST_TYPE_ERROR},
    {QT_TRANSLATE_NOOP("MIVQ_MSG_TAB", "Warnings"), MSG_POST_TYPE_WARNING},
    {QT_TRANSLATE_NOOP("MIVQ_MSG_TAB", "Infos"), MSG_POST_TYPE_INFO},
    {QT_TRANSLATE_NOOP("MIVQ_MSG_TAB", "Debug messages"), MSG_POST_TYPE_DEBUG},
    {QT_TRANSLATE_NOOP("MIVQ_MSG_TAB", "Notes"), MSG_POST_TYPE_NOTE},
    {QT_TRANSLATE_NOOP("MIVQ_MSG_TAB", "Alerts"), MSG_POST_TYPE_ALERT},
};

// All message windows look at a model through the one filter that hangs on it.
QSortFilterProxyModel* get_filter(MIVQ_TREE_FILTER_MODEL* model) {
    if (!model->get_filter_model()) {
        auto* filter = new QSortFilterProxyModel(model);
        filter->setFilterCaseSensitivity(Qt::CaseInsensitive);
        filter->setFilterKeyColumn(-1);
        filter->setRecursiveFilteringEnabled(true);
        filter->setSourceModel(model);
        model->set_filter_model(filter);
    }
    return model->get_filter_model();
}

} // namespace

MIVQ_MSG_TAB::MIVQ_MSG_TAB(QWidget* parent)
    : QWidget(parent)
    , m_filter(new QLineEdit(this))
    , m_types(new QComboBox(this))
    , m_view(new MIVQ_MSG_VIEW(this)) {
    m_filter->setPlaceholderText(tr("Filter"));
    m_filter->setClearButtonEnabled(true);
    for (const TYPE_FILTER& filter : TYPE_FILTERS)
        m_types->addItem(tr(filter.name));
    auto* filters = new QHBoxLayout;
    filters->addWidget(m_types);
    filters->addWidget(m_filter, 1);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(1);
    layout->addLayout(filters);
    layout->addWidget(m_view, 1);
    connect(m_filter, &QLineEdit::textEdited, this, &MIVQ_MSG_TAB::filter_edited);
    connect(m_filter, &QLineEdit::textChanged, this, [this](const QString& text) {
        if (text.isEmpty()) filter_edited(text); // the clear button edits nothing
    });
    connect(m_types, &QComboBox::activated, this, &MIVQ_MSG_TAB::type_chosen);
    connect(m_view, &MIVQ_MSG_VIEW::messages_changed, this, &MIVQ_MSG_TAB::row_count_changed);
}

void MIVQ_MSG_TAB::set_model(MIVQ_TREE_FILTER_MODEL* model) {
    if (m_model) m_model->disconnect(this);
    m_model = model;
    m_seen = 0;
    if (model) {
        get_filter(model);
        connect_model();
    }
    m_view->show_messages(model);
}

void MIVQ_MSG_TAB::focus_messages() {
    m_view->setFocus();
}

void MIVQ_MSG_TAB::connect_model() {
    // Only the shell's model has these.
    const struct {
        const char* signal;
        const char* slot;
    } relays[] = {
        {SIGNAL(view_update_option_changed(QString, bool, bool)), SLOT(show_filter(QString, bool, bool))},
        {SIGNAL(view_update_reset_filter()), SLOT(clear_filter())},
        {SIGNAL(show_sort_indicator(int, Qt::SortOrder)), SLOT(show_sort_indicator(int, Qt::SortOrder))},
    };
    for (const auto& relay : relays) {
        const QByteArray signal = QMetaObject::normalizedSignature(relay.signal + 1);
        if (m_model->metaObject()->indexOfSignal(signal) >= 0)
            connect(m_model, relay.signal, this, relay.slot);
    }
}

int MIVQ_MSG_TAB::get_row_count() const {
    return m_model ? m_model->rowCount() : 0;
}

void MIVQ_MSG_TAB::filter_edited(const QString& text) {
    if (!m_model) return;
    get_filter(m_model)->setFilterFixedString(text);
    // Tells the other message windows.
    if (m_model->metaObject()->indexOfSlot("view_option_changed(QString,bool,bool)") >= 0)
        QMetaObject::invokeMethod(m_model, "view_option_changed", Q_ARG(QString, text), Q_ARG(bool, false),
                                  Q_ARG(bool, false));
}

void MIVQ_MSG_TAB::show_filter(QString text, bool, bool) {
    if (m_filter->text() == text) return;
    const QSignalBlocker blocker(m_filter);
    m_filter->setText(text);
}

void MIVQ_MSG_TAB::clear_filter() {
    show_filter({}, false, false);
    if (m_model) get_filter(m_model)->setFilterFixedString({});
}

void MIVQ_MSG_TAB::set_type_filter(int index) {
    if (index < 0 || index >= m_types->count()) return;
    m_types->setCurrentIndex(index);
    type_chosen(index);
}

void MIVQ_MSG_TAB::type_chosen(int index) {
    const int shown = TYPE_FILTERS[index].type;
    for (int type = 0; m_model && type < MSG_POST_TYPE_COUNT; ++type)
        m_model->set_type_shown(type, shown < 0 || shown == type);
    show_sort_indicator(-1, Qt::AscendingOrder); // the rows come back in the order of their time
}

void MIVQ_MSG_TAB::show_sort_indicator(int column, Qt::SortOrder order) {
    m_view->header()->setSortIndicator(column, order);
}
