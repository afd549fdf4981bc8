#include "server/match/Talk.h"

#include "rules/Seats.h"
#include "server/Values.h"
#include "server/match/Search.h"

#include <regex>

namespace {

/// The writer's seat key; empty for who doesn't play there.
std::string writerOf(const Written& written) {
    int player = Match::playerIn(written.change, written.place, written.caller);
    return player < 0 ? "" : Match::keyOf(player);
}

bool isLike(const Json& value, const char* form) {
    return isText(value, 32) && std::regex_match(value.get_ref<const std::string&>(), std::regex(form));
}

std::string_view last(const Path& place) { return place[place.size() - 1]; }

} // namespace

bool Talk::emoji(const Written& written) {
    return last(written.place) == writerOf(written) && isLike(written.value, "\\d+-\\d+-[ijkl]");
}

bool Talk::gift(const Written& written) {
    return last(written.place) == Seats::getPlayerKeyFromId(writerOf(written)) &&
           isLike(written.value, "p[1-4]#[01]#c\\d+~?");
}

bool Talk::line(const Written& written) {
    constexpr size_t MostLines = 200, LongestLine = 200; // in bytes
    auto writer = writerOf(written);
    return !writer.empty() && last(written.place).ends_with(writer) &&
           Tree::member(written.value, "s") == writer &&
           isText(Tree::member(written.value, "m"), LongestLine) && written.value.size() == 2 &&
           written.change.get(written.place.first(written.place.size() - 1)).size() <= MostLines;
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
