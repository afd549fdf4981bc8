#include "social/page/SocialPurchase.h"

#include "platform/Scenes.h"

namespace {

const std::vector<ShopItem::Pack>& offers() {
    return purchases().catalogue(ShopPanel::FriendSlots)->extra_params.shopDetail;
}

} // namespace

SocialPurchase::Offer::Offer(const Pack& pack) : ShopItem(pack, "FRIENDS") {
    bool isForRecent = pack.itemType == "recent"; // the others are "buddy" and "buddy+recent"
    buddies.show(!isForRecent);
    buddies.term("x_moreBuddies", {{"param1", std::to_string(pack.quantity)}});
    recents.show(pack.itemType != "buddy");
    // In a pack for both lists, `quantity` is for buddies, and `quantity1` for recent players.
    int recentCount = isForRecent ? pack.quantity : pack.quantity1;
    recents.term("x_moreRecents", {{"param1", std::to_string(recentCount)}});
}

SocialPurchase::SocialPurchase() : PopupAnimation("SocialPurchase") {
    for (auto& pack : offers()) shopContainer.add(pack);
    closeBtn.onClick = [this] { ClosePopup(); };
}

bool SocialPurchase::hasOffers() { return purchases().IsInitialized() && !offers().empty(); }

void SocialPurchase::LoadShop() { ::app().scenes().root()->make<SocialPurchase>(); }
