/*
 * Makes the app's SaleManager, which registers itself so that limitedSale() finds it.
 */
#include "store/sales/SaleManager.h"

void installSales(App& app) { app.make<SaleManager>(); }
