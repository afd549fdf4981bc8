#pragma once

#include "platform/Reply.h"
#include "shared/session/ChosenMatch.h"
#include "shell/home/HomeEntry.h"
#include "shell/home/HomePage.h"

#include <optional>

/// The ways to play, the most prominent first.
enum class HomeWay { Live, Practice, Levels, Gold, Private, TeamUp, Local, DiscPool };

/// The home screen, for the features that have something on it. They join in by the ranks `HomeBuild`,
/// `HomeStart` and `HomeGreeting`; what nobody adds isn't there. The role is played during a visit.
class HomeScreen {
public:
    virtual ~HomeScreen() = default;

    /// Owns what is to last for this visit.
    virtual Object& visit() = 0;

    // --- What is on it

    /// `T` is a `HomePage` that is made from its parent and `args`.
    template <class T, class... Args> T& addPage(Args&&... args) {
        auto& page = pages().make<T>(pages(), std::forward<Args>(args)...);
        takePage(page);
        return page;
    }
    /// `name` is a literal.
    virtual HomeEntry& addWay(HomeWay way, const char* name, std::string picture, std::string term) = 0;
    virtual HomeEntry& addIcon(const char* name, std::string picture, std::string term) = 0;
    /// Null where it isn't there.
    virtual HomeEntry* way(HomeWay way) = 0;
    virtual bool hasPage(int page) const = 0;

    // --- What it does for them

    virtual void ShowPage(int page) = 0;
    /// The shop's page, at the panel of that `ShopPanel`: 0 its coins, 1 its gems.
    virtual void ShopBtn_OnClick(int action) = 0;
    /// Opens the choice of a match of that kind. The other parameters are those of
    /// `ChooseModePopUp::ShowPopup`.
    virtual void ShowGameTypePopup(const ChosenMatch& match, Reply<ChosenMatch> callback = {},
                                   std::optional<ChosenMatch> interrupted = {}) = 0;

    /// False where this version may not go online any more; the player is told.
    virtual bool passesVersionGate() = 0;
    /// False where the player has no account yet; he is then signed in, and has to press again.
    virtual bool passesLogin() = 0;
    /// Lets the player sign in with the social network, and welcomes him.
    virtual void loginWithSocialNetwork() = 0;

protected:
    virtual Node& pages() = 0;
    virtual void takePage(HomePage& page) = 0;
};
