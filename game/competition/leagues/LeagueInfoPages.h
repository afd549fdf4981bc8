#pragma once

#include "platform/List.h"
#include "shell/popups/PagedPopup.h"

/// How the leagues go, and then what each tier brings, two of them on a page.
class LeagueInfoPages : public PagedPopup {
public:
    LeagueInfoPages();

    struct Tier : Row {
        Prop<int> tier{*this, "tier"};
        /// The player is in it.
        Prop<bool> isOwn{*this, "isOwn"};
        Text name{*this, "name"};
        /// For the first place, the next four, and the five behind them.
        Text Rank1Gem{*this, "Rank1Gem"}, Rank2Gem{*this, "Rank2Gem"}, Rank6Gem{*this, "Rank6Gem"};
        /// Nobody goes up from the highest one.
        Text StayInTopText{*this, "StayInTopText"};
    };
    struct Page : Row {
        /// The higher one first; none on the page that says how it goes.
        List<Tier> tiers{*this, "tiers"};
    };

    Text title{*this, "title", "league"}, how{*this, "how", "league_how"};
    /// Who goes up, stays and goes down.
    Text TopText{*this, "TopText"}, RestText{*this, "RestText"}, BottomText{*this, "BottomText"};
    /// The same as parts of a group.
    Prop<double> top{*this, "top"}, bottom{*this, "bottom"};
    List<Page> pages{*this, "pages"};
    Button closeBtn{*this, "closeBtn"};

private:
    int pageCount() const override { return int(pages.size()); }
};
