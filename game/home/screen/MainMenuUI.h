#pragma once

#include "backend/profile/ProfileBar.h"
#include "home/screen/HomePopups.h"
#include "home/screen/PlayButtons.h"
#include "home/screen/TabViewScroll.h"
#include "platform/Screen.h"

/// The home screen. It owns its components, and provides their functions to other features as `HomeScreen`.
class MainMenuUI : public Screen, public HomeScreen {
public:
    MainMenuUI();

    ProfileBar topBar{*this};
    TabViewScroll tabViewScroll{*this};
    HomePopups popups{*this, *this};
    Loading loading{*this, "loading"};
    /// True for a new player: only one play button is enabled, and everything else is dimmed. This lasts
    /// until the home screen is closed.
    Prop<bool> locked{*this, "locked"};

    Object& lifetimeOwner() override { return *this; }
    HomeEntry& addMode(HomeMode mode, const char* name, std::string picture, std::string term) override;
    HomeEntry& addIcon(const char* name, std::string picture, std::string term) override;
    HomeEntry* modeEntry(HomeMode mode) override { return playButtons.modeEntry(mode); }
    bool hasPage(int page) const override { return tabViewScroll.page(page) != nullptr; }

    void ShowPage(int page) override;
    void ShopBtn_OnClick(int action) override;
    void ShowGameTypePopup(const ChosenMatch& match, Reply<ChosenMatch> callback,
                           std::optional<ChosenMatch> interrupted) override;
    bool checkAppVersion() override;
    bool checkLogin() override;
    void loginWithSocialNetwork() override;

    bool back() override;

private:
    void started() override;
    void ApplyPatchcesForMainMenu();
    Node& pages() override { return tabViewScroll.contentHolder; }
    void registerPage(HomePage& page) override { tabViewScroll.add(page); }

    PlayButtons& playButtons;
};
