#pragma once

#include <gix_yav.h>
#include <string>
#include <vector>

class BREQ_OBJECT;
class BREQ_OBJECT_ARRAY;

// A text of a box that can be searched: a name, its alias, or what it is.
class BREQ_OBJECT_FIND_TARGET : public YAV_FIND_TARGET {
public:
    BREQ_OBJECT_FIND_TARGET(BREQ_OBJECT* object, YAV_FIND_IN type);

    const char* get_text() override;
    void reveal() override; // on the canvas that shows the box

private:
    BREQ_OBJECT* m_object;
    std::string m_text;
};

// Adds the texts of all boxes, from top to bottom, each before those of its inputs; the caller owns them.
// `start` gets the target from which a search goes on behind the current box, or, upwards, before it; without
// one it stays.
void breq_add_find_targets(const BREQ_OBJECT_ARRAY& objects, std::vector<YAV_FIND_TARGET*>* targets,
                           YAV_FIND_DIRECTION direction, const BREQ_OBJECT* current, int* start);
