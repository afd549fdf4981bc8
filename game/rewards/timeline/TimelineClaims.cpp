#include "rewards/timeline/TimelineClaims.h"

#include "backend/claims/ClaimPrefs.h"
#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/RewardCalls.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/RewardReminders.h"
#include "rewards/timeline/RewardConfig.h"
#include "rewards/timeline/TimelinePrefs.h"
#include "shared/prefs/RewardPrefs.h"

void TimelineClaims::started() {
    line = cloud().session.whenConnected(this, [this] { claim(); });
    // They are told once an account is signed in.
    if (auto* spins = find<DailySpinManager>()) spins->onChanged.connect(this, [this] { claim(); });
}

std::optional<TimelineClaims::Owed> TimelineClaims::owed() {
    std::string kept = Prefs::OwedStep;
    if (kept.empty()) return {};
    return readRecordText<Owed>(kept);
}

/// An answer may come after its time: then the step has been counted all the same.
void TimelineClaims::frame() {
    if (!secondHand.hasMoved() || busy) return;
    if (auto step = owed();
        step && step->wasSent && step->day == serverDay() && dailySpins().CheckDailyAdsUtc() > step->count)
        Prefs::OwedStep = "";
}

void TimelineClaims::earn() {
    Prefs::StepClaim = RewardClaims::newId();
    Prefs::OwedStep = recordText(Owed{serverDay(), dailySpins().CheckDailyAdsUtc()});
    claim();
}

void TimelineClaims::claim() {
    auto step = owed();
    if (!step || busy || !hub().isUserLoggedIn()) return;
    // On another day it pays for that day's next step.
    if (step->day != serverDay()) {
        step->day = serverDay();
        step->count = dailySpins().CheckDailyAdsUtc();
    }
    Prefs::OwedStep = recordText(Owed{step->day, step->count, true});
    busy = true;
    auto take = [this, step = *step, user = hub().getCurrentUserId()](const auto& reward) {
        busy = false;
        if (user == hub().getCurrentUserId()) this->take(step, reward.result);
    };
    rewardVideoCompleted({this, take}, step->count);
}

void TimelineClaims::take(const Owed& step, Claim answer) {
    if (answer == Claim::Failed) return onDelayed();
    Prefs::OwedStep = "";
    // What an older version had sent without an id may have been paid then.
    bool mayBePaid = step.wasSent && Prefs::StepClaim == "";
    int today = dailySpins().CheckDailyAdsUtc();
    if (answer == Claim::Credited) {
        RewardReminders::cancel(Prefs::IsRewardNotifyMe);
        onCredited(step.count);
        // The day may have turned meanwhile, also since an answer that the game never heard.
        if (step.wasSent || today != step.count + 1) dailySpins().isDailyBonusAvailable({});
    } else if (!mayBePaid && today != step.count && today < RewardConfig::Steps) {
        // The game had counted otherwise: the video pays for the step that is really next.
        earn();
    } else {
        dailySpins().onChanged();
    }
}
