#include "online/link/RealTimeMultiplayer.h"

#include "backend/analytics/AnalyticsEvents.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/OwnPresence.h"
#include "backend/internet/Check_Internet_Connection.h"
#include "match/GameManager.h"
#include "online/link/TurnTransport.h"
#include "platform/Json.h"
#include "records/DbSchema.h"
#include "rules/ConstantsMp.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Sound.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/StoredMatch.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/waiting/Ask.h"

using MatchNode = DbSchema::Match;

namespace {

constexpr double WAIT_FOR_OPP = 20;
/// Names of the timers for `later` and `cancel`.
constexpr const char *MoveWarning = "ManageNetwork1", *SkipWarning = "ManageNetwork2",
                     *JoinTimer = "opponetEnableTojoinPopup";
constexpr const char *ConnectingTerm = "Connecting_to_Game_Multiplayer",
                     *CannotStartTerm = "Unable_To_Start_Game_PrivateRoomconnector_S";
/// Time limit in seconds for the server's answer when the player leaves.
constexpr WaitOptions LeaveTimeout{3};

/// Marks in the record of joined players that a player has withdrawn.
constexpr const char* WithdrawnKey = "l";

/// Returns the key under which the player of a seat joins. It is the seat's letter, except for "l", because
/// that is the `WithdrawnKey`.
std::string joinKey(const std::string& seat) { return seat == "l" ? "m" : seat; }

/// Returns whether all players have joined and none has withdrawn, so that the match is about to begin. The
/// letters "i" to "l" are the seats. A match of two has only "i" and "j".
bool haveAllJoined(const Json& joined) {
    if (joined.contains(WithdrawnKey)) return false;
    auto hasJoined = [&](const char* seat) { return joined.contains(joinKey(seat)); };
    bool hasFirstPair = hasJoined("i") && hasJoined("j");
    if (!chosenMatch().IsGame2VS2()) return hasFirstPair;
    return hasFirstPair && hasJoined("k") && hasJoined("l");
}

/// Stores for each seat whether a person or a bot plays it. The values remain stored when the app is
/// restarted.
void storeSeatStatuses(const Node_P& players) {
    const Pref<int>* statuses[] = {&StoredMatch::i_from_NODE_P, &StoredMatch::j_from_NODE_P,
                                   &StoredMatch::k_from_NODE_P, &StoredMatch::l_from_NODE_P};
    for (int key = 0; key < 4; ++key)
        if (auto* player = players.player(key)) *statuses[key] = player->status;
}

/// Logs the start of a new player's first online match. The two versions of the tutorial, "A" and "B", have
/// different events.
void logFirstMatch() {
    bool isLogged = Prefs::FTU_2_Gameplay != 0; // the last logged step of the first match; 0 for none
    if (Prefs::TutorialAB == "B" && !isLogged) {
        bool isPrivate = chosenMatch().GameType == GameTypeEnum::PRIVATE;
        logEvent("FTU_2_First_Game_begin", {{"Game_Made", isPrivate ? "Online Friend" : "Live"}});
        Prefs::FTU_2_Gameplay = 1;
    } else if (Prefs::TutorialSession && Prefs::TutorialAB == "A" &&
               chosenMatch().GameType == GameTypeEnum::MULTIPLAYER) {
        // `TutorialSession` is set only during a new player's first matches.
        logEvent(AnalyticsEvents::FTU_First_LM_begin);
    }
}

void logEntryFee() {
    auto* analytics = find<Analytics>();
    if (!analytics) return;
    auto fee = CommonUtill::getCoinFromBetId(chosenMatch().Selected_BetID).value_or(0);
    analytics->logSpendVirtualCurrencyEvent("coins", fee, "gameStart");
}

} // namespace

/// The match that this device has joined: its node in the database, its listeners, and the board on which it
/// is played.
struct RealTimeMultiplayer::Match {
    Match(RealTimeMultiplayer& link, const PlayerStatus& status)
        : status(status),
          node(cloud().database(addresses().shard(int(status.shard))) / MatchNode::MATCH / status.matchId),
          transport(link, node, status.protocol) {}

