#pragma once

#include "mvr_tx_editor.h"

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;
class MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE;
class MVR_TX_GENERIC_NODE_FACTORY_INTERFACE;
class MVR_TX_TRIGGER_IN;
class MVR_TX_TRIGGER_OUT;

// These two editors fill the trigger input and output from their saved nodes, or else from the settings of
// the signal set, and their conditions from the trigger; they write all of it. Nothing is taken over; without
// a data trigger the defaults are loaded.

class MVR_TX_EDITOR_TRIGGER_IN : public MVR_TX_EDITOR_ABSTRACT {
public:
    MVR_TX_EDITOR_TRIGGER_IN(MVR_DATA_TRIGGER* data_trigger, MVR_TX_TRIGGER_IN* trigger_in,
                             MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
                             MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory);
    void load() override;
    void commit() override;

private:
    void load_source();
    void commit_source();

    MVR_DATA_TRIGGER* m_data_trigger;
    MVR_TX_TRIGGER_IN* m_trigger_in;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* m_xml_presentation;
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* m_node_factory;
};

class MVR_TX_EDITOR_TRIGGER_OUT : public MVR_TX_EDITOR_ABSTRACT {
public:
    MVR_TX_EDITOR_TRIGGER_OUT(MVR_DATA_TRIGGER* data_trigger, MVR_TX_TRIGGER_OUT* trigger_out,
                              MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
                              MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory);
    void load() override;
    void commit() override;

private:
    void load_targets();
    void commit_targets();

    MVR_DATA_TRIGGER* m_data_trigger;
    MVR_TX_TRIGGER_OUT* m_trigger_out;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* m_xml_presentation;
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* m_node_factory;
};

// For an instance that has another name now, or is gone (null): the signal set listens to it as before, or to
// none.
void mvr_tx_rename_trigger_in_source(MVR_DATA_SIGNAL_SET* set, const char* old_name, const char* new_name);
