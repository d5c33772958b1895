#include <algorithm>
#include <cstddef>
#include <map>
#include <string>
#include <vector>
#include <zyl_ntfq.h>

namespace {

struct TARGETS {
    std::vector<NTFQ_NOTIFY_TARGET*> list; // a null place stands for a target destroyed during a broadcast
    int broadcasts = 0;
};

// Never destroyed: targets of other libraries may outlive this one's static objects.
TARGETS& targets() {
    static TARGETS& instance = *new TARGETS;
    return instance;
}

// Counts the broadcasts in progress; the end of the outermost one removes the empty places.
class BROADCAST_SCOPE {
public:
    BROADCAST_SCOPE() { ++targets().broadcasts; }
    ~BROADCAST_SCOPE() {
        if (--targets().broadcasts == 0) std::erase(targets().list, nullptr);
    }
    BROADCAST_SCOPE(const BROADCAST_SCOPE&) = delete;
    BROADCAST_SCOPE& operator=(const BROADCAST_SCOPE&) = delete;
};

} // namespace

int ntfq_get_message(const char* name) {
    static std::map<std::string, int>& ids = *new std::map<std::string, int>;
    return ids.try_emplace(name, static_cast<int>(ids.size()) + 1).first->second;
}

NTFQ_NOTIFY_TARGET::NTFQ_NOTIFY_TARGET() {
    targets().list.push_back(this);
}

NTFQ_NOTIFY_TARGET::~NTFQ_NOTIFY_TARGET() {
    auto& list = targets().list;
    const auto place = std::ranges::find(list, this);
    if (targets().broadcasts > 0)
        *place = nullptr;
    else
        list.erase(place);
}

bool NTFQ_NOTIFY_TARGET::on_ntfq_notify(int id, std::uint64_t data, bool ok) {
    for (const NTFQ_MESSAGE_MAP* map = get_message_map(); map; map = map->base ? map->base() : nullptr)
        for (const NTFQ_MESSAGE_ENTRY* entry = map->entries; entry && entry->handler; ++entry)
            if (entry->id == id) return entry->handler(this, data, ok);
    return ok;
}

bool ntfq_broadcast_notify(const char* name, std::uint64_t data, bool ok) {
    const int id = ntfq_get_message(name);
    BROADCAST_SCOPE scope;
    const std::size_t count = targets().list.size();
    for (std::size_t i = 0; i < count; ++i)
        if (NTFQ_NOTIFY_TARGET* target = targets().list[i]) ok = target->on_ntfq_notify(id, data, ok);
    return ok;
}
