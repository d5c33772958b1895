#pragma once

#include <gix_yav.h>
#include <memory>
#include <string>
#include <vector>

class BREQ_OBJECT;
class BREQ_OBJECT_ARRAY;

// A text of a box that can be searched: a name, its alias, or what it is.
class BREQ_OBJECT_FIND_TARGET : public YAV_FIND_TARGET {
public:
    BREQ_OBJECT_FIND_TARGET(BREQ_OBJECT* object, YAV_FIND_IN type);

    const BREQ_OBJECT* get_object() const { return m_object; }

    const char* get_text() override;
    void reveal() override; // on the canvas that shows the box

private:
    BREQ_OBJECT* m_object;
    std::string m_text;
};

// The texts of all boxes, from top to bottom, each before those of its inputs.
std::vector<std::unique_ptr<BREQ_OBJECT_FIND_TARGET>>
breq_make_find_targets(const BREQ_OBJECT_ARRAY& objects);
