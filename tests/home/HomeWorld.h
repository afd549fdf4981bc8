#pragma once

#include "StandIn.h"
#include "backend/login/SignInWorld.h"
#include "home/screen/MainMenuUI.h"
#include "shared/services/Analytics.h"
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
    struct Events : Object, Analytics {
        Events() { replaceService<Analytics>(*this); }
        void logEvent(std::string_view name, const Parameters& parameters) override {
            all.push_back(std::string(name) + (parameters.empty() ? "" : " " + parameters.back().second));
        }
        void logEarnedVirtualCurrencyEvent(std::string_view what, int64_t amount, std::string_view,
                                           std::string_view) override {
            all.push_back(std::to_string(amount) + " " + std::string(what));
        }
        void logRewardedEvent(std::string_view, std::string_view) override {}
        void logSpendVirtualCurrencyEvent(std::string_view, int64_t, std::string_view) override {}
        void logScreen(std::string_view) override {}
        std::vector<std::string> all;
    };

    /// The scene in which online matches are played.
    static constexpr auto OnlineMatch = SceneManager::onlineMatchSceneName1;

    Game& game = guest();
    Game::In in{game};
    std::vector<std::string>& events = app().make<Events>().all;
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
    static MainMenuUI& home() { return openScreen<MainMenuUI>(); }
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
