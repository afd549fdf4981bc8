#pragma once

#include "platform/Signal.h"
#include "platform/TextMap.h"

#include <optional>
#include <string>

/// Whose card: what the place that opens it knows already, shown until the rest has come.
struct CardSubject {
    std::string uid; ///< empty for the player at this device
    std::string name, avatarId, countryId;
    int level = 0;
    TextMap<int> worn = {}; ///< by `equippedKey`
    /// There is only something to be seen, and nothing to be done about him.
    bool isOnlyShown = false;

    // What his game has said at the start of a match with him.
    std::optional<bool> chats = {};
    int version = 0; ///< 0 where it isn't known
};

/// Shows who a player is.
class PlayerCards {
public:
    virtual ~PlayerCards() = default;
    /// Over whatever is open. One at a time: it takes the place of the last one.
    virtual void ShowCard(const CardSubject& whose) = 0;
};

/// Whether messages, emoji, gifts and calls of that player are kept away. Nobody is blocked by "".
bool isBlocked(const std::string& uid);
void block(const std::string& uid, bool on);
/// Tells who has just been blocked, or no longer is.
Event<const std::string&, bool>& blocking();
/// Who has just been blocked stays it for two minutes.
bool canUnblock(const std::string& uid);
