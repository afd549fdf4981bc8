#include "server/sessions/Listeners.h"

namespace {
std::string valueMember(const Json& value) { return "\"value\":" + jsonText(value); }
} // namespace

void Listeners::sendChange(Peer& peer, int64_t number, const std::string& content, uint64_t batch) {
    peer.send(R"({"op":"change","n":)" + std::to_string(number) + ",\"serial\":" + std::to_string(++serial) +
                  "," + content + "}",
              batch);
}

void Listeners::add(Peer& peer, int64_t number, const Path& path, const Records::Record& record) {
    remove(peer, number);
    auto key = Tree::recordOf(path);
    auto& audience = byRecord[key.text()].listeners;
    auto& listener = audience.emplace_back(Listener{.peer = &peer, .number = number, .path = path});
    // A stricter limit for presence updates. A script could send friend requests to many players, whose
    // clients then all listen to the presence of the script's player.
    if (key[0] == "presence") listener.byteLimit = {.perSecond = 10, .capacity = 100};
    byPeer[&peer][number] = std::prev(audience.end());
    ++peer.networkLimits.listenerCount;
    sendChange(peer, number, valueMember(Tree::at(record.value, path, key.size())), record.batch);
}

void Listeners::refuse(Peer& peer, int64_t number, const std::string& reason) {
    remove(peer, number);
    sendChange(peer, number, "\"error\":" + jsonText(reason), 0);
}

void Listeners::remove(Peer& peer, int64_t number) {
    auto entry = byPeer[&peer].extract(number);
    if (!entry) return;
    --peer.networkLimits.listenerCount;
    auto audience = byRecord.find(Tree::recordOf(entry.mapped()->path).text());
    audience->second.listeners.erase(entry.mapped());
    if (audience->second.listeners.empty()) byRecord.erase(audience);
}

void Listeners::removeAll(Peer& peer) {
    for (auto& own = of(peer); !own.empty();) remove(peer, own.begin()->first);
    byPeer.erase(&peer);
}

void Listeners::notify(const std::string& key, const Json* before, const Records::Record& record) {
    auto audience = byRecord.find(key);
    if (audience == byRecord.end()) return;
    size_t depth = Path::parse(key).size();
    // Notifications are charged to the listener's address, and wait if its allowance is used up. For matches,
    // and for other records with few listeners, the client that made the change is charged instead.
    constexpr size_t Few = 32;
    bool isWriterCharged = key.starts_with("default/A/") || audience->second.listeners.size() <= Few;
    bool isCatchUp = before == &record.value, hasChanged = false;
    const Path* path = nullptr; // the last path, because many listeners have the same
    std::string content;
    for (auto& listener : audience->second.listeners) {
        // A late listener has missed an earlier change, because it was over its limit. Only `catchUp`
        // notifies late listeners.
        if (listener.peer == writer || listener.isLate != isCatchUp) continue;
        if (!path || listener.path != *path) {
            path = &listener.path;
            auto& value = Tree::at(record.value, *path, depth);
            hasChanged = isCatchUp || !before || value != Tree::at(*before, *path, depth);
            if (hasChanged) content = valueMember(value);
        }
        if (!hasChanged) continue;
        auto* allowance =
            isWriterCharged && !isCatchUp ? nullptr : &listener.peer->addressLimits.notificationTime;
        listener.isLate = !listener.byteLimit.has(0, clock) || (allowance && !allowance->has(0, clock));
        if (listener.isLate) {
            if (!std::exchange(audience->second.hasLate, true)) lateRecords.push_back(key);
            continue;
        }
        listener.byteLimit.available -= double(content.size());
        auto cost = 20e-6 + 10e-9 * double(content.size());
        allowance ? allowance->available -= cost : totalWriterCost += cost;
        sendChange(*listener.peer, listener.number, content, record.batch);
    }
}

void Listeners::catchUp(Records& records, double seconds) {
    clock = seconds;
    // Seconds between two attempts to notify late listeners. More frequent attempts would cost too much. Each
    // attempt visits all listeners of a record, and scripts can add any number of listeners.
    constexpr double Interval = 0.25;
    if (clock - lastCatchUp < Interval) return;
    lastCatchUp = clock;
    for (auto& key : std::exchange(lateRecords, {})) try {
            auto audience = byRecord.find(key);
            if (audience == byRecord.end()) continue;
            auto& record = records.get(key);
            audience->second.hasLate = false;
            notify(key, &record.value, record);
        } catch (NotLoaded) {
            lateRecords.push_back(key);
        } catch (Unreadable) { // tried again in the next pass
            lateRecords.push_back(key);
        }
}
