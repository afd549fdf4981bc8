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
class AutomaticPlayer::Life : public Object {
public:
    explicit Life(AutomaticPlayer& player) : player(player) {}

private:
    void started() override { run("live", live()); }

    Routine live() {
        co_await come();
        while (std::exchange(hasCome, false)) {
            co_await within(chosenMatch().PrivateRoom ? 180 : 60, isAtBoard);
            if (!isAtBoard()) break;
            player.atBoard = true;
            find<ComputerPlayer>()->takeOver(localStorage().online_me_playerIndex, player.character.tier);
            co_await within(3600, isOver);
            co_await lookAtResult();
        }
        player.done = true;
    }

    Routine come() {
        Prefs::IsChatOn = false; // the automatic player doesn't read chat messages
        accountSession().resumeSignIn();
        co_await within(20, isSignedIn);
        if (!isSignedIn()) co_return;
        auto& who = player.character;
        if (PlayerIdentity::MyName() != who.name) updateUserInfo(who.name, who.avatar, who.country, {});

        co_await until([this] { return !player.mayLook || player.mayLook(); });
        getPsNodeData({this, [this](Snapshot value) { status = std::move(value); }});
        co_await until([this] { return status.has_value(); });
        auto running = status->as<PlayerStatus>();
        hasCome = true;
        if (running && running->isRunning())
            ReConnectToOldGame(*running);
        else if (player.wish.seats)
            look();
        else
            co_await answerChallenge();
    }

    /// Answers a friend's challenge if the game shows one after the sign-in. Accepts if the player can pay
    /// the entry fee.
    Routine answerChallenge() {
        hasCome = false;
        co_await within(3, [] { return open<ChallengePopup>() != nullptr; });
        co_await seconds(::app().random().between(0.8, 2));
        auto* challenge = open<ChallengePopup>();
        if (!challenge) co_return;
        hasCome = onlineStats().totalCoins >= challenge->entryFee;
        (hasCome ? challenge->YesBtn : challenge->NoBtn).press();
        co_await seconds(2); // gives the game time to send the answer
    }

    /// Stays on the result screen for up to 20 seconds. If the opponents want a rematch, the automatic player
    /// mostly agrees. After a match with four players, it leaves early if the human player has left.
    Routine lookAtResult() {
        constexpr double Declines = 0.2;
        auto& random = ::app().random();
        double end = app().time() + random.between(10, 20);
        bool isOfFour = chosenMatch().HasFourSeats();
        co_await until([this, end, isOfFour] {
            return isAsked() || (isOfFour && !player.isSeen) || app().time() > end;
        });
        if (!isAsked() || random.uniform() < Declines) co_return;
        homePopupQueue().ClosePoupFromStack(); // closes the popup for a new level
        co_await seconds(random.between(0.7, 2));
        auto* screen = open<ResultScreen>();
        if (!screen || !screen->ReplayBtn.press()) co_return;
        co_await within(5, [] { return !isAtBoard(); });
        hasCome = !isAtBoard();
        player.atBoard = !hasCome;
    }

    void look() const {
        auto& wish = player.wish;
        sceneManager().begin({.GameType = wish.gold ? GameTypeEnum::GOLD : GameTypeEnum::MULTIPLAYER,
                              .GameMode = wish.variant,
                              .GameVsType = GameVSTypeEnum(wish.seats),
                              .Selected_BetID = wish.bet});
    }

    static bool isSignedIn() { return hub().isLogged() && statsSync().areStatsLoaded(); }
    static bool isAtBoard() { return find<ComputerPlayer>() != nullptr; }
    template <class S> static S* open() {
        for (auto* screen : ::app().screens())
            if (auto* one = dynamic_cast<S*>(screen)) return one;
        return nullptr;
    }
    static bool isAsked() {
        auto* talk = find<SideChannels>();
        return talk && talk->isReplayWanted && open<ResultScreen>();
    }
    static bool isOver() { return !isAtBoard() || localStorage().getPsNodeData().empty(); }

    Wait within(double patience, bool (*isSo)()) const {
        return until([end = app().time() + patience, isSo] { return isSo() || ::app().time() > end; });
    }

    AutomaticPlayer& player;
    std::optional<Snapshot> status;
    bool hasCome = false; ///< true if it has found a match, or is searching for one
};

AutomaticPlayer::AutomaticPlayer(const App::Options& options, Character chosen, Wish wanted,
                                 const std::function<void(App&)>& connect)
    : character(std::move(chosen)), wish(wanted), app(options) {
    installGame(app);
    connect(app);
    App::Enter in(app);
    Prefs::HasSelectedNegativeRating = true; // so that the game doesn't ask for a rating
    app.preferences().setSecret(cloud().session.preferenceKey("secret"), character.secret);
    app.make<Life>(*this);
}

std::string AutomaticPlayer::uid() {
    App::Enter in(app);
    return hub().getCurrentUserId();
}
