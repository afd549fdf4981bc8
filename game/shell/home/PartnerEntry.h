#pragma once

#include "shell/home/HomeEntry.h"
#include "shell/home/Partner.h"

/// The way to the partner's tournaments, on home and beside the bet rooms: their icon, and their results.
class PartnerEntry : public Object {
public:
    /// The partner outlives the icon's screen.
    PartnerEntry(HomeEntry& icon, Partner& partner);

    /// Shows the result of a tournament that is over, if the player hasn't seen it.
    void CheckAndShowKestroResultPopup();
    /// Joins again where what is known has grown old.
    void refresh();
    /// Its part in the popups of the day.
    void greet();

private:
    void OnClickKestroIcon();
    void showJoining();

    Partner& partner;
    HomeEntry& _kestroIcon;
};
