#pragma once

#include "shell/popups/PopupAnimation.h"

/// Popup that announces the leagues as "coming soon" while they are switched off.
class LockedLeagueUI : public PopupAnimation {
public:
    LockedLeagueUI();

    Text title{*this, "title", "league"}, comingSoonText{*this, "comingSoonText", "Coming_Soon!"};
    Text how{*this, "how", "league_how"};
    Button KnowMoreBtn{*this, "KnowMoreBtn"}, closeBtn{*this, "closeBtn"};
    Text knowMoreText{*this, "knowMoreText", "league_know_more"};
};
