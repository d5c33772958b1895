#pragma once

#include <functional>
#include <gix_yav.h>
#include <memory>
#include <optional>
#include <QString>
#include <string>
#include <vector>

class BREQ_OBJECT_ARRAY;
class BREQ_TX_MANAGER;

struct BREQ_FIND_MATCH {
    long long target = 0;
    long long position = 0; // of its first character
    long long length = 0;
    std::vector<std::string> texts = {}; // of all targets then
};

// What the user looks for, and where it was found last. It lives with the view that is searched.
struct BREQ_FIND_OPTIONS {
    QString text;
    int options = 0;        // a set of YAV_FIND_OPTION
    int find_in = ANYWHERE; // a set of YAV_FIND_IN
    YAV_FIND_DIRECTION direction = YAV_FIND_ALL;
    std::optional<BREQ_FIND_MATCH> match;

    static constexpr int ANYWHERE = YAV_FIND_NODE_NAMES | YAV_FIND_BUS_NAMES | YAV_FIND_OTHER_NAMES |
                                    YAV_FIND_OBJECT_ALIASES | YAV_FIND_OBJECT_TYPES;
};

using BREQ_FIND_TARGETS = std::vector<std::unique_ptr<YAV_FIND_TARGET>>;
// Lists what can be found now. It is asked again after each question to the user.
using BREQ_FIND_SOURCE = std::function<BREQ_FIND_TARGETS()>;

// Shows the next match behind the last one, or before it when searching upwards; false without one. After a
// deletion it goes on from the place where the last one was. At the end it asks whether to go on from the
// other end, unless it began there: windows may close meanwhile, and the options must outlive that.
bool breq_find_next(const BREQ_FIND_SOURCE& source, BREQ_FIND_OPTIONS* options);

// The names in the node list that is shown, but for those that the hierarchy panel hides.
BREQ_FIND_TARGETS breq_make_node_find_targets(BREQ_TX_MANAGER* manager,
                                              const std::function<void(int node)>& reveal);

// The texts of a drawn condition.
BREQ_FIND_TARGETS breq_make_box_find_targets(const BREQ_OBJECT_ARRAY& objects);
// As if the last match had been the box that is selected; none for no or several boxes.
std::optional<BREQ_FIND_MATCH> breq_get_selected_box_match(const BREQ_OBJECT_ARRAY& objects,
                                                           YAV_FIND_DIRECTION direction);
