#pragma once

#include "platform/Controls.h"
#include "shell/waiting/Loading.h"

/// Something on the home page that leads somewhere: a way to play, or an icon beside them. It shows all that
/// isn't hidden.
class HomeEntry : public Button {
public:
    HomeEntry(Node& parent, const char* name, std::string picture, std::string term)
        : Button(parent, name), caption(*this, "caption", std::move(term)) {
        this->picture = std::move(picture);
        for (auto* hidden : {&note, &tag, &players, &live, &bet, &prize}) hidden->hide();
    }

    Text caption;
    /// A file of assets/art.
    Prop<std::string> picture{*this, "picture"};
    /// One of assets/art/signs: of a way to play its own, of a free reward what it costs.
    Prop<std::string> sign{*this, "sign"};
    /// Among the other ways, or the icons, from 0.
    Prop<int> place{*this, "place"};
    /// A second line: what it is, or a countdown.
    Text note{*this, "note"};
    /// Of a way to play that isn't open: a lock stands before its note.
    Prop<bool> locked{*this, "locked", true};
    /// Of an icon: a word on its picture.
    Text tag{*this, "tag"};
    /// How many play it now.
    Text players{*this, "players"};
    /// It is open now, and not for long.
    Text live{*this, "live", "LIVE"};
    /// Of a way to play with a fixed bet: what a seat costs, and what the winner gets.
    Text bet{*this, "bet"}, prize{*this, "prize"};
    /// Players can talk with each other there.
    Prop<bool> voice{*this, "voice"};
    /// So many things wait behind it; -1: something does.
    Prop<int> count{*this, "count"};
    Prop<bool> glint{*this, "glint"};
    Loading loading{*this, "loading"};
};
