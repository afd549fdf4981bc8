#pragma once

#include "shell/popups/PagedPopup.h"

/// Presents the new features of an update, one on each page.
class WhatsNewPopup : public PagedPopup {
public:
    /// The version of the popup's content. If it is increased, all players see the popup again.
    static constexpr int IncreaseValueWhenChange = 3;

    WhatsNewPopup();

    Text title{*this, "title", "whats_new_title"}, ExploreText{*this, "ExploreText", "whats_new_explore"};
    List<PhotoPage> pages{*this, "pages"};
    Button ExploreBtn{*this, "ExploreBtn"}, CloseBtn{*this, "CloseBtn"};

private:
    int pageCount() const override { return int(pages.size()); }
    void ExploreBtnClick();
};
