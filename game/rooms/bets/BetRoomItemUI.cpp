#include "rooms/bets/BetRoomItemUI.h"

#include "records/BetRoomItemList.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"
#include "store/assets/AssetsManager.h"

#include <algorithm>
#include <ranges>

namespace {

/// By design.
constexpr struct {
    const char *name, *about;
} Cities[] = {{"City_India", "About_India"},
              {"City_Singapore", "About_Singapore"},
              {"City_France", "About_France"},
              {"City_London", "About_London"},
              {"City_USA", "About_USA"}};
constexpr std::pair<std::string_view, const char*> ChestKinds[] = {
    {"p", "Chest_Pro"}, {"e", "Chest_Elite"}, {"m", "Chest_Master"}, {"gm", "Chest_Grand_Master"}};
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
    auto* won = assetsManager().BetCityData.find(std::to_string(design.get()));
    if (!won || won->u < 1) return;
    std::string kinds;
    for (auto code : std::views::split(won->c, ','))
        for (auto& [kind, term] : ChestKinds)
            if (std::ranges::equal(code, kind))
                kinds += (kinds.empty() ? "" : ", ") + app().the<Texts>().translate(term).value_or("");
    chests.show(!kinds.empty());
    chests.term("Chests_of_a_city", {{"X", kinds}});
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
