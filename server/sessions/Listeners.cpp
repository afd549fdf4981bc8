#include "server/sessions/Listeners.h"

namespace {

std::string valueMember(const Json& value) { return "\"value\":" + jsonText(value); }

/// Returns the estimated processing time of a notification, in seconds.
double notificationCost(size_t bytes) {
    constexpr double SecondsPerMessage = 20e-6, SecondsPerByte = 10e-9;
    return SecondsPerMessage + SecondsPerByte * double(bytes);
}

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
    sendChange(peer, number, valueMember(Tree::valueAt(record.value, path, key.size())), record.batch);
}

void Listeners::refuse(Peer& peer, int64_t number, const std::string& reason) {
    remove(peer, number);
    sendChange(peer, number, "\"error\":" + jsonText(reason), Peer::NoCommitNeeded);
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
    auto& own = ofPeer(peer);
    while (!own.empty()) remove(peer, own.begin()->first);
    byPeer.erase(&peer);
}

void Listeners::notify(const std::string& key, const Json* before, const Records::Record& record) {
    notifyGroup(OnTime, key, before, record);
}

/// Notifies the listeners of one group whose value has changed. If `before` is null, notifies the whole
/// group.
void Listeners::notifyGroup(Group group, const std::string& key, const Json* before,
                            const Records::Record& record) {
    auto audience = byRecord.find(key);
    if (audience == byRecord.end()) return;
    size_t depth = Path::parse(key).size();
    // Notifications are charged to the listener's address, and wait if its allowance is used up. For matches,
    // and for other records with few listeners, the client that made the change is charged instead.
    constexpr size_t Few = 32;
    bool isWriterCharged = key.starts_with("default/A/") || audience->second.listeners.size() <= Few;
    // Many listeners have the same path, so its result is kept until the path changes.
    const Path* path = nullptr;
    bool hasChanged = false;
    std::string content;
    for (auto& listener : audience->second.listeners) {
        auto listenerGroup = listener.isLate ? Late : OnTime;
        if (listener.peer == writer || listenerGroup != group) continue; // the writer knows its own change
        if (!path || listener.path != *path) {
            path = &listener.path;
            auto& value = Tree::valueAt(record.value, *path, depth);
            hasChanged = !before || value != Tree::valueAt(*before, *path, depth);
            if (hasChanged) content = valueMember(value);
        }
        if (!hasChanged) continue;
        // A late notification is sent after the writer's request, so only the listener can be charged.
        bool isListenerCharged = group == Late || !isWriterCharged;
        auto& listenerTime = listener.peer->addressLimits.notificationTime;
        listener.isLate =
            listener.byteLimit.isOverdrawn(clock) || (isListenerCharged && listenerTime.isOverdrawn(clock));
        if (listener.isLate) {
            if (!audience->second.hasLate) lateRecords.push_back(key);
            audience->second.hasLate = true;
            continue;
        }
        listener.byteLimit.available -= double(content.size());
        double cost = notificationCost(content.size());
        if (isListenerCharged)
            listenerTime.available -= cost;
        else
            totalWriterCost += cost;
        sendChange(*listener.peer, listener.number, content, record.batch);
    }
}

void Listeners::notifyLateListeners(Records& records, double seconds) {
    // Late listeners have missed a change, because they were over their limit.
    clock = seconds;
    // Seconds between two attempts to notify late listeners. More frequent attempts would cost too much. Each
    // attempt visits all listeners of a record, and scripts can add any number of listeners.
    constexpr double Interval = 0.25;
    if (clock - lastCatchUp < Interval) return;
    lastCatchUp = clock;
    auto keys = std::exchange(lateRecords, {});   // `notifyGroup` adds those that are late again
    constexpr const Json* UnknownValue = nullptr; // notifies the whole group
    for (auto& key : keys) try {
            auto audience = byRecord.find(key);
            if (audience == byRecord.end()) continue;
            auto& record = records.get(key);
            audience->second.hasLate = false;
            notifyGroup(Late, key, UnknownValue, record);
        } catch (NotLoaded) {
            lateRecords.push_back(key);
        } catch (Unreadable) { // tried again in the next pass
            lateRecords.push_back(key);
        }
}
