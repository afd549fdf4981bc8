#include "matchui/hud/PlayerUI.h"

#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"
#include "matchui/hud/GameUI.h"

#include <gtest/gtest.h>

namespace {

/// Fixture with the opponent's panel in an online match.
struct PlayerUITest : testing::Test {
    PlayedMatch match{GameModeEnum::BW, /*fps=*/60, /*seed=*/1, GameTypeEnum::MULTIPLAYER, /*onlineSeat=*/0};
    PlayerUI& panel = dynamic_cast<GameUI&>(*match.game.find<MatchHud>()).player2UI;
};

// A player has three hearts, and loses one for each turn without a shot. Without hearts, they are out.
TEST_F(PlayerUITest, ShowsHeartsAndWhoHasLeft) {
    auto& record = localStorage().node_P.emplace(); // the match record that the server has sent
    panel.updateHearts(/*lostHearts=*/1);
    EXPECT_EQ(panel.hearts, 2) << "of three";
    panel.updateHearts(/*lostHearts=*/5);
    EXPECT_EQ(panel.hearts, 2) << "an invalid number is ignored";
    EXPECT_FALSE(panel.Left_txt.shown());

    // In matches of two against two, the panel reads the lost hearts from the match record, not from the
    // argument.
    matchByHand().GameVsType = GameVSTypeEnum::VS2;
    record.player3 = Node_P_ij{.total_heart = 3}; // has lost all hearts
    record.UsersLeftStatus["k"] = 1;              // the letter of this player's seat
    panel.updateHearts(/*lostHearts=*/0);
    EXPECT_EQ(panel.hearts, 0);
    EXPECT_TRUE(panel.Left_txt.shown());
    EXPECT_EQ(panel.Left_txt.text(), "OUT");
}

TEST_F(PlayerUITest, LastMessageStaysForTwoSeconds) {
    panel.bubble.showSmiley("icons/crown.png", false);
    match.step(1.5);
    panel.bubble.showChat("HOME");
    EXPECT_EQ(panel.bubble.smileyEmoji.source.get(), "") << "the text replaces the smiley";
    match.step(1.5);
    EXPECT_TRUE(panel.bubble.shown()) << "3 seconds after the smiley, but 1.5 after the text";
    match.step(0.6);
    EXPECT_FALSE(panel.bubble.shown());
}

} // namespace
