#include "rooms/bets/BetRoomItemUI.h"

#include "records/BetRoomItemList.h"
#include "shared/Formatter.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "store/assets/AssetsManager.h"

#include <algorithm>
#include <ranges>

BetRoomItemUI::BetRoomItemUI(const BetRooms::City& room) : BetOffer(room) {
    auto& item = BetRoomItemList::BetRoomItems[room.design];
    itemName.term(item.GetCityTerm());
    about.term(item.GetAboutTerm());
    topColour = std::string(item.topColour);
    footColour = std::string(item.footColour);
    betAmount = Formatter::AbbreviateNumberInit(bet.fee);
    showChests();
    chestInfoBtn.onClick = [this] { turn(true); };
    infoPanel.onClick = [this] { turn(false); };
    turn(false);
}

void BetRoomItemUI::showChests() {
    chests.hide();
    auto* won = assetsManager().BetCityData.find(std::to_string(city.get()));
    if (!won || won->maxChests < 1) return;
    std::string kinds;
    for (auto code : std::views::split(won->chestTypes, ','))
        if (auto name = app().the<Texts>().translate(chestTerm({code.begin(), code.end()})))
            kinds += (kinds.empty() ? "" : " · ") + *name;
    chests.show(!kinds.empty());
    chests.term("Chests_of_a_city", {{"X", kinds}});
    mostChests = std::to_string(won->maxChests);
}

void BetRoomItemUI::setSelected(bool on) {
    isSelected = on;
    turn(on && isTurned);
}

void BetRoomItemUI::turn(bool toBack) {
    if (toBack != isTurned) playClip(Clip::CardFlip);
    isTurned = toBack;
    for (auto* button : {&betBtn, &chestInfoBtn}) button->interactable = isSelected && !toBack;
    infoPanel.interactable = isSelected && toBack;
}
