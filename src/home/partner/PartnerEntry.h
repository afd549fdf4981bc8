#pragma once

#include "shell/home/HomeScreen.h"
#include "shell/home/Partner.h"

/// The way from home to the partner's tournaments: their icon, joining them, and their results.
class PartnerEntry : public Object, public PartnerJoin {
public:
    /// The partner outlives every visit.
    PartnerEntry(HomeScreen& home, Partner& partner);

    void KestroJoin(Reply<> joined) override;

    /// Shows the result of a tournament that is over, if the player hasn't seen it. Says whether.
    bool CheckAndShowKestroResultPopup();
    /// Joins again where what is known has grown old.
    void refresh();
    /// Its part in the popups of the day.
    void greet();

private:
    void OnClickKestroIcon();
    void beginJoin();
    void endJoin(bool hasJoined);

    Partner& partner;
    HomeEntry& _kestroIcon;
    Reply<> _actionKestro;
};
