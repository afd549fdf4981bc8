#include "home/HomeWorld.h"

#include "shared/prefs/ShopPrefs.h"
#include "shared/services/HomeSales.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/TestStorePage.h"
#include "store/sales/DirectAssetSale.h"
#include "store/sales/OneTimeSaleManager.h"
#include "store/sales/SaleHomeUI.h"
#include "store/sales/SaleManager.h"
#include "store/sales/SalePopup.h"
#include "store/sales/SalePrefs.h"

using namespace testing;

namespace {

constexpr int64_t Hour = 3600000;

/// A guest who has played online, at home. The server has a sale for levels 3 (24 hours), 5 (48 hours) and 8.
struct Sales : HomeWorld {
    void reach(int level) {
        hold("default/Y/" + game.uid() + "/m/l", level);
        hold("default/Y/" + game.uid() + "/m/p", 12);
        wait(1);
    }
    static HomeEntry& icon(const char* name) {
        return dynamic_cast<HomeEntry&>(*dynamic_cast<Node&>(*home().tabViewScroll.page(TabNumber::Home))
                                             .node("icons")
                                             ->node(name));
    }
    static HomeEntry& sale() { return icon("LimitedSaleIcon"); }
    void pay() { press(shown<TestStorePage>().buyBtn, 1); }
    /// The start of another visit, when the popups of the day may come again.
    void comeHome() {
        app().scenes().load("Elsewhere");
        wait(12);
        visit(2);
    }
};

TEST_F(Sales, ALevelBringsOneAndItGreetsOnce) {
    visit(2);
    EXPECT_FALSE(sale().shown());
    reach(4);
    EXPECT_FALSE(sale().shown()) << "there is none for this level";
    reach(5);
    ASSERT_TRUE(sale().shown());
    EXPECT_FALSE(open<SalePopup>()) << "nothing falls into what he is doing";
    comeHome();
    auto& popup = shown<SalePopup>();
    EXPECT_EQ(popup.offer[0].amount.text(), "1,000");
    EXPECT_EQ(popup.offer[0].price.text(), "$4.99");
    EXPECT_EQ(popup.usualPrice.text(), "In the shop: $9.99");
    press(popup.closeBtn);
    EXPECT_FALSE(open<SalePopup>());
    comeHome();
    EXPECT_FALSE(open<SalePopup>());
    EXPECT_TRUE(sale().shown());
}

} // namespace
