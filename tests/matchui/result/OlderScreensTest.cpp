#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"
#include "match/computer/ComputerPrefs.h"
#include "matchui/chooser/ChooserPopup.h"
#include "matchui/hud/GameUI_Local.h"
#include "matchui/result/GameOver_TeamUp.h"
#include "shared/session/PlayerStats.h"

#include <gtest/gtest.h>

namespace {

using enum AITier;

// The computer gets stronger by one tier after each win of the player, and weaker after each loss. `OLD` is
// the lowest tier, and `HARD` the highest.
TEST(OlderScreensTest, ComputerTierFollowsWinsAndLosses) {
    App game({});
    App::Enter in(game);
    const struct {
        AITier before;
        bool hasPlayerWon;
        AITier after;
    } cases[] = {
        {.before = MEDIUM, .hasPlayerWon = true, .after = HARD},
        {.before = HARD, .hasPlayerWon = true, .after = HARD},
        {.before = MEDIUM, .hasPlayerWon = false, .after = EASY},
        {.before = OLD, .hasPlayerWon = false, .after = OLD},
        {.before = UNDEFINED, .hasPlayerWon = true, .after = OLD}, // no tier was stored yet
    };
    for (auto& c : cases) {
        SCOPED_TRACE(nameOf(c.before));
        Prefs::AITier2 = c.before;
        UpdateAITier(Prefs::AITier2, c.hasPlayerWon);
        EXPECT_EQ(Prefs::AITier2, c.after);
    }
}

TEST(OlderScreensTest, OnlyMatchesAgainstTheComputerChangeItsTier) {
    for (auto type : {GameTypeEnum::COMPUTER, GameTypeEnum::LOCAL}) {
        PlayedMatch match(GameModeEnum::BW, /*fps=*/60, /*seed=*/1, type);
        const int playersSeat = 0;
        match.match().scores.setPlayerScore(playersSeat, Tokens::Black); // so the player wins
        match.scene->make<GameOverUI>(match.match());
        EXPECT_EQ(Prefs::AITier, type == GameTypeEnum::COMPUTER ? HARD : MEDIUM) << "was medium before";
    }
}

TEST(OlderScreensTest, ProfileShowsLevelAndCoins) {
    PlayedMatch match;
    EXPECT_EQ(match.scene->make<GameOver_TeamUp>(match.match()).profile.txt_gems.text(), "0")
        << "a new player";
    onlineStats() = {.level = 5, .xp = 80, .totalCoins = 2500000};
    auto& profile = match.scene->make<GameOver_TeamUp>(match.match()).profile;
    EXPECT_EQ(profile.txt_coins.text(), "2.5M");
    EXPECT_EQ(profile.txt_xp.text(), "80/200") << "the next level, 6, needs 200 points";
    EXPECT_EQ(profile.img_xp, 0.4) << "80 of 200";
}

// The popup asks for the opponent, the game mode and the team, and begins with one of these questions.
// `saveBtn` continues, and then starts the match. `DUO` means two people against two computers, `SOLO` one
// person with a computer.
TEST(OlderScreensTest, ChooserPopupStartsTheChosenMatch) {
    using enum GameTypeEnum;
    using enum GameModeEnum;
    using enum TeamUpEnum;
    struct {
        ChooserPopup::Opening opening;
        std::vector<const char*> presses;
        GameTypeEnum type;
        GameModeEnum mode;
        TeamUpEnum team = VSDUO; ///< as before, if the player doesn't choose it
    } cases[] = {
        {ChooserPopup::Computer,
         {"btn_Freestyle", "saveBtn", "btn_Solo", "saveBtn"},
         COMPUTER,
         FREESTYLE,
         DUO},
        {ChooserPopup::Computer, {"btn_Local", "saveBtn"}, LOCAL, BW},
        {ChooserPopup::Teams, {"saveBtn"}, TEAM_UP, BW, DUO},
        {ChooserPopup::Teams, {"btn_ComputerTeamUp", "saveBtn"}, TEAM_UP, BW, SOLO},
        {ChooserPopup::Teams, {"closeBtn", "btn_Local", "saveBtn"}, LOCAL, BW, DUO},
        {ChooserPopup::Variant, {"btn_Freestyle", "saveBtn"}, LOCAL, FREESTYLE},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.presses));
        PlayedMatch match;
        matchByHand().TeamUpType = VSDUO;
        match.game.make<ChooserPopup>(c.opening);
        Driver driver(match.game);
        for (auto* name : c.presses) {
            driver.step(0.5);
            EXPECT_EQ(driver.run(std::string("press ") + name)["ok"], true) << name;
        }
        driver.step(0.5);
        EXPECT_EQ(match.game.scenes().active(), c.type == TEAM_UP ? "Game_TeamUp" : "Game_Local");
        EXPECT_EQ(chosenMatch().GameType, c.type);
        EXPECT_EQ(chosenMatch().GameMode, c.mode);
        EXPECT_EQ(chosenMatch().TeamUpType, c.team);
    }
}

} // namespace
