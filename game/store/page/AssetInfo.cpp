/*
 * Fills the popup with its two pages before showing the first, because `pageCount` counts the
 * added pages.
 */
#include "store/page/AssetInfo.h"

AssetInfo::AssetInfo() : PagedPopup("AssetInfo") {
    pages.add("home/chests.jpg", "Chests", "asset_info_pieces");
    pages.add("chooser/carrom.jpg", "asset_use", "asset_info_use");
    closeBtn.onClick = [this] { ClosePopup(); };
    ArrowBtnClick(0); // shows the first page
}
