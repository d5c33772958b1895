#include <msg_gen_location_schema.h>
#include <msg_source_location_schemas.h>

MSG_LOCATION_SCHEMA* MSG_TEXT_LOCATION_SCHEMA::clone_location_schema() const {
    return new MSG_TEXT_LOCATION_SCHEMA(*this);
}

void MSG_TEXT_LOCATION_SCHEMA::to_tcl_string(std::string& text) const {
    MSG_GEN_LOCATION_SCHEMA general(get_source().get_string());
    auto position = std::make_unique<MSG_GEN_LOC_TEXT_LOCATION>();
    position->set_line(get_line());
    position->set_column(get_column());
    position->set_halt(get_halt());
    general.add_object(position.release());
    general.to_tcl_string(text);
}

MSG_LOCATION_SCHEMA* MSG_DIAGRAM_LOCATION_SCHEMA::clone_location_schema() const {
    return new MSG_DIAGRAM_LOCATION_SCHEMA(*this);
}

void MSG_DIAGRAM_LOCATION_SCHEMA::to_tcl_string(std::string& text) const {
    MSG_GEN_LOCATION_SCHEMA general(get_source().get_string());
    for (const ITEM& item : m_items) {
        auto block = std::make_unique<MSG_GEN_LOC_DIAGRAM_BLOCK>();
        block->set_left(item.left);
        block->set_top(item.top);
        block->set_right(item.right);
        block->set_bottom(item.bottom);
        block->set_instance_name(item.instance_name);
        general.add_object(block.release());
    }
    general.to_tcl_string(text);
}
