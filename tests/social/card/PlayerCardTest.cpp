#include "social/card/OpponetStatsPopup.h"

#include "FakeAnalytics.h"
#include "OpenScreen.h"
#include "ReplaceService.h"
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

/// Returns the open card of a player, or null.
OpponetStatsPopup* findPlayerCard() { return findScreen<OpponetStatsPopup>(); }

/// Fake friends list, friend requests and toasts. The test decides whether a request can be sent.
struct FakeFriends : Object, FriendLists, BuddyRequests, Toasts {
    FakeFriends() {
        replaceService<FriendLists>(*this);
        replaceService<BuddyRequests>(*this);
        replaceService<Toasts>(*this);
    }
    const BuddyInfo_Dic& list(FriendList which) const override {
        return which == FriendList::Buddies ? friends : emptyList;
    }
    bool CanAdd_MoreBuddy() const override { return !isListFull; }
    int presenceOf(const std::string&) const override { return 0; }
    bool isRequestPending(const std::string& uid) const override {
        return std::ranges::count(sentRequests, uid);
    }
    void Send_Buddy_Request(const std::string& uid, const std::string&, const std::string&,
                            Reply<bool> sent) override {
        if (canSend) sentRequests.push_back(uid);
        sent(canSend);
    }
    void Buddy_Request_Accept_Reject(const std::string&, bool, Reply<bool>) override {}
    void ShowToast(const std::string& term, Text::Parameters, double) override { toasts.push_back(term); }

    BuddyInfo_Dic friends, emptyList;
    bool isListFull = false, canSend = true;
    std::vector<std::string> sentRequests, toasts; ///< user ids; text keys of the messages
};

/// Fixture with two players. One looks at the card of the other.
struct PlayerCardTest : World {
    Game &viewer = guest(), &other = guest();

    PlayerCardTest() {
        Game::In in(viewer);
        app().scenes().load("ExitScene");
        wait(0.2);
    }
    /// Opens a player's card, by default that of the other player, and waits until their record is loaded.
    OpponetStatsPopup& openCard(CardSubject subject = {}) {
        if (subject.uid.empty()) subject.uid = other.uid();
        find<PlayerCards>()->ShowCard(subject);
        wait(1);
        return *findPlayerCard();
    }
    void startMatch(Game& game, GameVSTypeEnum seats) {
        Game::In in(game);
        ASSERT_TRUE(sceneManager().startMatch({.GameVsType = seats, .Selected_BetID = 5}));
    }
};

} // namespace

TEST_F(PlayerCardTest, OtherPlayersCanReadOnlyPublicData) {
    const std::string recordOfOther = "default/Y/" + other.uid();
    auto stats = readRecord<UserStats_Node>(serverValue(recordOfOther)).value();
    stats.multiplayerStats.totalCoins = 4321;
    stats.multiplayerStats.PowerAim = 7;
    stats.soloStats = {.playedCount = 1, .total_win = INT32_MAX}; // the other app may send any number
    stats.challengeStats = {.level = 2, .starCollected = 5, .starList = {3, 2}};
    stats.extras = {{.friendSlots = {{.extraBuddies = 6, .freeBuddies = 10, .buddyCount = 4}}}};
    setServerValue(recordOfOther, recordJson(stats));

    Game::In in(viewer);
    Replies<Snapshot> completeRecords;
    Replies<std::optional<PublicRecord>> publicRecords;
    auto records = cloud().database("default") / "Y";
    (records / other.uid()).get(completeRecords);
    (records / other.uid() / "m").get(completeRecords);
    getPublicRecord(other.uid(), publicRecords);
    wait(1);
    ASSERT_EQ(completeRecords.count(), 2u);
    for (auto& answer : *completeRecords.all) EXPECT_FALSE(answer.ok()) << "only its owner may read it";

    auto visible = publicRecords.last().value().stats;
    EXPECT_EQ(visible.multiplayerStats.totalCoins, 4321);
    EXPECT_EQ(visible.challengeStats.starCollected, 5);
    EXPECT_EQ(visible.soloStats.total_win, 1) << "not more wins than matches";
    EXPECT_EQ(visible.extras->friendSlots->buddyCount, 4);
    // The rest is private.
    EXPECT_EQ(visible.multiplayerStats.PowerAim, 0);
    EXPECT_EQ(visible.extras->friendSlots->extraBuddies, 0);
    EXPECT_EQ(visible.extras->friendSlots->freeBuddies, 0);
    EXPECT_THAT(visible.challengeStats.starList, IsEmpty());
}

