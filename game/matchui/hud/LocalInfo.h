#pragma once

#include "platform/Controls.h"

/// The menu button of a match, and the menu that it opens. The menu's info button opens a panel that
/// describes the match.
class LocalInfo : public Group {
public:
    explicit LocalInfo(Node& hud);

    /// Online: shows the entry fee of each player and the winner's prize.
    void showStakes(int64_t entryFee, int64_t prizePool);

    /// Opens the callout with the menu. If the callout or the info panel is already open, closes it instead.
    void ShowCallout();
    /// Opens or closes the callout. Closes the info panel in both cases.
    void enable_MenuCallout(bool on);
    bool isOpen() const { return MeniuCallout.shown() || InfoPanel.shown(); }

    Button MenuBtn{*this, "MenuBtn"};
    Group MeniuCallout{*this, "MeniuCallout"};
    Button InfoBtn{MeniuCallout, "InfoBtn"};
    /// Online: buttons to report this match to the developers, and to leave the match.
    Button ReportBtn{MeniuCallout, "ReportBtn"}, LeaveBtn{MeniuCallout, "LeaveBtn"};
    Group InfoPanel{*this, "InfoPanel"};
    Text ModeType{InfoPanel, "ModeType"}, StyleType{InfoPanel, "StyleType"};
    /// Strength of the computer. Hidden in matches between people.
    Text DifficultyType{InfoPanel, "DifficultyType"};
    /// Shown in online matches only.
    Text EntryFee{InfoPanel, "EntryFee"}, PrizePool{InfoPanel, "PrizePool"};
    /// Shown if each token has a value in points.
    Node Point{InfoPanel, "Point"};

private:
    void started() override;
    void languageChanged() override;
    void ShowInfoPanel();
};
