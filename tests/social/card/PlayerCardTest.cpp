#include "social/card/OpponetStatsPopup.h"

#include "FakeAnalytics.h"
#include "StandIn.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/UserRecords.h"
#include "levels/catalogue/LevelManager.h"
#include "match/striker/StrikerDragger.h"
#include "online/hud/OnlineTable.h"
#include "records/PublicRecord.h"
#include "server/World.h"
#include "server/account/Accounts.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Friends.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shell/SceneManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

OpponetStatsPopup* openCard() {
    for (auto* screen : app().screens())
        if (auto* card = dynamic_cast<OpponetStatsPopup*>(screen); card && !card->isDestroyed()) return card;
    return nullptr;
}

/// Fake friends list, friend requests and toasts.
struct Acquaintances : Object, FriendLists, BuddyRequests, Toasts {
    Acquaintances() {
        standIn<FriendLists>(*this);
        standIn<BuddyRequests>(*this);
        standIn<Toasts>(*this);
    }
    const BuddyInfo_Dic& list(FriendList which) const override {
        return which == FriendList::Buddies ? buddies : none;
    }
    bool CanAdd_MoreBuddy() const override { return hasRoom; }
    int presenceOf(const std::string&) const override { return 0; }
    bool isRequestPending(const std::string& uid) const override { return std::ranges::count(asked, uid); }
    void Send_Buddy_Request(const std::string& uid, const std::string&, const std::string&,
                            Reply<bool> sent) override {
        if (succeeds) asked.push_back(uid);
        sent(succeeds);
    }
    void Buddy_Request_Accept_Reject(const std::string&, bool, Reply<bool>) override {}
    void ShowToast(const std::string& term, Text::Parameters, double) override { said.push_back(term); }

    BuddyInfo_Dic buddies, none;
    bool hasRoom = true, succeeds = true;
    std::vector<std::string> asked, said;
};

struct PlayerCardTest : World {
    Game &own = guest(), &other = guest();

    PlayerCardTest() {
        Game::In in(own);
        app().scenes().load("ExitScene");
        wait(0.2);
    }
    std::string statsOf(Game& game) { return "default/Y/" + game.uid(); }
    /// Opens the popup about the other player, and waits until their record is loaded.
    OpponetStatsPopup& open(CardSubject whose = {}) {
        if (whose.uid.empty()) whose.uid = other.uid();
        find<PlayerCards>()->ShowCard(whose);
        wait(1);
        return *openCard();
    }
};

} // namespace

TEST_F(PlayerCardTest, OtherPlayersCanReadOnlyPublicData) {
    setServerValue(statsOf(other) + "/m/pa", 7);
    setServerValue(statsOf(other) + "/m/c", 4321);
    setServerValue(statsOf(other) + "/c", {{"m", {3, 2}}, {"sc", 5}, {"l", 2}});
    setServerValue(statsOf(other) + "/s", {{"p", 1}, {"w", INT32_MAX}}); // the other game may send any number
    setServerValue(statsOf(other) + "/P/sf", {{"bb", 6}, {"fb", 10}, {"bc", 4}});
    Game::In in(own);
    Replies<Snapshot> raw;
    Replies<std::optional<PublicRecord>> told;
    (cloud().database("default") / "Y" / other.uid()).get(raw);
    (cloud().database("default") / "Y" / other.uid() / "m").get(raw);
    getPublicRecord(other.uid(), told);
    wait(1);
    EXPECT_FALSE(raw.all->at(0).ok() || raw.all->at(1).ok());
    auto stats = told.last().value().stats;
    EXPECT_EQ(stats.multiplayerStats.totalCoins, 4321);
    EXPECT_EQ(stats.challengeStats.starCollected, 5);
    EXPECT_EQ(stats.soloStats.total_win, 1);
    EXPECT_EQ(stats.extras->friendSlots->buddyCount, 4);
    EXPECT_EQ(stats.multiplayerStats.PowerAim + stats.extras->friendSlots->extraBuddies +
                  stats.extras->friendSlots->freeBuddies,
              0);
    EXPECT_THAT(stats.challengeStats.starList, IsEmpty());
}

