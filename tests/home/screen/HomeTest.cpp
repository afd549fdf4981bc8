/*
 * Tests what the home screen does by itself and in answer to presses: it keeps the top bar
 * current, offers ways to play, returns to a match and puts popups in order. The tests prepare
 * preferences, the local storage or server records, open the home screen, and then read the scene,
 * the open message, the toasts, the logged popups or the events. Time is simulated, so the waits
 * matter: home needs ten seconds between popups, and changes on the server take some frames to
 * arrive.
 */
#include "home/HomeWorld.h"

#include "RecordedToasts.h"
#include "backend/FakeRooms.h"
#include "backend/hub/AccountSession.h"
#include "backend/links/DeepLinks.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/PushMessages.h"
#include "drive/MatchByHand.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "matchui/result/WelcomePopup.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"
#include "records/UserStats_Node.h"
#include "rooms/bets/BetRoomUI.h"
#include "shared/Constants.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Campaign.h"
#include "shared/services/Friends.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetsManager.h"
#include "store/shop/ShopCard.h"
#include "time/Spans.h"

using testing::ElementsAre;

namespace {

/// Preferences about the oldest supported version. This version is older in both cases.
constexpr auto OptionalUpdate = R"({"U":0,"V":9999})", RequiredUpdate = R"({"U":1,"V":9999})";
/// Keys of messages.
constexpr auto UpdateMessage = "upDateAvailableMessage", WonMessage = "ps_msg_2";

constexpr int Freestyle = 1, GoldRoom = 7; // as the server stores them
// Resuming this match must translate its numbers: variant 1 becomes `GameModeEnum::FREESTYLE`, and
// game type 7 sets `Prefs::IsGold`.
const PlayerStatus RunningMatch{.seatCount = 2,
                                .matchId = "m7",
                                .ownSeat = "j",
                                .variant = Freestyle,
                                .gameType = GoldRoom,
                                .matchState = SignInWorld::MatchIsRunning};
// The player's own seat is also the winner's, so home has to report a win, with `WonMessage`.
const PlayerStatus WonMatch{.seatCount = 2,
                            .matchId = "m7",
                            .ownSeat = "i",
                            .matchState = SignInWorld::MatchIsOver,
                            .result = Winners{.winner = "i", .winnerCoins = 900}};

// Fixture for visits to the home screen. It puts a logged popup in front of the other start
// popups, so tests can tell from `popups` whether a visit got as far as the popups of the day.
struct HomeVisit : HomeWorld {
    RecordedToasts& toasts = app().make<RecordedToasts>();

