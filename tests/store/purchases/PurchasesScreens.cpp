#include "app/ScreenRows.h"
#include "store/purchases/TestStorePage.h"

namespace {

void open(TestStore::Article article) { app().make<TestStorePage>(article, Reply<TestStorePage::Choice>()); }

const ScreenRows purchasesScreens{
    {"TestStorePage",
     [] {
         open({"$49.99", {{"coins", 2500000}}});
     }},
    {"TestStorePage/Places",
     [] {
         open({"$5.99", {{"buddy", 30}, {"recent", 30}}});
     }},
    {"TestStorePage/Look",
     [] {
         open({"$4.99", {{"asset", 86}}});
     }},
};

} // namespace
