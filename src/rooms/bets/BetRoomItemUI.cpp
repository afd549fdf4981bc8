/*
 * Fills a city's card from its bet and from a table of texts picked by the city's design number.
 * Every change of side passes through turn, which derives what can be touched from the side shown
 * and from whether the card is selected. A card begins unselected on its front, so its buttons
 * rest until setSelected(true).
 */
#include "rooms/bets/BetRoomItemUI.h"

#include "shared/BetRoomItemList.h"
#include "shared/Formatter.h"
#include "shared/services/AssetCatalogue.h"
#include "shared/services/Clips.h"

namespace {

/// By design.
constexpr struct {
    const char *name, *about;
} Cities[] = {{"City_India", "About_India"},
              {"City_Singapore", "About_Singapore"},
              {"City_France", "About_France"},
              {"City_London", "About_London"},
              {"City_USA", "About_USA"}};
// design indexes this table, so a city added to only one of the two lists stops the build.
static_assert(std::size(Cities) == std::size(BetRoomItemList::names));

} // namespace

BetRoomItemUI::BetRoomItemUI(const BetRooms::City& city) : BetOffer(city) {
    itemName.term(Cities[city.design].name);
    about.term(Cities[city.design].about);
    betAmount = Formatter::AbbreviateNumberInit(bet.a);
    tokens = std::to_string(bet.t);
    showChests();
    chestInfoBtn.onClick = [this] { turn(true); };
    infoPanel.onClick = [this] { turn(false); };
    turn(false);
}

void BetRoomItemUI::showChests() {
    chests.hide();
    auto* catalogue = find<AssetCatalogue>();
    auto all = catalogue ? catalogue->BetCityData() : BetDataClass();
    auto* won = all.find(std::to_string(design.get()));
    if (!won || won->u < 1) return;
    std::string kinds;
    // With "02" in won->c the text names the Standard and the Epic chest, in this fixed order.
    for (auto [code, term] : {std::pair{'0', "Chest_Standard"}, {'1', "Chest_Rare"}, {'2', "Chest_Epic"}})
        if (won->c.find(code) != won->c.npos)
            kinds += (kinds.empty() ? "" : ", ") + app().the<Texts>().translate(term).value_or("");
    chests.show(!kinds.empty());
    chests.term("Chests_of_a_city", {{"Param1", std::to_string(won->u)}, {"Param2", kinds}});
}

void BetRoomItemUI::setSelected(bool on) {
    isSelected = on;
    // A card that stays selected keeps its side; the call then only refreshes the buttons.
    turn(on && isTurned);
}

void BetRoomItemUI::turn(bool toBack) {
    if (toBack != isTurned) playClip(Clip::CardFlip);
    isTurned = toBack;
    for (auto* button : {&betBtn, &chestInfoBtn}) button->interactable = isSelected && !toBack;
    infoPanel.interactable = isSelected && toBack;
}
