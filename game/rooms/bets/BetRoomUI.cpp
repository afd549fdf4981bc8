#include "rooms/bets/BetRoomUI.h"

#include "match/striker/StrikerCatalogue.h"
#include "rooms/bets/BetEntry.h"
#include "rooms/bets/StrikerPopup.h"
#include "shared/GameTerms.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shell/SceneManager.h"
#include "shell/home/PartnerEntry.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"
#include "store/shop/ShopPopup.h"

BetRoomUI::BetRoomUI() : Screen("BetRoomUI", Layer::Scene) {
    auto& match = sceneManager().matchToBetOn;
    vsmode.term("X_vs_X", {{"X", match.IsGame2VS2() ? "2" : "1"}});
    variant.term(variantTerm(match.GameMode));
    BackBtn.onClick = [fourSeats = match.IsGame2VS2()] {
        // Makes the home screen open the popup for online matches again. The value 2 selects four players
        // there.
        if (BetEntry::goHome()) Prefs::IsComingFromBetRoom = fourSeats ? 2 : 1;
    };
    connectShopButtons(topBar);
    topBar.player.onRefresh.connect(this, [this] {
        for (auto& room : rooms) room.checkBetLock();
    });
    LoadBetRooms(match);
    strikerBtn.show(!rooms.empty() && AssetsManager::isActive() && !strikerCatalogue().empty());
    strikerBtn.onClick = [this] { parent()->make<StrikerPopup>(); };
    assetsManager().onChanged.connect(this, [this] { showStriker(); });
    showStriker();
    // This icon opens the tournaments of a partner company, if the game has such a partner.
    _kestroIcon.hide();
    if (auto* partner = find<Partner>()) make<PartnerEntry>(_kestroIcon, *partner);
}

void BetRoomUI::LoadBetRooms(const ChosenMatch& match) {
    auto cities = BetRooms::cities(match);
    cardScrollRect.doScaling = true; // despite its name, lets each card play the music of its city
    for (auto& city : cities) {
        rooms.add(city);
        cardScrollRect.musicCities.push_back(city.cityIndex);
    }
    cardScrollRect.selectedCardIndex.onChange.connect(this, [this](int card) { select(card); });
    cardScrollRect.SetupCardScroll(int(cities.size()));
    // At first, shows the most expensive city that the player can easily afford.
    cardScrollRect.DirectSelectCard(int(BetRooms::suggestedCity(cities).value_or(0)));
    select(cardScrollRect.selectedCardIndex);
}

void BetRoomUI::select(int card) {
    for (auto& room : rooms) room.setSelected(rooms.indexOf(room) == card);
    bool isSwipe = cardScrollRect.drag.held; // a pressed button plays its own click
    if (isSwipe) playClip(Clip::Button);
}

void BetRoomUI::showStriker() {
    striker = AssetImages(StrikerPopup::equippedStriker(), AssetType::STRIKER).look;
}

void BetRoomUI::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Bet Room Scene");
    playClip(Clip::Bet);
}

/// The back key opens the home screen. Unlike `BackBtn`, it doesn't open the popup for online matches there.
bool BetRoomUI::back() {
    BetEntry::goHome();
    return true;
}
