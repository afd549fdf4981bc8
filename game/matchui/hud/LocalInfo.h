#pragma once

#include "platform/Controls.h"

/// What is being played: a menu button opens a callout, and its info button a panel with the kind of match,
/// the variant and what tokens count.
class LocalInfo : public Group {
public:
    explicit LocalInfo(Node& hud);

    /// Online: what each player has paid, and what the winner gets.
    void showStakes(int64_t entryFee, int64_t prizePool);

    /// Opens the callout, or closes what is open.
    void ShowCallout();
    /// Opens or closes the callout. Closing it closes the panel too.
    void enable_MenuCallout(bool on);
    bool isOpen() const { return MeniuCallout.shown() || InfoPanel.shown(); }

    Button MenuBtn{*this, "MenuBtn"};
    Group MeniuCallout{*this, "MeniuCallout"};
    Button InfoBtn{MeniuCallout, "InfoBtn"};
    /// Online: writes to the makers about this match, and leaves it.
    Button ReportBtn{MeniuCallout, "ReportBtn"}, LeaveBtn{MeniuCallout, "LeaveBtn"};
    Group InfoPanel{*this, "InfoPanel"};
    Text ModeType{InfoPanel, "ModeType"}, StyleType{InfoPanel, "StyleType"};
    /// How strong the computer plays; hidden between people.
    Text DifficultyType{InfoPanel, "DifficultyType"};
    /// Shown online only.
    Text EntryFee{InfoPanel, "EntryFee"}, PrizePool{InfoPanel, "PrizePool"};
    /// Whether tokens count points of their own.
    Node Point{InfoPanel, "Point"};

private:
    void started() override;
    void languageChanged() override;
    void ShowInfoPanel();
};
