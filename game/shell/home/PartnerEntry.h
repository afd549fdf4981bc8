#pragma once

#include "shell/home/HomeEntry.h"
#include "shell/home/Partner.h"

/// The icon of the partner's tournaments, on the home page and beside the bet rooms. Also shows the
/// tournaments' results.
class PartnerEntry : public Object {
public:
    /// `partner` must outlive the screen of the icon.
    PartnerEntry(HomeEntry& icon, Partner& partner);

    /// Shows the result of a finished tournament, if the player hasn't seen it yet.
    void CheckAndShowKestroResultPopup();
    /// Updates the data from the partner if it is more than 30 minutes old.
    void refresh();
    /// Adds the tournament popup to the popups of the day.
    void greet();

private:
    void OnClickKestroIcon();
    void showJoining();

    Partner& partner;
    HomeEntry& _kestroIcon;
};
