/*
 * Shows an offline match of two teams: four profiles in two team panels, the turn and the end.
 * Seat numbers are turned into profiles by profile(), which setProfile(), bounceProfile() and
 * newFace() share. After each score both teams update their coins, and at the end the winning
 * team's number decides about confetti and outcome.
 */
#include "matchui/hud/GameUI_TeamUpOffline.h"

#include "matchui/result/GameOverUIManager.h"
#include "shared/AvatarsList.h"
#include "shared/services/Analytics.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/UserPrefs.h"

GameUI_TeamUpOffline::GameUI_TeamUpOffline(TeamUpHandler& teams)
    : MatchUI("GameUI_TeamUpOffline", teams.match), teamA(*this, "teamA", teams.rules, 0),
      teamB(*this, "teamB", teams.rules, 1), teams(teams) {
    isShared = userPrefs().TeamUpType == TeamUpEnum::DUO;
    teams.onScored.connect(this, [this] {
        teamA.UpdateCoins();
        teamB.UpdateCoins();
    });
}

void GameUI_TeamUpOffline::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Team-Up Offiline");
}

// --- Players

TeamUI::Profile& GameUI_TeamUpOffline::profile(int seat) {
    // Seats alternate between the teams: 0 and 2 are teamA's profileA and profileB, 1 and 3 are
    // teamB's. Seat 3, for instance, is odd and not below 2, hence teamB.profileB.
    auto& team = seat % 2 == 0 ? teamA : teamB;
    return seat < 2 ? team.profileA : team.profileB;
}

void GameUI_TeamUpOffline::setProfile(bool) {
    auto& texts = app().the<Texts>();
    for (auto& player : teams.rules.players) {
        auto& shown = profile(player.id);
        auto name = texts.translate(player.name).value_or(player.name);
        // Number 0 leaves the name bare; a name without a translation is shown as it is.
        shown.txt_Name = player.number ? name + " " + std::to_string(player.number) : name;
        shown.img_Player.source =
            player.id == 0 ? AvatarsList::getImage(PlayerIdentity::getUserAvatar()) : newFace(player.isAI);
    }
    // The account of the game's owner has a frame; the friends and the computer have the same one.
    profile(0).frame.source = "brass";
    int own = PlayerIdentity::getUserFrameId();
    // Frame id 0 leaves the brass one in place.
    if (auto* cosmetics = find<Cosmetics>(); cosmetics && own != 0)
        profile(0).frame.source = cosmetics->frame(own);
}

/// One that nobody at the board has.
std::string GameUI_TeamUpOffline::newFace(bool ofComputer) {
    auto& faces = AvatarsList::avatars();
    // Draws until a face is free, so it ends only if the source can give one that none of the four
    // seats shows. Faces set earlier in setProfile() count, which keeps the players apart.
    for (;;) {
        auto face = ofComputer ? avatarsList().BotAvatar()
                               : faces[size_t(app().random().range(0, int(faces.size())))];
        bool isTaken = false;
        for (int seat = 0; seat < 4; ++seat) isTaken |= profile(seat).img_Player.source.get() == face;
        if (!isTaken) return face;
    }
}

// --- The turn

void GameUI_TeamUpOffline::bounceProfile(int seat) {
    for (int each = 0; each < 4; ++each) {
        profile(each).ActiveTurn = each == seat;
        profile(each).TimeLeft = each == seat ? 1 : 0;
    }
    bolt = "blue";
}

// --- The end

void GameUI_TeamUpOffline::gameOver() {
    int winner = teams.rules.winnningTeam;
    if (winner == 0 && teams.noRotation) confetti += 1;
    // Seen from team 0: a win of team 1 is a loss, and any number but 0 and 1 is a draw.
    end(winner == 0 ? Won : winner == 1 ? Lost : Draw, teams.noRotation);
}

void GameUI_TeamUpOffline::showYouWinPanel() {
    auto& rules = teams.rules;
    gameManager.showYouWinPanel(!rules.Striker_i_miss,
                                rules.teamPotted(1, Tokens::Black) + rules.teamPotted(1, Tokens::White));
}

void GameUI_TeamUpOffline::ShowGameOver() {
    parent()->make<GameOverUIManager>(gameManager).Init(teamA, teamB, teams.rules.winnningTeam);
}
