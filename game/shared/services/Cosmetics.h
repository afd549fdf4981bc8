#pragma once

#include "platform/App.h"
#include "platform/Signal.h"

#include <string>

/// What players wear: names of pictures, empty for the usual one.
class Cosmetics {
public:
    virtual ~Cosmetics() = default;

    // --- In the match at hand. Offline that is the player's own striker.

    /// The sets that these are taken from, folders of assets/art/discs.
    virtual std::string blackToken() const = 0;
    virtual std::string whiteToken() const = 0;
    virtual std::string queenToken() const = 0;
    virtual std::string board() const = 0;
    /// The striker of a seat, 0 to 3.
    virtual std::string striker(int seat) const = 0;

    // --- Anywhere

    /// The picture of an avatar or frame id.
    virtual std::string avatar(const std::string& id) const = 0;
    virtual std::string frame(int id) const = 0;

    /// Looks have arrived or were changed: a match that is open puts them on.
    Event<> onChanged;

    /// That of whoever knows them.
    static std::string boardInUse() {
        auto* looks = find<Cosmetics>();
        return looks ? looks->board() : "";
    }
};
