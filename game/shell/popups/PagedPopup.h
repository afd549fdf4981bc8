#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

/// A page that tells of one thing: a photo of assets/art, and two terms.
struct PhotoPage : Row {
    PhotoPage(const char* photo, const char* heading, const char* message)
        : photo(*this, "photo", photo), heading(*this, "heading", heading),
          message(*this, "message", message) {}
    Picture photo;
    Text heading, message;
};

/// A popup whose pages lie side by side.
class PagedPopup : public PopupAnimation {
public:
    /// The one that is shown, from 0.
    Prop<int> page{*this, "page"};
    /// Each is there while there is a page on its side. A swipe presses them too.
    Button BackArrow{*this, "BackArrow"}, ForwardArrow{*this, "ForwardArrow"};

protected:
    explicit PagedPopup(const char* name) : PopupAnimation(name) {
        BackArrow.onClick = [this] { ArrowBtnClick(page - 1); };
        ForwardArrow.onClick = [this] { ArrowBtnClick(page + 1); };
    }

    virtual int pageCount() const = 0;
    void ArrowBtnClick(int index) {
        page = index;
        BackArrow.show(index > 0);
        ForwardArrow.show(index + 1 < pageCount());
    }
};
