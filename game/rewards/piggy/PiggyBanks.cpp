#include "rewards/piggy/PiggyBanks.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/PurchaseCredits.h"
#include "backend/hub/ServerEvents.h"
#include "platform/Json.h"
#include "rewards/piggy/SavedPiggyBank.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/RewardPrefs.h"
#include "store/purchases/PurchaseManager.h"
#include "time/TimeZones.h"

PiggyBanks::PiggyBanks() {
    provide(*this);
    provide<MatchSavings>(*this);
}

void PiggyBanks::started() {
    serverEvents().EventCallback.connect(this, [this](const auto& event) {
        if (!event.p || event.p->c <= 0) return;
        saved = event.p->c;
        match = event.p->i.substr(event.p->i.find('/') + 1); // the id follows the server's number
        GetPiggyBankData();
        onSaved();
    });
    // Requests the money box again after it was bought, or if its contents have changed on the server.
    for (auto* news : {&purchaseCredits().onPurchaseCredited, &purchases().onOutdated})
        news->connect(this, [this](const std::string& product) {
            auto* kept = savedPiggyBank().SavedPiggyBankData();
            if (kept && (product == kept->sku1 || product == kept->sku2)) GetPiggyBankData(true);
        });
    addProducts();
}

std::optional<PiggyBanks::Box> PiggyBanks::box() {
    auto* kept = savedPiggyBank().SavedPiggyBankData();
    auto* current = kept ? kept->current() : nullptr;
    if (!current || current->isBroken()) return {};
    auto& product = kept->data->currentBank == 1 ? kept->sku1 : kept->sku2;
    if (product.empty()) return {};
    return Box{kept->data->currentBank, current->coins, current->capacity, product};
}

void PiggyBanks::addProducts() {
    if (auto now = box()) purchases().add(now->product);
}

void PiggyBanks::GetPiggyBankData(bool force) {
    auto user = hub().getCurrentUserId();
    if (user.empty()) return;
    if (!force && savedPiggyBank().IsAllPiggyBankClaimed() && savedPiggyBank().IsCurrentPiggyBankisFull())
        return;
    auto take = [this, user](Snapshot reply) {
        auto told = reply.as<PiggyBankResponseData>();
        if (!told || !told->isSuccess || !told->data || user != hub().getCurrentUserId()) return;
        savedPiggyBank().SetSavedPiggyBankData(std::move(*told));
        addProducts();
        OnRecievePiggyBankResponseData();
    };
    cloud().call("PiggyManagerFunc-onPiggyRequestManager",
                 {{"os", CommonUtill::getOsName()},
                  {"tz", TimeZones::getTimeZone()},
                  {"v", CommonUtill::GetVersionCode()}},
                 {this, take});
}

void PiggyBanks::begin() {
    serverEvents().AddEventListener();
    GetPiggyBankData();
}

void PiggyBanks::forget() {
    Prefs::SavedPiggyBankData = "";
    savedPiggyBank().SetSavedPiggyBankData({});
    saved = 0;
    OnRecievePiggyBankResponseData();
}

// --- For the result of a match

int PiggyBanks::savedBy(const std::string& gameId) const {
    return !gameId.empty() && gameId == match ? saved : 0;
}

const char* PiggyBanks::picture() const {
    auto now = box();
    return now && now->number == 2 ? "piggy/second-icon.png" : "piggy/first-icon.png";
}

void PiggyBanks::seen() {
    saved = 0;
    serverEvents().ClearEventData("p");
}
