#include "online/search/MatchMaking.h"

#include "backend/analytics/AnalyticsEvents.h"
#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/OwnPresence.h"
#include "backend/login/LoginPopup.h"
#include "backend/social/FacebookHandler.h"
#include "match/aim/AimPrefs.h"
#include "online/search/PreGameUI.h"
#include "platform/Json.h"
#include "rules/ConstantsMp.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Answers.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/VoiceController.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

namespace {

/// Seconds of absence after which the player may have forgotten the search. The app then asks before it
/// searches again.
constexpr int MaxAwaySeconds = 180;
constexpr const char* MATCH_START_CALLABLE_NAME = "MatchRequestFunctions-commandFunc4p";

struct MatchReply {
    bool isSuccess = false;
    int errorCode = 0;
    bool hasBegunAgain = false; ///< the server has replaced an interrupted search by a new one

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"s", &Me::isSuccess}, {"e", &Me::errorCode}, {"new", &Me::hasBegunAgain}};
};

/// Returns the message that tells the player why the server refused the search.
const char* refusalTerm(int code) {
    if (code == ConstantsMp::GOLD_WITHOUT_BET) return "goldNoBetWarning";
    if (code == ConstantsMp::TOO_FEW_COINS) return "Not_enough_coins_FirebaseHelper";
    return "Try_After_sometime";
}

constexpr bool IsRestart = true, IsNewSearch = false;

/// Returns whether `match` is of the kind that this device searches for. The player has started any other
/// match on another device.
bool isSearchedMatch(const PlayerStatus& match) {
    auto& chosen = chosenMatch();
    bool isFriendsMatch = match.gameType == int(GameTypeEnum::PRIVATE);
    return !isFriendsMatch && match.betId == chosen.Selected_BetID && match.variant == int(chosen.GameMode) &&
           (match.seatCount == 4) == chosen.IsGame2VS2();
}

/// Returns the request for the chosen match, with the data of the signed-in player. `secondsLeft` is the
/// countdown on the screen. The server continues an interrupted search only if it lasts at least that long.
Json matchRequest(bool isRestart, int secondsLeft) {
    auto& chosen = chosenMatch();
    auto& stats = onlineStats();
    auto avatar = PlayerIdentity::PlayerAvatarId();
    return {
        {"name", PlayerIdentity::MyName()},
        {"img", avatar == "0" ? facebook().userId() : avatar}, // "0" is the picture of the social account
        {"cu", PlayerIdentity::PlayerCountry()},
        {"child", chosen.IsGame2VS2() ? 4 : 2}, // number of players
        {"betKey", chosen.Selected_BetID},
        {"v", CommonUtill::GetVersionCode()},
        {"streak", stats.streak},
        {"w", std::to_string(std::max(0, stats.totalWon))},
        {"p", std::to_string(std::max(0, stats.totalPlayed))},
        {"level", std::max(1, stats.level)},
        {"s", localStorage().get_Me_StrikerID()},
        {"provider", FirebaseHelper::getProvider()},
        {"mode", int(chosen.GameMode) + 1}, // the same as "gm", but counted from 1
        {"gm", int(chosen.GameMode)},
        {"goldMode", int(chosen.IsGold())},
        {"chat", int(Prefs::IsChatOn)},
        {"voice", int(VoiceController::getVoiceStatus())},
        {"again", isRestart},
        {"left", secondsLeft},
    };
}

void logIfFromNotification(const char* event) {
    if (chosenMatch().isMatchStartFromOfflineToOnlineNotify) logEvent(event);
}

void logForNewPlayer(const char* event) {
    if (Prefs::TutorialSession && Prefs::TutorialAB == "A") logEvent(event);
}

} // namespace

MatchMaking::MatchMaking(PreGameUI& screen) : screen(screen) {
    screen.onTimeOver = [this](int secondsAway) { handleTimeout(secondsAway); };
    screen.BackBtn.onClick = [this] { leaveSearch(); };
    screen.LoginBtn.onClick = [this] { offerSignIn(); };
    // After each new connection: the server may have found a match and cancelled it, or ended the search.
    cloud().session.onWelcome.connect(this, [this](auto&) {
        if (!isWithFriend) restartSearch();
    });
    // After a long absence: the server has ended the search. Two friends can only start it in their room.
    cloud().session.onBackFromAbsence.connect(this, [this] {
        if (isWithFriend && search && !timeoutPopup) match_failed_send_user_back("Try_After_sometime");
    });
}

// --- The request

