#pragma once

#include "shell/home/HomeScreen.h"

#include <map>

class ChooseModePopUp;

/// The home page: buttons for all ways to play, and icons beside them.
class PlayButtons : public HomePage {
public:
    PlayButtons(Node& pages, HomeScreen& home);

    HomeEntry& addMode(HomeMode mode, const char* name, std::string picture, std::string term);
    HomeEntry* modeEntry(HomeMode mode) const;
    /// Disables the icons and all buttons to play except `enabledEntry`.
    void enableOnly(HomeEntry& enabledEntry);
    void ShowGameTypePopup(const ChosenMatch& match, Reply<ChosenMatch> callback = {},
                           std::optional<ChosenMatch> interrupted = {});

    Group ways{*this, "ways"}, icons{*this, "icons"};
    Prop<int> wayCount{*this, "wayCount"};
    /// The number of visible icons on the left or the right side, whichever has more.
    Prop<int> iconRows{*this, "iconRows"};
    /// The position of the only enabled button; -1 while all are enabled.
    Prop<int> keptPlace{*this, "keptPlace", -1};
    Text playText{*this, "playText", "PLAY"};

private:
    void lateFrame() override { placeIcons(); }
    void onPageShown(bool byTab) override;
    void placeIcons();
    void OnlineMatchBtn_OnClick();
    void OnClickPractice();
    void LevelMatchBtn_OnClick();
    void LocalMatchBtn_OnClick();

    HomeScreen& home;
    std::map<HomeMode, HomeEntry*> entries;
    Ref<ChooseModePopUp> popup;
};
