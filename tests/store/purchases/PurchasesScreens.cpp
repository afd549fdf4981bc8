#include "app/ScreenRows.h"
#include "store/SomeAssets.h"
#include "store/purchases/TestStorePage.h"

namespace {

/// Opens the page on which the player pays for a product with this price and these contents.
void openPaymentPage(TestStore::Article article) {
    app().make<TestStorePage>(article, Reply<TestStorePage::Choice>());
}

const ScreenRows purchasesScreens{
    {"TestStorePage",
     [] {
         openPaymentPage({"$49.99", {{"coins", 2500000}}});
     }},
    {"TestStorePage/Places",
     [] {
         openPaymentPage({"$5.99", {{"buddy", 30}, {"recent", 30}}});
     }},
    {"TestStorePage/Look",
     [] {
         openPaymentPage({"$4.99", {{"asset", SomeAssets::Aiman}}});
     }},
};

} // namespace
