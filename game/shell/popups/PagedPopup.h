#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

/// A page about one topic: a photo from assets/art, a heading and a message.
struct PhotoPage : Row {
    PhotoPage(const char* photo, const char* heading, const char* message)
        : photo(*this, "photo", photo), heading(*this, "heading", heading),
          message(*this, "message", message) {}
    Picture photo;
    Text heading, message;
};

/// A popup with several pages side by side.
class PagedPopup : public PopupAnimation {
public:
    /// The index of the visible page.
    Prop<int> page{*this, "page"};
    /// Buttons to the previous and next page. A button is hidden if there is no such page. A swipe has the
    /// same effect as a press.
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
