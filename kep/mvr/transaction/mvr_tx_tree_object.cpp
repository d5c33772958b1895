#include "mvr_tx_tree_object.h"

#include "mvr_data_string_pair_vec.h"
#include "mvr_data_trigger_adv_tree_obj.h"

#include <zyl_msg.h>

namespace {

class ATTRIBUTES_SNAPSHOT : public MVR_TX_TREE_SNAPSHOT {
public:
    explicit ATTRIBUTES_SNAPSHOT(MVR_TX_TREE_OBJECT* object)
        : m_object(object)
        , m_attributes(read()) {}

    void restore() override { m_object->set_attributes(&m_attributes); }
    bool is_current() const override { return read() == m_attributes; }

private:
    MVR_DATA_STRING_PAIR_VEC read() const {
        MVR_DATA_STRING_PAIR_VEC attributes;
        m_object->get_attributes(&attributes);
        return attributes;
    }

    MVR_TX_TREE_OBJECT* m_object;
    MVR_DATA_STRING_PAIR_VEC m_attributes;
};

} // namespace

std::unique_ptr<MVR_TX_TREE_SNAPSHOT> MVR_TX_TREE_OBJECT::take_snapshot() {
    return std::make_unique<ATTRIBUTES_SNAPSHOT>(this);
}

std::function<bool()> MVR_TX_TREE_OBJECT::duplicate_undoably(bool flag) {
    duplicate_trigger(flag);
    return [] { return true; };
}

void MVR_TX_TREE_OBJECT::get_attributes(MVR_DATA_STRING_PAIR_VEC* list) {
    m_attributes = list;
    write_attributes();
}

void MVR_TX_TREE_OBJECT::set_attributes(MVR_DATA_STRING_PAIR_VEC* list) {
    for (const auto& [name, value] : *list)
        read_attribute(name.c_str(), value.c_str());
}

void MVR_TX_TREE_OBJECT::read_tree(const MVR_DATA_TRIGGER_ADV_TREE_OBJ& saved) {
    const std::unique_ptr<MVR_DATA_STRING_PAIR_VEC> attributes(saved.get_attributes());
    if (attributes) set_attributes(attributes.get());
    for (MVR_DATA_TRIGGER_ADV_TREE_OBJ child = saved.get_first_child(); !child.is_null();
         child = child.get_next_sibling())
        create_child_object(0)->read_tree(child);
}

void MVR_TX_TREE_OBJECT::add_attribute(const char* type, const char* value) {
    MSG_CHECK(type != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    m_attributes->emplace_back(type, value);
}
