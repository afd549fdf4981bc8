#pragma once

#include "platform/App.h"
#include "platform/Signal.h"

#include <string>

/// Provides the appearance of players and matches, as names of image files. An empty name means the default
/// appearance.
class Cosmetics {
public:
    virtual ~Cosmetics() = default;

    // --- Assets of the current match. In an offline match, the player's own striker is used.

    /// Returns the image set of the black tokens, as a folder in assets/art/discs. The next functions do the
    /// same for the other tokens.
    virtual std::string blackToken() const = 0;
    virtual std::string whiteToken() const = 0;
    virtual std::string queenToken() const = 0;
    virtual std::string board() const = 0;
    /// Returns the striker of a seat, 0 to 3.
    virtual std::string striker(int seat) const = 0;

    // --- Assets of any player

    /// Returns the image for the id of an avatar. `frame` does the same for the id of a frame.
    virtual std::string avatar(const std::string& id) const = 0;
    virtual std::string frame(int id) const = 0;

    /// Sent when assets are loaded or changed. An open match then updates its appearance.
    Event<> onChanged;

    /// Returns the current board, or an empty text if the game has no `Cosmetics` service.
    static std::string boardInUse() {
        auto* looks = find<Cosmetics>();
        return looks ? looks->board() : "";
    }
};
