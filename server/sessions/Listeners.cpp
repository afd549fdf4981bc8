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
    byPeer[&peer][number] = place;
    byRecord[key.text()].push_back({.peer = &peer, .number = number, .place = place});
    tell(peer, number, valueMember(Tree::at(record.value, place, key.size())), record.batch);
}

void Listeners::refuse(Peer& peer, int64_t number, const std::string& reason) {
    remove(peer, number);
    tell(peer, number, "\"error\":" + jsonText(reason), 0);
}

void Listeners::remove(Peer& peer, int64_t number) {
    auto place = byPeer[&peer].extract(number);
    if (!place) return;
    auto all = byRecord.find(Tree::recordOf(place.mapped()).text());
    std::erase_if(all->second, [&](auto& one) { return one.peer == &peer && one.number == number; });
    if (all->second.empty()) byRecord.erase(all);
}

void Listeners::removeAll(Peer& peer) {
    for (auto& places = of(peer); !places.empty();) remove(peer, places.begin()->first);
    byPeer.erase(&peer);
}

void Listeners::changed(const std::string& key, const Json* before, const Records::Record& now) {
    auto all = byRecord.find(key);
    if (all == byRecord.end()) return;
    size_t depth = Path::parse(key).size();
    for (auto& one : all->second) {
        auto& value = Tree::at(now.value, one.place, depth);
        bool isNews = !before || one.isLate || value != Tree::at(*before, one.place, depth);
        if (one.peer == writer || !isNews) continue;
        one.isLate = !one.news.has(0, clock);
        if (one.isLate) {
            late.insert(key);
            continue;
        }
        auto content = valueMember(value);
        // Also what is large by itself comes once a second.
        one.news.left = std::max(one.news.left - double(content.size()), -one.news.perSecond);
        // What comes late would be on nobody's bill, and scripts listen to each other.
        if (one.peer->work) one.peer->work->left -= 10e-9 * double(content.size());
        tell(*one.peer, one.number, content, now.batch);
    }
}

void Listeners::catchUp(Records& records, double seconds) {
    clock = seconds;
    for (auto& key : std::exchange(late, {})) try {
            if (!isHeard(key)) continue;
            auto& record = records.get(key);
            changed(key, &record.value, record);
        } catch (NotLoaded) {
            late.insert(key);
        } catch (Unreadable) {
        }
}
