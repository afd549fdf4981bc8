#pragma once

#include "records/GameTypes.h"

#include <string>

/// The content of an invitation link: which private room to join.
struct Invitation {
    std::string roomId;
    int betId = 0; ///< only for display; the room's own record decides the entry fee
    GameModeEnum mode = GameModeEnum::BW;
    int privateRoomType = 0;

    /// Returns whether a text is a room id of eight digits. A letter may follow: the team to which a friend
    /// is invited. Check all ids from links, because they become part of a path on the server.
    static bool isRoomId(std::string_view text);
    /// Reads a bet id. Returns nothing if the text isn't a bet id.
    static std::optional<int> betIdOf(std::string_view text);

    /// Returns the invitation link. After `base`, it contains "?r=<room>&b=<bet>" for a classic match of two,
    /// and "?r1=<room>#<bet>#<variant>#<type>" for all others.
    std::string link(std::string_view base) const;
    /// Reads an invitation link. Returns nothing if the link is invalid.
    static std::optional<Invitation> read(std::string_view link);

    bool operator==(const Invitation&) const = default;
};
