#pragma once

#include "platform/Object.h"
#include "platform/Record.h"

/// How all players have fared at each level. The server's counts are read once a run; until then, and
/// without them, those of the last run count.
class LevelStatistics : public Object {
public:
    explicit LevelStatistics(Object& parent) : Object(parent) {}

    /// In a second, if somebody is signed in by then.
    void LoadLevelDataFromServer();
    int ReturnFailedPercentage(int position) const;

private:
    /// Decimal numbers, if all is well. Starts and wins in all are counted too, for the makers.
    struct LevelPlayedStats {
        std::string firstStart, firstWon;

        template <class Me>
        static inline const Field<Me> fields[] = {{"fs", &Me::firstStart}, {"fw", &Me::firstWon}};
    };
    using Counts = TextMap<LevelPlayedStats>;

    void read();

    /// Decoded when it is first asked for, which keeps that out of the start.
    mutable std::optional<Counts> allLevelsData;
};
