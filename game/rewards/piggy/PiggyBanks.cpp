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
        if (!event.piggyBank || event.piggyBank->coins <= 0) return;
        savedCoins = event.piggyBank->coins;
        auto& matchPath = event.piggyBank->matchPath; // the server's number, a slash and the match's id
        savedMatchId = matchPath.substr(matchPath.find('/') + 1);
        GetPiggyBankData();
        onSaved(); // the result screen of the match then shows the coins
    });
    // Requests the money box again after it was bought, or if its contents have changed on the server.
    for (auto* event : {&purchaseCredits().onPurchaseCredited, &purchases().onOutdated})
        event->connect(this, [this](const std::string& product) {
            constexpr bool Force = true;
            // `sku1` and `sku2` are the products that break the first and the second money box.
            auto* bankData = savedPiggyBank().SavedPiggyBankData();
            if (bankData && (product == bankData->sku1 || product == bankData->sku2)) GetPiggyBankData(Force);
        });
    addProducts();
}

std::optional<PiggyBanks::Box> PiggyBanks::box() {
    auto* bankData = savedPiggyBank().SavedPiggyBankData();
    auto* current = bankData ? bankData->current() : nullptr;
    if (!current || current->isBroken()) return {};
    auto& product = bankData->data->currentBank == 1 ? bankData->sku1 : bankData->sku2;
    if (product.empty()) return {};
    return Box{bankData->data->currentBank, current->coins, current->capacity, product};
}

void PiggyBanks::addProducts() {
    if (auto current = box()) purchases().addProduct(current->product);
}

void PiggyBanks::GetPiggyBankData(bool force) {
    auto user = hub().getCurrentUserId();
    if (user.empty()) return;
    // Once all boxes are broken, and the last one was full, their state doesn't change any more.
    if (!force && savedPiggyBank().IsAllPiggyBankClaimed() && savedPiggyBank().IsCurrentPiggyBankisFull())
        return;
    auto onReply = [this, user](Snapshot reply) {
        auto result = reply.as<PiggyBankResponseData>();
        if (!result || !result->isSuccess || !result->data || user != hub().getCurrentUserId()) return;
        savedPiggyBank().SetSavedPiggyBankData(std::move(*result));
        addProducts();
        OnRecievePiggyBankResponseData();
    };
    cloud().call("PiggyManagerFunc-onPiggyRequestManager",
                 {{"os", CommonUtill::getOsName()},
                  {"tz", TimeZones::getTimeZone()},
                  {"v", CommonUtill::GetVersionCode()}},
                 {this, onReply});
}

void PiggyBanks::listenForEvents() {
    serverEvents().AddEventListener();
    GetPiggyBankData();
}

void PiggyBanks::forget() {
    Prefs::SavedPiggyBankData = "";
    savedPiggyBank().SetSavedPiggyBankData({});
    savedCoins = 0;
    OnRecievePiggyBankResponseData();
}

// --- For the result of a match

int PiggyBanks::coinsFrom(const std::string& gameId) const {
    return !gameId.empty() && gameId == savedMatchId ? savedCoins : 0;
}

const char* PiggyBanks::picture() const {
    auto current = box();
    return current && current->number == 2 ? "piggy/second-icon.png" : "piggy/first-icon.png";
}

void PiggyBanks::markShown() {
    savedCoins = 0;
    constexpr const char* SavedCoinsEvent = "p";
    serverEvents().ClearEventData(SavedCoinsEvent);
}
