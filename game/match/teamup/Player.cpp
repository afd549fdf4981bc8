#include "match/teamup/Player.h"

#include <algorithm>

int Player::CountOfPotted(int kind) const {
    return int(std::count_if(pottedList.begin(), pottedList.end(),
                             [&](int token) { return Tokens::kindOf(token) == kind; }));
}

bool isPerson(TeamUpEnum type, int seat) {
    // One string for each `TeamUpEnum`, with one letter for each seat: "h" for a person, "c" for the
    // computer.
    static constexpr const char* PlayerLetters[] = {"hccc", "hchc", "hhcc", "hhhh"};
    return PlayerLetters[size_t(type)][seat] == 'h';
}

std::array<Player, 4> teamUpPlayers(TeamUpEnum type, GameModeEnum variant) {
    std::array<Player, 4> players;
    int people = 0, computers = 0;
    for (int seat = 0; seat < 4; ++seat) {
        auto& player = players[size_t(seat)];
        player.id = seat;
        player.teamId = seat % 2;
        player.isAI = !isPerson(type, seat);
        player.name = player.isAI ? "CPU" : "PLAYER";
        player.number = player.isAI ? ++computers : ++people;
        if (variant != GameModeEnum::FREESTYLE) // in `FREESTYLE`, all players may pocket all tokens
            player.validCoins = player.teamId == 0 ? Tokens::White : Tokens::Black;
    }
    if (type == TeamUpEnum::SOLO) {
        players[0].name = "YOU";
        players[0].number = 0; // shows no number after the name
    }
    return players;
}
