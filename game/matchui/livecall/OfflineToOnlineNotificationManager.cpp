#include "matchui/livecall/OfflineToOnlineNotificationManager.h"

#include "match/striker/StrikerDragger.h"
#include "matchui/livecall/LiveCallPrefs.h"
#include "matchui/livecall/OfflineToOnlineNotification.h"
#include "platform/Characters.h"
#include "platform/Json.h"
#include "platform/Scenes.h"
#include "records/ChallengeStats_Node.h"
#include "records/MultiplayerStats_Node.h"
#include "records/SoloStats_Node.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/DailyCounts.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "time/Dates.h"

#include <algorithm>

OfflineToOnlinePojo OfflineToOnlinePojo::GetOfflineNotificationData() {
    auto json = Json::parse(Prefs::OfflineToOnline.get(), nullptr, false);
    if (!json.is_object()) return {};
    // Convert all keys to lower case, because the remote configuration can have them in any case.
    Json lowerCaseJson = Json::object();
    for (auto& [key, value] : json.items()) {
        std::string name = key;
        std::ranges::transform(name, name.begin(), lowerCase);
        lowerCaseJson[name] = value;
    }
    return readRecord<OfflineToOnlinePojo>(lowerCaseJson).value_or(OfflineToOnlinePojo{});
}

namespace {

bool wasShownWithin(int hours) {
    std::string lastShown = Prefs::LastNotificationShownTime;
    if (lastShown.empty()) return false;
    auto time = Dates::ReadDateTime(lastShown);
    if (!time) {
        logFailure("time of the last prompt: " + lastShown);
        Prefs::LastNotificationShownTime = "";
        return false;
    }
    return Dates::isWithin(std::chrono::hours(hours), *time);
}

/// True if the player has never played online, or has played offline at least twice as often.
bool playsMostlyOffline() {
    int onlineMatches = onlineStats().totalPlayed;
    if (onlineMatches == 0) return true;
    int offlineMatches = campaignStats().level + soloStats().playedCount;
    return onlineMatches > 0 && offlineMatches >= 2 * onlineMatches;
}

/// True if the player has played only a little today: about two levels, or at most one match against the
/// computer.
bool hasPlayedLittleToday() {
    auto& chosen = chosenMatch();
    if (chosen.GameType == GameTypeEnum::CHALLENGE) return DailyCounts::GetDailyChallengeCount() == 2;
    return (chosen.IsComputerType() || chosen.IsLocalType()) && DailyCounts::GetDailySoloCount() <= 1;
}

} // namespace

void OfflineToOnlineNotificationManager::started() {
    canShowNotification = CheckCanShowNotification();
    if (!canShowNotification) return;
    for (auto* dragger : match.draggers)
        if (dragger)
            dragger->onShot.connect(this, [this, dragger] {
                int shots = dragger->totalShotsFired[size_t(dragger->playerIndex)];
                if (canShowNotification && shots == OnWhichShotToShow) ShowNotification();
            });
}

/// Returns whether this match can show the invitation. Also chooses the shot after which it appears.
bool OfflineToOnlineNotificationManager::CheckCanShowNotification() {
    if (!app().scenes().has(SceneManager::onlineMatchSceneName1)) return false; // no online matches at all
    auto settings = OfflineToOnlinePojo::GetOfflineNotificationData();
    int maxShot = settings.MaxShot;
    if (match.levelRules) maxShot = std::min(maxShot, match.levelRules->total_Shots_left);
    if (settings.MinShot > maxShot) return false;
    OnWhichShotToShow = app().random().range(settings.MinShot, maxShot);
    return !wasShownWithin(settings.IntervalHrs) && playsMostlyOffline() && hasPlayedLittleToday();
}

void OfflineToOnlineNotificationManager::ShowNotification() {
    canShowNotification = false;
    if (!OfflineToOnlineNotification::isPossible()) return;
    Prefs::LastNotificationShownTime = Dates::getCurrentDateTime();
    parent()->make<OfflineToOnlineNotification>(OfflineToOnlinePojo::GetOfflineNotificationData());
}
