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

constexpr const char* ClaimDeal = "LockedDealManagerFunc-onLockedDealClaimManager";

Json ownDevice() {
    return {{"os", CommonUtill::getOsName()},
            {"tz", TimeZones::getTimeZone()},
            {"v", CommonUtill::GetVersionCode()}};
}

} // namespace

LockedDeals::LockedDeals() { provide(*this); }

void LockedDeals::started() {
    find<RewardClaims>()->onUnheard.connect(this, [this](const std::string& function, const Snapshot& reply) {
        if (function == ClaimDeal) take(reply);
    });
    // Loads the deals again when the player has bought one.
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& product) {
        if (sells(product)) GetLockedDealsData();
    });
    purchases().onOutdated.connect(this, [this](const std::string& product) {
        if (!sells(product)) return;
        forget(); // closes the popup, so that it doesn't show a changed deal as granted
        GetLockedDealsData();
    });
}

const ConfigsData* LockedDeals::FetchlockedDealsData() const {
    auto* kept = savedDeals().SavedLockedDealsData();
    return kept && kept->data ? &*kept->data : nullptr;
}

const DealsData* LockedDeals::deal(int number) const {
    auto* all = FetchlockedDealsData();
    if (!all || number < 1 || number > 3) return nullptr;
    auto& found = number == 1 ? all->deal1 : number == 2 ? all->deal2 : all->deal3;
    return found ? &*found : nullptr;
}

bool LockedDeals::sells(const std::string& product) const {
    for (int number = 1; auto* each = deal(number); ++number)
        if (each->sku == product) return true;
    return false;
}

bool LockedDeals::isOnOffer() const { return deal(1) && !savedDeals().IsAllDealsClaimed(); }

void LockedDeals::forget() {
    savedDeals().ResetLockedDealData();
    OnRecieveLockedDealsData();
}

bool LockedDeals::take(const Snapshot& reply) {
    auto told = reply.as<LockedDealsData>();
    if (!told || !told->isSuccess || (told->code != 200 && told->code != 201)) return false;
    savedDeals().SetSavedLockedDealsData(std::move(told));
    for (int number = 1; auto* each = deal(number); ++number)
        if (!each->sku.empty()) purchases().add(each->sku);
    OnRecieveLockedDealsData();
    return true;
}

void LockedDeals::GetLockedDealsData() {
    if (savedDeals().IsAllDealsClaimed()) return;
    auto receive = [this, user = hub().getCurrentUserId()](const Snapshot& reply) {
        if (user == hub().getCurrentUserId()) take(reply);
    };
    cloud().call("LockedDealManagerFunc-onLockedDealRequestManager", ownDevice(), {this, receive});
}

void LockedDeals::ClaimLockedDeals(int deal) {
    auto claim = ownDevice();
    claim["deal"] = deal;
    claimReward(ClaimDeal, std::move(claim), [this](const Snapshot& reply) {
        if (!take(reply)) showToast("Try_After_sometime");
    });
}
