#pragma once

#include "platform/List.h"
#include "shell/popups/PagedPopup.h"

/// Explains the leagues on the first page, and the rewards of each tier on the next pages, two tiers a page.
class LeagueInfoPages : public PagedPopup {
public:
    LeagueInfoPages();

    struct Tier : Row {
        Prop<int> tier{*this, "tier"};
        /// True if the player is in this tier.
        Prop<bool> isOwn{*this, "isOwn"};
        Text name{*this, "name"};
        /// Gems that players win for rank 1, for each of the ranks 2 to 5, and for each of the ranks 6 to 10.
        Text Rank1Gem{*this, "Rank1Gem"}, Rank2Gem{*this, "Rank2Gem"}, Rank6Gem{*this, "Rank6Gem"};
        /// The percentage of players who stay in the highest tier. Hidden for the other tiers.
        Text StayInTopText{*this, "StayInTopText"};
    };
    struct Page : Row {
        /// The league tiers that this page explains, the higher one first. Empty on the first page, which
        /// explains the leagues.
        List<Tier> tiers{*this, "tiers"};
    };

    Text title{*this, "title", "league"}, how{*this, "how", "league_how"};
    /// The percentages of players who are promoted, who stay in their tier, and who are relegated.
    Text TopText{*this, "TopText"}, RestText{*this, "RestText"}, BottomText{*this, "BottomText"};
    /// The shares of a league group's players who are promoted and relegated, from 0 to 1.
    Prop<double> top{*this, "top"}, bottom{*this, "bottom"};
    List<Page> pages{*this, "pages"};
    Button closeBtn{*this, "closeBtn"};

private:
    int pageCount() const override { return int(pages.size()); }
};
