#include "backend/hub/OwnPresence.h"
#include "match/MatchScene.h"
#include "online/TalkWorld.h"
#include "online/hud/GameMultiplayerUI.h"
#include "online/roles.h"
#include "platform/Scenes.h"
#include "rooms/result/GameOverMultiplayer.h"
#include "tools/drive/Driver.h"

namespace {

/// Fixture with two players who see the result of their match. The first player has won.
struct ResultTalkTest : TalkWorld {
    ResultTalkTest() {
        play(2);
        for (auto& game : games) {
            Game::In in(game);
            ownPresence().Current_Presence(2);
            game.app->scenes().add("Table", [](Object& scene) {
                scene.make<GameMultiplayerUI>(scene.make<MatchScene>().match);
            });
            game.app->scenes().load("Table");
        }
        wait(0.3);
    }
    void end(bool isPrivate = false) {
        for (auto& game : games) {
            Game::In in(game);
            channels(game).matchOver();
            auto& match = dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>()).gameManager;
            find<OnlineResults>()->gameOver(*app().scenes().root(), match, 0, {.winner_id = "i"}, isPrivate);
        }
        wait(6);
    }
    bool press(int place, const std::string& control, int taps = 1) {
        Game::In in(player(place));
        bool done = false;
        for (; taps > 0; --taps)
            done = Driver(*player(place).app).run("press GameOverMultiplayer." + control)["ok"] == true;
        wait(0.4);
        return done;
    }
    Json get(int place, const std::string& control) {
        Game::In in(player(place));
        return Driver(*player(place).app).run("get GameOverMultiplayer." + control);
    }
};

TEST_F(ResultTalkTest, PaidEmojiAppearsAtItsSenderOnBothDevices) {
    end();
    const auto coins = "default/Y/" + player(1).uid() + "/m/c";
    auto before = serverValue(coins).get<int>();
    EXPECT_TRUE(press(1, "talk.emojiContainer[0].button", 2));
    EXPECT_EQ(serverValue(coins), before - 300) << "a double tap is charged once";
    for (int place : {0, 1}) {
        EXPECT_EQ(get(place, "golProfileJ.bubble.smileyEmoji")["source"], "emoji/laugh.png");
        EXPECT_EQ(get(place, "golProfileJ.bubble")["shown"], true);
        EXPECT_EQ(get(place, "golProfileI.bubble")["shown"], false);
    }
    setServerValue(coins, 299);
    wait(3);
    EXPECT_TRUE(press(1, "talk.emojiContainer[1].button"));
    EXPECT_EQ(serverValue(coins), 299);
    for (int place : {0, 1}) EXPECT_EQ(get(place, "golProfileJ.bubble")["shown"], false);
}

TEST_F(ResultTalkTest, OldVersionOfTheOpponentAllowsOnlyFreeEmojis) {
    {
        Game::In in(player(0));
        localStorage().node_U->opp_vcode = 600;
    }
    end();
    EXPECT_EQ(get(0, "talk.emojiContainer[0].price")["shown"], false);
    EXPECT_EQ(get(1, "talk.emojiContainer[0].price")["shown"], true);
    EXPECT_TRUE(press(0, "talk.emojiContainer[5].button"));
    EXPECT_EQ(get(1, "golProfileI.bubble.smileyEmoji")["source"], "emoji/phew.png");
    Game::In(player(1)), ownPresence().Current_Presence(1);
    wait(0.5);
    EXPECT_EQ(get(0, "golProfileJ")["hasGone"], true);
    EXPECT_EQ(get(0, "talk.emojiContainer")["shown"], true) << "free emojis stay available";
}

TEST_F(ResultTalkTest, RematchRequestIsShownWhileThePlayerWaits) {
    end();
    EXPECT_TRUE(press(1, "ReplayBtn"));
    wait(5);
    EXPECT_EQ(get(0, "golProfileJ.bubble.chat")["text"], "Wants to play again!");
    EXPECT_EQ(get(0, "ReplayText")["text"], "Rematch!");
    wait(1);
    EXPECT_EQ(get(0, "ReplayText")["text"], "Play again");
    EXPECT_EQ(get(0, "golProfileJ")["hasGone"], false);
}

TEST_F(ResultTalkTest, FriendWhoGoesHomeIsShownAsGone) {
    end(true);
    EXPECT_EQ(get(0, "talk.emojiContainer")["shown"], true);
    Game::In(player(1)), ownPresence().Current_Presence(1);
    wait(0.5);
    EXPECT_EQ(get(0, "talk.emojiContainer")["shown"], false) << "no paid emojis if the opponent has gone";
}

TEST_F(ResultTalkTest, IdleResultEndsTheBusyStateUntilATouch) {
    end();
    auto isBusy = [&] { return serverValue("presence/P/" + player(1).uid()) == 2; };
    wait(280);
    EXPECT_TRUE(press(1, "talk.emojiContainer[0].button"));
    wait(280);
    EXPECT_TRUE(isBusy()) << "an emoji keeps the player busy";
    wait(30);
    EXPECT_FALSE(isBusy());
    EXPECT_EQ(get(0, "golProfileJ")["hasGone"], true);
    EXPECT_TRUE(press(1, "ReplayBtn"));
    EXPECT_TRUE(isBusy());
    EXPECT_EQ(get(0, "golProfileJ")["hasGone"], false);
    EXPECT_EQ(get(0, "ReplayText")["text"], "Rematch!");
    wait(310);
    EXPECT_TRUE(isBusy()) << "a search keeps the player busy";
}

TEST_F(ResultTalkTest, OpponentWhoGoesHomeIsShownAsGone) {
    end();
    EXPECT_TRUE(press(1, "ReplayBtn"));
    EXPECT_EQ(get(0, "ReplayText")["text"], "Rematch!");
    Game::In(player(1)), ownPresence().Current_Presence(1);
    wait(0.5);
    EXPECT_EQ(get(0, "ReplayText")["text"], "Play again");
    EXPECT_EQ(get(0, "golProfileJ")["hasGone"], true);
    EXPECT_EQ(get(0, "talk.emojiContainer")["shown"], false) << "no paid emojis if the opponent has gone";
    EXPECT_EQ(get(1, "talk.emojiContainer")["shown"], true);
}

} // namespace
