#include "store/sales/SaleManager.h"

#include "platform/Numbers.h"
#include "platform/Screen.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/DeveloperSwitches.h"
#include "shared/session/PlayerStats.h"
#include "shell/home/HomeScreen.h"
#include "store/sales/SaleHomeUI.h"
#include "store/sales/SalePrefs.h"
#include "time/Spans.h"

#include <algorithm>

namespace {

using Span::Hour;

} // namespace

SaleManager::SaleManager() : Sale({Prefs::LimitedSaleData, Prefs::isSaleUsed, Prefs::LimitedSaleLevel}) {
    provide(*this);
    saleActions.connect(this, [this] { wasActive = isSaleActive(); });
}

int64_t SaleManager::end() const {
    auto end = numberOf<int64_t>(Prefs::LimitedSaleEndTime.get()).value_or(0);
    // If the device's clock was set back, the stored end may be too far away. So limit the time left to the
    // length of the whole sale.
    return std::min(end, serverNow() + catalogue().hours * Hour);
}

bool SaleManager::isRunning() const { return serverNow() < end(); }

bool SaleManager::isDue(int level) const {
    bool wasBought = Prefs::isSaleUsed != "";
    return !isRunning() || (wasBought && level != Prefs::LimitedSaleLevel);
}

void SaleManager::frame() {
    if (secondHand.updateSecond() && isSaleActive() != wasActive) saleActions();
    // The sale's popup opens only after the app store has sent the price.
    if (canShowSalePopup && isOnOffer()) ShowSaleStartPopup();
}

/// Opens the popup of a new sale, unless another popup is open.
void SaleManager::ShowSaleStartPopup() {
    canShowSalePopup = false;
    auto isOpen = [](auto* screen) { return screen->modal && screen->isAwake(); };
    if (find<HomeScreen>() && std::ranges::none_of(app().screens(), isOpen)) showSalePopup();
}

int SaleManager::getSaleConfigIdForLevel(int level) {
    auto levels = readRecordText<TextMap<int>>(Prefs::SaleRemoteConfigData.get());
    auto* configId = levels ? levels->find(std::to_string(level)) : nullptr;
    constexpr int NoSale = -1;
    return configId ? *configId : NoSale;
}

void SaleManager::getSaleData() {
    int level = onlineStats().level;
    if (isPlayerReady() && onlineStats().totalPlayed >= 1) fetch(getSaleConfigIdForLevel(level), level);
}

void SaleManager::getSaleDataDebug(int configId) {
    fetchTest(configId, developerSwitches().printLimitedSale);
}

bool SaleManager::start(const ResponseOb::ExtraParams& catalogue) {
    if (catalogue.hours <= 0) return false;
    Prefs::LimitedSaleEndTime = std::to_string(serverNow() + catalogue.hours * Hour);
    canShowSalePopup = find<HomeScreen>();
    return true;
}
