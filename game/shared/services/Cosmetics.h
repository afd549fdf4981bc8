#pragma once

#include "platform/App.h"
#include "platform/Signal.h"

#include <string>

/// Provides the images of the cosmetic items that players use. The functions return an empty text for the
/// default image.
class Cosmetics {
public:
    virtual ~Cosmetics() = default;

    // --- Items in the current match. In an offline match, the player's own striker is used.

    /// Returns the folder in assets/art/discs that contains the images of the black tokens.
    virtual std::string blackToken() const = 0;
    virtual std::string whiteToken() const = 0;
    virtual std::string queenToken() const = 0;
    virtual std::string board() const = 0;
    /// Returns the image of the striker that is used at a seat. Seats are numbered from 0 to 3.
    virtual std::string striker(int seat) const = 0;

    // --- Items of any player

    /// Returns the image of an avatar. `frame` does the same for the frame around an avatar.
    virtual std::string avatar(const std::string& id) const = 0;
    virtual std::string frame(int id) const = 0;

    /// Sent when the images of items may have changed, for example because the player has equipped another
    /// item.
    Event<> onChanged;

    /// Returns the image name of the current match's board, or an empty text if the app has no `Cosmetics`
    /// service.
    static std::string boardInUse() {
        auto* cosmetics = find<Cosmetics>();
        return cosmetics ? cosmetics->board() : "";
    }
};
