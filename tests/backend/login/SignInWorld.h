#pragma once

#include "backend/hub/StatsSync.h"
#include "backend/login/StatsComparisonPopup.h"
#include "backend/social/FacebookHandler.h"
#include "backend/social/SocialPicker.h"
#include "home/whatsnew/WhatsNewPopup.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "rewards/spins/SpinPrefs.h"
#include "server/World.h"
#include "server/numbers/SocialAccount.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/PlayerStats.h"
#include "shared/time/Countdown.h"

/// Games whose players sign in with the server's test accounts. Most functions act on the current game, which
/// `Game::In` sets.
struct SignInWorld : World {
    static constexpr const char *Asha = "7000001", *Ravi = "7000002";

    /// Returns the open screen of this type; null if there is none.
    template <class S> static S* findScreen() {
        for (auto* screen : app().screens())
            if (auto* found = dynamic_cast<S*>(screen)) return found;
        return nullptr;
    }
    template <class S> static S& openScreen() {
        if (!findScreen<S>()) {
            std::string others;
            for (auto* screen : app().screens()) others += std::string(" ") + screen->name();
            throw std::runtime_error(std::string(typeid(S).name()) + " is not open, only:" + others);
        }
        return *findScreen<S>();
    }
    void press(Button& button, double thenSeconds = 2) {
        EXPECT_TRUE(button.press()) << button.path();
        wait(thenSeconds);
    }
    void pick(const std::string& id, double thenSeconds = 2) {
        wait(0.5);
        auto place = std::ranges::find(data->social, id, &SocialAccount::id) - data->social.begin();
        press(openScreen<SocialPicker>().accounts[size_t(place)].pickBtn, thenSeconds);
    }
    /// Signs in to the game with a test account of the social network, and then waits for `thenSeconds`.
    Replies<bool> logIn(const std::string& id, double thenSeconds = 2) {
        Replies<bool> done;
        find<SocialNetwork>()->loginWithFacebook(done);
        pick(id, thenSeconds);
        return done;
    }
    void choose(bool other) {
        auto& chooser = openScreen<StatsComparisonPopup>();
        press((other ? chooser.otherAccount : chooser.ownAccount).ProfileBtn, 0);
        press(chooser.ContinueBtn);
    }
    /// Sets how many matches against the computer, and how many levels of the campaign, the player has
    /// played.
    void play(int matches, int levels) {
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
    /// Returns the number of matches and levels that this device has stored.
    static std::pair<int, int> played() { return {soloStats().playedCount, campaignStats().level}; }
    /// Returns the number of matches and levels that the server has stored for a player.
    std::pair<int, int> progressOnServer(const std::string& uid) {
        return {serverValue("default/Y/" + uid + "/s/p"), serverValue("default/Y/" + uid + "/c/l")};
    }
    /// Adds a signed-in player who has played three matches and two levels as a guest. Only a device that
    /// `stores` data can be restarted.
    Game& signedInPlayer(const std::string& id, bool stores = false) {
        auto& game = guest(stores);
        Game::In in(game);
        play(3, 2);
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
    void logInOnly(const std::string& id) {
        facebook().loginWithFacebook({});
        pick(id);
    }
};