/// Resets everything that belongs to the previous match.
void MatchMaking::forgetLastMatch() {
    adBreaks().UserCameBackFromGAmeScreen = true; // the home screen may then show an advert
    Prefs::Last_Used_Gem_Index = 0;               // power aims have their first price again
    Prefs::Chat_LogStatus = false;                // the first message of a match is logged
    Prefs::LastChatData = "";                     // the emoji and messages that were already shown
    Prefs::ThemeCardSelectedTheme = -1;           // a board is chosen for one match only
    localStorage().set_C_from_NODE_M(0);          // the turn counter, which is stored twice
    localStorage().set_C_from_NODE_T(0);
}

void MatchMaking::showSearch() {
    forgetLastMatch();
    logIfFromNotification(AnalyticsEvents::ONLINE_NOTIFICATION_GR);
    screen.startTimer();
    screen.LoginBtn.show(LoginPopup::canOfferLogin());
}

void MatchMaking::StartMatchmaking() {
    showSearch();
    startOrRejoin(IsNewSearch);
}

void MatchMaking::continueSearch(int secondsAway) {
    beginSearch();
    if (secondsAway >= MaxAwaySeconds) return handleTimeout(secondsAway);
    showSearch();
    startMatch(IsRestart);
}

/// Replaces the last search, whose late answers no longer matter.
void MatchMaking::beginSearch() {
    if (search) search->destroy();
    search = &make<Search>();
}

/// Starts a search, or returns to the match that the player is already in. The server knows such a match,
/// even if it was started on another device.
void MatchMaking::startOrRejoin(bool isRestart) {
    beginSearch();
    getPsNodeData({search.get(), [this, isRestart](const Snapshot& value) {
                       bool isInterrupted = value.error() == Session::Offline;
                       if (isRestart && isInterrupted) return;     // the next connection restarts it again
                       if (!value.ok()) return handleReply(value); // shows the error
                       auto currentMatch = value.as<PlayerStatus>();
                       if (currentMatch && currentMatch->isRunning())
                           ReConnectToOldGame(*currentMatch);
                       else
                           startMatch(isRestart);
                   }});
}

void MatchMaking::restartSearch() {
    if (!search || timeoutPopup) return; // the popup already asks whether to continue
    beginSearch();
    bool isCountdownOver = !screen.hasTimeLeft();
    if (isCountdownOver) showSearch(); // with a new countdown
    screen.secondsAway = 0;            // an absence before this restart no longer counts
    screen.BackBtn.show();             // without the delay of a new search
    // After a pause, the game needs a moment to notice that the connection is lost. The next connection then
    // restarts the search.
    constexpr double NoticeSeconds = 0.1;
    search->later("startOrRejoin", NoticeSeconds, [this] {
        if (cloud().session.isConnected()) startOrRejoin(IsRestart);
    });
}

void MatchMaking::startMatch(bool isRestart) {
    if (!requireSameFee()) return leaveSearch();
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    cloud().call(MATCH_START_CALLABLE_NAME, matchRequest(isRestart, screen.wholeSecondsLeft()),
                 {search.get(), [this](Snapshot reply) { handleReply(reply); }});
}

/// Handles the server's answer to the request for a match. If the server has accepted the request, the match
/// itself arrives later in the player's status record.
void MatchMaking::handleReply(const Snapshot& reply) {
    // If the data folder is the cause, `isDataFolderUnwritable` shows a message itself.
    if (!reply.ok() && isDataFolderUnwritable()) return leaveSearch();
    if (!reply.ok())
        return match_failed_send_user_back(reply.error() == Session::Offline ? "your_internet_is_not_working"
                                                                             : "Try_After_sometime");
    logForNewPlayer(AnalyticsEvents::FTU_First_LM_requested);
    auto matchReply = reply.as<MatchReply>().value_or(MatchReply{});
    if (matchReply.isSuccess) {
        logIfFromNotification(AnalyticsEvents::ONLINE_NOTIFICATION_OF);
        if (matchReply.hasBegunAgain && !timeoutPopup) screen.startTimer(); // for the new search
        return listenForCommandStatus();
    }
    // If the gold room has no match, the player gets two seconds to read the message before the home screen
    // opens.
    double readingTime = matchReply.errorCode == ConstantsMp::GOLD_WITHOUT_BET ? 2 : 0;
    match_failed_send_user_back(refusalTerm(matchReply.errorCode), {}, readingTime);
}

