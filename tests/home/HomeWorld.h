#pragma once

#include "FakeAnalytics.h"
#include "backend/login/SignInWorld.h"
#include "home/screen/MainMenuUI.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupUi.h"
#include "shell/queue/HomePopupQueue.h"

/// Returns a popup of the given type. When it opens, it appends its type to `log`.
inline HomePopupData loggedPopup(HomePopupType type, std::vector<HomePopupType>& log) {
    return {type, [type, &log](Object& scene) {
                log.push_back(type);
                auto& popup = scene.make<PopupUi>();
                popup.ShowPopup();
                return &popup;
            }};
}

/// Fixture with a guest who has played a few matches, and has already closed the popups with this version's
/// news and today's offers.
struct HomeWorld : SignInWorld {
    /// The scene in which online matches are played.
    static constexpr auto OnlineMatch = SceneManager::onlineMatchSceneName1;

    Game& game = guest();
    Game::In in{game};
    std::vector<std::string>& events = app().make<FakeAnalytics>().events;
    std::vector<HomePopupType> popups; ///< all `loggedPopup`s that have opened, in their order

    HomeWorld() {
        unlockHome();
        markDailyPopupsSeen();
        userPrefs().TabNumber = TabNumber::Home;
        addScene("Elsewhere");
    }

    /// Stores a few matches and levels as played. For new players, most of the home screen is locked.
    void unlockHome() { setProgress(/*matches=*/3, /*levels=*/2); }
    static void addScene(const char* name) {
        app().scenes().add(name, [](Object&) {});
    }
    MainMenuUI& openHome(double seconds = 1) {
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(seconds);
        return home();
    }
    /// Opens the home screen again, after the minimum time between daily popups.
    void returnHome() {
        app().scenes().load("Elsewhere");
        wait(12);
        openHome(2);
    }
    static MainMenuUI& home() { return openScreen<MainMenuUI>(); }
    /// Returns an icon at the edges of the home screen, such as "leagueBtn".
    static HomeEntry& homeIcon(const char* name) {
        auto* icons = home().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node(name));
    }
    static std::string scene() { return SceneManager::GetCurrentSceneName(); }
    /// The text key of the open message. Empty if no message is open.
    static std::string messageKey() {
        return findScreen<PopupUi>() ? findScreen<PopupUi>()->message.term() : "";
    }
    void back() {
        app().back();
        wait(1);
    }
};
