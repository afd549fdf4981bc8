#pragma once

#include "shell/popups/PagedPopup.h"

/// A short tour of what an update has brought, a page for each thing.
class WhatsNewPopup : public PagedPopup {
public:
    /// The tour's edition. A higher one is shown once more to every player.
    static constexpr int IncreaseValueWhenChange = 3;

    WhatsNewPopup();

    Text title{*this, "title", "whats_new_title"}, ExploreText{*this, "ExploreText", "whats_new_explore"};
    List<PhotoPage> pages{*this, "pages"};
    Button ExploreBtn{*this, "ExploreBtn"}, CloseBtn{*this, "CloseBtn"};

private:
    int pageCount() const override { return int(pages.size()); }
    void ExploreBtnClick();
};