TEST_F(PlayerCardTest, StatisticsAreShownForEachKindOfMatch) {
    Game::In in(own);
    auto& records = open().card.records;
    UserStats_Node stats{.multiplayerStats = {.totalPlayed = 3, .totalWon = 2},
                         .soloStats = {.playedCount = 3, .total_win = 2},
                         .challengeStats = {.totalPottedToken = 1, .totalStrikeHit = 8}};
    records.fill(stats);
    EXPECT_EQ(records.Win_rate.text(), "66%");
    EXPECT_EQ(records.CwinRate.text(), "66.67 %");
    EXPECT_EQ(records.C_strikeRate.text(), "12.5 %");
    EXPECT_FALSE(records.awesome.shown());
    records.fill(stats, true);
    EXPECT_EQ(records.Win_rate.text(), "66.67 %") << "the own profile shows more digits";
    EXPECT_TRUE(records.awesome.shown());
    records.fill({.challengeStats = {.totalPottedToken = 3, .totalStrikeHit = 2}});
    EXPECT_EQ(records.C_strikeRate.text(), "150 %") << "one shot can pocket two tokens";
    records.fill({.multiplayerStats = {.totalPlayed = -1}});
    EXPECT_EQ(records.Total_Game_won.text() + " " + records.Win_rate.text() + " " + records.CwinRate.text(),
              "0/0 0% 0 %");
    levelManager().loadLevels();
    int last = int(levelManager().LevelList.size()) - 1;
    // Boss levels have no number of their own, so the number shown for a level depends on the bosses before
    // it.
    for (auto [position, shown] :
         {std::pair{0, 1}, {14, 15}, {15, 15}, {16, 16}, {31, 30}, {last, last - last / 16 - 1}}) {
        records.fill({.challengeStats = {.level = position}});
        EXPECT_EQ(records.C_level.text(), std::to_string(shown)) << position;
    }
}

TEST_F(PlayerCardTest, AutomaticPlayersHaveNoIdToCopy) {
    Game::In in(own);
    EXPECT_TRUE(open().card.CopyToClipboard_Btn.shown());
    server->change([&](Change& change) { Accounts::makeAutomatic(change, other.uid()); });
    EXPECT_FALSE(open().card.CopyToClipboard_Btn.shown());
}

TEST_F(PlayerCardTest, LongNamesAreShortenedExceptOnTheOwnProfile) {
    Game::In in(own);
    auto& card = open().card;
    for (auto [name, shown] : {std::pair{"twelve chars", "twelve chars"},
                               {"thirteen char", "thirteen ch"},
                               {"मीनाक्षी सुंदरम", "मीनाक्षी सु"}}) {
        card.showPlayer({.name = name});
        EXPECT_EQ(card.Name.text(), shown);
    }
    card.isOwnPage = true;
    card.showPlayer({.name = "Wolfeschlegelsteinhausen"});
    EXPECT_EQ(card.Name.text(), "Wolfeschlegelsteinhausen");
}

TEST_F(PlayerCardTest, GuestCanSendOneFriendRequestToAGuest) {
    Game::In in(own);
    auto& friends = app().make<Acquaintances>();
    friends.succeeds = false;
    for (const char* says : {"Try_After_sometime", "Friend_Request_sent"}) {
        auto& card = open();
        ASSERT_TRUE(card.Add_Buddy_Btn.press());
        wait(1);
        EXPECT_THAT(friends.said, ElementsAre(says));
        friends.said.clear();
        EXPECT_FALSE(openCard());
        friends.succeeds = true;
    }
    EXPECT_FALSE(open().Add_Buddy_Btn.press()) << "a request was already sent";

    friends.asked.clear();
    friends.hasRoom = false;
    EXPECT_TRUE(open().Add_Buddy_Btn.press());
    EXPECT_THAT(friends.said, ElementsAre("You_can't_add_more_buddies_OpponetStatsPopup"));
    friends.buddies[other.uid()] = {};
    friends.onChange(FriendList::Buddies);
    EXPECT_FALSE(openCard()->Add_Buddy_Btn.shown());
    EXPECT_FALSE(open({.uid = own.uid()}).Add_Buddy_Btn.shown());
}

TEST_F(PlayerCardTest, OldVersionsGetNoFriendRequests) {
    Game::In in(own);
    auto& said = app().make<Acquaintances>().said;
    for (auto [version, canBeAsked] : {std::pair{0, true}, {714, false}, {715, true}}) {
        said.clear();
        auto& card = open({.uid = other.uid(), .versionCode = version});
        EXPECT_EQ(card.Add_Buddy_Btn.canTouch(), canBeAsked) << version;
        EXPECT_FALSE(card.ChatInfo.shown()) << "the chat's state is known only in a match";
        EXPECT_EQ(std::ranges::count(said, "app_not_support"), !canBeAsked) << version;
    }
}

