#pragma once

#include "platform/Object.h"
#include "platform/Record.h"

/// How many players have started and won each level. Loaded from the server once after each start of the
/// game.
class LevelStatistics : public Object {
public:
    explicit LevelStatistics(Object& parent) : Object(parent) {}

    /// Loads the statistics one second later, if the player is signed in by then.
    void LoadLevelDataFromServer();
    int ReturnFailedPercentage(int position) const;

private:
    /// How many players have started and won a level, as decimal text.
    struct LevelPlayedStats {
        std::string firstStart, firstWon;

        template <class Me>
        static inline const Field<Me> fields[] = {{"fs", &Me::firstStart}, {"fw", &Me::firstWon}};
    };
    using Counts = TextMap<LevelPlayedStats>;

    void requestStatistics();

    /// The statistics by level. Read from the preferences on first use, and replaced by the server's answer.
    mutable std::optional<Counts> allLevelsData;
};
