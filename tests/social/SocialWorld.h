#pragma once

#include "RecordedToasts.h"
#include "backend/login/SignInWorld.h"
#include "drive/Driver.h"
#include "shared/services/Friends.h"
#include "shared/services/Toasts.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "social/requests/BuddyRequestPopup.h"

/// Fixture with a server and several players. Each player has a complete app, which shows the home screen.
struct SocialWorld : SignInWorld {
    struct Player {
        Game& game;
        std::vector<std::string>& toasts; ///< text keys of all messages since the home screen has opened
        std::string uid = game.uid();
    };

    /// Adds a guest. With `StoresData`, the device can be restarted.
    Player addPlayer(bool stores = false) {
        auto& game = guest(stores);
        Game::In in(game);
        setProgress(/*matches=*/3, /*levels=*/2); // a new player would see the tutorial
        return openHome(game);
    }
    Player openHome(Game& game) {
        Game::In in(game);
        markDailyPopupsSeen();
        userPrefs().TabNumber = TabNumber::Home;
        auto& toasts = app().make<RecordedToasts>().all;
        sceneManager().GoToMainMenu();
        wait(1);
        toasts.clear();
        return {game, toasts};
    }

    /// Adds `other` to the recent players of `player`, but not the reverse.
    static void addRecentPlayer(const Player& player, const Player& other) {
        Game::In in(player.game);
        find<RecentPlayers>()->Manage_RecentPlayer(other.uid, {.name = "Somebody", .avatarId = "3"});
    }
    /// Sets the player's list of friends. The friends' own lists don't change.
    void setFriends(const Player& player, const std::vector<std::string>& uids) {
        Json friends;
        for (auto& uid : uids) friends[uid] = 1;
        setServerValue("buddy/B/" + player.uid, friends);
    }
    /// Sets what friends see of a player: `Away`, `AtHome` or `InAMatch`.
    void setPresence(const std::string& uid, int presence) {
        setServerValue("presence/P/" + uid, presence);
        wait(1);
    }

    /// Returns the card at the top of the player's screen, or null. It shows a friend request, a challenge or
    /// a friend who has come online.
    static BuddyRequestPopup* findCard(const Player& player) {
        Game::In in(player.game);
        auto* card = findScreen<BuddyRequestPopup>();
        return card && !card->leaving && !card->isDestroyed() ? card : nullptr;
    }
    void acceptCard(const Player& player) { answerCard(player, &BuddyRequestPopup::Accept); }
    void declineCard(const Player& player) { answerCard(player, &BuddyRequestPopup::Decline); }

private:
    void answerCard(const Player& player, Button BuddyRequestPopup::*button) {
        ASSERT_TRUE(findCard(player));
        Game::In in(player.game);
        EXPECT_TRUE((findCard(player)->*button).press());
        wait(1);
    }
};