    const PlayerStatus status;
    const DatabaseReference node;
    TurnTransport transport;
    GameManager* board = nullptr;
    std::optional<OnlineTurns> turnController;
    Subscription stateListener, playersListener, winnersListener;
    /// Set when the server has decided the match. The result is shown only after the last shot has come to
    /// rest on this device, too.
    std::optional<WinnerNode> winner;
};

RealTimeMultiplayer::RealTimeMultiplayer() : matchMakeToastText(make<MatchNote>()) {
    provide<RealTimeMultiplayer>(*this);
    provide<MatchLink>(*this);
}

RealTimeMultiplayer::~RealTimeMultiplayer() = default;

void RealTimeMultiplayer::destroyed() {
    localStorage().node_U.reset();
    localStorage().node_P.reset();
    constexpr int AnyShard = 0;
    if (auto* server = find<Cloud>()) server->session.switchShard(AnyShard);
}

// --- Joining

void RealTimeMultiplayer::Connect() {
    auto storedStatus = localStorage().getPsNodeData();
    if (storedStatus.empty()) return; // the player has no match
    auto status = readRecordText<PlayerStatus>(storedStatus);
    if (!status || !status->hasMatch()) return abortMatch(CannotStartTerm);
    bool hasFourSeats = status->seatCount == 4;
    bool hasValidSeat = Seats::getPlayerId(status->ownSeat, hasFourSeats) >= 0;
    if (!hasValidSeat) return abortMatch(CannotStartTerm);

    matchMakeToastText.showTerm(ConnectingTerm);
    auto& storage = localStorage();
    storage.setPlayerKey(status->ownSeat);
    // In each match, a toast shows the player's token colour once, even if the player leaves and returns.
    bool isOtherMatch = storage.getLastGameId() != status->matchId;
    if (isOtherMatch) Prefs::IsTokenToastShow = false;
    storage.setLastGameId(status->matchId);
    storage.setLastServerId(int(status->shard));
    cloud().session.switchShard(int(status->shard));

    match = std::make_unique<Match>(*this, *status);
    connectionListener = cloud().session.listenToInfo("connected", this, [this](const Snapshot& isUp) {
        connectionChanged(isUp.as<bool>().value_or(false));
    });
    // Warns the player if the server doesn't answer in time when this device sends a board, or asks to skip a
    // turn.
    match->transport.onSending.connect(
        this, [this](bool isAwaited) { setStuckWarning(MoveWarning, isAwaited, Prefs::StuckMoveTime); });
    match->transport.onSkipping.connect(
        this, [this](bool isAwaited) { setStuckWarning(SkipWarning, isAwaited, Prefs::StuckSkipTime); });
    match->stateListener = (match->node / MatchNode::STATE).listen(this, [this](const Snapshot& value) {
        // A match without a state has ended long ago, and was deleted. The server then refuses to send the
        // state.
        if (!value.ok() || !value.exists()) return matchIsMissing();
        stateChanged(value.as<int>().value_or(Unknown));
    });
}

void RealTimeMultiplayer::matchIsMissing() {
    cancel(JoinTimer);
    if (state == Unknown) return abortMatch(CannotStartTerm);
    // The match ended and was deleted while the player was away. The home screen tells them the result.
    UserLeftGame();
    GoToHome();
}

void RealTimeMultiplayer::stateChanged(int newState) {
    state = MatchNode::State(newState);
    cancel(JoinTimer);
    switch (state) {
    case Waiting: // not all players have joined yet
        // The server may have changed the entry fee since the player saw it.
        if (!requireSameFee()) return abortMatch(CannotStartTerm);
        Prefs::IsCoinAnimationDone = false;
        isNewMatch = true;
        sendjoinRequest();
        waitForOpponent();
        break;
    case Running:
        matchMakeToastText.showTerm("prep_board");
        // If the coin animation was already shown, the player has returned to a running match.
        if (!Prefs::IsCoinAnimationDone) logFirstMatch();
        if (isNewMatch) logEntryFee();
        onOpponnetJoined(); // creates the board, which the listeners need
        Prefs::IsCoinAnimationDone = true;
        onOpponentMissing(false);
        addMatchListeners();
        break;
    case Over:
        matchMakeToastText.hide();
        // The result is shown over the board, so the board must exist.
        if (!match->turnController) onOpponnetJoined();
        fetchUsers();
        add_Node_W_Listeners();
        break;
    case CannotStart:
        abortMatch(CannotStartTerm);
        break;
    case Deserted:            // a player didn't join
        if (isLeaving) break; // `LeaveBeforeStart` continues
        if (searchAgain)
            return later("lookAgain", 0, searchAgain); // not now, because it destroys this object
        abortMatch(hasJoined ? missingPlayerTerm() : CannotStartTerm);
        break;
    default:
        break;
    }
}