void MatchMaking::startTeamUpMatchMaking(const UserInPs& partner) {
    forgetLastMatch();
    beginSearch();
    isWithFriend = true;
    screen.partnerUI.SetPlayer(partner);
    screen.sidesThere = 1; // the local player's side was already visible in the lobby
    screen.startTimer();
    listenForCommandStatus(); // the server is already searching
}

// --- The result of the search, which arrives in the player's status record

void MatchMaking::listenForCommandStatus() {
    search->statusListener =
        psNode().listen(search.get(), [this](const Snapshot& value) { pSnodeListener(value); });
}

/// Handles a change of the player's status record. The search ends when this record names a match.
void MatchMaking::pSnodeListener(const Snapshot& value) {
    if (!value.ok()) return logFailure("pSnodeListener DatabaseError " + value.error());
    auto newStatus = value.as<PlayerStatus>();
    constexpr int RunningMatch = 0;
    if (!newStatus || newStatus->matchId.empty() || newStatus->matchState != RunningMatch) return;
    // The id "-1" means that there won't be a match, because the friend has left.
    if (!newStatus->hasMatch())
        return match_failed_send_user_back(
            "X_Name_has_left_the_room_you_can_also_leave_by_clicking_the_LEAVE_button",
            {{"X_Name", screen.partnerUI.nameTxt.text()}});
    search->destroy();
    if (!isSearchedMatch(*newStatus)) return ReConnectToOldGame(*newStatus);
    // A match can be found when the timeout popup is already open. The popup closes then, because the other
    // players are waiting.
    if (timeoutPopup) timeoutPopup->HideAnim();
    screen.StopTimer();
    screen.beat = PreGameUI::Found;
    logIfFromNotification(AnalyticsEvents::ONLINE_NOTIFICATION_GS);
    // `IsCoinAnimationDone` is set when a match begins, so only the first match is logged.
    if (chosenMatch().GameType == GameTypeEnum::MULTIPLAYER && !Prefs::IsCoinAnimationDone)
        logForNewPlayer(AnalyticsEvents::FTU_First_LM_found);
    status = *newStatus;
    localStorage().setMatch(status);
    run("FoundPlayerWithDelay", FoundPlayerWithDelay());
}

/// Returns the data of another player in the match that was found.
const UserInPs& MatchMaking::playerAt(int seat) const {
    static const UserInPs Unknown;
    constexpr bool FourSeats = true;
    const UserInPs* player = nullptr;
    if (screen.fourSeats)
        player = status.otherPlayers.find(Seats::getPlayerId_ToString(seat, FourSeats));
    else if (status.opponentOrPartner)
        player = &*status.opponentOrPartner;
    return player ? *player : Unknown;
}

Routine MatchMaking::reveal(int seat, double duration) {
    auto& card = screen.cardOf(seat);
    screen.stopRollingAt(card, playerAt(seat), duration);
    co_await seconds(duration);
    card.reveal();
    playClip(Clip::OpponentFound);
}

/// Shows the players who were found, one after another.
Routine MatchMaking::FoundPlayerWithDelay() {
    int ownSeat = localStorage().online_me_playerIndex;
    if (screen.fourSeats) {
        int partner = (ownSeat + 2) % 4, nextOpponent = (ownSeat + 1) % 4, lastOpponent = (ownSeat + 3) % 4;
        if (!isWithFriend) { // a friend is already visible
            co_await reveal(partner, /*duration=*/1);
            co_await seconds(0.2);
            screen.rollOpponents();
            co_await seconds(0.5);
        }
        co_await reveal(nextOpponent, /*duration=*/0.5);
        co_await reveal(lastOpponent, /*duration=*/0.5);
        co_await seconds(1);
    } else {
        int opponent = 2 - ownSeat; // a match of two has the seats 0 and 2
        screen.opponentUI.factsShown = 0;
        co_await reveal(opponent, /*duration=*/1);
        co_await seconds(0.5);
        for (int factCount : {1, 2}) { // the opponent's streak, and then also the share of won matches
            screen.opponentUI.factsShown = factCount;
            playClip(Clip::Thump);
            co_await seconds(0.5);
        }
    }
    co_await showVersus();
}

Routine MatchMaking::showVersus() {
    screen.beat = PreGameUI::Versus;
    playClip(Clip::VS);
    co_await seconds(1.5);
    OnMatchmakingComplete();
}

