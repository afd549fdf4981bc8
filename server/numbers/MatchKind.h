#pragma once

#include "platform/Record.h"
#include "records/GameTypes.h"

struct ServerData;

/// What is played. Players who want the same find each other.
struct MatchKind {
    int seats = 0; ///< 2, or 4 for two teams of two
    GameModeEnum variant = GameModeEnum::BW;
    int bet = 0;
    bool gold = false;
    bool isPrivate = false; ///< from a room of friends: it moves their coins, and counts for nothing else

    template <class Me>
    static inline const Field<Me> fields[] = {{"seats", &Me::seats},
                                              {"variant", &Me::variant},
                                              {"bet", &Me::bet},
                                              {"gold", &Me::gold},
                                              {"private", &Me::isPrivate}};
    bool operator==(const MatchKind&) const = default;

    /// Whether it is played in one of the cities, or in the gold room. Nobody looks for anything else.
    bool isOffered(const ServerData& data) const;
    /// Whether such matches are played at this hour.
    bool isOpen(const ServerData& data, int64_t now) const;
};
