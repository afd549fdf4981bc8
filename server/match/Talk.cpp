#include "server/match/Talk.h"

#include "platform/CleanLine.h"
#include "records/TalkIndex.h"
#include "rules/Seats.h"
#include "server/match/Search.h"
#include "server/records/Values.h"
#include "server/rewards/Tasks.h"

#include <regex>

namespace {

/// Returns the letter of the caller's seat, "i" to "l", or an empty text if they don't play in this match.
std::string writerOf(const WriteRequest& request) {
    int player = Match::playerIn(request.change, request.place, request.caller);
    return player < 0 ? "" : Match::keyOf(player);
}

bool matchesPattern(const Json& value, const char* pattern) {
    return isText(value, 32) && std::regex_match(value.get_ref<const std::string&>(), std::regex(pattern));
}

std::string_view lastPiece(const Path& path) { return path[path.size() - 1]; }

Path paidOf(const Caller& caller, Talk::Kind kind, std::string_view id) {
    return {"system", "paid", caller.uid, kind == Talk::Gift ? "gifts" : "emoji", id};
}

/// Returns false if the player sends messages too fast.
bool takeFromRateLimit(const WriteRequest& request) {
    return request.change.takeFromRateLimit("talk " + request.caller.uid);
}

/// Uses up one paid gift or emoji. Returns false if the player had none left.
bool usePaid(const WriteRequest& request, Talk::Kind kind, const std::string& id) {
    auto path = paidOf(request.caller, kind, id);
    int left = request.change.read<int>(path) - 1;
    request.change.set(path, left > 0 ? Json(left) : Json());
    return left >= 0;
}

} // namespace

void Talk::addPaid(Change& change, const Caller& caller, Kind kind, const std::string& id, int count) {
    change.add(paidOf(caller, kind, id), count);
}

bool Talk::acceptEmoji(const WriteRequest& request) {
    if (lastPiece(request.place) != writerOf(request) ||
        !matchesPattern(request.value, "\\d{1,3}-\\d+-[ijkl]"))
        return false;
    int index = std::stoi(request.value.get<std::string>());
    if (index < TalkIndex::FirstPaid
            ? !takeFromRateLimit(request)
            : !usePaid(request, Emoji, "c" + std::to_string(index - TalkIndex::FirstPaid + 1)))
        return false;
    Tasks::countTalk(request.change, request.caller.uid, request.place,
                     TalkIndex::isMessage(index) ? TaskEntity::Chat : TaskEntity::Emoji,
                     index < TalkIndex::FirstPaid ? index : index - TalkIndex::QuickMessages);
    return true;
}

bool Talk::acceptGift(const WriteRequest& request) {
    if (lastPiece(request.place) != Seats::getPlayerKeyFromId(writerOf(request)) ||
        !matchesPattern(request.value, "p[1-4]#[01]#c\\d+~?"))
        return false;
    auto text = request.value.get<std::string>();
    auto id = text.substr(text.rfind('#') + 1);
    id = id.substr(0, id.find('~'));
    if (!usePaid(request, Gift, id)) return false;
    Tasks::countTalk(request.change, request.caller.uid, request.place, TaskEntity::Gifts,
                     std::atoi(id.c_str() + 1));
    return true;
}

bool Talk::acceptMessage(const WriteRequest& request) {
    constexpr int MostLines = 100;      // limit for each player
    constexpr size_t LongestLine = 200; // in bytes
    auto writer = writerOf(request);
    if (writer.empty() || !lastPiece(request.place).ends_with(writer) ||
        Tree::member(request.value, "s") != writer ||
        !isText(Tree::member(request.value, "m"), LongestLine) || request.value.size() != 2)
        return false;
    auto text = cleanLine(request.value["m"].get<std::string>());
    request.change.set(request.place / "m", text);
    auto& all = request.change.get(request.place.first(request.place.size() - 1));
    auto isOwn = [&](auto& line) { return line.first.ends_with(writer); };
    if (text.empty() || !takeFromRateLimit(request) ||
        std::ranges::count_if(all.get_ref<const Json::object_t&>(), isOwn) > MostLines)
        return false;
    Tasks::countTalk(request.change, request.caller.uid, request.place, TaskEntity::Chat);
    return true;
}

void Talk::requestRematch(const WriteRequest& request) {
    if (lastPiece(request.place) != Seats::getPlayerKeyFromId(writerOf(request)) || request.value != 1)
        throw Refusal("a player can't ask for a rematch for another");
    request.change.set(request.place, 1);
    Search::requestRematch(request.change, request.caller.uid, request.place);
}

bool Talk::acceptTaskCounter(const WriteRequest& request) {
    constexpr int MostTokens = 10'000;
    constexpr size_t MostKinds = 100;
    if (lastPiece(request.place) != writerOf(request)) return false;
    auto receivers = [](auto& key, auto& value) {
        return key.size() <= 4 && hasOnly(value, [](auto& seat, auto& mark) {
                   return Seats::getPlayerId(seat, true) >= 0 && mark == 1;
               });
    };
    auto kind = request.place[request.place.size() - 2];
    if (kind == "T") return isWhole(request.value, 0, MostTokens);
    return (kind == "C" || kind == "G") && request.value.size() <= MostKinds &&
           hasOnly(request.value, receivers);
}
