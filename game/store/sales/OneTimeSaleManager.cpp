#include "store/sales/OneTimeSaleManager.h"

#include "shared/prefs/ShopPrefs.h"
#include "shared/session/DeveloperSwitches.h"
#include "store/sales/SalePrefs.h"

OneTimeSaleManager::OneTimeSaleManager()
    : Sale({Prefs::OneTimeSaleShopDatastring, Prefs::isOneTimeSaleUsed, Prefs::OneTimeSaleOffered}) {
    provide(*this);
}

bool OneTimeSaleManager::isRunning() const { return Prefs::isPurchaser == 1; }

void OneTimeSaleManager::getOneTimeSale() {
    int configId = Prefs::OneTimeSaleShopConfigId;
    int reason = configId; // each catalogue is offered only once
    if (isRunning() && isPlayerReady()) fetch(configId, reason);
}

void OneTimeSaleManager::getOneTimeSaleDebug(int configId) {
    fetchTest(configId, developerSwitches().printOnetimeSale);
}
