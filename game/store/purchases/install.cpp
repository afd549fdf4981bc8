#include "store/purchases/PurchaseManager.h"
#include "store/purchases/TestStore.h"

void installPurchases(App& app) {
    app.make<TestStore>();
    app.make<PurchaseManager>();
}
