/*
 * Moves a mnemonic table between the session and a plain struct that can be edited apart from it,
 * and turns typed values into the patterns such a table holds.
 */
#include "dialog/breq_mnemonic_set.h"

#include "value/breq_trigger_value.h"

#include <mvr_data_mnemonics.h>
#include <mvr_xml_lock.h>

BREQ_MNEMONIC_SET BREQ_MNEMONIC_SET::read(const MVR_DATA_MNEMONICS_TABLE& table) {
    BREQ_MNEMONIC_SET set;
    set.name = QString::fromUtf8(table.get_name());
    set.width = table.get_width();
    for (int i = 0; i < table.get_num_entries(); ++i)
        set.entries.push_back(
            {QString::fromUtf8(table.get_value(i)), QString::fromUtf8(table.get_first_symbol(i))});
    return set;
}

void BREQ_MNEMONIC_SET::write(MVR_DATA_MNEMONICS* tables) const {
    const MVR_XML_DOM_GUARD guard;
    // The former table goes first, so an entry removed while editing does not linger in the new
    // one.
    tables->delete_table(name.toUtf8());
    MVR_DATA_MNEMONICS_TABLE* const table = tables->create_table(name.toUtf8(), width);
    // The order is kept because the first fitting entry names a value; add_entry() takes the
    // symbol before the pattern.
    for (const BREQ_MNEMONIC_ENTRY& entry : entries)
        table->add_entry(entry.symbol.toUtf8(), entry.pattern.toUtf8());
}

QString breq_read_mnemonic_pattern(const QString& text, int width) {
    const auto [digits, radix] = breq_drop_marks(text, {MVR_GTYPE_BIN, width});
    return breq_does_value_fit(digits, radix, width) ? breq_get_value_pattern(digits, radix, width)
                                                     : QString();
}
