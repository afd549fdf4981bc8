/*
 * Passes the wanted panel on in `Prefs::ShopType`, which has to be set before GoToShoptype() reads
 * it.
 */
#include "store/shop/ShopPopup.h"

#include "shared/prefs/ShopPrefs.h"

ShopPopup::ShopPopup(ShopPanel first) : PopupAnimation("ShopPopup") {
    Prefs::ShopType = int(first);
    shopui.GoToShoptype();
    closeBtn.onClick = [this] { HideAnim(); };
}
