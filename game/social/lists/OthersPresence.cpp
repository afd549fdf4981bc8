#include "social/lists/OthersPresence.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "wire/Protocol.h"

#include <set>

namespace {

/// Maximum number of players whose presence is tracked. Each of them needs a listener, and 40 listeners stay
/// free for other data.
constexpr size_t MaxTracked = Protocol::MostListeners - 40;

} // namespace

void OthersPresence::track(const std::vector<std::string>& uids) {
    std::set<std::string> tracked;
    for (auto& uid : uids)
        if (tracked.size() < MaxTracked) tracked.insert(uid);
    std::erase_if(players, [&](auto& player) { return !tracked.contains(player.first); });
    // The node "P" contains each player's presence by user id.
    auto presencePath = cloud().database(addresses().PresenceUrl) / "P";
    for (auto& uid : tracked) {
        auto [player, isNew] = players.try_emplace(uid);
        if (!isNew) continue;
        player->second.listener = (presencePath / uid).listen(this, [this, uid](const Snapshot& value) {
            auto found = players.find(uid);
            if (!value.ok() || found == players.end()) return;
            int state = value.as<int>().value_or(0);
            bool isChanged = found->second.state != state;
            found->second.state = state;
            if (isChanged) onChange(uid);
        });
    }
}

int OthersPresence::presenceOf(const std::string& uid) const {
    auto found = players.find(uid);
    return found == players.end() ? 0 : found->second.state;
}
