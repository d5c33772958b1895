#pragma once

#include <string>
#include <vector>

// One level of a hierarchy path: "entity:instance", or an instance alone.
class LOX_HLEVEL {
public:
    explicit LOX_HLEVEL(const std::string& text);

    // The instance's name where the path gives no entity.
    const std::string& get_entity_name() const { return m_entity; }
    const std::string& get_instance_name() const { return m_instance; }

private:
    std::string m_entity, m_instance;
};

// A path "|root|entity:instance|...".
class LOX_HPATH {
public:
    LOX_HPATH(const std::string& text, int language, int check);

    // The last level below the root; null when there is none.
    const LOX_HLEVEL* get_tail_hlevel() const;
    const std::string& get_root_entity() const { return m_root; }

private:
    std::string m_root;
    std::vector<LOX_HLEVEL> m_levels;
};
