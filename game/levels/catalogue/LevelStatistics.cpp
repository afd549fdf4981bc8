#include "levels/catalogue/LevelStatistics.h"

#include "backend/cloud/Cloud.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Numbers.h"
#include "shared/prefs/LevelPrefs.h"

void LevelStatistics::LoadLevelDataFromServer() {
    later("read", 1, [this] { requestStatistics(); });
}

void LevelStatistics::requestStatistics() {
    auto* backend = find<FirebaseHelper>();
    if (!backend || !backend->isUserLoggedIn()) return;
    auto onReply = [this](Snapshot answer) {
        if (!answer.ok()) return logLine("AddNode_RListener error " + answer.error());
        auto counts = answer.as<Counts>();
        if (!counts) return;
        // Stores only the parsed counts, not the server's whole answer. This keeps the preferences file
        // small.
        Prefs::LevelPlayerStats = recordText(*counts);
        allLevelsData = std::move(counts);
    };
    (cloud().database(addresses().LevelStatsUrl) / "LV").get({this, onReply}); // "LV" has all levels' counts
}

/// Of all players who have started this level, returns the percentage who haven't won it. -1 if the
/// percentage is unknown or 0.
int LevelStatistics::ReturnFailedPercentage(int position) const {
    constexpr int Unknown = -1;
    if (!allLevelsData)
        allLevelsData = readRecordText<Counts>(Prefs::LevelPlayerStats.get()).value_or(Counts{});
    auto* level = allLevelsData->find("l" + std::to_string(position)); // keys are "l0", "l1" and so on
    if (!level) return Unknown;
    auto startCount = numberOf<int64_t>(level->firstStart), winCount = numberOf<int64_t>(level->firstWon);
    bool isValid = startCount && winCount && *startCount > 0 && *winCount >= 0 && *winCount <= *startCount;
    if (!isValid) return Unknown;
    int failedPercentage = int(100 - float(*winCount) / float(*startCount) * 100);
    return failedPercentage > 0 ? failedPercentage : Unknown;
}
