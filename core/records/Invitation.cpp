#include "records/Invitation.h"

#include "platform/Numbers.h"
#include "records/Room.h"

#include <vector>

namespace {

std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (size_t from = 0, to = 0; to != text.npos; from = to + 1) {
        to = text.find(separator, from);
        pieces.push_back(text.substr(from, to - from));
    }
    return pieces;
}

std::optional<int> parseNumber(std::string_view text) {
    auto value = numberOf<int>(text);
    return value >= 0 ? value : std::nullopt;
}

} // namespace

bool Invitation::isRoomId(std::string_view text) {
    if (text.ends_with('A') || text.ends_with('B')) text.remove_suffix(1);
    return text.size() == 8 && text.find_first_not_of("0123456789") == text.npos;
}

std::optional<int> Invitation::betIdOf(std::string_view text) { return parseNumber(text); }

std::string Invitation::link(std::string_view base) const {
    auto bet = std::to_string(betId);
    // Only links to a classic match of two have the short form. The long form also contains the variant and
    // the type of the room.
    bool isClassicDuel = mode == GameModeEnum::BW && privateRoomType == Room::Duel;
    if (isClassicDuel) return std::string(base) + "?r=" + roomId + "&b=" + bet;
    return std::string(base) + "?r1=" + roomId + "#" + bet + "#" + std::to_string(int(mode)) + "#" +
           std::to_string(privateRoomType);
}

std::optional<Invitation> Invitation::read(std::string_view link) {
    auto pieces = split(link, '=');
    Invitation invitation;
    if (pieces.size() > 2) { // "?r=<room>&b=<bet>"
        if (pieces[1].ends_with("&b")) pieces[1].remove_suffix(2);
        invitation = {.roomId = std::string(pieces[1]), .betId = parseNumber(pieces[2]).value_or(0)};
    } else if (pieces.size() == 2) { // "?r1=<room>#<bet>#<variant>#<type>"
        auto parts = split(pieces[1], '#');
        auto variant = parts.size() > 2 ? parseNumber(parts[2]) : std::nullopt;
        if (!variant || *variant > int(GameModeEnum::DISCPOOL)) return {}; // `DISCPOOL` is the last variant
        auto type = parts.size() > 3 ? parts[3] : "";
        invitation = {.roomId = std::string(parts[0]),
                      .betId = parseNumber(parts[1]).value_or(0),
                      .mode = GameModeEnum(*variant),
                      .privateRoomType = type == "1"   ? Room::Pair
                                         : type == "2" ? Room::Teams
                                                       : Room::Duel};
    }
    return isRoomId(invitation.roomId) ? std::optional(invitation) : std::nullopt;
}
