#pragma once

#include "records/GameTypes.h"

#include <string>

/// What an invite link says: which private room to join.
struct Invitation {
    std::string roomId;
    int betId = 0; ///< for the eye only: the room itself says what it costs
    GameModeEnum mode = GameModeEnum::BW;
    int privateRoomType = 0;

    /// Eight digits, and in a room of four perhaps the team's letter. An id from outside becomes part of a
    /// path on the server, so it has to pass here.
    static bool isRoomId(std::string_view text);
    /// Nothing for a text that is no bet id.
    static std::optional<int> betIdOf(std::string_view text);

    /// "?r=<room>&b=<bet>" after the base for classic one against one, else
    /// "?r1=<room>#<bet>#<variant>#<type>".
    std::string link(std::string_view base) const;
    /// Either form; nothing for a link that can't be read.
    static std::optional<Invitation> read(std::string_view link);

    bool operator==(const Invitation&) const = default;
};
