/*
 * Checks what two players tell each other from their result screens after a match. The fixture
 * brings both games to the table, and `showResult` ends the match on each of them. A test then
 * acts in one game and, after a short wait for the messages, reads the other player's screen or
 * the server's records. The global services belong to whichever game is entered with `Game::In`,
 * so a step that uses them enters the right game first. The cards and emoji can be read only after
 * `showResult`.
 */
#include "OpenScreen.h"
#include "backend/hub/OwnPresence.h"
#include "match/MatchScene.h"
#include "online/TalkWorld.h"
#include "online/hud/GameMultiplayerUI.h"
#include "online/roles.h"
#include "platform/Scenes.h"
#include "rooms/result/GameOverMultiplayer.h"
#include "rules/ConstantsMp.h"

namespace {

/// Fixture with two players who see the result of their match.
struct ResultTalkTest : TalkWorld {
    Game &winner = startMatch(/*seats=*/2, /*isTalkPaid=*/false), &loser = player(1);

    ResultTalkTest() {
        for (auto& game : games) {
            Game::In in(game);
            ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
            game.app->scenes().add("Table", [](Object& scene) {
                scene.make<GameMultiplayerUI>(scene.make<MatchScene>().match);
            });
            game.app->scenes().load("Table");
        }
        wait(0.3);
    }
    void showResult(bool isPrivate = false) {
        for (auto& game : games) {
            Game::In in(game);
            channels(game).matchOver();
            // The cast to a reference throws if the HUD has another type, so a wrong scene fails
            // here.
            auto& match = dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>()).gameManager;
            constexpr int WinnerSeat = 0;
            find<OnlineResults>()->gameOver(*app().scenes().root(), match, WinnerSeat, {.winner_id = "i"},
                                            isPrivate);
        }
        wait(6); // until the animation is over
    }
    // Changes only the player's presence. Their result screen stays open, and the opponent learns
    // from the presence that they have gone.
    static void goHome(Game& game) {
        Game::In in(game);
        ownPresence().Current_Presence(ConstantsMp::PRESENCE_AT_HOME);
    }
    // Presses without any time between the taps, and then waits for the effect to reach the other
    // game. Returns the answer to the last tap only.
    bool press(Game& game, Button& button, int taps = 1) {
        Game::In in(game);
        bool isPressed = false;
        for (; taps > 0; --taps) isPressed = button.press();
        wait(0.4);
        return isPressed;
    }

    // --- What the player of this game sees

    static GameOverMultiplayer& result(Game& game) { return openScreen<GameOverMultiplayer>(game); }
    static ResultScreen::Player& winnersCard(Game& game) { return result(game).golProfileI; }
    static ResultScreen::Player& losersCard(Game& game) { return result(game).golProfileJ; }
    /// The emoji that the player can send.
    static List<SmileyCallout::Smiley>& offeredEmoji(Game& game) { return result(game).talk.emojiContainer; }

    // --- The server's records

    bool isBusy(Game& game) {
        return serverValue("presence/P/" + game.uid()) == ConstantsMp::PRESENCE_IN_A_MATCH;
    }
};

TEST_F(ResultTalkTest, PaidEmojiAppearsAtItsSenderOnBothDevices) {
    constexpr int Price = 300;
    showResult();
    int coinsBefore = coinsOnServer(loser.uid());
    EXPECT_TRUE(press(loser, offeredEmoji(loser)[0].button, /*taps=*/2));
    EXPECT_EQ(coinsOnServer(loser.uid()), coinsBefore - Price) << "a double tap is charged once";
    for (auto* game : {&winner, &loser}) {
        EXPECT_EQ(losersCard(*game).bubble.smileyEmoji.source.get(), "emoji/laugh.png");
        EXPECT_TRUE(losersCard(*game).bubble.shown());
        EXPECT_FALSE(winnersCard(*game).bubble.shown());
    }

    setCoinsOnServer(loser.uid(), Price - 1);
    // Otherwise the first emoji's bubble would still be shown, and the last check couldn't tell it
    // from a second one.
    wait(3); // until the first emoji has disappeared
    EXPECT_TRUE(press(loser, offeredEmoji(loser)[1].button));
    EXPECT_EQ(coinsOnServer(loser.uid()), Price - 1) << "too few coins, so the emoji isn't sent";
    for (auto* game : {&winner, &loser}) EXPECT_FALSE(losersCard(*game).bubble.shown());
}

