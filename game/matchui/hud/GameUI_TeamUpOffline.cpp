#include "matchui/hud/GameUI_TeamUpOffline.h"

#include "shared/services/Analytics.h"
#include "shared/session/ChosenMatch.h"

GameUI_TeamUpOffline::GameUI_TeamUpOffline(TeamUpHandler& teamUp)
    : MatchUI("GameUI_TeamUpOffline", teamUp.match), teamA(*this, "teamA", teamUp.rules, 0),
      teamB(*this, "teamB", teamUp.rules, 1), teamUp(teamUp) {
    // In `DUO`, two partners play from opposite sides of the device.
    gameManager.board.isShared = chosenMatch().TeamUpType == TeamUpEnum::DUO;
    teamUp.onScored.connect(this, [this] {
        teamA.UpdateCoins();
        teamB.UpdateCoins();
    });
}

void GameUI_TeamUpOffline::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Team-Up Offiline");
}

// --- Players

TeamUI::Profile& GameUI_TeamUpOffline::profile(int seat) {
    auto& team = seat % 2 == 0 ? teamA : teamB;
    return seat < 2 ? team.profileA : team.profileB;
}

void GameUI_TeamUpOffline::setProfile() {
    for (int seat = 0; seat < 4; ++seat) {
        auto& player = gameManager.players[size_t(seat)];
        profile(seat).txt_Name = player.name;
        profile(seat).img_Player.source = player.avatar;
        profile(seat).frame.source = player.frame;
    }
}

// --- The turn

void GameUI_TeamUpOffline::bounceProfile(int seat) {
    for (int each = 0; each < 4; ++each) {
        profile(each).ActiveTurn = each == seat;
        profile(each).TimeLeft = each == seat ? 1 : 0;
    }
    bolt = "blue"; // gray when the time is up
}

// --- The end

void GameUI_TeamUpOffline::gameOver() {
    int winner = gameManager.outcome().winner;
    if (winner == 0 && teamUp.noRotation) confetti += 1;
    bool hasBanner = teamUp.noRotation; // otherwise, opponents share this device
    showEnd(winner == 0 ? Won : winner == 1 ? Lost : Draw, hasBanner);
}

void GameUI_TeamUpOffline::showYouWinPanel() {
    auto& rules = teamUp.rules;
    constexpr int Opponents = 1;
    bool isPerfect = !rules.Striker_i_miss; // true if the first player has never lost the turn
    gameManager.showYouWinPanel(isPerfect, rules.teamPotted(Opponents, Tokens::Black) +
                                               rules.teamPotted(Opponents, Tokens::White));
}
