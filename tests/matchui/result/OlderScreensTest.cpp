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

TEST(OlderScreensTest, ComputerTierFollowsWinsAndLosses) {
    App game({});
    App::Enter in(game);
    for (auto [before, won, after] : {std::tuple{MEDIUM, true, HARD},
                                      {HARD, true, HARD},
                                      {MEDIUM, false, EASY},
                                      {OLD, false, OLD},
                                      {UNDEFINED, true, OLD}}) {
        Prefs::AITier2 = before;
        UpdateAITier(Prefs::AITier2, won);
        EXPECT_EQ(Prefs::AITier2, after);
    }
}

TEST(OlderScreensTest, OnlyMatchesAgainstTheComputerChangeItsTier) {
    for (auto type : {GameTypeEnum::COMPUTER, GameTypeEnum::LOCAL}) {
        PlayedMatch match(GameModeEnum::BW, 60, 1, type);
        match.match().scores.setPlayerScore(0, 0);
        match.scene->make<GameOverUI>(match.match());
        EXPECT_EQ(Prefs::AITier, type == GameTypeEnum::COMPUTER ? HARD : MEDIUM);
    }
}

TEST(OlderScreensTest, ProfileShowsLevelAndCoins) {
    PlayedMatch match;
    EXPECT_EQ(match.scene->make<GameOver_TeamUp>(match.match()).profile.txt_gems.text(), "0")
        << "a new player";
    onlineStats() = {.level = 5, .xp = 80, .totalCoins = 2500000};
    auto& profile = match.scene->make<GameOver_TeamUp>(match.match()).profile;
    EXPECT_EQ(profile.txt_coins.text(), "2.5M");
    EXPECT_EQ(profile.txt_xp.text(), "80/200");
    EXPECT_EQ(profile.img_xp, 0.4);
}

TEST(OlderScreensTest, ChooserPopupStartsTheChosenMatch) {
    struct {
        ChooserPopup::Opening opening;
        std::vector<const char*> presses;
        GameTypeEnum type;
        GameModeEnum mode;
        TeamUpEnum team;
    } cases[] = {
        {ChooserPopup::Computer,
         {"btn_Freestyle", "saveBtn", "btn_Solo", "saveBtn"},
         GameTypeEnum::COMPUTER,
         GameModeEnum::FREESTYLE,
         TeamUpEnum::DUO},
        {ChooserPopup::Computer,
         {"btn_Local", "saveBtn"},
         GameTypeEnum::LOCAL,
         GameModeEnum::BW,
         TeamUpEnum::VSDUO},
        {ChooserPopup::Teams, {"saveBtn"}, GameTypeEnum::TEAM_UP, GameModeEnum::BW, TeamUpEnum::DUO},
        {ChooserPopup::Teams,
         {"btn_ComputerTeamUp", "saveBtn"},
         GameTypeEnum::TEAM_UP,
         GameModeEnum::BW,
         TeamUpEnum::SOLO},
        {ChooserPopup::Teams,
         {"closeBtn", "btn_Local", "saveBtn"},
         GameTypeEnum::LOCAL,
         GameModeEnum::BW,
         TeamUpEnum::DUO},
        {ChooserPopup::Variant,
         {"btn_Freestyle", "saveBtn"},
         GameTypeEnum::LOCAL,
         GameModeEnum::FREESTYLE,
         TeamUpEnum::VSDUO},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.presses));
        PlayedMatch evening;
        matchByHand().TeamUpType = TeamUpEnum::VSDUO;
        evening.game.make<ChooserPopup>(c.opening);
        Driver driver(evening.game);
        for (auto* name : c.presses) {
            driver.step(0.5);
            EXPECT_EQ(driver.run(std::string("press ") + name)["ok"], true) << name;
        }
        driver.step(0.5);
        EXPECT_EQ(evening.game.scenes().active(),
                  c.type == GameTypeEnum::TEAM_UP ? "Game_TeamUp" : "Game_Local");
        EXPECT_EQ(chosenMatch().GameType, c.type);
        EXPECT_EQ(chosenMatch().GameMode, c.mode);
        EXPECT_EQ(chosenMatch().TeamUpType, c.team);
    }
}

} // namespace
