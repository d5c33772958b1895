#pragma once

#include "mvr_data_global_enum.h"
#include "mvr_data_trigger_adv_tree_obj.h"
#include "mvr_xml_fwd.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_SIGNAL_VIEW_NODE;
class MVR_DATA_SIGNAL_WIRE;
class MVR_DATA_TRIGGER;
class PLV_ADVANCED_TRIGGER_BASE;
class PLV_ADVANCED_TRIGGER_FACTORY;
class PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP;

// The levels of a trigger, or those of its storage qualifier. Both kinds work alike over different wires and
// elements; the trigger's operations of the same names say what each one promises.
class MVR_DATA_TRIGGER_LEVELS {
public:
    MVR_DATA_TRIGGER_LEVELS(MVR_DATA_TRIGGER& trigger, bool is_storage_qualifier);
    ~MVR_DATA_TRIGGER_LEVELS();

    int get_count() const { return static_cast<int>(m_levels.size()); }
    bool contains(int level) const { return level >= 0 && level < get_count(); }

    // The element that holds the level elements.
    xercesc::DOMElement* get_dom_node() const { return m_element; }
    void set_dom_node(xercesc::DOMElement* element) { m_element = element; }

    // Reads the level elements that are there, at most so many.
    void read(int max_count);
    int append(bool write_dom);

    bool is_enabled(int level, bool power_up) const;
    void set_enabled(int level, bool on, bool power_up);
    bool is_basic(int level) const;
    void set_basic(int level, bool basic);
    bool are_all_advanced() const;

    // Attributes of the level's element; the level must exist.
    std::string get_attribute(int level, const XMLCh* name) const;
    void set_attribute(int level, const XMLCh* name, const char* value);

    // ---- basic conditions
    MVR_DATA_TRIGGER_CONDITION get_condition(int level, int node, bool power_up) const;
    bool set_condition(int node, int level, MVR_DATA_TRIGGER_CONDITION condition, bool power_up,
                       bool write_dom);
    bool set_bus_condition(const char* bus, int level, MVR_DATA_TRIGGER_CONDITION condition, bool power_up,
                           bool write_dom);
    bool set_bus_value(const char* bus, int level, std::int32_t value, bool power_up, bool write_dom);

    // A null table: the bus's own.
    bool set_bus_symbol(const char* bus, int level, const char* table, const char* symbol, bool power_up,
                        bool write_dom);

    void update_aliases(const std::vector<const MVR_DATA_SIGNAL_WIRE*>& wires);

    // ---- advanced conditions
    const char* get_expression(int level, bool power_up);
    bool set_expression(int level, const char* text, bool power_up);
    PLV_ADVANCED_TRIGGER_FACTORY* get_factory(int level, bool power_up);
    PLV_ADVANCED_TRIGGER_BASE* get_root(int level, bool power_up); // null for a basic level too
    bool create_name_index_map(PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* map);
    const char* get_crc_string(int level);
    MVR_DATA_TRIGGER_ADV_TREE_OBJ* get_tree_root(int level) const;
    MVR_DATA_TRIGGER_ADV_TREE_OBJ* recreate_tree_root(int level);
    bool finalize();

private:
    // What a level has for the normal and for the power-up trigger.
    struct COPY {
        bool enabled = true;
        std::map<int, MVR_DATA_TRIGGER_CONDITION> conditions; // by node; any other node is dont_care
        xercesc::DOMElement* element = nullptr;               // the level's, or its `power_up` child
        xercesc::DOMText* condition_text = nullptr;
        std::optional<std::string> expression; // read when first asked for
        std::unique_ptr<PLV_ADVANCED_TRIGGER_FACTORY> factory;
        bool is_compiled = false; // also after a failure
    };

    struct LEVEL {
        bool is_basic = true;
        COPY copies[2]; // normal, power-up
        std::string crc_string;
        std::unique_ptr<MVR_DATA_TRIGGER_ADV_TREE_OBJ> tree;
    };

    MVR_DATA_SIGNAL_SET* get_signals() const;
    int get_wire_width() const;
    int get_ela_wire_width() const;
    MVR_DATA_SIGNAL_WIRE* get_wire_at(int i) const;
    const char* get_wire_alias_at(int i) const;
    // By which a condition text finds the wire again; null when there is no such wire.
    const char* get_condition_name_at(int i) const;
    int get_wire_index(const MVR_DATA_SIGNAL_WIRE& wire) const;

    void read_level(xercesc::DOMElement* element);
    void read_power_up(int level);
    void read_condition_text(int level, bool power_up);
    COPY& get_copy(int level, bool power_up) { return m_levels[level].copies[power_up]; }

    std::string create_condition_text(const COPY& copy) const;
    void write_condition_text(int level, bool power_up);
    xercesc::DOMElement* get_or_create_copy_element(int level, bool power_up);

    // Calls `next` for each member of the bus and gives the result to its wire. `next` is told whether the
    // member has a wire at all.
    bool set_members(MVR_DATA_SIGNAL_VIEW_NODE& bus, int level, bool from_lsb, bool power_up, bool write_dom,
                     const std::function<MVR_DATA_TRIGGER_CONDITION(bool)>& next);

    std::unique_ptr<PLV_ADVANCED_TRIGGER_FACTORY> create_factory();
    bool coordinate_latency(bool power_up);
    void warn_of_unused_inputs() const;

    MVR_DATA_TRIGGER& m_trigger;
    const bool m_is_storage_qualifier;
    xercesc::DOMElement* m_element = nullptr;
    std::deque<LEVEL> m_levels; // texts of a level are handed out: they stay where they are
    std::unique_ptr<PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP> m_names;
    bool m_is_finalized = false;
    bool m_is_aligned = false; // since an expression was set
};
