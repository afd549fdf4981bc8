#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

/// How the leagues go, and what each tier brings.
class LeagueInfoPages : public PopupAnimation {
public:
    LeagueInfoPages();

    struct Tier : Row {
        Prop<int> tier{*this, "tier"};
        /// The player is in it.
        Prop<bool> isOwn{*this, "isOwn"};
        Text name{*this, "name"};
        /// For the first place, the next four, and the five behind them.
        Text Rank1Gem{*this, "Rank1Gem"}, Rank2Gem{*this, "Rank2Gem"}, Rank6Gem{*this, "Rank6Gem"};
    };

    Text title{*this, "title", "league"}, how{*this, "how", "league_how"};
    Text TopText{*this, "TopText"}, BottomText{*this, "BottomText"};
    /// The highest first.
    List<Tier> tiers{*this, "tiers"};
    Button closeBtn{*this, "closeBtn"};
};