TEST_F(PlayerCardTest, StatisticsAreShownForEachKindOfMatch) {
    Game::In in(viewer);
    auto& records = openCard().card.records;
    UserStats_Node stats{.multiplayerStats = {.totalPlayed = 3, .totalWon = 2},
                         .soloStats = {.playedCount = 3, .total_win = 2},
                         .challengeStats = {.totalPottedToken = 1, .totalStrikeHit = 8}};
    records.fill(stats);
    EXPECT_EQ(records.Win_rate.text(), "66%") << "two of three online matches";
    EXPECT_EQ(records.CwinRate.text(), "66.67 %") << "two of three matches against the computer";
    EXPECT_EQ(records.C_strikeRate.text(), "12.5 %") << "one token in eight shots";
    EXPECT_FALSE(records.awesome.shown());
    records.fill(stats, /*isOwnPage=*/true);
    EXPECT_EQ(records.Win_rate.text(), "66.67 %") << "the own profile shows more digits";
    EXPECT_TRUE(records.awesome.shown());

    records.fill({.challengeStats = {.totalPottedToken = 3, .totalStrikeHit = 2}});
    EXPECT_EQ(records.C_strikeRate.text(), "150 %") << "one shot can pocket two tokens";
    records.fill({.multiplayerStats = {.totalPlayed = -1}});
    EXPECT_EQ(records.Total_Game_won.text() + " " + records.Win_rate.text() + " " + records.CwinRate.text(),
              "0/0 0% 0 %")
        << "without any match";

    // The card shows the number of the next level. Each 16th level is a boss. Bosses aren't numbered: the
    // card then shows the number of the level before. For the last level, it shows one less.
    levelManager().loadLevels();
    const int last = int(levelManager().LevelList.size()) - 1; // a boss
    const int bossesBeforeLast = last / 16, numberBeforeLast = last - bossesBeforeLast;
    for (auto [levelsWon, shownNumber] :
         {std::pair(0, 1), {14, 15}, {15, 15}, {16, 16}, {31, 30}, {last, numberBeforeLast - 1}}) {
        records.fill({.challengeStats = {.level = levelsWon}});
        EXPECT_EQ(records.C_level.text(), std::to_string(shownNumber)) << levelsWon;
    }
}

// Players use the id to find a player again, which isn't possible for automatic players.
TEST_F(PlayerCardTest, AutomaticPlayersHaveNoIdToCopy) {
    Game::In in(viewer);
    EXPECT_TRUE(openCard().card.CopyToClipboard_Btn.shown());
    server->change([&](Change& change) { Accounts::makeAutomatic(change, other.uid()); });
    EXPECT_FALSE(openCard().card.CopyToClipboard_Btn.shown());
}

// A card has room for 12 characters. Longer names are cut to 11.
TEST_F(PlayerCardTest, LongNamesAreShortenedExceptOnTheOwnProfile) {
    Game::In in(viewer);
    auto& card = openCard().card;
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
    Game::In in(viewer);
    auto& service = app().make<FakeFriends>();
    for (bool canSend : {false, true}) {
        SCOPED_TRACE(canSend);
        service.canSend = canSend;
        ASSERT_TRUE(openCard().Add_Buddy_Btn.press());
        wait(1);
        EXPECT_THAT(service.toasts, ElementsAre(canSend ? "Friend_Request_sent" : "Try_After_sometime"));
        service.toasts.clear();
        EXPECT_FALSE(findPlayerCard());
    }
    EXPECT_FALSE(openCard().Add_Buddy_Btn.press()) << "a request was already sent";

    service.sentRequests.clear();
    service.isListFull = true;
    EXPECT_TRUE(openCard().Add_Buddy_Btn.press());
    EXPECT_THAT(service.toasts, ElementsAre("You_can't_add_more_buddies_OpponetStatsPopup"));

    // The button disappears as soon as both are friends. The viewer's own card has none.
    service.friends[other.uid()] = {};
    service.onChange(FriendList::Buddies);
    EXPECT_FALSE(findPlayerCard()->Add_Buddy_Btn.shown());
    EXPECT_FALSE(openCard({.uid = viewer.uid()}).Add_Buddy_Btn.shown());
}

TEST_F(PlayerCardTest, OldVersionsGetNoFriendRequests) {
    Game::In in(viewer);
    auto& toasts = app().make<FakeFriends>().toasts;
    constexpr int Unknown = 0, FirstVersionWithRequests = 715;
    for (int version : {Unknown, FirstVersionWithRequests - 1, FirstVersionWithRequests}) {
        SCOPED_TRACE(version);
        bool isTooOld = version == FirstVersionWithRequests - 1;
        toasts.clear();
        auto& card = openCard({.uid = other.uid(), .versionCode = version});
        EXPECT_EQ(card.Add_Buddy_Btn.canTouch(), !isTooOld);
        EXPECT_EQ(std::ranges::count(toasts, "app_not_support"), isTooOld);
        EXPECT_FALSE(card.ChatInfo.shown()) << "the chat's state is known only in a match";
    }
}

