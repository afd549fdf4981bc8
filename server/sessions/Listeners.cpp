#include "server/sessions/Listeners.h"

namespace {
std::string valueMember(const Json& value) { return "\"value\":" + jsonText(value); }
} // namespace

void Listeners::tell(Peer& peer, int64_t number, const std::string& content, uint64_t batch) {
    peer.say(R"({"op":"change","n":)" + std::to_string(number) + ",\"serial\":" + std::to_string(++serial) +
                 "," + content + "}",
             batch);
}

void Listeners::add(Peer& peer, int64_t number, const Path& place, const Records::Record& record) {
    remove(peer, number);
    auto key = Tree::recordOf(place);
    auto& audience = byRecord[key.text()].all;
    auto& listener = audience.emplace_back(Listener{.peer = &peer, .number = number, .place = place});
    // A stricter limit for presence updates. A script could send friend requests to many players, whose
    // clients then all listen to the presence of the script's player.
    if (key[0] == "presence") listener.news = {.perSecond = 10, .most = 100};
    byPeer[&peer][number] = std::prev(audience.end());
    ++peer.network.places;
    tell(peer, number, valueMember(Tree::at(record.value, place, key.size())), record.batch);
}

void Listeners::refuse(Peer& peer, int64_t number, const std::string& reason) {
    remove(peer, number);
    tell(peer, number, "\"error\":" + jsonText(reason), 0);
}

void Listeners::remove(Peer& peer, int64_t number) {
    auto own = byPeer[&peer].extract(number);
    if (!own) return;
    --peer.network.places;
    auto audience = byRecord.find(Tree::recordOf(own.mapped()->place).text());
    audience->second.all.erase(own.mapped());
    if (audience->second.all.empty()) byRecord.erase(audience);
}

void Listeners::removeAll(Peer& peer) {
    for (auto& own = of(peer); !own.empty();) remove(peer, own.begin()->first);
    byPeer.erase(&peer);
}

void Listeners::changed(const std::string& key, const Json* before, const Records::Record& now) {
    auto audience = byRecord.find(key);
    if (audience == byRecord.end()) return;
    size_t depth = Path::parse(key).size();
    // Notifications are charged to the listener's address, and wait if its allowance is used up. For matches,
    // and for other records with few listeners, the client that made the change is charged instead.
    constexpr size_t Few = 32;
    bool areFew = key.starts_with("default/A/") || audience->second.all.size() <= Few;
    bool catchesUp = before == &now.value, isNews = false;
    const Path* place = nullptr; // the last path, because many listeners have the same
    std::string content;
    for (auto& one : audience->second.all) {
        // A late listener has missed an earlier change, because it was over its limit. Only `catchUp`
        // notifies late listeners.
        if (one.peer == writer || one.isLate != catchesUp) continue;
        if (!place || one.place != *place) {
            place = &one.place;
            auto& value = Tree::at(now.value, *place, depth);
            isNews = catchesUp || !before || value != Tree::at(*before, *place, depth);
            if (isNews) content = valueMember(value);
        }
        if (!isNews) continue;
        auto* share = areFew && !catchesUp ? nullptr : &one.peer->home.hearing;
        one.isLate = !one.news.has(0, clock) || (share && !share->has(0, clock));
        if (one.isLate) {
            if (!std::exchange(audience->second.isLate, true)) late.push_back(key);
            continue;
        }
        one.news.left -= double(content.size());
        auto cost = 20e-6 + 10e-9 * double(content.size());
        share ? share->left -= cost : owed += cost;
        tell(*one.peer, one.number, content, now.batch);
    }
}

void Listeners::catchUp(Records& records, double seconds) {
    clock = seconds;
    // Seconds between two attempts to notify late listeners. More frequent attempts would cost too much. Each
    // attempt visits all listeners of a record, and scripts can add any number of listeners.
    constexpr double Every = 0.25;
    if (clock - caughtUp < Every) return;
    caughtUp = clock;
    for (auto& key : std::exchange(late, {})) try {
            auto audience = byRecord.find(key);
            if (audience == byRecord.end()) continue;
            auto& record = records.get(key);
            audience->second.isLate = false;
            changed(key, &record.value, record);
        } catch (NotLoaded) {
            late.push_back(key);
        } catch (Unreadable) { // tried again in the next pass
            late.push_back(key);
        }
}
