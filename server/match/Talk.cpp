#include "server/match/Talk.h"

#include "platform/CleanLine.h"
#include "rules/Seats.h"
#include "server/match/Search.h"
#include "server/records/Values.h"
#include "server/rewards/Tasks.h"

#include <regex>

namespace {

/// Returns the writer's seat key, or an empty text if they don't play in this match.
std::string writerOf(const Written& written) {
    int player = Match::playerIn(written.change, written.place, written.caller);
    return player < 0 ? "" : Match::keyOf(player);
}

bool isLike(const Json& value, const char* form) {
    return isText(value, 32) && std::regex_match(value.get_ref<const std::string&>(), std::regex(form));
}

std::string_view last(const Path& place) { return place[place.size() - 1]; }

Path paidOf(const Caller& caller, Talk::Kind kind, std::string_view id) {
    return {"system", "paid", caller.uid, kind == Talk::Gift ? "gifts" : "emoji", id};
}

/// Applies the rate limit for messages, because each message is sent to all players of the match.
bool isInPace(const Written& written) { return written.change.isInPace("talk " + written.caller.uid); }

/// Uses up one paid gift or emoji. Returns false if the player had none left.
bool sendPaid(const Written& written, Talk::Kind kind, const std::string& id) {
    auto place = paidOf(written.caller, kind, id);
    int left = written.change.read<int>(place) - 1;
    written.change.set(place, left > 0 ? Json(left) : Json());
    return left >= 0;
}

} // namespace

void Talk::addPaid(Change& change, const Caller& caller, Kind kind, const std::string& id, int count) {
    change.add(paidOf(caller, kind, id), count);
}

bool Talk::emoji(const Written& written) {
    constexpr int FirstMessage = 13, FirstPaid = 31; // the game's indexes of quick messages and paid emojis
    constexpr int Messages = FirstPaid - FirstMessage;
    if (last(written.place) != writerOf(written) || !isLike(written.value, "\\d{1,3}-\\d+-[ijkl]"))
        return false;
    int index = std::stoi(written.value.get<std::string>());
    if (index < FirstPaid ? !isInPace(written)
                          : !sendPaid(written, Emoji, "c" + std::to_string(index - FirstPaid + 1)))
        return false;
    bool isMessage = index >= FirstMessage && index < FirstPaid;
    Tasks::countTalk(written.change, written.caller.uid, written.place,
                     isMessage ? TaskEntity::Chat : TaskEntity::Emoji,
                     index < FirstPaid ? index : index - Messages);
    return true;
}

bool Talk::gift(const Written& written) {
    if (last(written.place) != Seats::getPlayerKeyFromId(writerOf(written)) ||
        !isLike(written.value, "p[1-4]#[01]#c\\d+~?"))
        return false;
    auto text = written.value.get<std::string>();
    auto id = text.substr(text.rfind('#') + 1);
    id = id.substr(0, id.find('~'));
    if (!sendPaid(written, Gift, id)) return false;
    Tasks::countTalk(written.change, written.caller.uid, written.place, TaskEntity::Gifts,
                     std::atoi(id.c_str() + 1));
    return true;
}

bool Talk::line(const Written& written) {
    constexpr int MostLines = 100;      // limit for each player
    constexpr size_t LongestLine = 200; // in bytes
    auto writer = writerOf(written);
    if (writer.empty() || !last(written.place).ends_with(writer) ||
        Tree::member(written.value, "s") != writer ||
        !isText(Tree::member(written.value, "m"), LongestLine) || written.value.size() != 2)
        return false;
    auto text = cleanLine(written.value["m"].get<std::string>());
    written.change.set(written.place / "m", text);
    auto& all = written.change.get(written.place.first(written.place.size() - 1));
    auto isOwn = [&](auto& line) { return line.first.ends_with(writer); };
    if (text.empty() || !isInPace(written) ||
        std::ranges::count_if(all.get_ref<const Json::object_t&>(), isOwn) > MostLines)
        return false;
    Tasks::countTalk(written.change, written.caller.uid, written.place, TaskEntity::Chat);
    return true;
}

void Talk::replay(const Written& written) {
    if (last(written.place) != Seats::getPlayerKeyFromId(writerOf(written)) || written.value != 1)
        throw Refusal("nobody wishes that for another");
    written.change.set(written.place, 1);
    Search::wishRematch(written.change, written.caller.uid, written.place);
}

bool Talk::counter(const Written& written) {
    constexpr int MostTokens = 10'000;
    constexpr size_t MostKinds = 100;
    if (last(written.place) != writerOf(written)) return false;
    auto receivers = [](auto& key, auto& value) {
        return key.size() <= 4 && hasOnly(value, [](auto& seat, auto& mark) {
                   return Seats::getPlayerId(seat, true) >= 0 && mark == 1;
               });
    };
    auto kind = written.place[written.place.size() - 2];
    if (kind == "T") return isWhole(written.value, 0, MostTokens);
    return (kind == "C" || kind == "G") && written.value.size() <= MostKinds &&
           hasOnly(written.value, receivers);
}
