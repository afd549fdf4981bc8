#include "rewards/chests/ChestRewardUI.h"

#include "platform/Device.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "shell/language/LanguageTerms.h"

namespace {

constexpr double IdleSoundTime = 0.5, AutoCloseTime = 4.85;
/// The steps of showing one card, in seconds: the chest opens, the card turns over, is shown, and flies away.
constexpr double ChestOpenTime = 0.5, CardFlipTime = 0.45, CardShowTime = 1, CardFlightTime = 0.5;
/// After the last card, taps are ignored for this many seconds. Otherwise, a quick series of taps would close
/// the screen too early.
constexpr double ReadingTime = 0.4;

const SoundEffect& openingSound(std::string_view chestType) {
    if (chestType == "gm") return Clip::GMasterChestAction;
    if (chestType == "m") return Clip::MasterChestAction;
    if (chestType == "e") return Clip::EliteChestAction;
    return Clip::ProChestAction;
}

/// Keeps the shown amount, so that it doesn't reveal what the chest contains.
void freeze(Balance& balance) { balance.setFrozen(true); }
void unfreeze(Balance& balance) { balance.setFrozen(false); }

void stopIdleSound() {
    if (auto* sound = find<Sound>()) sound->StopEffects();
}

} // namespace

ChestRewardUI::ChestRewardUI(const ChestSlots::PendingChest& chest) : ChestRewardUI(chest.chestType) {
    chestSlots().ClaimChest_Cloud(chest, {this, [this](auto contents) { setContents(contents); }});
}

ChestRewardUI::ChestRewardUI(const std::string& chestType) : Screen("ChestRewardUI", Layer::Popup) {
    modal = true;
    ChestType = chestType;
    chestName.term(chestTerm(chestType));
    // The displayed balances must not reveal what the chest contains.
    freeze(coins);
    freeze(gems);
    ChestOpenButton.onClick = [this] { OnClick_ChestBox(); };
    shareBtn.onClick = [this] { OnClick_shareBtn(); };
    shareBtn.hide();
    tapToGetAssetCallout.hide();
    if (auto* sound = find<Sound>()) sound->PlayChestIdleSound(chestType);
    // After a moment, the chest opens without a tap, as soon as its contents have arrived.
    later("OnClick_ChestBox", IdleSoundTime, [this] {
        isAwaited = true;
        open();
    });
}

void ChestRewardUI::destroyed() {
    if (stage == Stage::Idle) stopIdleSound();
}

void ChestRewardUI::setContents(const std::optional<OpenedChest>& contents) {
    if (!contents) return destroy(); // a toast has shown the reason
    ChestCard* best = nullptr;
    for (auto& [id, reward] : contents->assets) {
        auto& card = cards.add(std::atoi(id.c_str()), reward);
        if (!best || card.score() > best->score()) best = &card;
    }
    if (best) best->isBest = true; // QML highlights this card
    if (contents->coins > 0) cards.add(ShopRedirection::Currency::Coins, contents->coins);
    if (contents->gems > 0) cards.add(ShopRedirection::Currency::Gems, contents->gems);
    remainingAssets = int(cards.size());
    if (cards.empty()) {
        ChestSlots::clearPendingChest(); // otherwise, the game would open this chest again
        return destroy();
    }
    open(); // does nothing until the player has seen the closed chest for a moment
}

void ChestRewardUI::OnClick_ChestBox() {
    switch (stage.get()) {
    case Stage::Idle:
        isAwaited = true; // the chest opens now, or when its contents have arrived
        return open();
    case Stage::Dealing:
        return ShowChestRewardData(); // the next card
    case Stage::Collected:
        if (app().time() >= closableAt) leave(); // earlier taps were meant for the last card
        return;
    case Stage::Leaving:
        return;
    }
}

/// Opens the chest once its contents have arrived and the player has seen the closed chest.
void ChestRewardUI::open() {
    bool isReady = isAwaited && !cards.empty();
    if (stage != Stage::Idle || !isReady) return;
    stopIdleSound();
    playClip(openingSound(ChestType.get()));
    stage = Stage::Dealing;
    ShowChestRewardData();
}

/// Shows the next card from the chest. Taps do nothing until the card has flown away, so only one card moves
/// at a time.
void ChestRewardUI::ShowChestRewardData() {
    ChestOpenButton.interactable = false;
    cards[dealtCount++].place = ChestCard::Place::Dealt;
    remainingAssets = int(cards.size() - dealtCount);
    playClip(Clip::CardThrow);
    later("Card_Rotote", ChestOpenTime, [] { playClip(Clip::CardFlip); });
    tapToGetAssetCallout.hide();
    later("LerpCard__ToProfile", ChestOpenTime + CardFlipTime + CardShowTime,
          [this] { LerpCard__ToProfile(); });
}

/// Lets the card fly to the player's balance or items. After that, a tap shows the next card.
void ChestRewardUI::LerpCard__ToProfile() {
    collectCard(cards[dealtCount - 1]);
    later("Arrived", CardFlightTime, [this] {
        if (dealtCount == cards.size()) return collectAll();
        ChestOpenButton.interactable = true;
        if (isHintShown) return;
        isHintShown = true;
        tapToGetAssetCallout.show();
    });
}

void ChestRewardUI::collectCard(ChestCard& card) {
    if (card.place == ChestCard::Place::Taken) return;
    card.place = ChestCard::Place::Taken;
    bool isItem = card.icon->empty();
    if (isItem) return; // only coins and gems have a balance
    bool isGems = card.icon.get() == "icons/gem.png";
    unfreeze(isGems ? gems : coins); // the balance now shows the new amount
    playClip(isGems ? Clip::GemCollect : Clip::CoinCollect);
}

void ChestRewardUI::collectAll() {
    // Stops the animation of the last card, in case the player has skipped it.
    for (auto* step : {"Card_Rotote", "LerpCard__ToProfile", "Arrived"}) cancel(step);
    ChestOpenButton.interactable = true;
    tapToGetAssetCallout.hide();
    shareBtn.show(find<DeviceActions>()); // hidden if the device can't share anything
    for (auto& card : cards) collectCard(card);
    remainingAssets = 0;
    stage = Stage::Collected;
    ChestSlots::clearPendingChest(); // the player has now seen all cards
    closableAt = app().time() + ReadingTime;
    later("Empty", AutoCloseTime, [this] { leave(); });
}

void ChestRewardUI::leave() {
    constexpr double FadeTime = 0.25;
    cancel("Empty");
    stage = Stage::Leaving;
    later("Gone", FadeTime, [this] { destroy(); });
}

bool ChestRewardUI::back() {
    if (stage == Stage::Dealing)
        collectAll(); // skips the remaining cards
    else if (stage == Stage::Idle && isAwaited)
        destroy(); // no answer yet: the chest can be opened again later
    else
        OnClick_ChestBox();
    return true;
}

void ChestRewardUI::OnClick_shareBtn() {
    constexpr bool WithAnyApp = true;
    cancel("Empty"); // the screen stays open until the player returns from sharing
    auto text = app().singleton<Texts>().translate(LanguageTerms::ShareMessage_OnOpenChest,
                                                   {{"t", chestName.text()}});
    CommonUtill::ShareTextInAnroid(WithAnyApp, text.value_or("") + "\n\n" + Constants::dynamicLinkUrl,
                                   "Invite");
}
