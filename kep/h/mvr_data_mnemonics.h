#pragma once

#include "mvr_data_mnemonics_tables.h"

// The user's mnemonic tables of a session.
class MVR_DATA_MNEMONICS : public MVR_DATA_MNEMONICS_TABLES {
public:
    // A new collection, its element not attached yet.
    explicit MVR_DATA_MNEMONICS(xercesc::DOMDocument* document)
        : MVR_DATA_MNEMONICS_TABLES(document, u"mnemonics") {}
    MVR_DATA_MNEMONICS(xercesc::DOMDocument*, xercesc::DOMElement* element)
        : MVR_DATA_MNEMONICS_TABLES(element) {}
};
