#include "store/page/AssetCard.h"

#include "platform/Scenes.h"
#include "shared/services/Toasts.h"
#include "store/page/AssetsPopup.h"

AssetCard::AssetCard(AssetOffer::Seller seller) : offer(*this, seller) {
    card.onClick = [this] { OnClickCard(); };
}

void AssetCard::Init(int id, AssetType type) {
    cancelAll(); // stops the timer that marks the previous item as new
    offer.Init(id, type);
}

void AssetCard::OnClickCard() {
    if (offer.look->empty()) return showToast("Update_App_To_Use_Asset");
    // Closes the `AssetsPopup` from which the player has opened the shop, if any. The loop uses a copy of the
    // list, because `destroy` may change it.
    for (auto* screen : std::vector(app().screens()))
        if (auto* olderPopup = dynamic_cast<AssetsPopup*>(screen)) olderPopup->destroy();
    app().scenes().root()->make<AssetsPopup>(offer.id, offer.assetType, offer.seller);
}
