#include "matchui/hud/TeamUI.h"

TeamUI::TeamUI(Node& hud, const char* name, const TeamUpRules& rules, int teamId)
    : Group(hud, name), rules(rules), teamId(teamId) {
    int colour = rules.players[size_t(teamId)].validCoins;
    whiteCoin.show(colour == Tokens::White);
    blackCoin.show(colour == Tokens::Black);
    UpdateCoins();
}

int TeamUI::score() const {
    return showsPoints() ? rules.points(teamId)
                         : rules.teamPotted(teamId, Tokens::Black) + rules.teamPotted(teamId, Tokens::White);
}

void TeamUI::UpdateCoins() {
    auto count = std::to_string(score());
    txt_totalCoin = showsPoints() ? count + "/" + std::to_string(TeamUpRules::FreeStyleTarget) : count;
    queenCoin.show(!showsPoints() && rules.TeamWithQueen() == teamId);
}
