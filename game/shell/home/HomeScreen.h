#pragma once

#include "platform/Reply.h"
#include "shared/session/ChosenMatch.h"
#include "shell/home/HomeEntry.h"
#include "shell/home/HomePage.h"

#include <optional>

/// The ways to play on the home page, the most prominent first.
enum class HomeMode { Live, Practice, Levels, Gold, Private, TeamUp, Local, DiscPool };

/// The interface with which features add their pages and buttons to the home screen. The home screen passes
/// it to the functions in `homeBuild()`, `homeStart()` and `startPopups()`.
class HomeScreen {
public:
    virtual ~HomeScreen() = default;

    /// Returns the owner for objects that must be destroyed when the player leaves the home screen.
    virtual Object& lifetimeOwner() = 0;

    // --- Adding content

    /// Adds a page. `T` is a subclass of `HomePage`, constructed from its parent and `args`.
    template <class T, class... Args> T& addPage(Args&&... args) {
        auto& page = pages().make<T>(pages(), std::forward<Args>(args)...);
        registerPage(page);
        return page;
    }
    /// Adds a button for a way to play. `name` must be a string literal.
    virtual HomeEntry& addMode(HomeMode mode, const char* name, std::string picture, std::string term) = 0;
    virtual HomeEntry& addIcon(const char* name, std::string picture, std::string term) = 0;
    /// Returns the button of a way to play, or null if it hasn't been added.
    virtual HomeEntry* modeEntry(HomeMode way) = 0;
    virtual bool hasPage(int page) const = 0;

    // --- Functions of the home screen

    virtual void ShowPage(int page) = 0;
    /// Opens the shop page with a panel of the enum `ShopPanel`: 0 for coins, 1 for gems.
    virtual void ShopBtn_OnClick(int action) = 0;
    /// Opens the popup in which the player chooses the settings of a match. The other parameters are those of
    /// `ChooseModePopUp::ShowPopup`.
    virtual void ShowGameTypePopup(const ChosenMatch& match, Reply<ChosenMatch> callback = {},
                                   std::optional<ChosenMatch> interrupted = {}) = 0;

    /// Returns whether this version of the app is new enough to play online. If not, tells the player.
    virtual bool checkAppVersion() = 0;
    /// Returns whether the player has an account. If not, begins to sign the player in and returns false.
    virtual bool checkLogin() = 0;
    /// Lets the player sign in with the social network, and then shows the welcome popup.
    virtual void loginWithSocialNetwork() = 0;

protected:
    virtual Node& pages() = 0;
    virtual void registerPage(HomePage& page) = 0;
};
