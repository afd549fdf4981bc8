#include "app/ScreenRows.h"
#include "home/screen/MainMenuUI.h"
#include "match/SomeStrikers.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "store/DearStore.h"
#include "store/assets/AssetsManager.h"
#include "store/sales/DirectAssetSale.h"
#include "store/sales/SaleManager.h"
#include "store/sales/SalePopup.h"
#include "store/sales/SalePrefs.h"
#include "time/Spans.h"

#include <filesystem>

namespace {

/// Opens the popup of a limited sale that has a pack with this quantity of "coins", "gems" or "booster" days.
void openSale(const std::string& type, int64_t quantity) {
    constexpr int Hours = 72;
    app().make<DearStore>();
    ResponseOb sale{.errorCode = 0};
    sale.extra_params.hours = Hours;
    sale.extra_params.shopDetail.push_back({.skuId = "sale", .itemType = type, .quantity = quantity});
    Prefs::LimitedSaleData = recordText(sale);
    Prefs::LimitedSaleEndTime = std::to_string(Hours * Span::Hour);
    auto& popup = app().make<SalePopup>(limitedSale());
    // A sale can have images that the app downloads. The sale of gems tests this with a local file.
    if (type == "gems")
        for (auto* picture : {&popup.limitedHours, &popup.offer[0].shopImage})
            picture->source = "file:" + std::filesystem::absolute("assets/art/home/gold.jpg").string();
}

/// Opens the popup that sells items for money, and turns to one of its pages.
void openItemSale(int page) {
    app().make<DearStore>();
    Prefs::ActiveAssetStore = true;
    Prefs::DirectAssetSaleActive = true;
    installThreeStrikers();
    assetsManager().GetAssetStoreData();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
    // Sets the product ids of the items, which a server would normally send.
    for (int id : assetsManager().directAssetSaleAssets())
        const_cast<AssetConfig*>(assetsManager().GetAssetByID(id))->skuid = "asset";
    auto& popup = app().make<DirectAssetSale>();
    while (popup.page < page) popup.ForwardArrow.onClick();
    popup.shopBtn.show();
}

/// Opens the home screen with all possible icons.
void openHome() {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    userPrefs().TabNumber = TabNumber::Home;
    app().scenes().load("MainMenu_NewUI");
    app().tick(0.1, 0);
    auto& home = dynamic_cast<MainMenuUI&>(find<HomeScreen>()->lifetimeOwner());
    for (auto* icon : home.tabViewScroll.page(TabNumber::Home)->node("icons")->nodes()) icon->show();
}

const ScreenRows salesScreens{
    {"PlayButtons/Sales", openHome},
    {"SalePopup", [] { openSale("coins", 2500000); }},
    {"SalePopup/Gems", [] { openSale("gems", 1000); }},
    {"SalePopup/Days", [] { openSale("booster", 7); }},
    {"DirectAssetSale", [] { openItemSale(0); }},
    {"DirectAssetSale/Second", [] { openItemSale(1); }},
    {"DirectAssetSale/Third", [] { openItemSale(2); }},
};

} // namespace
