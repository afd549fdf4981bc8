#pragma once

#include "shell/popups/PopupAnimation.h"

/// A short tour of what an update has brought, a page for each thing.
class WhatsNewPopup : public PopupAnimation {
public:
    /// The tour's edition. A higher one is shown once more to every player.
    static constexpr int IncreaseValueWhenChange = 2;

    WhatsNewPopup();

    struct Page : Row {
        Picture photo{*this, "photo"};
        Text heading{*this, "heading"}, message{*this, "message"};
    };

    Text title{*this, "title", "whats_new_title"}, ExploreText{*this, "ExploreText", "whats_new_explore"};
    List<Page> pages{*this, "pages"};
    /// The one that is shown, from 0.
    Prop<int> page{*this, "page"};
    /// Each is there while there is a page on its side. A swipe presses them too.
    Button BackArrow{*this, "BackArrow"}, ForwardArrow{*this, "ForwardArrow"};
    Button ExploreBtn{*this, "ExploreBtn"}, CloseBtn{*this, "CloseBtn"};

private:
    void ArrowBtnClick(int index);
    void ExploreBtnClick();
};
