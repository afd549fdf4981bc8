#pragma once

#include "platform/Controls.h"
#include "shell/waiting/Loading.h"

/// A button on the home page: a large card for a kind of match, or a small icon for something else.
class HomeEntry : public Button {
public:
    HomeEntry(Node& parent, const char* name, std::string picture, std::string term)
        : Button(parent, name), caption(*this, "caption", std::move(term)) {
        this->picture = std::move(picture);
        for (auto* hidden : {&note, &tag, &players, &live, &bet, &prize}) hidden->hide();
    }

    Text caption;
    /// The button's image, as a file in assets/art.
    Prop<std::string> picture{*this, "picture"};
    /// The name of a symbol in assets/art/signs, such as "clock" on a free reward that isn't available yet.
    Prop<std::string> sign{*this, "sign"};
    /// The position among the cards of the home page, or among its icons, from 0.
    Prop<int> place{*this, "place"};
    /// A second line of text: a description or a countdown.
    Text note{*this, "note"};
    /// If true, the text `note` has a lock symbol, unless the label `live` is visible.
    Prop<bool> locked{*this, "locked", true};
    /// A word that is drawn on the picture of an icon.
    Text tag{*this, "tag"};
    /// The number of people who are playing this kind of match now.
    Text players{*this, "players"};
    /// A label for a kind of match that is open now, but only for a limited time.
    Text live{*this, "live", "LIVE"};
    /// The entry fee and the winner's prize, if this kind of match has a fixed bet.
    Text bet{*this, "bet"}, prize{*this, "prize"};
    /// True if players can use voice chat in this kind of match.
    Prop<bool> voice{*this, "voice"};
    /// The number on the button's badge, such as the number of rewards to claim. -1 shows a badge without a
    /// number.
    Prop<int> count{*this, "count"};
    Prop<bool> glint{*this, "glint"};
    Loading loading{*this, "loading"};
};
