/*
 * Broadcasts notifications by name to listeners and checks who is called, in which order and with
 * which answer. A target registers for its lifetime and offers a message map that leads from ids
 * to handlers, with a link to its base class's map. The broadcast hands an answer from one target
 * to the next and returns the last one. Listeners write their names into a shared list, which the
 * tests compare.
 */
#include <functional>
#include <gmock/gmock.h>
#include <memory>
#include <string>
#include <vector>
#include <zyl_ntfq.h>

using testing::ElementsAre;

namespace {

// Runs what the test gives it for "TEST_EVENT" and notes its name.
class LISTENER : public NTFQ_NOTIFY_TARGET {
public:
    // The list is kept by reference and must outlive the listener.
    LISTENER(std::vector<std::string>& calls, std::string name,
             std::function<bool(std::uint64_t, bool)> action)
        : m_calls(calls)
        , m_name(std::move(name))
        , m_action(std::move(action)) {}

    const NTFQ_MESSAGE_MAP* get_message_map() const override { return get_class_map(); }

    static const NTFQ_MESSAGE_MAP* get_class_map() {
        // An empty entry ends the table. Both tables are static because callers keep using the
        // returned pointers after this function is left.
        static const NTFQ_MESSAGE_ENTRY entries[] = {{ntfq_get_message("TEST_EVENT"), on_event}, {}};
        static const NTFQ_MESSAGE_MAP map = {nullptr, entries};
        return &map;
    }

private:
    static bool on_event(NTFQ_NOTIFY_TARGET* target, std::uint64_t data, bool ok) {
        const auto self = static_cast<LISTENER*>(target);
        self->m_calls.push_back(self->m_name);
        const auto action = self->m_action; // the action may destroy the listener
        return action ? action(data, ok) : ok;
    }

    std::vector<std::string>& m_calls;
    std::string m_name;
    std::function<bool(std::uint64_t, bool)> m_action;
};

// Handles one notification more than its base class.
class DERIVED_LISTENER : public LISTENER {
public:
    using LISTENER::LISTENER;
    // The link to the base is the static get_class_map, since the virtual function would lead back
    // to this map.
    const NTFQ_MESSAGE_MAP* get_message_map() const override {
        static const NTFQ_MESSAGE_ENTRY entries[] = {
            {ntfq_get_message("OTHER_EVENT"), [](NTFQ_NOTIFY_TARGET*, std::uint64_t, bool) { return false; }},
            {}};
        static const NTFQ_MESSAGE_MAP map = {get_class_map, entries};
        return &map;
    }
};

} // namespace

TEST(Notifications, NamesKeepTheirIds) {
    const int id = ntfq_get_message("SOME_NAME");
    EXPECT_GE(id, 1);
    EXPECT_NE(id, ntfq_get_message("ANOTHER_NAME"));
    // The temporary string has another address, so the id must go by the text and not by the
    // pointer.
    EXPECT_EQ(id, ntfq_get_message(std::string("SOME_NAME").c_str()));
}

TEST(Notifications, AnswersRunThroughTheTargetsInOrder) {
    std::vector<std::string> calls;
    std::uint64_t seen = 0;
    // The comma stores the data first and then answers false.
    LISTENER first(calls, "first", [&](std::uint64_t data, bool) { return seen = data, false; });
    LISTENER second(calls, "second", nullptr);
    LISTENER third(calls, "third", [](std::uint64_t, bool ok) { return !ok; });
    // The answer starts as true: "first" makes it false, "second" passes it on and "third" turns
    // it round to true. The data has all 64 bits set, so a narrower type on the way would show.
    EXPECT_TRUE(ntfq_broadcast_notify("TEST_EVENT", ~std::uint64_t{0}));
    EXPECT_EQ(seen, ~std::uint64_t{0});
    EXPECT_THAT(calls, ElementsAre("first", "second", "third"));
    // With no handler the answer given at the start comes back.
    EXPECT_FALSE(ntfq_broadcast_notify("UNHANDLED_EVENT", 0, false));
}

TEST(Notifications, BaseClassHandlersAreFound) {
    std::vector<std::string> calls;
    DERIVED_LISTENER listener(calls, "derived", nullptr);
    EXPECT_TRUE(ntfq_broadcast_notify("TEST_EVENT"));
    EXPECT_FALSE(ntfq_broadcast_notify("OTHER_EVENT"));
    EXPECT_THAT(calls, ElementsAre("derived"));
}

TEST(Notifications, TargetsMayComeAndGoDuringNestedBroadcasts) {
    std::vector<std::string> calls;
    std::unique_ptr<LISTENER> last, created;
    bool nested = false;
    std::unique_ptr<LISTENER> first;
    // The outer broadcast calls "first", which removes "last", adds "created" and broadcasts
    // again. That inner round calls "first", "middle" and "created"; then "first" goes away and
    // the outer round ends with "middle".
    first = std::make_unique<LISTENER>(calls, "first", [&](std::uint64_t, bool ok) {
        if (nested) return ok;
        nested = true;
        last.reset();
        created = std::make_unique<LISTENER>(calls, "created", nullptr);
        ntfq_broadcast_notify("TEST_EVENT");
        // This destroys the listener whose action is running, which works because on_event calls a
        // copy of the action.
        first.reset();
        return ok;
    });
    LISTENER middle(calls, "middle", nullptr);
    last = std::make_unique<LISTENER>(calls, "last", nullptr);
    ntfq_broadcast_notify("TEST_EVENT");
    // The inner broadcast knows the new target, the outer one, begun earlier, does not.
    EXPECT_THAT(calls, ElementsAre("first", "first", "middle", "created", "middle"));
    calls.clear();
    ntfq_broadcast_notify("TEST_EVENT");
    EXPECT_THAT(calls, ElementsAre("middle", "created"));
}
