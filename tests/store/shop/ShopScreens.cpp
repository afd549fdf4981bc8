#include "app/ScreenRows.h"
#include "store/shop/ShopPopup.h"

namespace {

const ScreenRows rows{
    {"ShopPopup", [] { app().make<ShopPopup>(ShopPanel::Coins); }},
};

} // namespace
