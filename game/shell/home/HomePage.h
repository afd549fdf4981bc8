#pragma once

#include "platform/Controls.h"

/// The pages of the home screen, in the order in which they lie.
struct TabNumber {
    static constexpr int Shop = 0, Reward = 1, Home = 2, Friends = 3, Chests = 4, Strikers = 5;
};

/// A page's button in the bar.
class HomeTab : public Button {
public:
    HomeTab(Node& bar, const char* name) : Button(bar, name) {
        callout.hide();
        countdown.hide();
    }

    Prop<std::string> sign{*this, "sign"};
    Text label{*this, "label"};
    /// Its page's place among those that are open.
    Prop<int> slot{*this, "slot"};
    /// There is news on its page: a quiet sign of it, and words.
    Prop<bool> glow{*this, "glow"};
    Text callout{*this, "callout"};
    /// So many things wait there.
    Prop<int> count{*this, "count"};
    /// So many rewards wait there for a video each; after the last one, how long until there are new ones.
    Prop<int> videos{*this, "videos"};
    Text countdown{*this, "countdown"};
};

/// One page of the home screen, made by `HomeScreen::addPage`. The QML file of its name draws it, in design
/// pixels, and finds it as `screen`. It is shown while any of it is in sight.
class HomePage : public Group {
public:
    const int number;
    /// Its tab's: a picture of assets/art/signs, and a term.
    const char *const sign, *const term;
    /// There once the page has been added.
    HomeTab* tab = nullptr;

    /// A page that isn't open has no tab, and no swipe or request leads to it.
    Prop<bool> open{*this, "open", true};
    Prop<int> slot{*this, "slot"};

    /// Each page hears which one has been chosen, when the way to it begins.
    virtual void OnPageChanged(int /*page*/) {}
    /// The pages have come to rest on this one.
    virtual void arrived(bool /*byTab*/) {}
    /// The back key, on the page that is chosen: true when it has closed something of its own.
    virtual bool back() { return false; }

protected:
    HomePage(Node& pages, const char* name, int number, const char* sign, const char* term)
        : Group(pages, name), number(number), sign(sign), term(term) {}
};
