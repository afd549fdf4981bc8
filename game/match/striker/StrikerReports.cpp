#include "match/striker/StrikerReports.h"

#include "records/ChallengeStats_Node.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"

namespace {

/// Steps of the tutorial that have already been logged. Each step is logged only once.
struct TutorialSteps {
    bool hasSlid = false, hasShot = false;
};

/// Logs a step of the tutorial. The event's name depends on the version of the tutorial, "A" or "B".
void logTutorialStep(bool TutorialSteps::*step, const char* eventA, const char* eventB) {
    if (chosenMatch().GameType != GameTypeEnum::TUTORIAL || !tutorials().Tutorial()) return;
    bool& isLogged = app().singleton<TutorialSteps>().*step;
    if (isLogged) return;
    isLogged = true;
    logEvent(Prefs::TutorialAB == "A" ? eventA : eventB);
}

} // namespace

const char* matchKind() {
    // In the order of `GameTypeEnum`. The tutorial has no name.
    constexpr const char* Kinds[] = {"Live", "Online Friend", "", "Level", "Computer", "Offline Friend"};
    auto& chosen = chosenMatch();
    // Offline team matches among friends are logged as "Online Friend", too.
    if (chosen.IsTeamUpMode()) return chosen.TeamUpType == TeamUpEnum::SOLO ? "Computer" : "Online Friend";
    if (chosen.GameType == GameTypeEnum::GOLD) return "Live";
    size_t type = size_t(chosen.GameType);
    return type < std::size(Kinds) ? Kinds[type] : "";
}

void reportSlide() {
    logTutorialStep(&TutorialSteps::hasSlid, "tutorial_striker_slide", "tutorial_2_striker_slide");
}

void reportShot() {
    // In the tutorial, logs the first shot. The tutorial's versions "A" and "B" have different events.
    logTutorialStep(&TutorialSteps::hasShot, "tutorial_strike", "tutorial_2_strike");
    auto type = chosenMatch().GameType;
    if (type == GameTypeEnum::CHALLENGE) {
        ++campaignStats().totalStrikeHit;
        StorePlayerStats();
    }
    // `FTU_2_Gameplay` is the last logged step of the first match: 2 for its first shot.
    if (type == GameTypeEnum::TUTORIAL || type == GameTypeEnum::SUPERSHOT || Prefs::FTU_2_Gameplay > 1)
        return;
    logEvent("FTU_2_First_Game_strike", {{"Game_Made", matchKind()}});
    Prefs::FTU_2_Gameplay = 2;
}

void reportFirstGameComplete() {
    // `FTU_2_Gameplay` is the last logged step of the first match: 3 for its end.
    if (Prefs::TutorialAB != "B" || Prefs::FTU_2_Gameplay > 2) return;
    logEvent("FTU_2_First_Game_complete", {{"Game_Made", matchKind()}});
    Prefs::FTU_2_Gameplay = 3;
}
