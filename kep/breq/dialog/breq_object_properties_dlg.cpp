/*
 * Gathers what the selected boxes have in common into one property set and lets two pages edit
 * that set in place. The general page deals with the type, the parameter page with the settings
 * that go with it. The boxes are just read, so the caller fetches the result with
 * get_properties(). The propose functions add defaults that depend on what the user does before
 * accepting.
 */
#include "dialog/breq_object_properties_dlg.h"

#include "condition/breq_object.h"
#include "dialog/breq_general_widget.h"
#include "dialog/breq_parameter_widget.h"

#include <QPushButton>
#include <QTabWidget>
#include <QVBoxLayout>

BREQ_OBJECT_PROPERTIES_DLG::BREQ_OBJECT_PROPERTIES_DLG(QWidget* parent, const BREQ_OBJECT_ARRAY& objects,
                                                       MVR_DATA_MNEMONICS* mnemonics, bool is_new,
                                                       BREQ_LOCK_MODE lock_mode, bool is_power_up)
    : BREQ_DIALOG(parent, "Object Properties")
    , m_shown_copy(&m_objects, is_power_up)
    , m_properties(m_objects.create()) {
    int count = 0;
    bool has_fixed_type = lock_mode != BREQ_LOCK_NONE || is_power_up;
    for (const BREQ_OBJECT* object : objects.get_objects()) {
        if (!object->is_selected()) continue;
        ++count;
        m_properties.intersect(object->get_properties());
        const int type = object->get_type();
        // One such box among the selected ones is enough to fix the type for all of them.
        if (type == BREQ_OTYPE_RESULT || type == BREQ_OTYPE_INCREMENTAL_CONDITION) has_fixed_type = true;
    }

    m_general_page = new BREQ_GENERAL_WIDGET(&m_properties, count > 1, has_fixed_type);
    m_parameter_page = new BREQ_PARAMETER_WIDGET(&m_properties, mnemonics, lock_mode, is_power_up);
    auto* tabs = make<QTabWidget>("tabs");
    tabs->addTab(m_general_page, "General");
    tabs->addTab(m_parameter_page, "Parameters");
    // The type may have changed on the other page, and with it the list of parameters.
    connect(tabs, &QTabWidget::currentChanged, m_parameter_page, &BREQ_PARAMETER_WIDGET::refresh_parameters);
    QDialogButtonBox* buttons = make_buttons();
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(tabs);
    layout->addWidget(buttons);

    if (is_new) {
        QPushButton* ok = buttons->button(QDialogButtonBox::Ok);
        ok->setEnabled(false);
        connect(m_general_page, &BREQ_GENERAL_WIDGET::type_chosen, ok, [ok] { ok->setEnabled(true); });
    } else {
        tabs->setCurrentWidget(m_parameter_page);
        m_parameter_page->setFocus();
    }
}

void BREQ_OBJECT_PROPERTIES_DLG::propose_radix(int format, const QString& table) {
    if (!m_properties.get_string_property(BREQ_SPROP_BUS_VALUE).isEmpty()) return;
    // The entries are kept whole, so that what goes back on acceptance is exactly what was there
    // before the proposal.
    const auto former_format = m_properties.get_int_entry(BREQ_IPROP_DISPLAY_FORMAT);
    const auto former_table = m_properties.get_string_entry(BREQ_SPROP_MNEMONIC_TABLE);
    m_properties.set_int_property(BREQ_IPROP_DISPLAY_FORMAT, format);
    m_properties.set_string_property(BREQ_SPROP_MNEMONIC_TABLE, table);
    m_parameter_page->refresh_parameters();
    // Runs on acceptance with its own copies of the former entries. If the bus value is still
    // empty, the proposed radix and table are taken out again; if one was entered, they stay.
    connect(this, &QDialog::accepted, this, [=, this] {
        if (!m_properties.get_string_property(BREQ_SPROP_BUS_VALUE).isEmpty()) return;
        m_properties.int_entry(BREQ_IPROP_DISPLAY_FORMAT) = former_format;
        m_properties.string_entry(BREQ_SPROP_MNEMONIC_TABLE) = former_table;
    });
}

void BREQ_OBJECT_PROPERTIES_DLG::propose_signed_comparison() {
    // Runs at each choice of a type: a comparison sets the property to 1, another type chosen
    // afterwards sets it back to 0.
    connect(m_general_page, &BREQ_GENERAL_WIDGET::type_chosen, this, [this](int type) {
        m_properties.set_int_property(BREQ_IPROP_SIGNED_COMPARISON, type == BREQ_OTYPE_COMPARISON);
    });
}

std::unique_ptr<MSG_O> BREQ_OBJECT_PROPERTIES_DLG::check() const {
    return m_parameter_page->check();
}