void MatchMaking::startFriendMatch(const PlayerStatus& match) {
    constexpr double QuietSeconds = 0.3;
    forgetLastMatch();
    showOtherPlayers(match);
    screen.sidesThere = 2; // both sides were already visible in the lobby
    later("clash", QuietSeconds, [this] { run("clash", showVersus()); });
}

void MatchMaking::rejoin(const PlayerStatus& match) {
    showOtherPlayers(match);
    OnMatchmakingComplete();
}

void MatchMaking::showOtherPlayers(const PlayerStatus& match) {
    status = match;
    int ownSeat = localStorage().online_me_playerIndex;
    int seatDistance = screen.fourSeats ? 1 : 2; // a match of two has the seats 0 and 2
    for (int seat = 0; seat < 4; seat += seatDistance)
        if (seat != ownSeat) screen.cardOf(seat).SetPlayer(playerAt(seat));
}

// --- No match found

/// Called when no match was found in time. `secondsAway` is how long the app was paused meanwhile, or 0.
void MatchMaking::handleTimeout(int secondsAway) {
    // A server inside the app needs this folder. If the folder isn't writable, the call also shows a message.
    if (isDataFolderUnwritable()) return leaveSearch();
    // The server stops the search while the player is away. After a short absence, search again without
    // asking.
    bool wasAwayShortly = secondsAway > 0 && secondsAway < MaxAwaySeconds;
    if (wasAwayShortly && !isWithFriend) return restartSearch();
    timeoutPopup = &parent()->make<TimeoutPopup>(
        Reply<TimeoutPopup::Answer>(this, [this](auto answer) { handleTimeoutAnswer(answer); }));
    if (cloud().session.isConnected()) return;
    timeoutPopup->TitleText.term("noNetWork");
    timeoutPopup->message.term("no_network");
}

/// Called when the player has chosen what to do after a search without a result.
void MatchMaking::handleTimeoutAnswer(TimeoutPopup::Answer answer) {
    if (!search) return; // a match was found
    if (answer == TimeoutPopup::Answer::SignIn) return offerSignIn();
    stopSearch();
    if (answer == TimeoutPopup::Answer::Closed) return loadMainmenu();
    if (answer == TimeoutPopup::Answer::ContinueSearch) {
        if (isWithFriend) return loadMainmenu(); // a pair has to meet in a room again
        return StartMatchmaking();
    }
    // The player wants to play the same match against the computer.
    auto& chosen = chosenMatch();
    if (auto* sound = find<Sound>()) sound->PlayGameMusic();
    sceneManager().startMatch(
        {.GameType = chosen.IsGame2VS2() ? GameTypeEnum::TEAM_UP : GameTypeEnum::COMPUTER,
         .GameMode = chosen.GameMode});
}

/// Stops the search and offers to sign in. The search must not find a match meanwhile, because the player may
/// change to another account.
void MatchMaking::offerSignIn() {
    stopSearch();
    screen.StopTimer();
    screen.StopFindAnim();
    parent()->make<LoginPopup>(Reply<LoginPopup::Answer>(this, [this](auto answer) {
        // The player gets the gems for the sign-in on the home screen.
        if (answer == LoginPopup::Answer::SignedIn) return LoginPopup::goHomeForGems();
        if (isWithFriend)
            loadMainmenu(); // a pair has to meet in a room again
        else
            StartMatchmaking();
    }));
}

void MatchMaking::match_failed_send_user_back(const char* reasonTerm, Text::Parameters parameters,
                                              double readingTime) {
    stopSearch();
    screen.StopTimer();
    screen.StopFindAnim();
    queueToast(reasonTerm, std::move(parameters)); // stays visible on the home screen
    later("loadMainmenu", readingTime, [this] { loadMainmenu(); });
}

void MatchMaking::stopSearch() {
    if (search) search->destroy();
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_AT_HOME);
    deletePsNode();
}

/// Stops the search and returns to the choice of cities. Two friends who search together return to the home
/// screen instead.
void MatchMaking::leaveSearch() {
    stopSearch();
    auto& chosen = chosenMatch();
    bool canChooseCity = !isWithFriend && Prefs::IsBetRoomActive;
    bool isBetSceneOpening =
        canChooseCity && sceneManager().GoToBetScene({.GameType = GameTypeEnum::MULTIPLAYER,
                                                      .GameMode = chosen.GameMode,
                                                      .GameVsType = chosen.GameVsType});
    if (!isBetSceneOpening) loadMainmenu();
}

void MatchMaking::loadMainmenu() {
    userPrefs().TabNumber = TabNumber::Home;
    sceneManager().GoToMainMenu();
}