const char* RealTimeMultiplayer::missingPlayerTerm() {
    return chosenMatch().IsGame2VS2() ? CannotStartTerm : "Opponet_did_t_join_Game_RealtimeMultiplayer";
}

/// Leaves a match that can't begin, and tells the player why. Then opens the home screen.
void RealTimeMultiplayer::abortMatch(const std::string& reasonTerm) {
    constexpr double ReadingSeconds = 1;
    deletePsNode({}, match ? match->status.matchId : ""); // the player's status record, which names the match
    matchMakeToastText.showTerm(reasonTerm);
    UserLeftGame();
    later("GoToHome", ReadingSeconds, [this] { GoToHome(); });
}

void RealTimeMultiplayer::GoToHome() {
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_AT_HOME);
    userPrefs().TabNumber = TabNumber::Home;
    sceneManager().GoToMainMenu();
}

/// Adds the local player to the record of joined players. The match begins when all players are in it.
void RealTimeMultiplayer::sendjoinRequest() {
    (match->node / MatchNode::JOIN)
        .transaction(
            this,
            [this, ownKey = joinKey(match->status.ownSeat), uid = hub().getCurrentUserId()](Json& joined) {
                // Returning false leaves the record unchanged.
                if (isLeaving || !joined.is_object() || joined.contains(WithdrawnKey)) return false;
                bool hasJoined = joined.value(ownKey, "") == uid;
                if (hasJoined) return false;
                joined[ownKey] = uid;
                return true;
            },
            [this](bool isWritten, const Snapshot&) { hasJoined |= isWritten; });
}

void RealTimeMultiplayer::waitForOpponent() {
    if (state != Waiting) return;
    later(JoinTimer, WAIT_FOR_OPP, [this] { onOpponentMissing(true); });
}

void RealTimeMultiplayer::setBoard(GameManager& board) {
    if (!match || match->board) return;
    match->board = &board;
    // A new turn shows that the match isn't stuck, so the warnings are cancelled.
    board.onTurnStart.connect(this, [this](int) {
        cancelStuckWarnings();
        matchMakeToastText.hide();
    });
    match->turnController.emplace(*this, board, match->transport);
}

/// Starts to receive the turns, the players' hearts, the chat and the winner.
void RealTimeMultiplayer::addMatchListeners() {
    if (!match->turnController) return logFailure("a match has started without a board");
    fetchUsers(); // first, because the countdown of a turn depends on the player's striker
    match->transport.listen(*match->turnController);
    match->playersListener = (match->node / MatchNode::PLAYERS).listen(this, [this](const Snapshot& value) {
        if (auto players = value.as<Node_P>()) {
            storeSeatStatuses(*players);
            localStorage().node_P = std::move(*players);
            onPlayers();
        }
    });
    sideChannels.open(match->node, match->status.ownSeat);
    add_Node_W_Listeners();
}

/// Loads the record of the match's players, for example their names, portraits and strikers.
void RealTimeMultiplayer::fetchUsers() {
    (match->node / MatchNode::OTHERS / MatchNode::USERS)
        .get({this, [this](Snapshot value) {
                  auto users = value.as<Users_Node>();
                  if (!users || !match) return;
                  localStorage().node_U = *users;
                  localStorage().setLastGameCoinsValue( // the entry fee
                      CommonUtill::getCoinFromBetId(users->bet_id).value_or(0));
                  if (match->board) match->board->on_node_U_response(*users); // sets up the strikers
                  sideChannels.Set_RecentList(*users); // adds the players to the list of recent players
                  onUsers(*users);
              }});
}

