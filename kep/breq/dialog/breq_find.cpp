/*
 * Searches a list of targets for a text and remembers the match, so that the next search goes on
 * from there even after a deletion. breq_find_next() fetches the list from its source in each
 * round, lets follow_deletion() correct the stored match and hands the starting place to
 * YAV_FIND_ENGINE. The functions behind it build such lists from the node list or a drawn
 * condition, and turn a selected box into a match to start from.
 */
#include "dialog/breq_find.h"

#include "condition/breq_object_array.h"
#include "condition/breq_object_find_target.h"
#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "controller/breq_window.h"

#include <algorithm>
#include <climits>

// Moves the last match to where its target stands after a deletion, or between those that stood around it.
static void follow_deletion(const std::vector<std::string>& texts, bool up, BREQ_FIND_MATCH* match) {
    // Only a shorter list is taken as a deletion; otherwise the stored index stays as it is.
    if (texts.size() >= match->texts.size()) return;
    // The place behind those that are still there.
    const auto pass = [&](std::size_t place, auto first, auto last) {
        // Goes through the old texts and steps on in the new list whenever one stands at the
        // current place; a deleted one is passed over. With A and B before the target and A C
        // left, A moves the place to 1 and B leaves it there.
        for (; first != last; ++first)
            if (place < texts.size() && texts[place] == *first) ++place;
        return place;
    };
    const auto target = match->texts.begin() + match->target;
    const std::size_t place = pass(0, match->texts.begin(), target);
    match->target = static_cast<long long>(place);
    // What has its name may be another copy.
    const bool is_there = place < texts.size() && texts[place] == *target &&
                          pass(place, target + 1, match->texts.end()) < texts.size();
    // Take A B B C with the first B as target, and A B C left. B stands at place 1, but the old
    // texts behind the target, B and C, already reach the end of the new list, so the target
    // itself is gone.
    if (is_there) return;
    // Upwards the search goes on before the text that now stands at this place, downwards behind
    // the one in front of it. If the first target went, downwards gives -1, which breq_find_next()
    // treats as no match to continue.
    match->position = up ? 0 : INT_MAX;
    if (!up) --match->target;
}

bool breq_find_next(const BREQ_FIND_SOURCE& source, BREQ_FIND_OPTIONS* options) {
    if (options->text.isEmpty()) return false;
    const bool up = options->direction == YAV_FIND_UP;
    // Runs twice at most: a failed round clears the match, so the next one starts from the end of
    // the list and returns either way.
    while (true) {
        // Owns the targets of this round; the list and the engine work with plain pointers to
        // them.
        const BREQ_FIND_TARGETS targets = source();
        std::vector<YAV_FIND_TARGET*> list;
        std::ranges::transform(targets, std::back_inserter(list), &std::unique_ptr<YAV_FIND_TARGET>::get);
        std::vector<std::string> texts;
        std::ranges::transform(list, std::back_inserter(texts), &YAV_FIND_TARGET::get_string);
        if (options->match) follow_deletion(texts, up, &*options->match);
        const auto count = static_cast<long long>(list.size());
        // The start without an earlier match: behind the last target when searching upwards, else
        // at the first character of the first one. YAV_FIND_ALL counts as downwards here.
        BREQ_FIND_MATCH match{up ? count : 0, up ? -1 : 0};
        const bool is_continued =
            options->match && options->match->target >= 0 && options->match->target < count;
        if (is_continued) {
            match = *options->match;
            // Leaves the character where the last match began, or the same match would be found
            // again.
            if (!up) ++match.position;
        }
        const bool is_found =
            YAV_FIND_ENGINE(list).find(options->text.toUtf8(), options->find_in, options->options,
                                       options->direction, match.target, match.position, match.length);
        match.texts = std::move(texts);
        options->match = is_found ? std::optional(match) : std::nullopt;
        if (is_found) return true;
        // This round began at the end of the list, so there is no other part left to ask about.
        if (!is_continued) {
            breq_msg_obreq_text_not_found(options->text.toUtf8())->prompt();
            return false;
        }
        const auto question =
            up ? breq_msg_ynbreq_start_of_document_reached() : breq_msg_ynbreq_end_of_document_reached();
        if (question->prompt() != MSG_PROMPT::MSG_VALUE_YES) return false;
    }
}

namespace {

// One row of the node list as a target. It keeps the row's number and reads the name when asked,
// so it is of use only while the rows stay as they are.
class NODE_TARGET : public YAV_FIND_TARGET {
public:
    NODE_TARGET(BREQ_TX_MANAGER* manager, int node, const std::function<void(int)>& reveal)
        : m_manager(manager)
        , m_node(node)
        , m_reveal(reveal) {
        set_type(manager->is_group_node(node) ? YAV_FIND_BUS_NAMES : YAV_FIND_NODE_NAMES);
    }

    const char* get_text() override {
        // Kept in a member because the caller gets a pointer into it, which the next call makes
        // invalid.
        m_text = get_name().toStdString();
        return m_text.c_str();
    }
    void reveal() override { m_reveal(m_node); }

    QString get_name() const {
        QString name;
        m_manager->get_node(m_node, nullptr, &name, nullptr, nullptr, nullptr, nullptr, nullptr, 0, nullptr);
        return name;
    }

private:
    BREQ_TX_MANAGER* m_manager;
    int m_node;
    std::function<void(int)> m_reveal;
    std::string m_text;
};

} // namespace

BREQ_FIND_TARGETS breq_make_node_find_targets(BREQ_TX_MANAGER* manager,
                                              const std::function<void(int node)>& reveal) {
    BREQ_FIND_TARGETS targets;
    const int count = manager->is_empty() ? 0 : manager->get_node_count();
    for (int node = 0; node < count; ++node) {
        auto target = std::make_unique<NODE_TARGET>(manager, node, reveal);
        // A manager without a window hides nothing, so its rows are all listed.
        const BREQ_WINDOW* window = manager->get_window();
        if (!window || !window->is_hidden_by_hierarchy(target->get_name()))
            targets.push_back(std::move(target));
    }
    return targets;
}

BREQ_FIND_TARGETS breq_make_box_find_targets(const BREQ_OBJECT_ARRAY& objects) {
    BREQ_FIND_TARGETS targets;
    std::ranges::move(breq_make_find_targets(objects), std::back_inserter(targets));
    return targets;
}

std::optional<BREQ_FIND_MATCH> breq_get_selected_box_match(const BREQ_OBJECT_ARRAY& objects,
                                                           YAV_FIND_DIRECTION direction) {
    if (objects.get_selected_object_count() != 1) return {};
    const BREQ_OBJECT* selected = objects.get_first_selected_object();
    const auto targets = breq_make_find_targets(objects);
    const auto is_selected = [&](const auto& target) { return target->get_object() == selected; };
    // Before its first text or behind its last one.
    if (direction == YAV_FIND_UP)
        return BREQ_FIND_MATCH{std::ranges::find_if(targets, is_selected) - targets.begin()};
    // Searching from the back gives the box's last text. If targets 1 and 2 of four belong to it,
    // rend() - last is 3 and the index 2. A box without texts gives -1, which does not count as a
    // match to continue.
    const auto last = std::find_if(targets.rbegin(), targets.rend(), is_selected);
    return BREQ_FIND_MATCH{targets.rend() - last - 1, INT_MAX};
}
