#pragma once

#include "shell/home/HomeEntry.h"
#include "shell/home/Partner.h"

/// The icon that leads to the partner company's tournaments. It is on the home page and beside the bet rooms.
/// This class also shows the results of tournaments.
class PartnerEntry : public Object {
public:
    /// `partner` must not be destroyed before the screen with the icon.
    PartnerEntry(HomeEntry& icon, Partner& partner);

    /// Shows the result of a finished tournament, if the player hasn't seen it yet.
    void CheckAndShowKestroResultPopup();
    /// Loads new data from the partner company if the last data is at least 30 minutes old.
    void refresh();
    /// Queues a popup that invites the player to a tournament, if the player can join one now.
    void offerTournament();

private:
    void OnClickKestroIcon();
    void updateIcon();

    Partner& partner;
    HomeEntry& _kestroIcon;
};
