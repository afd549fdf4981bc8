/*
 * Makes the app's PurchaseManager, which registers itself and reads its catalogues while it is
 * constructed.
 */
#include "store/purchases/PurchaseManager.h"

void installPurchases(App& app) { app.make<PurchaseManager>(); }
