#include "backend/hub/PurchaseCredits.h"
#include "platform/Numbers.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/services/DeveloperAids.h"
#include "shared/services/HomeSales.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/PurchaseManager.h"
#include "store/sales/OneTimeSaleManager.h"
#include "store/sales/SaleHomeUI.h"
#include "store/sales/SaleManager.h"
#include "store/sales/SalePrefs.h"

namespace {

struct HomeSalesProvider : Object, HomeSales {
    HomeSalesProvider() { provide<HomeSales>(*this); }
    bool isSaleActive() const override { return limitedSale().isOnOffer(); }
    void showSalePopup() override { ::showSalePopup(); }
    std::optional<std::string> oneTimeProduct() const override {
        return oneTimeSale().isOnOffer() ? std::optional(oneTimeSale().packs().front().skuId) : std::nullopt;
    }
    void OnBtnClick_OneTimeSale() override { showOneTimeSalePopup(); }
};

struct TestCatalogueLoader : Object, TestCatalogues {
    TestCatalogueLoader() { provide<TestCatalogues>(*this); }
    void getOneTimeSaleDebug(const std::string& configId) override {
        oneTimeSale().getOneTimeSaleDebug(numberOf<int>(configId).value_or(0));
    }
    void getSaleDataDebug(const std::string& configId) override {
        limitedSale().getSaleDataDebug(numberOf<int>(configId).value_or(0));
    }
    void getShopData(const std::string& configId, Reply<std::string> done) override {
        purchases().getShopData(numberOf<int>(configId).value_or(0), done);
    }
};

void addProducts() {
    limitedSale().addProducts();
    oneTimeSale().addProducts();
}

/// Loads the player's items again after one of those on sale was bought, or could no longer be bought.
struct BoughtAssets : Object {
    void started() override {
        for (auto* event : {&purchaseCredits().onPurchaseCredited, &purchases().onOutdated})
            event->connect(this, [](const std::string& product) {
                auto& assets = assetsManager();
                auto isProduct = [&](int id) {
                    auto* asset = assets.GetAssetByID(id);
                    return asset && asset->skuid == product;
                };
                if (std::ranges::any_of(assets.directAssetSaleAssets(), isProduct))
                    assets.GetUserAssetsData();
            });
    }
};

} // namespace

void installSales(App& app) {
    prefsTables().add(Prefs::saleRows);
    app.make<SaleManager>();
    app.make<OneTimeSaleManager>();
    app.make<TestCatalogueLoader>();
    app.make<HomeSalesProvider>();
    app.make<BoughtAssets>();
    // Requests the prices of the packs on sale from the app store.
    afterSignIn().add(AfterSignIn::Sales, [](auto&) { addProducts(); });
    afterSignedInStart().add(AfterSignIn::Sales, [](bool) { addProducts(); });
    homeBuild().add(HomeBuild::SaleAndDeals,
                    [](HomeScreen& home) { home.lifetimeOwner().make<SaleHomeUI>(home); });
}
