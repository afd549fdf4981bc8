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

constexpr const char* VerifyFunction = "SuperShot-verifySuperShot";

Json clientInfo() { return {{"tz", TimeZones::getTimeZone()}, {"vcode", CommonUtill::GetVersionCode()}}; }

struct ShotsReply {
    int status = 0;
    SuperShotOffer free, paid;
    int availableCount = 0;
    int64_t nextFreeShotTime = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status},
                                              {"free", &Me::free},
                                              {"paid", &Me::paid},
                                              {"availableCount", &Me::availableCount},
                                              {"ends", &Me::nextFreeShotTime}};
};

struct VerdictReply {
    int status = 0, reward = 0;
    std::string type, circle;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"status", &Me::status}, {"reward", &Me::reward}, {"type", &Me::type}, {"circle", &Me::circle}};
};

/// Reads the result of a trick shot from the server's reply. Each circle has a letter.
TrickVerdict verdictOf(const Snapshot& reply) {
    auto response = reply.as<VerdictReply>().value_or(VerdictReply{});
    auto circle = std::string_view(SuperShotCircles::Letters).find(response.circle);
    bool isCircle = response.circle.size() == 1 && circle != std::string_view::npos;
    if (response.status == SuperShotStatus::Done && isCircle)
        return {TrickVerdict::Hit, int(circle), response.type, response.reward};
    bool hasMissed = response.status == SuperShotStatus::None; // the shot counts, but wins nothing
    return {hasMissed ? TrickVerdict::Missed : TrickVerdict::Refused};
}

} // namespace

SuperShotMainManager::SuperShotMainManager() { provide(*this); }

void SuperShotMainManager::started() {
    // "Bumper shots" are the trick shots that players buy in the shop.
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& product) {
        if (product == getBumperShot().skuid) CheckAvailableBumperShot();
    });
    // The server may answer a shot only after the app was restarted.
    auto onLateReply = [this](const std::string& function, const Snapshot& reply) {
        if (function != VerifyFunction) return;
        SetupShotConfigData(); // requests the next trick shot
        showLateResult(verdictOf(reply));
    };
    find<RewardClaims>()->onLateReply.connect(this, onLateReply);
    cloud().auth.onStateChanged.connect(this, [this] { clearData(); }); // the shots of the last account
    freshState.keepOnDevice(owned, Prefs::OwnedTrickShots, IsSuperShotDataAvailable);
}

void SuperShotMainManager::clearData() {
    shottype = ShotTypeEnum::None;
    owned = {};
    freshState.setExpiry(0);
    IsSuperShotDataAvailable();
}

// --- Available shots

void SuperShotMainManager::SetupShotConfigData(Reply<bool> done) {
    if (!Prefs::IsSuperShotActive) { // trick shots are switched off
        clearData();
        return done(false);
    }
    auto onReply = [this, done, user = hub().getCurrentUserId()](const Snapshot& reply) {
        bool isSameUser = user == hub().getCurrentUserId();
        if (isSameUser) receiveShots(reply);
        done(isSameUser && shottype != ShotTypeEnum::None);
    };
    cloud().call("SuperShot-getSuperShot", clientInfo(), {this, onReply});
}

void SuperShotMainManager::receiveShots(const Snapshot& reply) {
    auto state = reply.as<ShotsReply>();
    if (!state || state->status != SuperShotStatus::Done) {
        // Don't offer the last known shot any more, because the player might have used it on another device.
        shottype = ShotTypeEnum::None;
    } else {
        bool isFree = state->free.status == SuperShotStatus::Done;
        shot = std::move((isFree ? state->free : state->paid).data);
        // A shot with an invalid board can't be played.
        bool isPlayable = TrickLayout::read(shot).has_value();
        shottype = isPlayable ? shot.type : ShotTypeEnum::None;
        owned = {isFree, state->availableCount, state->nextFreeShotTime};
        freshState.setExpiry(owned.nextFreeTime); // requests the shots again at this time
    }
    IsSuperShotDataAvailable(); // despite its name, notifies the listeners
}

void SuperShotMainManager::CheckAvailableBumperShot() {
    auto onReply = [this](const Snapshot& reply) {
        if (auto state = reply.as<ShotsReply>()) owned.bought = state->availableCount;
        IsSuperShotDataAvailable();
    };
    cloud().call("SuperShot-checkAvailablePaidSuperShot", clientInfo(), {this, onReply});
}

bool SuperShotMainManager::hasFreeShot() const {
    bool hasNewDayBegun = owned.nextFreeTime && serverNow() >= owned.nextFreeTime;
    return owned.hasFree || hasNewDayBegun;
}

int64_t SuperShotMainManager::RemainingTime_ForSuperShot() const {
    return std::max<int64_t>(0, owned.nextFreeTime - serverNow());
}

BumperShop SuperShotMainManager::getBumperShot() {
    return readRecordText<BumperShop>(Prefs::BumperShot.get()).value_or(BumperShop{});
}

// --- Reporting a shot

void SuperShotMainManager::SendDataToVerifyDataForShot(const SuperShotData& shotData,
                                                       const TrickBoard::Shot& release,
                                                       std::optional<Vec2> endPoint, const Show& showResult) {
    auto arguments = clientInfo();
    arguments["key"] = shotData.key;
    arguments["type"] = int(shotData.type);
    arguments["slider"] = release.slider;
    arguments["yaw"] = release.yaw;
    arguments["thrust"] = release.thrust;
    // Without an end point, the token has fallen into a pocket.
    if (endPoint) arguments["point"] = Json(endPoint->x).dump() + "," + Json(endPoint->z).dump();
    // Don't offer this shot again until the server has reported which shots are left.
    shottype = ShotTypeEnum::None;
    if (shotData.type == ShotTypeEnum::SuperShot)
        owned.hasFree = false;
    else
        --owned.bought;
    IsSuperShotDataAvailable(); // despite its name, notifies the listeners
    auto onReply = [this, showResult](const Snapshot& reply) {
        auto verdict = verdictOf(reply);
        SetupShotConfigData();                          // requests the next trick shot
        bool hasWonSpins = verdict.type.ends_with('s'); // "bs", "ds" or "ls", for the three wheels
        if (hasWonSpins) dailySpins().refetchState();
        // False if the screen of the trick shot has been closed.
        bool isShown = showResult(verdict);
        if (!isShown) showLateResult(verdict);
    };
    // If the server can't be reached (`isAnswered` is false), tells the player that the shot counts once they
    // are online again.
    auto onAnswered = [this, showResult](bool isAnswered) {
        if (isAnswered) return;
        bool isShown = showResult({TrickVerdict::Later});
        if (!isShown) showLateResult({TrickVerdict::Later});
    };
    // `RewardClaims` stores the shot on the disk, and sends it until the server answers.
    find<RewardClaims>()->add(VerifyFunction, std::move(arguments), onReply, {this, onAnswered});
}

void SuperShotMainManager::showLateResult(const TrickVerdict& verdict) {
    if (verdict.outcome == TrickVerdict::Later) return showToast("Trick_shot_counts_later");
    constexpr double ReadingTime = 3;
    auto* toasts = find<Toasts>();
    if (toasts && verdict.outcome == TrickVerdict::Hit)
        toasts->ShowGreenToast("Trick_shot_paid_late", {}, ReadingTime);
}