TEST_F(PlayerCardTest, CardShowsWhetherTheOpponentsChatIsEnabled) {
    for (auto* game : {&viewer, &other}) {
        Game::In in(*game);
        Prefs::IsChatOn = game == &viewer;
        startMatch(*game, GameVSTypeEnum::VS1);
    }
    wait(20); // until the match has begun
    for (auto* game : {&viewer, &other}) {
        Game::In in(*game);
        auto* match = find<GameManager>();
        ASSERT_TRUE(match);
        bool hasFirstSeat = localStorage().online_me_playerIndex == 0;
        auto& opponent = match->players[hasFirstSeat ? 2 : 0];
        EXPECT_EQ(opponent.card.versionCode, app().device().versionCode);
        auto& card = app().make<OpponetStatsPopup>(opponent.card);
        const bool isOpponentsChatOn = game == &other; // only the first player has enabled it
        EXPECT_EQ(card.ChatInfo.term(), isOpponentsChatOn ? "Chat_Enabled" : "Chat_Disabled");
        EXPECT_TRUE(card.ChatInfo.shown());
        EXPECT_FALSE(card.loading.shown()) << "the match already has the data";
        EXPECT_EQ(card.card.records.Total_Game_won.text(), "0/0") << "the first match isn't over";
    }
}

TEST_F(PlayerCardTest, OnlyOneFriendRequestPerMatch) {
    for (auto* game : {&viewer, &other, &guest(), &guest()}) startMatch(*game, GameVSTypeEnum::VS2);
    wait(20); // until the match has begun
    Game::In in(viewer);
    auto& service = app().make<FakeFriends>();
    for (auto& player : find<GameManager>()->players)
        if (!player.card.uid.empty()) openCard(player.card).Add_Buddy_Btn.press();
    constexpr auto Refused = "You_have_already_sent_friend_request_to_this_user_OpponetStatsPopup";
    EXPECT_THAT(service.toasts, ElementsAre("Friend_Request_sent", Refused, Refused))
        << "the player has tried it with all three others";
}

TEST_F(PlayerCardTest, BlockLastsAtLeastTwoMinutesAndNeedsTheFullId) {
    Game::In in(viewer);
    auto& card = openCard();
    EXPECT_TRUE(card.Block_Btn.press());
    block("somebody", true);
    EXPECT_TRUE(isBlocked(other.uid()) && isBlocked("somebody"));
    const std::string noId, beginningOfId = "some", endOfId = other.uid().substr(1);
    for (auto& uid : {noId, beginningOfId, endOfId}) EXPECT_FALSE(isBlocked(uid)) << uid;

    // The same button unblocks the player, but is hidden for two minutes.
    EXPECT_FALSE(card.Block_Btn.shown());
    wait(110);
    EXPECT_FALSE(openCard().Block_Btn.shown());
    wait(10);
    EXPECT_TRUE(openCard().Block_Btn.press());
    EXPECT_FALSE(isBlocked(other.uid()));
    EXPECT_TRUE(isBlocked("somebody"));
}

TEST_F(PlayerCardTest, OfflineCardShowsTheKnownDataAndAMessage) {
    Game::In in(viewer);
    server.reset();
    wait(15); // until the app notices it
    auto& card = openCard({.uid = other.uid(), .name = "Ravi", .avatarId = "5", .level = 9});
    wait(5);
    EXPECT_EQ(card.card.Name.text(), "Ravi");
    EXPECT_EQ(card.card.OppStatsLevel.text(), "9");
    EXPECT_TRUE(card.missing.shown()) << "a message says that the statistics are missing";
    EXPECT_FALSE(card.loading.shown());
}

// --- The card during a match

TEST(CardInAMatch, CardNeverCoversTheBoardDuringTheOwnTurn) {
    constexpr int OwnSeat = 0, OpponentsSeat = 2;
    App game{{.assets = "assets"}};
    App::Enter in{game};
    installGame(game);
    openOnlineTable(OwnSeat, /*fourSeats=*/false);
    auto wait = [&](double seconds) {
        for (; seconds > 0; seconds -= 1 / 60.) game.tick(1 / 60., 0);
    };
    wait(0.2);
    auto& hud = dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>());
    auto& match = hud.gameManager;
    auto& opponentsPicture = hud.player2UI.ProfileBtn; // opens the card

    // The card may be open during the opponent's turn, and closes when the own turn begins.
    match.startTurn(OpponentsSeat);
    wait(1);
    ASSERT_TRUE(opponentsPicture.press());
    wait(0.5);
    EXPECT_TRUE(findPlayerCard());
    match.startTurn(OwnSeat);
    wait(1);
    EXPECT_FALSE(findPlayerCard());

    // It doesn't open while the player moves the striker along the baseline.
    auto* dragger = match.dragger(OwnSeat);
    auto& slider = dragger->strikerBaseMover.baseMoverSlider;
    ASSERT_TRUE(slider.grab());
    opponentsPicture.press();
    wait(0.1);
    EXPECT_FALSE(findPlayerCard());
    slider.letGo();

    // It doesn't open while the player aims, either, and doesn't interrupt this.
    auto striker = dragger->striker.position();
    match.board.field.touch(Surface::Press, striker.x, striker.z);
    wait(0.1);
    match.board.field.touch(Surface::Move, striker.x, striker.z - 1);
    wait(0.1);
    ASSERT_TRUE(dragger->isMouseDown());
    opponentsPicture.press();
    wait(0.1);
    EXPECT_FALSE(findPlayerCard());
    EXPECT_TRUE(dragger->isMouseDown());
}
