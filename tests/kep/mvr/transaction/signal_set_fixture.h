/*
 * Gives a test a signal set in an XML document of its own and the node tree that belongs to it.
 * Wires are added to the signal set, load builds the tree from it and returns the tree as text,
 * and commit hands the same tree back to the presentation. The names, the factory and the front
 * are members, so changes made to the nodes between load and commit are seen by the commit.
 */
#pragma once

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_xml.h"
#include "transaction/mvr_tx_editor_signal_nodes_gen2_presentation.h"
#include "transaction/mvr_tx_editor_xml_dom_adapter.h"
#include "transaction/mvr_tx_node_factory.h"
#include "transaction/mvr_tx_node_vectorization.h"
#include "transaction/mvr_tx_trigger_gen2_node_name_set.h"
#include "tree_text.h"

#include <gtest/gtest.h>
#include <memory>
#include <xercesc/util/PlatformUtils.hpp>

// A signal set in a document of its own, and the node tree that the editors keep for it.
class SIGNAL_SET_FIXTURE : public testing::Test {
protected:
    SIGNAL_SET_FIXTURE() {
        // Has to come before any other use of Xerces, including the creation of the document
        // below.
        xercesc::XMLPlatformUtils::Initialize(); // never ended: the session model needs it too
        document.reset(xercesc::DOMImplementationRegistry::getDOMImplementation(u"Core")->createDocument(
            nullptr, u"session", nullptr));
        instance = std::make_unique<MVR_DATA_INSTANCE>(document.get(), "instance");
        signal_set = instance->create_signal_set("set", false);
    }

    MVR_DATA_SIGNAL_WIRE* add_wire(const char* name, MVR_DATA_WIRE_CAPTURE_TYPE type = MVR_WTYPE_BOTH,
                                   bool is_storage_qualifier = true, const char* alias = nullptr) {
        auto* wire =
            signal_set->create_wire(name, type, MVR_MTYPE_CLASSIC_TAP, true, alias, is_storage_qualifier);
        signal_set->append(wire, true);
        return wire;
    }

    MVR_TX_EDITOR_XML_DOM_ADAPTER presentation() {
        return {document.get(), signal_set->get_presentation_dom_node()};
    }

    std::string load() {
        auto xml = presentation();
        MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION(signal_set, &names, &xml, &factory, &front).load();
        return to_text(front.get_front());
    }
    // Expects the tree in front to be loaded already, or built by the test.
    void commit() {
        auto xml = presentation();
        MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION(signal_set, &names, &xml, &factory, &front).commit();
    }

    MVR_TX_GENERIC_NODE_INTERFACE* find(const std::string& name) {
        for (MVR_TX_GENERIC_NODE_ITERATOR i(front.get_front()); !i.is_end(); i.next())
            if (get_name(i.get()) == name) return i.get();
        return nullptr;
    }
    // The node must exist, since the result of find is not checked. A missing attribute reads as
    // "none", which keeps it apart from an empty one.
    std::string value(const std::string& node, const char* attribute) {
        const char* text = find(node)->get_attributes()->get_value(attribute);
        return text ? text : "none";
    }
    void set(const std::string& node, const char* attribute, const char* text) {
        find(node)->get_attributes()->set_value(attribute, text);
    }

    struct RELEASE {
        // A document made by a DOM implementation is given back with release, not with delete.
        void operator()(xercesc::DOMDocument* document) const { document->release(); }
    };
    // Declared before the instance, which is built on it, so that it is destroyed after it.
    std::unique_ptr<xercesc::DOMDocument, RELEASE> document;
    std::unique_ptr<MVR_DATA_INSTANCE> instance;
    MVR_DATA_SIGNAL_SET* signal_set;
    MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB factory;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT front;
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET names;
};
