#include "store/sales/SaleManager.h"

#include "platform/Numbers.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/DeveloperSwitches.h"
#include "shared/session/PlayerStats.h"
#include "shell/home/HomeScreen.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/sales/SalePopup.h"
#include "store/sales/SalePrefs.h"
#include "time/Spans.h"

namespace {

using Span::Hour;

} // namespace

SaleManager::SaleManager() : Sale({Prefs::LimitedSaleData, Prefs::isSaleUsed, Prefs::LimitedSaleLevel}) {
    provide(*this);
    saleActions.connect(this, [this] { wasActive = isSaleActive(); });
}

int64_t SaleManager::end() const {
    auto end = numberOf<int64_t>(Prefs::LimitedSaleEndTime.get()).value_or(0);
    // With a device whose clock was set back, and no server to ask, it shows its whole length, never more.
    return std::min(end, serverNow() + catalogue().hours * Hour);
}

bool SaleManager::isRunning() const { return serverNow() < end(); }

bool SaleManager::isDue(int level) const {
    return !isRunning() || (Prefs::isSaleUsed != "" && level != Prefs::LimitedSaleLevel);
}

void SaleManager::frame() {
    if (secondHand.hasMoved() && isSaleActive() != wasActive) saleActions();
}

int SaleManager::getSaleConfigIdForLevel(int level) {
    auto levels = readRecordText<TextMap<int>>(Prefs::SaleRemoteConfigData.get());
    auto* configId = levels ? levels->find(std::to_string(level)) : nullptr;
    return configId ? *configId : -1;
}

void SaleManager::getSaleData() {
    int level = onlineStats().level;
    if (hasSettledIn()) fetch(getSaleConfigIdForLevel(level), level);
}

void SaleManager::getSaleDataDebug(int configId) {
    fetchTest(configId, developerSwitches().printLimitedSale);
}

bool SaleManager::begins(const ResponseOb::ExtraParams& catalogue) {
    if (catalogue.hours <= 0) return false;
    Prefs::LimitedSaleEndTime = std::to_string(serverNow() + catalogue.hours * Hour);
    // It greets with the popups of the day, so that none falls into what the player is doing.
    if (find<HomeScreen>())
        homePopupQueue().AddPopupinQueue({HomePopupType::LimitedSalePopup,
                                          [](Object& scene) -> PopupAnimation* {
                                              auto& sale = limitedSale();
                                              return sale.isOnOffer() ? &scene.make<SalePopup>(sale)
                                                                      : nullptr;
                                          }},
                                         false);
    return true;
}