    HomeVisit() {
        constexpr auto BeforeAllOthers = StartPopup(-1);
        startPopups().add(BeforeAllOthers, [this](HomeScreen&) {
            auto dailyPopup = loggedPopup(HomePopupType::GoldModeLivePopup, popups);
            homePopupQueue().AddPopupinQueue(dailyPopup, /*showNow=*/false);
        });
    }
    /// True if the home screen has opened one of the popups of the day, such as the daily reward.
    bool hasShownDailyPopup() const { return !popups.empty(); }
    // The popups of the day need a finished first session. Clearing this flag before home opens
    // keeps them away from tests in which they would cover a button or a message.
    void preventDailyPopups() { hub().isfirstSessionDone = false; }
    /// Like `openHome`, but the home screen may open another scene at once.
    void goHome() {
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(1);
    }
    // Each state lasts a second, so that the game notices the lost connection. Without the first
    // wait, the two assignments would cancel each other out before the next frame.
    void reconnect() {
        game.connector().isOffline = true;
        wait(1);
        game.connector().isOffline = false;
        wait(1);
    }
    // Home finds this copy without the server, as after a restart. `setMatchStatus` writes the
    // other copy, on the server, which another device may also have caused. A test picks one of
    // them to choose the way in which home learns of the match.
    static void storeMatchOnDevice(const PlayerStatus& match) {
        localStorage().setPsNodeData(recordText(match));
    }
    /// Writes the server's record of the match that the player is in.
    void setMatchStatus(const PlayerStatus& status) { SignInWorld::setMatchStatus(game.uid(), status); }
    bool hasMatchStatus() { return SignInWorld::hasMatchStatus(game.uid()); }
};

// --- The top bar

TEST_F(HomeVisit, TopBarShowsTheCurrentAccountValues) {
    auto& bar = openHome().topBar;
    EXPECT_EQ(bar.coins.text(), "25K");
    auto stats = "default/Y/" + game.uid();
    // The bar is already open when these values change, so it must follow the server without a new
    // visit. The 1,234,567 coins are shortened to 1.23M, and 75 of 300 points fill 75 / 300 = 0.25
    // of the progress bar.
    MultiplayerStats_Node online{
        .level = 7, .xp = 75, .totalCoins = 1'234'567, .totalPlayed = 1, .totalGems = -1};
    setServerValue(stats + "/m", recordJson(online));
    setServerValue(stats + "/P/b/pu", 2); // boosters
    wait(2);
    EXPECT_EQ(bar.coins.text(), "1.23M");
    EXPECT_EQ(bar.gems.text(), "0") << "not -1";
    EXPECT_EQ(bar.level.text(), "7");
    EXPECT_EQ(bar.xp.text(), "75/300") << "the next level needs 300 points";
    EXPECT_EQ(bar.xpProgress, 0.25);
    EXPECT_TRUE(bar.powerUp) << "the player has boosters";

    // Level 175 has no next level whose points could be the divisor, so the progress is expected
    // to be full.
    setLevelOnServer(game.uid(), 175);
    wait(1);
    EXPECT_EQ(bar.xpProgress, 1) << "there is no higher level";
}

TEST_F(HomeVisit, BusyFriendsDoNotCountAsOnline) {
    struct Friends : Object, FriendLists {
        Friends() { replaceService<FriendLists>(*this); }
        const BuddyInfo_Dic& list(FriendList which) const override { return lists[size_t(which)]; }
        bool CanAdd_MoreBuddy() const override { return true; }
        int presenceOf(const std::string& uid) const override {
            if (uid == "away") return OwnPresence::Away;
            return uid == "busy" ? ConstantsMp::PRESENCE_IN_A_MATCH : ConstantsMp::PRESENCE_AT_HOME;
        }
        BuddyInfo_Dic lists[4];
    };
    auto& friends = app().make<Friends>();
    // The stranger has the same presence as Ben, so only the kind of list keeps this player out of
    // the count.
    friends.lists[size_t(FriendList::Recent)] = {{"stranger", {}}};
    auto& online = openHome().topBar.totalOnlineUser;
    // The lists are filled after home has opened, so the bar must count again when `onChange`
    // reports a change. Asha is in both lists but counts once: adding up the lists would give 3
    // instead of 2. The busy and the away friend drop out because of their presence.
    friends.lists[size_t(FriendList::Social)] = {{"asha", {}}, {"busy", {}}, {"away", {}}};
    friends.lists[size_t(FriendList::Buddies)] = {{"asha", {}}, {"ben", {}}};
    friends.onChange(FriendList::Buddies);
    EXPECT_EQ(online.text(), "Friends online: 2") << "Asha and Ben";
    EXPECT_FALSE(online.shown()) << "guests don't see the number of online friends";
}

TEST_F(HomeVisit, LateSignInUpdatesTheBarAndEquipsAssets) {
    // This device has no account yet, unlike the fixture's `game`. The object `in` makes it the
    // current device for the rest of the test, so the home screen and the session below belong to
    // it.
    auto& newDevice = device();
    Game::In in(newDevice);
    newDevice.connector().isOffline = true;
    auto& bar = openHome().topBar;
    EXPECT_EQ(bar.player.userName.text(), "YOU");
    EXPECT_EQ(bar.coins.text(), "0");
    EXPECT_EQ(bar.level.text(), "1");
    EXPECT_TRUE(equippedAssets().empty()) << "default assets would replace those of the account";

    // The sign-in begins offline and can complete only when the connection returns. `bar` still
    // refers to the same home screen, so its values must change in place. The default assets are
    // stored only now, because only a loaded account shows whether it has assets of its own.
    accountSession().playAsGuest({});
    newDevice.connector().isOffline = false;
    wait(10);
    EXPECT_EQ(bar.coins.text(), "25K");
    EXPECT_EQ(bar.player.userName.text(), PlayerIdentity::PlayerName());
    const Json defaultAssets = {
        {"a0", 73}, {"a1", 74}, {"a2", 75}, {"a4", 77}}; // striker, board, tokens, frame
    EXPECT_EQ(serverValue("default/Y/" + newDevice.uid() + "/a"), defaultAssets);
}

// --- Ways to play

// Players are divided into two test groups, which see the buttons in a different order.
TEST_F(HomeVisit, ButtonsDependOnFeaturesAndTestGroup) {
    // Together with the level scene, the mere presence of this service brings back the levels
    // button, although `hasLevels` returns false.
    struct FakeCampaign : Object, Campaign {
        FakeCampaign() { provide<Campaign>(*this); }
        bool hasLevels() const override { return false; }
    };
    using enum HomeMode;
    // The map sorts by the place of each entry, so the result follows the page and not the order
    // of the loop. A mode without a button has a null entry and is left out. Home opens again in
    // each call, because the campaign and the test group change between the calls.
    auto buttons = [this] { // returns the available buttons, in their order on the page
        std::map<int, HomeMode> byPlace;
        openHome();
        for (auto mode : {Live, Practice, Levels, Local})
            if (auto* entry = home().modeEntry(mode)) byPlace[entry->place] = mode;
        std::vector<HomeMode> inOrder;
        for (auto& [place, mode] : byPlace) inOrder.push_back(mode);
        return inOrder;
    };
    preventDailyPopups();
    removeService<Campaign>(); // as in a build without the campaign
    Prefs::HomeScreenAB = "B";
    EXPECT_THAT(buttons(), ElementsAre(Live, Practice, Local));
    app().make<FakeCampaign>();
    addScene(SceneManager::levelSceneName);
    EXPECT_THAT(buttons(), ElementsAre(Live, Levels, Practice, Local));
    Prefs::HomeScreenAB = "A";
    EXPECT_THAT(buttons(), ElementsAre(Live, Practice, Levels, Local));

    press(*home().modeEntry(Levels));
    wait(0.5);
    EXPECT_EQ(scene(), SceneManager::levelSceneName);
}

TEST_F(HomeVisit, OfflineButtonsOpenOneChooserEach) {
    preventDailyPopups();
    openHome();
    for (auto [mode, type, item] : {std::tuple{HomeMode::Practice, GameTypeEnum::COMPUTER, "practice"},
                                    {HomeMode::Local, GameTypeEnum::LOCAL, "local"}}) {
        // No time passes after this press, so the button itself must refuse the second one. After
        // `back`, home has to be the top screen again, which it wouldn't be if two choosers had
        // opened.
        press(*home().modeEntry(mode), 0);
        EXPECT_FALSE(home().modeEntry(mode)->press()) << "a second press opens no second chooser";
        wait(1);
        EXPECT_EQ(openScreen<ChooseModePopUp>().match.GameType, type);
        EXPECT_EQ(events.back(), std::string("select_content content_type=home item_id=") + item);
        back();
        EXPECT_EQ(app().screens().back(), &home());
    }
}

// Each case adds an obstacle to those of the cases before. The new one is reported, because it is checked
// first.
TEST_F(HomeVisit, TheLiveButtonChecksItsConditionsInOrder) {
    // Exactly 1000 coins are enough in the first case, and 999 are too few in the second. Because
    // the obstacles add up, the last case has too few coins, an unknown bet, inactive online play
    // and a required update, but reports only the update. The cases must therefore stand in the
    // reverse order of the button's checks.
    constexpr int Fee = 1000, BetWithThisFee = 3, UnknownBet = 999;
    const struct {
        std::function<void()> addObstacle;
        const char *toast = "", *message = "";
        bool opensShop = false, startsMatch = false;
    } cases[] = {
        {.addObstacle = [] {}, .startsMatch = true},
        {.addObstacle = [] { onlineStats().totalCoins = Fee - 1; },
         .toast = "Not_enough_coins_FirebaseHelper",
         .opensShop = true},
        {.addObstacle = [] { Prefs::Default_Bet = UnknownBet; }, .toast = "Try_After_sometime"},
        {.addObstacle = [] { Prefs::IsMultiplayerActive = false; }, .toast = "Coming_Soon!"},
        {.addObstacle = [] { Prefs::MinVersion = RequiredUpdate; }, .message = UpdateMessage},
    };
    preventDailyPopups();
    addScene(OnlineMatch);
    // With active bet rooms, the button would open a chooser instead of starting the match.
    Prefs::IsBetRoomActive = false;
    Prefs::Default_Bet = BetWithThisFee;
    onlineStats().totalCoins = Fee;
    for (auto& c : cases) {
        openHome();
        toasts.all.clear();
        // The button may change this to `MULTIPLAYER` only when a match starts. Without the reset,
        // the first case would leave `MULTIPLAYER` behind, and the check at the end of the loop
        // would fail for the others.
        matchByHand().GameType = GameTypeEnum::GOLD; // left over from an earlier match
        c.addObstacle();
        press(*home().modeEntry(HomeMode::Live));
        EXPECT_EQ(toasts.last(), c.toast);
        EXPECT_EQ(messageKey(), c.message);
        EXPECT_EQ(findScreen<ShopCard>() != nullptr, c.opensShop);
        EXPECT_EQ(scene() == OnlineMatch, c.startsMatch);
        EXPECT_EQ(chosenMatch().GameType == GameTypeEnum::MULTIPLAYER, c.startsMatch);
    }
}

TEST_F(HomeVisit, LiveButtonOpensTheBetRoomsOrResumesAMatch) {
    preventDailyPopups();
    addScene(OnlineMatch);
    addScene(SceneManager::cityBetSceneName);
    Prefs::IsBetRoomActive = true;
    press(*openHome().modeEntry(HomeMode::Live));
    EXPECT_EQ(openScreen<ChooseModePopUp>().title.term(), "LIVE_MATCH_Main_Menu");
    back();

    // The bet rooms are still active, so a stored match has to take precedence over the chooser as
    // well as over the check of the coins. Home isn't opened again, so the button must look for
    // the match when it is pressed.
    storeMatchOnDevice(RunningMatch);
    onlineStats().totalCoins = 0; // the fee of the running match is already paid
    press(*home().modeEntry(HomeMode::Live));
    EXPECT_EQ(scene(), OnlineMatch);
    EXPECT_EQ(chosenMatch().GameMode, GameModeEnum::FREESTYLE);
    EXPECT_TRUE(Prefs::IsGold) << "the running match is in the gold room";
}

TEST_F(HomeVisit, GuestAccountIsCreatedOnlyWithoutAnotherAccount) {
    preventDailyPopups();
    accountSession().signOutUser();
    // `checkLogin` answers false at once, and the sign-in follows in the background, so its
    // outcome is read two seconds later. Each part of the test leaves the player with different
    // means: no account leads to a guest account, a login stored on the device is used again, and
    // without that login only the login scene remains.
    EXPECT_FALSE(openHome().checkLogin());
    wait(2);
    EXPECT_TRUE(hub().isUserGuestLoggedIn() && home().checkLogin());
    EXPECT_EQ(toasts.last(), "You_are_loggedIn_Now_Play_multiplayer_GameUI_Level!");

    logIn(Asha);
    auto uid = game.uid();
    Prefs::PlayerInfo = ""; // the user record is lost
    EXPECT_FALSE(home().checkLogin());
    wait(2);
    EXPECT_TRUE(hub().isUserFbLoggedIn()) << "the login stored on the device signs the player in";
    EXPECT_TRUE(findScreen<WelcomePopup>());

    Prefs::PlayerInfo = "";
    facebook().forgetLogin();
    EXPECT_FALSE(home().checkLogin());
    wait(2);
    EXPECT_EQ(scene(), SceneManager::loginSceneName) << "the player must log in again";
    EXPECT_EQ(game.uid(), uid) << "no guest account has replaced the player's own";
}

// --- A match in the server's status record

TEST_F(HomeVisit, StatusRecordIsUsedOrRemoved) {
    // `Ignored` means that home neither joins the match nor deletes the record. `Rejoined` keeps
    // the record too, but home leaves for the match.
    enum Result { Removed, Ignored, Rejoined };
    constexpr int UnknownState = 2;
    const struct {
        Json status;
        Result result;
        const char* why;
    } cases[] = {
        {recordJson(PlayerStatus{.matchId = "-1"}), Removed, "-1 is a placeholder"},
        {recordJson(PlayerStatus{.matchId = "1"}), Removed, "1 is a placeholder"},
        {recordJson(PlayerStatus{.isPairing = true}), Ignored, "a pair is being formed for a match"},
        {recordJson(PlayerStatus{.matchId = "m7", .matchState = UnknownState}), Ignored,
         "the state is unknown"},
        {{{"id", "m7"}, {"gst", "x"}}, Ignored, "the record is invalid"},
        {recordJson(WonMatch), Removed, "over, and the player has seen the result"},
        {recordJson(RunningMatch), Rejoined, "running"},
    };
    addScene(OnlineMatch);
    preventDailyPopups();
    wait(10); // popups need a pause between them, also the one with the result
    for (auto& [status, result, why] : cases) {
        // This writes plain JSON, because a `PlayerStatus` can't hold the text that makes one of
        // the records invalid. The running match has to be the last case: it stays in the local
        // storage, from which the visit after the loop returns to it.
        setServerValue("lobby/S/" + game.uid(), status);
        goHome();
        EXPECT_EQ(hasMatchStatus(), result != Removed) << why;
        EXPECT_EQ(scene() == OnlineMatch, result == Rejoined) << why;
    }
    goHome(); // as after a restart, with the match in the local storage
    EXPECT_TRUE(hasMatchStatus()) << "the match still runs";
    EXPECT_EQ(scene(), OnlineMatch);
}

TEST_F(HomeVisit, MatchOfAnotherDeviceIsNotJoined) {
    addScene(OnlineMatch);
    openHome();
    setMatchStatus(RunningMatch); // the player has started it on another device
    wait(30);
    EXPECT_NE(scene(), OnlineMatch);
    EXPECT_TRUE(hasMatchStatus());
    // Until now, the status arrived while home was open and connected, which isn't a reason to
    // join. The reconnect is one, but only at home: in the other scene below, the same reconnect
    // must leave the player there.
    reconnect();
    EXPECT_EQ(scene(), OnlineMatch) << "after a reconnect, the match may be this device's own";

    app().scenes().load("Elsewhere");
    reconnect();
    EXPECT_EQ(scene(), "Elsewhere") << "somebody else may be playing on this device";
}

TEST_F(HomeVisit, RejoiningWaitsForTheCatalogueForALimitedTime) {
    addScene(OnlineMatch);
    openHome();
    // The round with the ended match comes first, because the other one finishes in the online
    // match and not at home.
    for (bool isOver : {true, false}) { // the match ends while the game waits
        // Rejoining normally waits for the catalogue of assets. It is emptied here, and the short
        // loss of the connection makes the game fetch the status again.
        assetsManager().ClearMasterAssetData();
        setMatchStatus(RunningMatch);
        game.connector().isOffline = true;
        frame();
        game.connector().isOffline = false;
        // Runs until the game has received the status, but not the catalogue.
        for (int i = 0; i < 100 && localStorage().getPsNodeData().empty(); ++i) {
            // The server advances by hand, one step per frame, so that the loop can stop at the
            // frame in which the status arrives. A longer wait would let the catalogue in too.
            // `Frame` is in seconds and `utc` in milliseconds, hence the factor. If no status
            // comes, the loop gives up after 100 frames.
            server->step(utc);
            utc += int64_t(Frame * 1000);
            app().tick(Frame, utc);
        }

        // The server is silent from here on, so the catalogue can't arrive. The two checks lie one
        // second before and one second after the time limit: before it, the game still waits, and
        // after it, the game joins even without the catalogue, unless the match has been forgotten
        // meanwhile.
        waitWithoutServer(Constants::LOGIN_TIMEOUT_DURATION - 1);
        EXPECT_NE(scene(), OnlineMatch);
        if (isOver) localStorage().setPsNodeData(); // forgets the match
        waitWithoutServer(2);
        EXPECT_EQ(scene() == OnlineMatch, !isOver);
        // The server must also learn that the match is over. Its record would otherwise still say
        // that the match runs when the server answers again.
        if (isOver) setMatchStatus(WonMatch);
        wait(10);
    }
}

TEST_F(HomeVisit, MissedMatchResultReplacesTheDailyPopups) {
    // The result takes the place of this visit's daily popup, so closing it brings up nothing
    // else. The next visit, after the pause of ten seconds, shows the daily popup again.
    storeMatchOnDevice(WonMatch);
    openHome();
    EXPECT_EQ(messageKey(), WonMessage);
    back();
    EXPECT_FALSE(hasShownDailyPopup());
    wait(10);
    openHome();
    EXPECT_TRUE(hasShownDailyPopup());
}

TEST_F(HomeVisit, MissedMatchResultIsShownAfterAReconnect) {
    preventDailyPopups();
    openHome();
    game.connector().isOffline = true;
    // The match ends while the device is offline, and home isn't opened again afterwards, so only
    // the reconnect can bring the news. The record disappears once the result is on the screen.
    setMatchStatus(WonMatch);
    wait(1);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(messageKey(), WonMessage);
    EXPECT_FALSE(hasMatchStatus());
}

TEST_F(HomeVisit, MissedMatchResultIsShownBeforeAFriendsRoom) {
    auto& rooms = app().make<FakeRooms>();
    storeMatchOnDevice(WonMatch);
    // The link arrives in the splash scene, so it has to be kept until home opens. There the
    // result goes first, and the room is joined only when the player has closed it.
    app().scenes().load(SceneManager::splashSceneName);
    frame();
    deepLinks().open(Invitation{"12345678"}.link("https://carrom.example"));
    openHome();
    EXPECT_EQ(messageKey(), WonMessage);
    EXPECT_TRUE(rooms.joins.empty());
    back();
    EXPECT_EQ(rooms.joins.size(), 1u);
    EXPECT_EQ(localStorage().getPsNodeData(), "") << "otherwise, the next match would return to this one";
}

// A friend's card, for example, leads the player from home to an online match while a popup is open.
TEST_F(HomeVisit, UnansweredPopupsDoNotCoverAnOnlineMatchAndOpenAgainAtHome) {
    preventDailyPopups();
    addScene(OnlineMatch);
    const std::pair<const char*, std::function<void()>> causes[] = {
        {UpdateMessage, [] { Prefs::MinVersion = OptionalUpdate; }},
        {WonMessage, [&] { setMatchStatus(WonMatch); }},
    };
    // The optional update is still configured in the second round. The result of the match can
    // appear there because the offer was answered in the first round.
    for (auto& [message, prepare] : causes) {
        prepare();
        openHome();
        for (int visits = 0; visits < 2; ++visits) {
            EXPECT_EQ(messageKey(), message);
            app().scenes().load(OnlineMatch);
            // Twelve seconds are longer than the pause between popups, so a message that was still
            // waiting to open would show up over the match here.
            wait(12); // home shows popups again after ten seconds
            EXPECT_EQ(messageKey(), "");
            openHome(2);
        }
        EXPECT_EQ(messageKey(), message);
        // Only this answer settles the message. Leaving home without one doesn't count, not even
        // for the optional update, which is otherwise offered once.
        back();
        returnHome();
        EXPECT_EQ(messageKey(), "");
    }
}

// --- Popups of the day

TEST_F(HomeVisit, OptionalUpdateIsOfferedOnceBeforeThePopups) {
    Prefs::MinVersion = OptionalUpdate;
    openHome();
    EXPECT_EQ(messageKey(), UpdateMessage);
    EXPECT_FALSE(hasShownDailyPopup());
    // Closing the offer lets the daily popup follow in the same visit, unlike the result of a
    // match, which replaces it.
    back();
    EXPECT_EQ(popups.size(), 1u) << "the popup of the day follows the offer";
    wait(10);
    openHome();
    EXPECT_EQ(popups.size(), 2u) << "the second visit has no offer";
}

TEST_F(HomeVisit, RequiredUpdateIsShownEachTimeButAllowsOfflinePlay) {
    Prefs::MinVersion = RequiredUpdate;
    for (int visits = 0; visits < 2; ++visits) {
        openHome();
        EXPECT_EQ(messageKey(), UpdateMessage);
        // Closing a required update settles nothing: no daily popup follows, and the next visit
        // shows the message again. The practice button has to work all the same.
        back();
        press(*home().modeEntry(HomeMode::Practice));
        EXPECT_TRUE(findScreen<ChooseModePopUp>());
    }
    EXPECT_FALSE(hasShownDailyPopup());
}

TEST_F(HomeVisit, NoPopupsOfflineOrDuringTheFirstRun) {
    game.connector().isOffline = true;
    // The waits of ten seconds rule out the pause between popups as the reason for the empty list.
    // The connection returns while home is open, and that alone mustn't bring up the popups
    // either.
    wait(10);
    openHome();
    game.connector().isOffline = false;
    wait(10);

    // `std::exchange` sets the statistics aside and leaves empty ones. Putting them back later
    // turns the new player into an experienced one without a restart, which is the case that the
    // last visit checks.
    auto stats = std::exchange(PlayerStats(), {}); // a new player, who hasn't finished the tutorials
    Prefs::canShowTutorial2 = true;
    openHome();
    PlayerStats() = stats;
    openHome(); // after the tutorials, but still in the same run of the app
    EXPECT_FALSE(hasShownDailyPopup());
}

TEST_F(HomeVisit, WelcomePopupReplacesOthersUntilItsGemsAreClaimed) {
    logIn(Asha);
    for (int visits = 0; visits < 2; ++visits) {
        openHome(2);
        // Closing the popup doesn't claim the gems, so the second visit shows it again. The wait
        // after it covers the pause between popups, so a daily popup that was merely delayed would
        // be noticed.
        press(openScreen<WelcomePopup>().closeBtn);
        wait(10);
        EXPECT_FALSE(hasShownDailyPopup());
    }
    Prefs::Recieved_FB_Gem = "1"; // the gems have been claimed
    openHome(2);
    EXPECT_FALSE(findScreen<WelcomePopup>());
    EXPECT_TRUE(hasShownDailyPopup());
}

TEST_F(HomeVisit, BackFromTheCitiesReopensTheChooserOnItsTab) {
    preventDailyPopups();
    Prefs::Is2VS2Active = true;
    for (bool isMatchOfFour : {true, false}) {
        sceneManager().GoToBetScene(
            {.GameType = GameTypeEnum::MULTIPLAYER,
             .GameVsType = isMatchOfFour ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1});
        wait(1);
        // The way back has to carry the kind of match with it: after a match of four, the chooser
        // opens for 2 vs 2. This holds for a single return, so the ordinary visit that follows
        // shows no chooser.
        openScreen<BetRoomUI>().BackBtn.press();
        wait(1);
        EXPECT_EQ(openScreen<ChooseModePopUp>().match.IsGame2VS2(), isMatchOfFour);
        openHome();
        EXPECT_FALSE(findScreen<ChooseModePopUp>());
    }
    home().ShowGameTypePopup({.GameType = GameTypeEnum::PRIVATE}, {}, {});
    EXPECT_FALSE(openScreen<ChooseModePopUp>().match.IsGame2VS2()) << "the earlier choice isn't used again";
}

TEST_F(HomeVisit, ChallengeOrInvitationLinkOpensBeforeThePopups) {
    constexpr int BetId = 3;
    auto& rooms = app().make<FakeRooms>();
    app().scenes().load(SceneManager::splashSceneName);
    frame();
    deepLinks().open(Invitation{"12345678", BetId}.link("https://carrom.example"));
    openHome();
    EXPECT_THAT(rooms.joins, ElementsAre("12345678 0 with a spinner")) << "0 is the kind of the room";

    // The challenge below refers to this room by its `roomId`. Its `entryFee` carries the id of
    // the bet as text, here "3".
    setServerValue("lobby/R/87654321", recordJson(Room{.creator = "friend", .uids = {"friend"}}));
    app().scenes().load("Elsewhere");
    wait(10);
    deepLinks().open(PushMessage{.type = PushMessage::ClassicChallenge,
                                 .sId = "friend",
                                 .roomId = "87654321",
                                 .entryFee = std::to_string(BetId),
                                 .opened = true});
    openHome();
    EXPECT_FALSE(hasShownDailyPopup());
    ASSERT_TRUE(findScreen<ChallengePopup>());
    // An invitation link joins the room at once, but a challenge asks first. Closing it declines,
    // and the daily popup that had to wait follows in the same visit.
    back();
    EXPECT_TRUE(hasShownDailyPopup());
    EXPECT_EQ(rooms.joins.size(), 1u) << "closing the popup doesn't join the friend's room";
}

// --- Analytics

TEST_F(HomeVisit, FirstBalanceAndReturningDaysAreLoggedOnce) {
    preventDailyPopups();
    hub().isNewUser = true;
    openHome();
    EXPECT_THAT(events, testing::IsSupersetOf({"earned 25000 coins WC free", "earned 50 gems WG free",
                                               "SS_users", "Online_notification_users"}));

    // The player returns once on the first day, twice on day 1, and then on days 2, 7 and 8.
    events.clear();
    // Added up, the visits come 23, 25, 26, 50, 170 and 194 hours after the first one. Divided by
    // 24, these are the days 0, 1, 1, 2, 7 and 8, so the two visits on day 1 must log `D1` only
    // once.
    for (int hours : {23, 2, 1, 24, 5 * 24, 24}) {
        utc += hours * Span::Hour;
        openHome();
    }
    std::erase_if(events, [](auto& event) { // ignores the daily gifts and the offered videos
        return event.starts_with("WR_") || event.starts_with("rewarded_");
    });
    EXPECT_THAT(events, ElementsAre("D1", "D7")) << "the days 2 and 8 aren't logged";
}

} // namespace
