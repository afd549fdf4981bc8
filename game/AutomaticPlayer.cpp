#include "AutomaticPlayer.h"

#include "Game.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "backend/push/ChallengePopup.h"
#include "match/computer/ComputerPlayer.h"
#include "matchui/result/ResultScreen.h"
#include "online/link/SideChannels.h"
#include "platform/PreferenceStore.h"
#include "records/PlayerStatus.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/lobby/PrivateRoomConnecter.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"

/// Controls an automatic player, from the sign-in until its last match is over.
class AutomaticPlayer::Controller : public Object {
public:
    explicit Controller(AutomaticPlayer& player) : player(player) {}

private:
    void started() override { run("live", playMatches()); }

    /// Plays one match, and then rematches for as long as the opponents want one.
    Routine playMatches() {
        constexpr double LongestMatch = 3600; // seconds
        co_await joinMatch();
        while (hasJoined) {
            hasJoined = false; // until it joins a rematch
            // In a private room, the creator can take long to start the match.
            constexpr double Minute = 60, Day = 24 * 60 * Minute;
            co_await within(chosenMatch().PrivateRoom ? Day : Minute,
                            [] { return isAtBoard() || !canMatchBegin(); });
            if (!isAtBoard()) break; // no match has begun
            player.atBoard = true;
            // From now on, the game's computer opponent plays the seat of this account.
            find<ComputerPlayer>()->takeOver(localStorage().online_me_playerIndex, player.character.tier);
            co_await within(LongestMatch, isMatchOver);
            co_await awaitRematch();
        }
        player.done = true;
    }

    /// Signs in. Then continues a running match, searches for a new one, or answers a challenge.
    Routine joinMatch() {
        Prefs::IsChatOn = false; // the automatic player doesn't read chat messages
        accountSession().resumeSignIn();
        co_await within(20, isSignedIn);
        if (!isSignedIn()) co_return;
        auto& character = player.character;
        auto hasProfile = [&character] { return PlayerIdentity::MyName() == character.name; };
        if (!hasProfile()) updateUserInfo(character.name, character.avatar, character.country, {});
        co_await within(20, hasProfile); // the search sends the profile to the opponents

        // If the caller has set the condition `maySearch`, wait until it is true.
        co_await until([this] { return !player.maySearch || player.maySearch(); });
        // Ask the server whether this account is already in a match.
        getPsNodeData({this, [this](Snapshot value) { status = std::move(value); }});
        co_await until([this] { return status.has_value(); });
        auto playerStatus = status->as<PlayerStatus>();
        hasJoined = true;
        if (playerStatus && playerStatus->isRunning())
            ReConnectToOldGame(*playerStatus);
        else if (player.wantedMatch.seats > 0) // 0 if it only plays when challenged
            startSearch();
        else
            co_await answerChallenge();
    }

    /// Answers a friend's challenge if the game shows one after the sign-in. Accepts if the player can pay
    /// the entry fee.
    Routine answerChallenge() {
        hasJoined = false;
        co_await within(3, [] { return findScreen<ChallengePopup>() != nullptr; });
        co_await seconds(::app().random().between(0.8, 2)); // a person doesn't answer immediately either
        auto* challenge = findScreen<ChallengePopup>();
        if (!challenge) co_return;
        hasJoined = onlineStats().totalCoins >= challenge->entryFee;
        auto& answer = hasJoined ? challenge->YesBtn : challenge->NoBtn;
        answer.press();
        co_await seconds(2); // gives the game time to send the answer
    }

    /// Stays on the result screen for up to 20 seconds. If the opponents want a rematch, the automatic player
    /// mostly agrees. After a match with four players, it leaves early if the human player has left.
    Routine awaitRematch() {
        constexpr double DeclineRate = 0.2;
        auto& random = ::app().random();
        double end = app().time() + random.between(10, 20);
        bool isOfFour = chosenMatch().HasFourSeats();
        co_await until([this, end, isOfFour] {
            return isRematchWanted() || (isOfFour && !player.isHumanPresent) || app().time() > end;
        });
        if (!isRematchWanted() || random.uniform() < DeclineRate) co_return;
        homePopupQueue().ClosePoupFromStack(); // the popup for a new level could cover the button
        co_await seconds(random.between(0.7, 2));
        auto* screen = findScreen<ResultScreen>();
        if (!screen || !screen->ReplayBtn.press()) co_return;
        // When the search for the rematch begins, the game leaves the old board.
        co_await within(5, [] { return !isAtBoard(); });
        hasJoined = !isAtBoard();
        player.atBoard = !hasJoined;
    }

    void startSearch() const {
        auto& wantedMatch = player.wantedMatch;
        sceneManager().startMatch(
            {.GameType = wantedMatch.gold ? GameTypeEnum::GOLD : GameTypeEnum::MULTIPLAYER,
             .GameMode = wantedMatch.variant,
             .GameVsType = GameVSTypeEnum(wantedMatch.seats),
             .Selected_BetID = wantedMatch.bet});
    }

    static bool isSignedIn() { return hub().isLogged() && statsSync().areStatsLoaded(); }
    /// False if the search has failed, or if the private room has closed.
    static bool canMatchBegin() {
        auto* lobby = findScreen<PrivateRoomConnecter>();
        bool hasCreatorLeft = lobby && lobby->LeaveBtn.shown();
        return privateModeManager().isJoining() || (SceneManager::isAtOnlineMatch() && !hasCreatorLeft);
    }
    static bool isAtBoard() { return find<ComputerPlayer>() != nullptr; }
    template <class S> static S* findScreen() {
        for (auto* screen : ::app().screens())
            if (auto* found = dynamic_cast<S*>(screen)) return found;
        return nullptr;
    }
    static bool isRematchWanted() {
        auto* channels = find<SideChannels>();
        return channels && channels->isReplayWanted && findScreen<ResultScreen>();
    }
    static bool isMatchOver() { return !isAtBoard() || localStorage().getPsNodeData().empty(); }

    /// Waits until the condition is true, but only for `timeout` seconds.
    Wait within(double timeout, std::function<bool()> condition) const {
        return until(
            [end = app().time() + timeout, condition] { return condition() || ::app().time() > end; });
    }

    AutomaticPlayer& player;
    std::optional<Snapshot> status;
    bool hasJoined = false; ///< true if it has found a match, or is searching for one
};

AutomaticPlayer::AutomaticPlayer(const App::Options& options, Character chosen, WantedMatch wanted,
                                 const std::function<void(App&)>& connect)
    : character(std::move(chosen)), wantedMatch(wanted), app(options) {
    installGame(app);
    connect(app);       // adds the connection to the server
    App::Enter in(app); // the following calls use this player's `App`, not the human player's
    Prefs::HasSelectedNegativeRating = true; // so that the game doesn't ask for a rating
    // The server recognises the account by this secret.
    app.preferences().setSecret(cloud().session.preferenceKey("secret"), character.secret);
    app.make<Controller>(*this); // signs in and plays the matches
}

std::string AutomaticPlayer::uid() {
    App::Enter in(app);
    return hub().getCurrentUserId();
}
