#include "rewards/deals/LockedDeals.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/PurchaseCredits.h"
#include "platform/Json.h"
#include "shared/CommonUtill.h"
#include "shared/services/Toasts.h"
#include "shared/session/SavedDeals.h"
#include "store/purchases/PurchaseManager.h"
#include "time/TimeZones.h"

namespace {

Json deviceInfo() {
    return {{"os", CommonUtill::getOsName()},
            {"tz", TimeZones::getTimeZone()},
            {"v", CommonUtill::GetVersionCode()}};
}

} // namespace

LockedDeals::LockedDeals() { provide(*this); }

void LockedDeals::started() {
    auto onLateReply = [this](const std::string& function, const Snapshot& reply) {
        if (function == ClaimFunction) applyReply(reply);
    };
    find<RewardClaims>()->onLateReply.connect(this, onLateReply);
    // Loads the deals again when the player has bought one.
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& product) {
        if (sells(product)) GetLockedDealsData();
    });
    // Loads the deals again if the server no longer sells one of them as shown.
    purchases().onOutdated.connect(this, [this](const std::string& product) {
        if (!sells(product)) return;
        forget(); // also closes the popup, which would show a changed deal as granted
        GetLockedDealsData();
    });
}

const ConfigsData* LockedDeals::FetchlockedDealsData() const {
    auto* saved = savedDeals().SavedLockedDealsData();
    return saved && saved->data ? &*saved->data : nullptr;
}

const DealsData* LockedDeals::deal(int number) const {
    auto* deals = FetchlockedDealsData();
    if (!deals || number < 1 || number > 3) return nullptr;
    auto& found = number == 1 ? deals->deal1 : number == 2 ? deals->deal2 : deals->deal3;
    return found ? &*found : nullptr;
}

bool LockedDeals::sells(const std::string& product) const {
    // `deal` returns null after the last deal.
    for (int number = 1; auto* offered = deal(number); ++number)
        if (offered->sku == product) return true;
    return false;
}

bool LockedDeals::isOnOffer() const { return deal(1) && !savedDeals().IsAllDealsClaimed(); }

void LockedDeals::forget() {
    savedDeals().ResetLockedDealData();
    OnRecieveLockedDealsData();
}

bool LockedDeals::applyReply(const Snapshot& reply) {
    auto result = reply.as<LockedDealsData>();
    constexpr int Success = 200, NoDealLeft = 201;
    if (!result || !result->isSuccess || (result->code != Success && result->code != NoDealLeft))
        return false;
    savedDeals().SetSavedLockedDealsData(std::move(result));
    for (int number = 1; auto* offered = deal(number); ++number)
        if (!offered->sku.empty()) purchases().addProduct(offered->sku); // to get its price
    OnRecieveLockedDealsData();
    return true;
}

void LockedDeals::GetLockedDealsData() {
    if (savedDeals().IsAllDealsClaimed()) return;
    auto onReply = [this, user = hub().getCurrentUserId()](const Snapshot& reply) {
        if (user == hub().getCurrentUserId()) applyReply(reply);
    };
    cloud().call("LockedDealManagerFunc-onLockedDealRequestManager", deviceInfo(), {this, onReply});
}

void LockedDeals::ClaimLockedDeals(int deal) {
    auto claim = deviceInfo();
    claim["deal"] = deal;
    claimReward(ClaimFunction, std::move(claim), [this](const Snapshot& reply) {
        if (!applyReply(reply)) showToast("Try_After_sometime");
    });
}
