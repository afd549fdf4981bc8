#pragma once

#include "OpenScreen.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/StatsSync.h"
#include "backend/login/StatsComparisonPopup.h"
#include "backend/social/FacebookHandler.h"
#include "backend/social/SocialPicker.h"
#include "home/whatsnew/WhatsNewPopup.h"
#include "records/AuthUser.h"
#include "records/ChallengeStats_Node.h"
#include "records/PlayerStatus.h"
#include "records/SoloStats_Node.h"
#include "rewards/spins/SpinPrefs.h"
#include "rules/ConstantsMp.h"
#include "server/World.h"
#include "server/numbers/SocialAccount.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/PlayerStats.h"
#include "shared/time/Countdown.h"
#include "shell/toasts/ToastManager.h"
#include "wire/Protocol.h"

/// Games whose players sign in with the server's test accounts. Most functions act on the current game, which
/// `Game::In` sets.
struct SignInWorld : World {
    /// Ids of test accounts of the social network. The three are friends of each other.
    static constexpr const char *Asha = "7000001", *Ravi = "7000002", *Lena = "7000003";
    /// Numbers of matches and levels that a `signedInPlayer` has played.
    static constexpr std::pair PlayedAsGuest{3, 2};
    /// What each new player gets.
    static constexpr int StartCoins = 25'000, StartGems = 50;
    /// Gems for the first sign-in with the social network.
    static constexpr int SignInGems = 30;

    void press(Button& button, double thenSeconds = 2) {
        EXPECT_TRUE(button.press()) << button.path();
        wait(thenSeconds);
    }
    /// Moves the clock forward in one step, as if the app had been paused.
    void pauseApp(int64_t milliseconds) {
        utc += milliseconds;
        wait(3);
    }
    void goOffline() {
        find<ServerConnector>()->isOffline = true;
        wait(1);
    }
    void goOnline() {
        find<ServerConnector>()->isOffline = false;
        wait(12); // the app reconnects after some seconds
    }
    /// The text key of the visible toast. Empty if there is none.
    static std::string toastKey() { return findScreen<Toast>() ? findScreen<Toast>()->text.term() : ""; }
    /// Chooses a test account in the login dialog of the social network.
    void pickAccount(const std::string& id, double thenSeconds = 2) {
        wait(0.5);
        auto index = std::ranges::find(data->social, id, &SocialAccount::id) - data->social.begin();
        press(openScreen<SocialPicker>().accounts[size_t(index)].pickBtn, thenSeconds);
    }
    /// Signs in to the game with a test account of the social network, and then waits for `thenSeconds`.
    Replies<bool> logIn(const std::string& id, double thenSeconds = 2) {
        Replies<bool> done;
        find<SocialNetwork>()->loginWithFacebook(done);
        pickAccount(id, thenSeconds);
        return done;
    }
    static constexpr bool OtherAccount = true, OwnAccount = false;
    /// Answers the question whether the game should switch to the account that the login belongs to
    /// (`OtherAccount`), or keep the current one (`OwnAccount`).
    void chooseAccount(bool other) {
        auto& chooser = openScreen<StatsComparisonPopup>();
        press((other ? chooser.otherAccount : chooser.ownAccount).ProfileBtn, 0);
        press(chooser.ContinueBtn);
    }
    /// Sets how many matches against the computer, and how many levels of the campaign, the player has
    /// played.
    void setProgress(int matches, int levels) {
        soloStats().playedCount = matches;
        campaignStats().level = levels;
        StorePlayerStats();
        statsSync().updateSoloModeStats();
        statsSync().updateChallengeModeStats();
        wait(0.5);
    }
    /// Marks all popups of the day as seen, so that none of them opens.
    static void markDailyPopupsSeen() {
        Prefs::WhatsNewPopupData = WhatsNewPopup::IncreaseValueWhenChange;
        Prefs::RewardDayClaim = std::vector<bool>(7, true);
        for (auto* seen : {&Prefs::GameLaunchRewardClaimDate, &Prefs::TimelinePopupRewardDate,
                           &Prefs::DailyBonusClaimDate})
            *seen = serverDay();
    }
    /// Names the two numbers that `progress` and `progressOnServer` return.
    static std::pair<int, int> matchesAndLevels(int matches, int levels) { return {matches, levels}; }
    /// Returns the number of matches and levels that this device has stored.
    static std::pair<int, int> progress() { return {soloStats().playedCount, campaignStats().level}; }
    /// Returns the number of matches and levels that the server has stored for a player.
    std::pair<int, int> progressOnServer(const std::string& uid) {
        return {serverValue("default/Y/" + uid + "/s/p"), serverValue("default/Y/" + uid + "/c/l")};
    }
    /// Returns the player's name and sign-in providers, as the server has stored them.
    AuthUser profileOnServer(const std::string& uid) {
        return readRecord<AuthUser>(serverValue("default/E/" + uid)).value();
    }
    void setLevelOnServer(const std::string& uid, int level) {
        setServerValue("default/Y/" + uid + "/m/l", level);
    }
    /// Returns what friends see of the player, such as `AtHome`.
    Json presenceOnServer(const std::string& uid) { return serverValue("presence/P/" + uid); }
    /// Values of `PlayerStatus::matchState`.
    static constexpr int MatchIsRunning = 0, MatchIsOver = 4;
    /// Writes the server's record of the online match that the player is in.
    void setMatchStatus(const std::string& uid, const PlayerStatus& status) {
        setServerValue("lobby/S/" + uid, recordJson(status));
    }
    bool hasMatchStatus(const std::string& uid) { return !serverValue("lobby/S/" + uid).is_null(); }
    /// Returns the account that the server finds for a user id at Apple or the social network.
    Json mappedAccount(const std::string& providerUserId) {
        return serverValue("buddy/F/" + providerKey(providerUserId));
    }
    void deleteMapping(const std::string& providerUserId) {
        setServerValue("buddy/F/" + providerKey(providerUserId), nullptr);
    }
    /// Adds a signed-in player who has played as a guest before: `PlayedAsGuest`. Only a device that `stores`
    /// data can be restarted.
    Game& signedInPlayer(const std::string& id, bool stores = false) {
        auto& game = guest(stores);
        Game::In in(game);
        setProgress(PlayedAsGuest.first, PlayedAsGuest.second);
        EXPECT_TRUE(logIn(id).last());
        return game;
    }
    /// Kills a game and starts it again, with only the data that was on its disk at this moment.
    void killAndStart(Game& game) {
        namespace fs = std::filesystem;
        auto left = scratch.path / ("killed" + std::to_string(++kills));
        fs::create_directories(left);
        for (auto* file : {"preferences.json", "secrets.json"})
            if (fs::path from = game.folder; fs::exists(from / file)) fs::copy_file(from / file, left / file);
        game.folder = left;
        restart(game);
    }
    int kills = 0;
    /// Signs in to the social network, but not to the game.
    void logInToNetworkOnly(const std::string& id) {
        facebook().loginWithFacebook({});
        pickAccount(id);
    }
};