// --- The connection

/// Shows the player whether the match is connected with its server.
void RealTimeMultiplayer::connectionChanged(bool isUp) {
    cancelStuckWarnings();
    bool hasBeenOnline = isOnline.has_value();
    if (!isUp && !hasBeenOnline) return;  // no connection was lost
    bool wasUp = isOnline.value_or(true); // true at the first connection, which isn't reported
    isOnline = userPrefs().DbOnline = isUp;
    bool isJoining = state < Running; // `Unknown` or `Waiting`
    // When the connection is lost, this function only replaces a text that is already visible. During a
    // match, `MatchExit` warns the player.
    if (isUp && !isJoining)
        matchMakeToastText.hide();
    else if (isUp)
        matchMakeToastText.showTerm(ConnectingTerm);
    else if (matchMakeToastText.shown() && !isDataFolderUnwritable()) // such a folder has its own message
        matchMakeToastText.showTerm("Unable_to_Connecting_to_N_Game_Multiplayer");
    if (wasUp == isUp) return;
    // Updates the badge that shows the quality of the connection.
    if (isUp)
        Check_Internet_Connection::InternetActive();
    else
        Check_Internet_Connection::NoInternet();
    if (isUp && state == Waiting) sendjoinRequest(); // the first request may be lost
    bool hasUsers = localStorage().node_U.has_value();
    if (isUp && !isJoining && !hasUsers) fetchUsers(); // the first answer may be lost
    onConnection(isUp);
}

/// Warns the player if the server hasn't answered after this number of seconds. If `isAwaited` is false,
/// cancels the warning.
void RealTimeMultiplayer::setStuckWarning(const char* name, bool isAwaited, int seconds) {
    cancel(name);
    if (!isAwaited) return;
    later(name, seconds, [this] {
        if (isDataFolderUnwritable()) return; // this call has shown its own message
        matchMakeToastText.showTerm("Unable_to_connect_to_Carrom_Server_RealtimeMultiplayer");
        logEvent("Gamestuck", {{"matchId", match->status.matchId}, {"uid", hub().getCurrentUserId()}});
    });
}

void RealTimeMultiplayer::cancelStuckWarnings() {
    for (auto* name : {MoveWarning, SkipWarning}) cancel(name);
}

bool RealTimeMultiplayer::isConnected() const {
    return match && match->turnController && isOnline.value_or(true);
}

// --- Leaving

/// Withdraws the local player from a match that hasn't begun.
void RealTimeMultiplayer::LeaveBeforeStart(Reply<LeaveResult> done) {
    matchMakeToastText.showTerm("Please_wait_check_Game_Status_While_Exiting_RealtimeMultiplayer");
    if (!match) return done(LeaveResult::Left);
    isLeaving = true;
    auto reply = ask<LeaveResult>(
        this, LeaveTimeout, [done](LeaveResult result) { done(result); },
        [this, done] { // the server hasn't answered in time
            isLeaving = state != Running;
            done(isLeaving ? LeaveResult::Failed : LeaveResult::Starts);
        });
    (match->node / MatchNode::JOIN)
        .transaction(
            this,
            [uid = hub().getCurrentUserId()](Json& joined) {
                // Returning false leaves the record unchanged: the match already begins, or no longer exists.
                if (!joined.is_object() || haveAllJoined(joined)) return false;
                joined[WithdrawnKey] = uid;
                return true;
            },
            [this, reply](bool, const Snapshot& value) {
                matchMakeToastText.hide();
                if (!value.ok()) return reply(LeaveResult::Failed);
                bool starts = state != Deserted && value.value().is_object() && haveAllJoined(value.value());
                isLeaving = !starts;
                reply(starts ? LeaveResult::Starts : LeaveResult::Left);
            });
}

void RealTimeMultiplayer::GameLeft() {
    // Tells the server that the player has left. Without a connection, this write is sent later, but the
    // match ends on this device now.
    if (match) (match->node / MatchNode::PLAYERS / MatchNode::LEFT / match->status.ownSeat).set(1);
    UserLeftGame();
}

