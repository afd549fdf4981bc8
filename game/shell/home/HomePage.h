#pragma once

#include "platform/Controls.h"

/// The page numbers of the home screen, from left to right.
struct TabNumber {
    static constexpr int Shop = 0, Reward = 1, Home = 2, Friends = 3, Chests = 4, Strikers = 5;
};

/// The button for a page in the tab bar of the home screen.
class HomeTab : public Button {
public:
    HomeTab(Node& bar, const char* name) : Button(bar, name) {
        callout.hide();
        countdown.hide();
    }

    Prop<std::string> sign{*this, "sign"};
    Text label{*this, "label"};
    /// The position of the page's button in the tab bar, from 0. Hidden buttons aren't counted.
    Prop<int> slot{*this, "slot"};
    /// True if the page has something new. The button then has a badge without a number.
    Prop<bool> glow{*this, "glow"};
    Text callout{*this, "callout"};
    /// The number on the tab's badge, such as the number of rewards to claim.
    Prop<int> count{*this, "count"};
    /// The number of videos that the player can still watch for a reward.
    Prop<int> videos{*this, "videos"};
    Text countdown{*this, "countdown"};
};

/// A page of the home screen, created by `HomeScreen::addPage`. The QML file with the page's name draws it.
class HomePage : public Group {
public:
    const int number;
    /// The symbol of the page's tab, as a file in assets/art/signs, and the translation key of its label.
    const char *const sign, *const term;
    /// The page's tab. Null until the page has been added to the home screen.
    HomeTab* tab = nullptr;

    /// False if the page isn't available to the player. It then has no tab, and can't be opened by a swipe or
    /// from C++ code.
    Prop<bool> open{*this, "open", true};
    Prop<int> slot{*this, "slot"};

    /// Called on every page when the player selects a page, before the pages begin to scroll.
    virtual void OnPageChanged(int /*page*/) {}
    /// Called when the pages have stopped scrolling at this page. The argument is true if the player tapped
    /// its tab.
    virtual void onPageShown(bool /*byTab*/) {}
    /// Handles the back key while this page is selected. Returns true if it closed something on the page.
    virtual bool back() { return false; }

protected:
    HomePage(Node& pages, const char* name, int number, const char* sign, const char* term)
        : Group(pages, name), number(number), sign(sign), term(term) {}
};
