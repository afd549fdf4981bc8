#include "social/lists/OthersPresence.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "wire/Protocol.h"

#include <set>

namespace {

/// Maximum number of players whose presence is tracked. Each of them needs a listener, and 40 listeners stay
/// free for other data.
constexpr size_t MostFollowed = Protocol::MostListeners - 40;

} // namespace

void OthersPresence::follow(const std::vector<std::string>& uids) {
    std::set<std::string> wanted;
    for (auto& uid : uids)
        if (wanted.size() < MostFollowed) wanted.insert(uid);
    std::erase_if(all, [&](auto& one) { return !wanted.contains(one.first); });
    auto places = cloud().database(addresses().PresenceUrl) / "P";
    for (auto& uid : wanted) {
        auto [one, isNew] = all.try_emplace(uid);
        if (!isNew) continue;
        one->second.place = (places / uid).listen(this, [this, uid](const Snapshot& value) {
            auto found = all.find(uid);
            if (!value.ok() || found == all.end()) return;
            int state = value.as<int>().value_or(0);
            if (std::exchange(found->second.state, state) != state) onChange(uid);
        });
    }
}

int OthersPresence::of(const std::string& uid) const {
    auto found = all.find(uid);
    return found == all.end() ? 0 : found->second.state;
}
