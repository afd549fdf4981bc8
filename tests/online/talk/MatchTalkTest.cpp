#include "online/talk/MatchTalk.h"

#include "match/MatchScene.h"
#include "online/TalkWorld.h"
#include "online/hud/GameMultiplayerUI.h"
#include "platform/Scenes.h"
#include "shared/prefs/SettingsPrefs.h"
#include "tools/drive/Driver.h"

using testing::ElementsAre;

namespace {

struct MatchTalkTest : TalkWorld {
    MatchTalkTest() {
        play(2);
        for (auto& game : games) {
            Game::In in(game);
            game.app->scenes().add(
                "Talk", [](Object& scene) { scene.make<GameMultiplayerUI>(scene.make<MatchScene>().match); });
            game.app->scenes().load("Talk");
        }
        wait(0.3);
    }
    Json run(int place, const std::string& command) {
        Game::In in(player(place));
        return Driver(*player(place).app).run(command);
    }
    void press(int place, const std::string& control) {
        EXPECT_EQ(run(place, "press " + control)["ok"], true) << control;
        wait(0.4);
    }
    void switchChatOff(int place) {
        {
            Game::In in(player(place));
            Prefs::IsChatOn = false;
            player(place).app->scenes().load("Talk");
        }
        wait(0.3);
    }
    std::string text(int place, const std::string& control) { return run(place, "get " + control)["text"]; }
    bool shown(int place, const std::string& control) { return run(place, "get " + control)["shown"]; }
};

TEST_F(MatchTalkTest, EmojiAppearsAtTheSendersPanelOnBothDevices) {
    press(0, "emoji_Button");
    EXPECT_EQ(run(0, "get MatchTalk")["isSmileCalloutEnabled"], true);
    press(0, "SmileyCallout.free[4].button");
    EXPECT_FALSE(shown(0, "SmileyCallout"));
    EXPECT_EQ(run(0, "get MatchTalk")["isSmileCalloutEnabled"], false);
    EXPECT_EQ(run(0, "get player1UI.bubble.smileyEmoji")["source"], "emoji/party.png");
    EXPECT_EQ(run(1, "get player2UI.bubble.smileyEmoji")["source"], "emoji/party.png");
    EXPECT_FALSE(shown(0, "player2UI.bubble") || shown(1, "player1UI.bubble"));
    wait(2);
    EXPECT_FALSE(shown(0, "player1UI.bubble") || shown(1, "player2UI.bubble"));
}

TEST_F(MatchTalkTest, QuickMessagesAreTranslatedForTheReceiver) {
    Game::In(player(1)), player(1).app->singleton<Texts>().setLanguage("de");
    press(0, "chatBtn");
    press(0, "ShotMsgPanel[8].button");
    EXPECT_EQ(text(0, "content[0].childText"), "HELLO!");
    EXPECT_FALSE(shown(0, "player1UI.bubble")) << "no bubble, because the open chat shows the message";
    EXPECT_EQ(text(1, "player2UI.bubble.chat"), "HALLO!");
    EXPECT_EQ(run(1, "get MatchTalk")["MsgNotify"], true);
    EXPECT_EQ(run(0, "get MatchTalk")["MsgNotify"], false);
    press(1, "chatBtn");
    EXPECT_EQ(text(1, "content[0].childText"), "HALLO!");
}

TEST_F(MatchTalkTest, TypedMessagesStayUnreadUntilTheChatOpens) {
    press(0, "chatBtn");
    const std::string longLine = "<i>A~1\nline of more than fifty characters, said in full</i>";
    for (auto& line : {longLine, std::string("  ")}) {
        EXPECT_EQ(run(0, "type userMsg \"" + line + "\"")["ok"], true);
        press(0, "sendBtn");
    }
    auto sent = longLine.substr(0, 50).replace(6, 1, " ");
    EXPECT_EQ(text(0, "userMsg"), "  ");
    EXPECT_EQ(text(0, "content[0].childText"), sent);
    EXPECT_EQ(run(0, "get content")["nodes"].size(), 1u);

    EXPECT_EQ(text(1, "player2UI.bubble.chat"), sent);
    EXPECT_EQ(run(1, "get MatchTalk")["MsgNotify"], true);
    press(1, "chatBtn");
    EXPECT_EQ(run(1, "get MatchTalk")["MsgNotify"], false);
    EXPECT_EQ(text(1, "content[0].childText"), sent);
    EXPECT_EQ(run(1, "get content[0]")["isOwn"], false);
}

TEST_F(MatchTalkTest, PaidEmojiIsSentOnlyAfterPayment) {
    const auto coins = "default/Y/" + player(0).uid() + "/m/c";
    auto before = serverValue(coins).get<int>();
    press(0, "emoji_Button");
    press(0, "paid[0].button");
    EXPECT_EQ(run(1, "get player2UI.bubble.smileyEmoji")["source"], "emoji/laugh.png");
    EXPECT_EQ(serverValue(coins), before - 300);
    wait(3);

    setServerValue(coins, 299);
    wait(0.3);
    press(0, "emoji_Button");
    press(0, "paid[0].button");
    wait(0.5);
    EXPECT_EQ(text(0, "ShopCard.quantityRequired"), "1 more coins needed");
    press(0, "ShopCard.closeBtn");
    wait(0.5);
    EXPECT_TRUE(run(0, "press emoji_Button")["ok"]) << "the match continues";
    EXPECT_FALSE(shown(0, "player1UI.bubble") || shown(1, "player2UI.bubble"));
    EXPECT_EQ(serverValue(coins), 299);
}

TEST_F(MatchTalkTest, NoPaidEmojisIfTheOpponentsVersionLacksThem) {
    {
        Game::In in(player(0));
        localStorage().node_U->opp_vcode = 665;
    }
    press(0, "emoji_Button");
    EXPECT_EQ(run(0, "get SmileyCallout.free")["nodes"].size(), 12u);
    EXPECT_FALSE(run(0, "get SmileyCallout.paid").contains("nodes"));
}

TEST_F(MatchTalkTest, GiftFliesToThePressedPanelAndStaysThere) {
    const auto coins = "default/Y/" + player(0).uid() + "/m/c";
    auto before = serverValue(coins).get<int>();
    press(0, "MatchTalk.gifts[1].button");
    press(0, "giftContainer[5].button");
    EXPECT_EQ(serverValue(coins), before - 500);
    for (int place : {0, 1}) EXPECT_EQ(run(place, "get GiftFlight")["look"], "rose");
    wait(6);
    EXPECT_EQ(run(0, "get MatchTalk.gifts[1].gift")["source"], "gifts/rose.png");
    EXPECT_EQ(run(1, "get MatchTalk.gifts[1].gift")["source"], "gifts/rose.png");
    EXPECT_EQ(run(1, "press MatchTalk.gifts[1].button")["ok"], false)
        << "players can't send gifts to themselves";
    EXPECT_EQ(run(0, "get GiftFlight")["ok"], false);
}

TEST_F(MatchTalkTest, QuickMessagesWorkWithTheChatDisabled) {
    switchChatOff(1);
    press(1, "textChatBtn");
    EXPECT_TRUE(shown(1, "ChatCallout"));
    press(1, "messages[8].button");
    EXPECT_FALSE(shown(1, "ChatCallout"));
    EXPECT_EQ(text(1, "player1UI.bubble.chat"), "HELLO!");
    EXPECT_EQ(text(0, "player2UI.bubble.chat"), "HELLO!");
}

TEST_F(MatchTalkTest, EnablingTheChatShowsEarlierMessages) {
    switchChatOff(1);
    press(0, "chatBtn");
    run(0, "type userMsg hello");
    press(0, "sendBtn");
    EXPECT_FALSE(shown(1, "player2UI.bubble"));
    press(1, "chatBtn");
    press(1, "PopupUi.YesBtn");
    EXPECT_TRUE(shown(1, "ChatManager"));
    EXPECT_EQ(text(1, "content[0].childText"), "hello");
}

} // namespace