TEST_F(ResultTalkTest, OldVersionOfTheOpponentAllowsOnlyFreeEmojis) {
    constexpr int VersionWithoutPaidEmoji = 600;
    {
        Game::In in(winner);
        // Set before the result opens, so that the offered emojis already take it into account.
        localStorage().node_U->opp_vcode = VersionWithoutPaidEmoji;
    }
    showResult();
    EXPECT_FALSE(offeredEmoji(winner)[0].price.shown()) << "the loser's app couldn't show a paid emoji";
    EXPECT_TRUE(offeredEmoji(loser)[0].price.shown());
    EXPECT_TRUE(press(winner, offeredEmoji(winner)[5].button));
    EXPECT_EQ(winnersCard(loser).bubble.smileyEmoji.source.get(), "emoji/phew.png");

    goHome(loser);
    wait(0.5);
    EXPECT_TRUE(losersCard(winner).hasGone);
    EXPECT_TRUE(offeredEmoji(winner).shown()) << "free emojis stay available";
}

TEST_F(ResultTalkTest, RematchRequestIsShownWhileThePlayerWaits) {
    showResult();
    EXPECT_TRUE(press(loser, result(loser).ReplayBtn));
    // With the 0.4 seconds in `press`, 5.4 seconds have passed since the request. The next wait
    // makes it 6.4, so the wider search must begin in between.
    wait(5); // the loser still waits for the same opponent
    EXPECT_EQ(losersCard(winner).bubble.chat.text(), "Wants to play again!");
    EXPECT_EQ(result(winner).ReplayText.text(), "Rematch!");

    wait(1); // now, the player searches for any opponent
    EXPECT_EQ(result(winner).ReplayText.text(), "Play again");
    // Searching for any opponent isn't the same as going home, so the card must not mark the loser
    // as gone.
    EXPECT_FALSE(losersCard(winner).hasGone);
}

TEST_F(ResultTalkTest, FriendWhoGoesHomeIsShownAsGone) {
    constexpr bool IsPrivate = true;
    showResult(IsPrivate);
    EXPECT_TRUE(offeredEmoji(winner).shown());
    goHome(loser);
    wait(0.5);
    EXPECT_FALSE(offeredEmoji(winner).shown()) << "no paid emojis if the opponent has gone";
}

// While a player is busy, friends can't challenge them. Five minutes after the last touch, the result no
// longer counts as busy.
TEST_F(ResultTalkTest, IdleResultEndsTheBusyStateUntilATouch) {
    showResult();
    wait(280);
    EXPECT_TRUE(press(loser, offeredEmoji(loser)[0].button));
    // More than 560 seconds after the result, but only 280.4 after the tap, so the five minutes
    // must count from the tap. The next 30 seconds make it 310.4 and pass the limit of 300.
    wait(280);
    EXPECT_TRUE(isBusy(loser)) << "an emoji keeps the player busy";
    wait(30);
    EXPECT_FALSE(isBusy(loser));
    EXPECT_TRUE(losersCard(winner).hasGone);

    // The touch must make the player busy again on the server and bring them back on the winner's
    // screen.
    EXPECT_TRUE(press(loser, result(loser).ReplayBtn));
    EXPECT_TRUE(isBusy(loser));
    EXPECT_FALSE(losersCard(winner).hasGone);
    EXPECT_EQ(result(winner).ReplayText.text(), "Rematch!");
    wait(310);
    EXPECT_TRUE(isBusy(loser)) << "a search keeps the player busy";
}

TEST_F(ResultTalkTest, OpponentWhoGoesHomeIsShownAsGone) {
    showResult();
    EXPECT_TRUE(press(loser, result(loser).ReplayBtn));
    EXPECT_EQ(result(winner).ReplayText.text(), "Rematch!");
    goHome(loser);
    wait(0.5);
    EXPECT_EQ(result(winner).ReplayText.text(), "Play again");
    EXPECT_TRUE(losersCard(winner).hasGone);
    EXPECT_FALSE(offeredEmoji(winner).shown()) << "no paid emojis if the opponent has gone";
    // Only the side whose opponent has gone loses the paid emojis, and the winner is still
    // present.
    EXPECT_TRUE(offeredEmoji(loser).shown());
}

} // namespace
