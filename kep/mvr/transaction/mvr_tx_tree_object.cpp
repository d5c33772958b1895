#include "mvr_tx_tree_object.h"

#include "mvr_data_string_pair_vec.h"

#include <zyl_msg.h>

void MVR_TX_TREE_OBJECT::get_attributes(MVR_DATA_STRING_PAIR_VEC* list) {
    m_attributes = list;
    write_attributes();
}

void MVR_TX_TREE_OBJECT::set_attributes(MVR_DATA_STRING_PAIR_VEC* list) {
    for (const auto& [name, value] : *list)
        read_attribute(name.c_str(), value.c_str());
}

void MVR_TX_TREE_OBJECT::add_attribute(const char* type, const char* value) {
    MSG_CHECK(type != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    m_attributes->emplace_back(type, value);
}
