/*
 * Writes locations as Tcl lists and copies them. Each object gives its words through get_words()
 * in the order that from_tcl_string() expects: keyword, label, then its values, so a change on one
 * side needs the same change on the other. The schema lists its objects in the order they were
 * added.
 */
#include "location_keywords.h"
#include <msg_gen_location_schema.h>
#include <zyl_ztcl.h>

std::unique_ptr<MSG_GEN_LOC_OBJ> MSG_GEN_LOC_NODE::clone() const {
    return std::make_unique<MSG_GEN_LOC_NODE>(*this);
}

std::vector<std::string> MSG_GEN_LOC_NODE::get_words() const {
    return {NODE_KEYWORD, get_label(), std::to_string(m_iname_id)};
}

std::unique_ptr<MSG_GEN_LOC_OBJ> MSG_GEN_LOC_TEXT_LOCATION::clone() const {
    return std::make_unique<MSG_GEN_LOC_TEXT_LOCATION>(*this);
}

std::vector<std::string> MSG_GEN_LOC_TEXT_LOCATION::get_words() const {
    return {TEXT_KEYWORD, get_label(), std::to_string(m_line), std::to_string(m_column), m_halt ? "1" : "0"};
}

std::unique_ptr<MSG_GEN_LOC_OBJ> MSG_GEN_LOC_DIAGRAM_BLOCK::clone() const {
    return std::make_unique<MSG_GEN_LOC_DIAGRAM_BLOCK>(*this);
}

std::vector<std::string> MSG_GEN_LOC_DIAGRAM_BLOCK::get_words() const {
    return {BLOCK_KEYWORD,           get_label(),
            std::to_string(m_left),  std::to_string(m_top),
            std::to_string(m_right), std::to_string(m_bottom),
            m_instance_name};
}

MSG_GEN_LOCATION_SCHEMA::MSG_GEN_LOCATION_SCHEMA(const std::string& source)
    : MSG_LOCATION_SCHEMA(source) {}

MSG_GEN_LOCATION_SCHEMA::MSG_GEN_LOCATION_SCHEMA(const MSG_GEN_LOCATION_SCHEMA& other)
    : MSG_LOCATION_SCHEMA(other) {
    // clone() keeps each object's own class, and going through m_objects keeps the order.
    for (const MSG_GEN_LOC_OBJ* object : other.m_objects)
        add_object(object->clone().release());
}

MSG_GEN_LOCATION_SCHEMA::~MSG_GEN_LOCATION_SCHEMA() = default;

MSG_LOCATION_SCHEMA* MSG_GEN_LOCATION_SCHEMA::clone_location_schema() const {
    return new MSG_GEN_LOCATION_SCHEMA(*this);
}

// Takes the object over, which is why callers release() it first.
void MSG_GEN_LOCATION_SCHEMA::add_object(MSG_GEN_LOC_OBJ* object) {
    m_owned.emplace_back(object);
    m_objects.push_back(object);
}

void MSG_GEN_LOCATION_SCHEMA::to_tcl_string(std::string& text) const {
    std::vector<std::string> elements = {get_source().get_string()};
    for (const MSG_GEN_LOC_OBJ* object : m_objects)
        elements.push_back(ztcl_merge_words(object->get_words()));
    // The inner merge makes the list, the outer one quotes it as a single word: file a.v with a
    // node labelled n1 of id 7 gives {a.v {node n1 7}}.
    text = ztcl_merge_words({ztcl_merge_words(elements)});
}
