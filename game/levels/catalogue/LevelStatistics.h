#pragma once

#include "platform/Object.h"
#include "platform/Record.h"

/// Statistics of all players: how many have started and won each level. They are loaded from the server once
/// after each start of the game. Until then, the values of the last run are used.
class LevelStatistics : public Object {
public:
    explicit LevelStatistics(Object& parent) : Object(parent) {}

    /// Loads the statistics after a second. Does nothing if the player isn't signed in then.
    void LoadLevelDataFromServer();
    int ReturnFailedPercentage(int position) const;

private:
    /// The number of players who started a level, and who won it, as decimal text. The server counts repeated
    /// starts and wins too, but the game doesn't need them.
    struct LevelPlayedStats {
        std::string firstStart, firstWon;

        template <class Me>
        static inline const Field<Me> fields[] = {{"fs", &Me::firstStart}, {"fw", &Me::firstWon}};
    };
    using Counts = TextMap<LevelPlayedStats>;

    void read();

    /// The statistics by level. They are parsed on first use, which makes the start of the game faster.
    mutable std::optional<Counts> allLevelsData;
};
