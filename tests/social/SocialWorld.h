#pragma once

#include "ToldToasts.h"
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
        std::vector<std::string>& told;
        std::string uid = game.uid();
    };

    Player player(bool stores = false) {
        auto& game = guest(stores);
        Game::In in(game);
        play(3, 2);
        return atHome(game);
    }
    Player atHome(Game& game) {
        Game::In in(game);
        markDailyPopupsSeen();
        userPrefs().TabNumber = TabNumber::Home;
        auto& told = app().make<ToldToasts>().all;
        sceneManager().GoToMainMenu();
        wait(1);
        told.clear();
        return {game, told};
    }

    /// Adds `other` to the recent players of `player`, but not the reverse.
    static void introduce(const Player& player, const Player& other) {
        Game::In in(player.game);
        find<RecentPlayers>()->Manage_RecentPlayer(other.uid, {.name = "Somebody", .avatarId = "3"});
    }

    /// Returns the open card with a friend request, a challenge or a friend who is online. Null if no card is
    /// open.
    static BuddyRequestPopup* card(const Player& player) {
        Game::In in(player.game);
        auto* card = findScreen<BuddyRequestPopup>();
        return card && !card->leaving && !card->isDestroyed() ? card : nullptr;
    }
    void answer(const Player& player, Button BuddyRequestPopup::*button) {
        ASSERT_TRUE(card(player));
        Game::In in(player.game);
        EXPECT_TRUE((card(player)->*button).press());
        wait(1);
    }
    /// Runs frames until `isSo` returns true. Returns the seconds until then, or 300 after a timeout.
    double until(const std::function<bool()>& isSo) {
        auto begun = utc;
        while (!isSo() && utc - begun < 300'000) frame();
        return double(utc - begun) / 1000;
    }
};
