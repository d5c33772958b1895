#pragma once

#include "condition/breq_object_array.h"
#include "condition/breq_property.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_dialog.h"

class BREQ_GENERAL_WIDGET;
class BREQ_PARAMETER_WIDGET;
class MVR_DATA_MNEMONICS;

// Asks for the properties of the selected boxes of a drawn condition. The boxes themselves stay as they are.
class BREQ_OBJECT_PROPERTIES_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    // New boxes have no type yet: the user must choose one. The mnemonic tables may be null.
    BREQ_OBJECT_PROPERTIES_DLG(QWidget* parent, const BREQ_OBJECT_ARRAY& objects,
                               MVR_DATA_MNEMONICS* mnemonics, bool is_new, BREQ_LOCK_MODE lock_mode,
                               bool is_power_up);

    // What a bus value that is not given yet begins with: a BREQ_BUS_VALUE_FORMAT, and the mnemonic table
    // that takes its place, if any. It counts only when the user enters a value.
    void propose_radix(int format, const QString& table);
    // What the boxes begin with when they become comparisons.
    void propose_signed_comparison();

    // What all boxes have in common or was entered, for BREQ_PROPERTY::copy_set_properties().
    const BREQ_PROPERTY& get_properties() const { return m_properties; }

    std::unique_ptr<MSG_O> check() const override;

    BREQ_GENERAL_WIDGET* get_general_page() const { return m_general_page; }
    BREQ_PARAMETER_WIDGET* get_parameter_page() const { return m_parameter_page; }

private:
    // A box that stands for all of them.
    BREQ_OBJECT_ARRAY m_objects;
    BREQ_SHOWN_COPY m_shown_copy;
    BREQ_PROPERTY m_properties;
    BREQ_GENERAL_WIDGET* m_general_page;
    BREQ_PARAMETER_WIDGET* m_parameter_page;
};
