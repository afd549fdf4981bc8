#include "progression/trickshots/SuperShotMainManager.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/PurchaseCredits.h"
#include "platform/Json.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Toasts.h"
#include "time/TimeZones.h"

#include <string_view>

namespace {

constexpr const char* Verify = "SuperShot-verifySuperShot";

Json clientInfo() { return {{"tz", TimeZones::getTimeZone()}, {"vcode", CommonUtill::GetVersionCode()}}; }

struct ShotsReply {
    int status = 0;
    SuperShotOffer free, paid;
    int availableCount = 0;
    int64_t ends = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status},
                                              {"free", &Me::free},
                                              {"paid", &Me::paid},
                                              {"availableCount", &Me::availableCount},
                                              {"ends", &Me::ends}};
};

struct VerdictReply {
    int status = 0, reward = 0;
    std::string type, circle;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"status", &Me::status}, {"reward", &Me::reward}, {"type", &Me::type}, {"circle", &Me::circle}};
};

TrickVerdict verdictOf(const Snapshot& reply) {
    auto told = reply.as<VerdictReply>().value_or(VerdictReply{});
    auto circle = std::string_view(SuperShotCircles::Letters).find(told.circle);
    if (told.status == SuperShotStatus::Done && told.circle.size() == 1 && circle != std::string_view::npos)
        return {TrickVerdict::Hit, int(circle), told.type, told.reward};
    return {told.status == SuperShotStatus::None ? TrickVerdict::Missed : TrickVerdict::Refused};
}

} // namespace

SuperShotMainManager::SuperShotMainManager() { provide(*this); }

void SuperShotMainManager::started() {
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& product) {
        if (product == getBumperShot().skuid) CheckAvailableBumperShot();
    });
    find<RewardClaims>()->onUnheard.connect(this, [this](const std::string& function, const Snapshot& reply) {
        if (function != Verify) return;
        SetupShotConfigData();
        tellLate(verdictOf(reply));
    });
    cloud().auth.onStateChanged.connect(this, [this] { forget(); });
}

void SuperShotMainManager::forget() {
    shottype = ShotTypeEnum::None;
    remainingBumperShots = 0;
    ends = 0;
    freshDay.answered(0);
    IsSuperShotDataAvailable();
}

// --- Available shots

void SuperShotMainManager::SetupShotConfigData(Reply<bool> told) {
    if (!Prefs::IsSuperShotActive) {
        forget();
        return told(false);
    }
    cloud().call("SuperShot-getSuperShot", clientInfo(),
                 {this, [this, told, user = hub().getCurrentUserId()](const Snapshot& reply) {
                      bool isHis = user == hub().getCurrentUserId();
                      if (isHis) take(reply);
                      told(isHis && shottype != ShotTypeEnum::None);
                  }});
}

void SuperShotMainManager::take(const Snapshot& reply) {
    auto state = reply.as<ShotsReply>();
    if (!state || state->status != SuperShotStatus::Done) {
        // Don't offer the last known shot any more, because the player might have used it on another device.
        shottype = ShotTypeEnum::None;
        freshDay.unanswered();
    } else {
        bool isFree = state->free.status == SuperShotStatus::Done;
        shot = std::move((isFree ? state->free : state->paid).data);
        shottype = TrickLayout::read(shot) ? shot.type : ShotTypeEnum::None;
        remainingBumperShots = state->availableCount;
        freshDay.answered(ends = state->ends);
    }
    IsSuperShotDataAvailable();
}

void SuperShotMainManager::CheckAvailableBumperShot() {
    cloud().call("SuperShot-checkAvailablePaidSuperShot", clientInfo(),
                 {this, [this](const Snapshot& reply) {
                      if (auto state = reply.as<ShotsReply>()) remainingBumperShots = state->availableCount;
                      IsSuperShotDataAvailable();
                  }});
}

int64_t SuperShotMainManager::RemainingTime_ForSuperShot() const {
    return std::max<int64_t>(0, ends - serverNow());
}

BumperShop SuperShotMainManager::getBumperShot() {
    return readRecordText<BumperShop>(Prefs::BumperShot.get()).value_or(BumperShop{});
}

// --- Reporting a shot

void SuperShotMainManager::SendDataToVerifyDataForShot(const SuperShotData& played,
                                                       const TrickBoard::Shot& made,
                                                       std::optional<Vec2> point, const Show& show) {
    auto arguments = clientInfo();
    arguments["key"] = played.key;
    arguments["type"] = int(played.type);
    arguments["slider"] = made.slider;
    arguments["yaw"] = made.yaw;
    arguments["thrust"] = made.thrust;
    if (point) arguments["point"] = Json(point->x).dump() + "," + Json(point->z).dump();
    // Don't offer this shot again until the server has reported which shots are left.
    shottype = ShotTypeEnum::None;
    auto take = [this, show](const Snapshot& reply) {
        auto verdict = verdictOf(reply);
        SetupShotConfigData();
        if (verdict.type.ends_with('s')) dailySpins().isDailyBonusAvailable({}); // the prize was spins
        if (!show(verdict)) tellLate(verdict);
    };
    // If the server can't be reached (`isHeard` is false), tells the player that the shot counts once they
    // are online again.
    auto wait = [this, show](bool isHeard) {
        if (!isHeard && !show({TrickVerdict::Later})) tellLate({TrickVerdict::Later});
    };
    find<RewardClaims>()->add(Verify, std::move(arguments), take, {this, wait});
}

void SuperShotMainManager::tellLate(const TrickVerdict& verdict) {
    if (verdict.how == TrickVerdict::Later) return showToast("Trick_shot_counts_later");
    auto* toasts = find<Toasts>();
    if (toasts && verdict.how == TrickVerdict::Hit)
        toasts->ShowGreenToast("Trick_shot_paid_late", {}, 3, true);
}
