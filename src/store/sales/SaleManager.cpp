/*
 * Reports no active sale, no packs and an end of 0; onSalePurchased() only notifies the listeners.
 */
#include "store/sales/SaleManager.h"

bool SaleManager::isSaleActive() const { return false; }

const std::vector<ResponseOb::ShopDetails>& SaleManager::packs() const { return offered; }

int64_t SaleManager::end() const { return 0; }

void SaleManager::onSalePurchased() { saleActions(); }
