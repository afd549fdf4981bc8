#include "rooms/bets/BetRoomItemUI.h"

#include "records/BetRoomItemList.h"
#include "shared/Formatter.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "store/assets/AssetsManager.h"

#include <algorithm>
#include <ranges>

namespace {

/// Values for `flip`: the side of the card that becomes visible.
constexpr bool Front = false, Back = true;

} // namespace

BetRoomItemUI::BetRoomItemUI(const BetRooms::City& room) : BetOffer(room) {
    auto& item = BetRoomItemList::BetRoomItems[room.cityIndex];
    itemName.term(item.GetCityTerm());
    about.term(item.GetAboutTerm());
    topColour = std::string(item.topColour);
    footColour = std::string(item.footColour);
    betAmount = Formatter::AbbreviateNumberInit(bet.fee);
    showChests();
    chestInfoBtn.onClick = [this] { flip(Back); };
    infoPanel.onClick = [this] { flip(Front); };
    flip(Front);
}

void BetRoomItemUI::showChests() {
    chests.hide();
    // The kinds of chests that a player can win in this city, and the highest number of them.
    auto* cityChests = assetsManager().BetCityData.find(std::to_string(city.get()));
    if (!cityChests || cityChests->maxChests < 1) return;
    std::string kinds;
    for (auto code : std::views::split(cityChests->chestTypes, ','))
        if (auto name = app().singleton<Texts>().translate(chestTerm({code.begin(), code.end()})))
            kinds += (kinds.empty() ? "" : " · ") + *name;
    chests.show(!kinds.empty());
    chests.term("Chests_of_a_city", {{"X", kinds}});
    mostChests = std::to_string(cityChests->maxChests);
}

void BetRoomItemUI::setSelected(bool on) {
    isSelected = on;
    bool showsBack = on && isTurned; // a card that is no longer selected shows its front again
    flip(showsBack);
}

void BetRoomItemUI::flip(bool showsBack) {
    if (showsBack != isTurned) playClip(Clip::CardFlip);
    isTurned = showsBack;
    for (auto* button : {&betBtn, &chestInfoBtn}) button->interactable = isSelected && !showsBack;
    infoPanel.interactable = isSelected && showsBack;
}