void RealTimeMultiplayer::UserLeftGame() {
    clearMatchState();
    sideChannels.close();
    match.reset();
}

/// Deletes the match's data on this device, and stops listening to the server.
void RealTimeMultiplayer::clearMatchState() {
    auto& storage = localStorage();
    storage.set_C_from_NODE_M(0); // the turn counter, which is stored twice
    storage.set_C_from_NODE_T(0);
    storage.setPsNodeData(); // deletes the stored player status
    storage.tokensFinalPosition.reset();
    connectionListener.stop();
    cancelStuckWarnings();
    cancel(JoinTimer);
    if (!match) return;
    match->transport.stop();
    match->stateListener.stop();
    match->playersListener.stop();
    match->winnersListener.stop();
}

// --- The end

int RealTimeMultiplayer::getLive() const {
    auto& players = localStorage().node_P;
    if (!match || !players || !chosenMatch().IsGame2VS2()) return 0;
    auto* own = players->player(localStorage().online_me_playerIndex);
    return own ? own->total_heart : 0; // the hearts that the player has lost
}

/// Waits until the server names the winner. `frame` then ends the match.
void RealTimeMultiplayer::add_Node_W_Listeners() {
    match->winnersListener =
        (match->node / MatchNode::OTHERS / MatchNode::WINNERS).listen(this, [this](const Snapshot& value) {
            if (auto winner = value.as<WinnerNode>(); winner && !winner->winner_id.empty() && match)
                match->winner = std::move(*winner);
        });
}

/// Ends the match when the server has named the winner and the last shot has come to rest on this device.
void RealTimeMultiplayer::frame() {
    if (!match || !match->winner) return;
    bool isBoardMoving = match->turnController && !match->turnController->isQuiet();
    if (isBoardMoving) return;
    WinnerNode winner = *match->winner;
    match->winner.reset(); // the next frame must not handle it again
    int isPrivateMatch = match->status.isPrivateMatch;
    int lostHearts = getLive(); // always 0 in a match of two
    bool isEliminated = lostHearts >= ConstantsMp::HEARTS;
    if (match->board) match->board->endMatch();
    clearMatchState();
    sideChannels.matchOver();
    if (!isEliminated) return onWinner(winner, isPrivateMatch);
    // An eliminated player sees no result screen. Instead, the home screen shows how the match ended.
    if (auto* results = find<AwayResults>()) {
        constexpr bool HasWon = false, CountsForTournaments = false;
        results->queue("ps_msg_out", "",
                       [id = match->status.matchId] { markResultSeen(id, HasWon, CountsForTournaments); });
    }
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    GoToHome();
}

// --- For the board

bool RealTimeMultiplayer::isOwnTurn() const {
    return match && match->turnController && match->turnController->isOwnTurn();
}

double RealTimeMultiplayer::elapsedTurnTime() const {
    auto* clock = find<ServerTime>();
    if (!clock || !match || !match->turnController) return 0;
    auto& turn = match->turnController->turn();
    if (!turn) return 0;
    int64_t ageMs = clock->now() - turn->startTime;
    return double(ageMs) / 1000;
}

void RealTimeMultiplayer::sendAim(double powerScale, double thrust, double yaw) {
    if (isConnected()) match->turnController->updateAim(powerScale, thrust, yaw);
}

void RealTimeMultiplayer::sendShot(double powerScale, double thrust, double yaw) {
    if (match && match->turnController) match->turnController->fireShot(powerScale, thrust, yaw);
}

void RealTimeMultiplayer::shotSettled() {
    if (match && match->turnController) match->turnController->shotSettled();
}

void RealTimeMultiplayer::fireXpEvent(const std::string& event, int seat) {
    if (!match) return;
    // The request has the event's letter as a key. Its value is a number for "b" (the queen and own tokens in
    // one shot), and a flag for all other events.
    Json eventValue = event == "b" ? Json(1) : Json(true);
    cloud().call("gameXpGiven",
                 {{event, eventValue},
                  {"dbNum", match->status.shard},
                  {"gameId", match->status.matchId},
                  {"playerKey", Seats::getPlayerId_ToString(seat, chosenMatch().IsGame2VS2())}},
                 {});
}
