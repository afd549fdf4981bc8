#include "levels/catalogue/LevelStatistics.h"

#include "backend/cloud/Cloud.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Numbers.h"
#include "shared/prefs/LevelPrefs.h"

void LevelStatistics::LoadLevelDataFromServer() {
    later("read", 1, [this] { read(); });
}

void LevelStatistics::read() {
    auto* backend = find<FirebaseHelper>();
    if (!backend || !backend->isUserLoggedIn()) return;
    auto take = [this](Snapshot answer) {
        if (!answer.ok()) return logLine("AddNode_RListener error " + answer.error());
        auto counts = answer.as<Counts>();
        if (!counts) return;
        // Stores only the parsed counts, not the server's whole answer. This keeps the preferences file
        // small.
        Prefs::LevelPlayerStats = recordText(*counts);
        allLevelsData = std::move(counts);
    };
    (cloud().database(addresses().LevelStatsUrl) / "LV").get({this, take});
}

int LevelStatistics::ReturnFailedPercentage(int position) const {
    if (!allLevelsData)
        allLevelsData = readRecordText<Counts>(Prefs::LevelPlayerStats.get()).value_or(Counts{});
    auto* level = allLevelsData->find("l" + std::to_string(position));
    if (!level) return -1;
    auto came = numberOf<int64_t>(level->firstStart), won = numberOf<int64_t>(level->firstWon);
    if (!came || !won || *came <= 0 || *won < 0 || *won > *came) return -1;
    int failed = int(100 - float(*won) / float(*came) * 100);
    return failed > 0 ? failed : -1;
}
