#include "match/Seating.h"

#include "match/teamup/Player.h"
#include "platform/Texts.h"
#include "shared/AvatarsList.h"
#include "shared/Portrait.h"
#include "shared/session/ChosenMatch.h"

#include <algorithm>

namespace {

/// Returns the players of an offline match. `id` is the seat. Two players sit at the seats 0 and 2.
std::vector<Player> chosenPlayers() {
    auto& chosen = chosenMatch();
    if (chosen.IsTeamUpMode()) {
        auto players = teamUpPlayers(chosen.TeamUpType, chosen.GameMode);
        return {players.begin(), players.end()};
    }
    if (chosen.IsComputerType()) return {{.id = 0, .name = "YOU"}, {.id = 2, .isAI = true, .name = "CPU"}};
    return {{.id = 0, .name = "PLAYER", .number = 1}, {.id = 2, .name = "PLAYER", .number = 2}};
}

/// Returns a random avatar that no player in `seats` has. `isComputer` selects the avatars for computer
/// players.
std::string unusedAvatar(const Seating& seats, bool isComputer) {
    auto& avatars = AvatarsList::avatars();
    for (;;) {
        auto avatar = isComputer ? avatarsList().BotAvatar()
                                 : avatars[size_t(app().random().range(0, int(avatars.size())))];
        if (std::ranges::count(seats, avatar, &SeatedPlayer::avatar) == 0) return avatar;
    }
}

} // namespace

Seating seatOfflinePlayers() {
    avatarsList().SetRandomAvatarlist(); // the computer players can get any avatar again
    auto portrait = ownPortrait();
    Seating seats;
    for (auto& player : chosenPlayers()) {
        auto& seat = seats[size_t(player.id)];
        seat.name = app().singleton<Texts>().translate(player.name).value_or(player.name);
        if (player.number) seat.name += " " + std::to_string(player.number);
        // Friends at the same device have no account here, so they get random avatars. Computer players do,
        // too, but from a list of their own.
        seat.avatar = player.id == 0 ? portrait.avatar : unusedAvatar(seats, player.isAI);
        if (player.id != 0 && chosenMatch().IsTeamUpMode()) seat.frame = "silver";
    }
    seats[0].frame = portrait.frame;
    return seats;
}