TEST_F(PlayerCardTest, CardShowsWhetherTheOpponentsChatIsEnabled) {
    const std::tuple<Game*, bool, const char*> players[] = {{&own, true, "Chat_Disabled"},
                                                            {&other, false, "Chat_Enabled"}};
    for (auto& [game, chats, seen] : players) {
        Game::In in(*game);
        Prefs::IsChatOn = chats;
        ASSERT_TRUE(sceneManager().startMatch({.GameVsType = GameVSTypeEnum::VS1, .Selected_BetID = 5}));
    }
    wait(20);
    for (auto& [game, chats, seen] : players) {
        Game::In in(*game);
        auto* match = find<GameManager>();
        ASSERT_TRUE(match);
        auto& rival = match->players[localStorage().online_me_playerIndex ? 0 : 2];
        EXPECT_EQ(rival.card.versionCode, 749);
        auto& card = app().make<OpponetStatsPopup>(rival.card);
        EXPECT_EQ(card.ChatInfo.term(), seen);
        EXPECT_TRUE(card.ChatInfo.shown());
        EXPECT_FALSE(card.loading.shown()) << "the match already has the data";
        EXPECT_EQ(card.card.records.Total_Game_won.text(), "0/0");
    }
}

TEST_F(PlayerCardTest, OnlyOneFriendRequestPerMatch) {
    for (auto* game : {&own, &other, &guest(), &guest()}) {
        Game::In in(*game);
        ASSERT_TRUE(sceneManager().startMatch({.GameVsType = GameVSTypeEnum::VS2, .Selected_BetID = 5}));
    }
    wait(20);
    Game::In in(own);
    auto& friends = app().make<Acquaintances>();
    for (auto& player : find<GameManager>()->players)
        if (!player.card.uid.empty()) open(player.card).Add_Buddy_Btn.press();
    constexpr auto Refused = "You_have_already_sent_friend_request_to_this_user_OpponetStatsPopup";
    EXPECT_THAT(friends.said, ElementsAre("Friend_Request_sent", Refused, Refused));
}

TEST_F(PlayerCardTest, BlockLastsAtLeastTwoMinutesAndNeedsTheFullId) {
    Game::In in(own);
    auto& card = open();
    EXPECT_TRUE(card.Block_Btn.press());
    block("somebody", true);
    EXPECT_TRUE(isBlocked(other.uid()) && isBlocked("somebody"));
    for (auto& uid : {std::string(), std::string("some"), other.uid().substr(1)})
        EXPECT_FALSE(isBlocked(uid)) << uid;
    EXPECT_FALSE(card.Block_Btn.shown());
    wait(110);
    EXPECT_FALSE(open().Block_Btn.shown());
    wait(10);
    EXPECT_TRUE(open().Block_Btn.press());
    EXPECT_FALSE(isBlocked(other.uid()));
    EXPECT_TRUE(isBlocked("somebody"));
}

TEST_F(PlayerCardTest, OfflineCardShowsTheKnownDataAndAMessage) {
    Game::In in(own);
    server.reset();
    wait(15);
    auto& card = open({.uid = other.uid(), .name = "Ravi", .avatarId = "5", .level = 9});
    wait(5);
    EXPECT_EQ(card.card.Name.text(), "Ravi");
    EXPECT_EQ(card.card.OppStatsLevel.text(), "9");
    EXPECT_TRUE(card.missing.shown());
    EXPECT_FALSE(card.loading.shown());
}

// --- The card during a match

TEST(CardInAMatch, CardNeverCoversTheBoardDuringTheOwnTurn) {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    installGame(game);
    openOnlineTable(0, false);
    auto step = [&](double seconds) {
        for (; seconds > 0; seconds -= 1 / 60.) game.tick(1 / 60., 0);
    };
    step(0.2);
    auto& hud = dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>());
    auto& match = hud.gameManager;
    match.startTurn(2);
    step(1);
    ASSERT_TRUE(hud.player2UI.ProfileBtn.press());
    step(0.5);
    EXPECT_TRUE(openCard());
    match.startTurn(0);
    step(1);
    EXPECT_FALSE(openCard());

    auto& slider = match.dragger(0)->strikerBaseMover.baseMoverSlider;
    ASSERT_TRUE(slider.grab());
    hud.player2UI.ProfileBtn.press();
    step(0.1);
    EXPECT_FALSE(openCard());
    slider.letGo();

    auto at = match.dragger(0)->striker.position();
    match.board.field.touch(Surface::Press, at.x, at.z);
    step(0.1);
    match.board.field.touch(Surface::Move, at.x, at.z - 1);
    step(0.1);
    ASSERT_TRUE(match.dragger(0)->isMouseDown());
    hud.player2UI.ProfileBtn.press();
    step(0.1);
    EXPECT_FALSE(openCard());
    EXPECT_TRUE(match.dragger(0)->isMouseDown());
}
