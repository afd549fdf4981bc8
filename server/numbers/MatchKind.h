#pragma once

#include "platform/Record.h"
#include "records/GameTypes.h"

struct ServerData;

/// The kind of an online match. Players who search for the same kind play against each other.
struct MatchKind {
    int seats = 0; ///< 2, or 4 for two teams of two
    GameModeEnum variant = GameModeEnum::BW;
    int betId = 0;
    bool isGold = false;
    bool isPrivate = false; ///< played by friends from a private room; only coins change, no statistics

    template <class Me>
    static inline const Field<Me> fields[] = {{"seats", &Me::seats},
                                              {"variant", &Me::variant},
                                              {"bet", &Me::betId},
                                              {"gold", &Me::isGold},
                                              {"private", &Me::isPrivate}};
    bool operator==(const MatchKind&) const = default;

    /// Returns whether this kind is played in a city or in the gold room. Players can't search for other
    /// kinds.
    bool isOffered(const ServerData& data) const;
    /// Returns whether this kind can be played at the given time.
    bool isOpen(const ServerData& data, int64_t now) const;
};
