#pragma once

#include "platform/Signal.h"
#include "platform/TextMap.h"

#include <optional>
#include <string>

/// The player whose profile a card shows. The card shows this data until the complete profile is loaded from
/// the server.
struct CardSubject {
    std::string uid; ///< empty for the player on this device
    std::string name, avatarId, countryId;
    int level = 0;
    TextMap<int> equippedAssets = {}; ///< equipped items, by `equippedKey`
    /// True if the card only shows data, without buttons to send a request or to block the player.
    bool isReadOnly = false;

    // During an online match: whether this player has chat switched on.
    std::optional<bool> hasChatOn = {};
    int versionCode = 0; ///< version code of the other player's app; 0 if unknown
};

/// Shows a card with the profile of a player.
class PlayerCards {
public:
    virtual ~PlayerCards() = default;
    /// Opens the card on top of the current screen. It replaces a card that is already open.
    virtual void ShowCard(const CardSubject& subject) = 0;
};

/// Returns whether the player has blocked this user. Messages, emoji, gifts and calls of a blocked user are
/// ignored. False for an empty id.
bool isBlocked(const std::string& uid);
void block(const std::string& uid, bool on);
/// Sent when a user is blocked (true) or unblocked (false).
Event<const std::string&, bool>& onBlockChange();
/// Returns whether a user can be unblocked. This is possible two minutes after blocking.
bool canUnblock(const std::string& uid);
