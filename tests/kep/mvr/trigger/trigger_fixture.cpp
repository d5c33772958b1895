/*
 * Builds the session that the trigger tests share, with a clock, seven wires and one bus, and
 * closes it afterwards. The helpers change that session in place: one sets the node version, one
 * adds wires, and one turns XML text into a trigger on the signal set.
 */
#include "trigger_fixture.h"

#include <xercesc/framework/MemBufInputSource.hpp>
#include <xercesc/parsers/XercesDOMParser.hpp>

// The order of the wires matters, because tests address them by index: clk_en is 0, wr is 1, it's
// is 2, and data[3] to data[0] are 3 to 6. The first two are also inputs 0 and 1 of the storage
// qualifier.
TRIGGER_FIXTURE::TRIGGER_FIXTURE() {
    m_session = m_manager->create_session("trigger_test.wdk");
    m_instance = m_session->create_wendrak_instance("inst");
    m_signals = m_instance->create_signal_set("set", false);
    m_signals->set_clock("clk", MVR_DATA_SIGNAL_SET::POSEDGE, MVR_MTYPE_CLASSIC_TAP);
    m_signals->set_sample_depth(128);
    add_wire("clk_en", MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true);
    add_wire("wr", MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true);
    add_wire("it's");

    MVR_DATA_SIGNAL_VIEW* view = m_signals->get_setup_view();
    MVR_DATA_SIGNAL_VIEW_NODE bus = view->create_bus_node("data");
    view->append_node(bus);
    // The first child is the highest bit, which fits the order of the names below.
    bus.set_lsb_to_msb(false);
    for (const char* name : {"data[3]", "data[2]", "data[1]", "data[0]"}) {
        add_wire(name);
        MVR_DATA_SIGNAL_VIEW_NODE net = view->create_net_node(name);
        bus.append_child(net);
    }
}

TRIGGER_FIXTURE::~TRIGGER_FIXTURE() {
    // The name is copied first because it comes from the session that this call closes.
    m_manager->close_session(std::string(m_session->get_name()).c_str());
}

void TRIGGER_FIXTURE::set_node_version(int version, int inferred_version) {
    // Starts from the present info, so that only the two versions change.
    MVR_DATA_INSTANCE_INFO info = m_instance->get_node_info();
    info.version = static_cast<std::uint8_t>(version);
    info.inferred_version = static_cast<std::uint8_t>(inferred_version);
    m_instance->set_node_info(info);
}

void TRIGGER_FIXTURE::add_wire(const char* name, MVR_DATA_WIRE_CAPTURE_TYPE type,
                               MVR_DATA_WIRE_TAP_MODE tap_mode, bool is_storage_qualifier) {
    m_signals->append(m_signals->create_wire(name, type, tap_mode, true, nullptr, is_storage_qualifier),
                      true);
}

std::unique_ptr<MVR_DATA_TRIGGER> TRIGGER_FIXTURE::read_trigger(const std::string& xml) {
    xercesc::MemBufInputSource source(reinterpret_cast<const XMLByte*>(xml.data()), xml.size(), "trigger");
    xercesc::XercesDOMParser parser;
    parser.parse(source);
    EXPECT_EQ(parser.getErrorCount(), 0u) << xml;
    // A node belongs to its document, and the parsed one goes away with the parser. The element is
    // therefore copied with its children into the session's document.
    xercesc::DOMDocument* document = m_session->get_dom_doc();
    auto* element = static_cast<xercesc::DOMElement*>(
        document->importNode(parser.getDocument()->getDocumentElement(), true));
    // The element stays in the document, so each call adds another one there, while the caller
    // owns the trigger built on it.
    m_signals->get_dom_node()->appendChild(element);
    return std::make_unique<MVR_DATA_TRIGGER>(document, element, m_signals);
}
