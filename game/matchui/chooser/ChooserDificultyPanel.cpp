#include "matchui/chooser/ChooserDificultyPanel.h"

#include "match/board/BoardPrefs.h"
#include "match/computer/ComputerPrefs.h"
#include "matchui/offer/PowerAimOffer.h"
#include "platform/Record.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Sound.h"
#include "shell/SceneManager.h"

namespace {

constexpr AITier Tiers[] = {AITier::EASY, AITier::MEDIUM, AITier::HARD};

} // namespace

ChooserDificultyPanel::ChooserDificultyPanel(Node& chooser, const ChosenMatch& match)
    : Group(chooser, "dificultyPopup"), match(match) {
    hide();
    togglesBtn.onChange = [](int index) { Prefs::AITier = Tiers[index]; };
    kindTabs.onChange = [this](int kind) { ShowKind(OfflineAssetsType(kind)); };
    cardScrollRect.OnSelectedCardChange = [this](int index) { CardChanged(index); };
    StartBtn.onClick = [this] { OnClickStart(); };
}

/// Called each time the panel opens.
void ChooserDificultyPanel::enabled() {
    bool isPeopleOnly =
        match.IsLocalType() || (match.IsTeamUpMode() && match.TeamUpType == TeamUpEnum::VSDUO);
    // Without a computer player, there is no strength to choose.
    for (auto* toggle : {&easyBtn, &mediumBtn, &hardBtn}) toggle->show(!isPeopleOnly);
    // If the panel has been open before, the row of items only returns to the last selected card.
    if (isInitialized) return cardScrollRect.SelectCard(cardScrollRect.selectedCardIndex);
    isInitialized = true;
    initialize();
}

void ChooserDificultyPanel::initialize() {
    constexpr int Medium = 1; // index in `Tiers`
    togglesBtn.select(Medium);
    Prefs::AITier = AITier::MEDIUM;
    selectedAssets = {{"BOARD", 1}, {"STRIKER", 5}, {"TOKENS", 9}}; // the ids of the default items
    Prefs::AssetsInUse = recordText(selectedAssets);
    // Offer locked items only if the player can watch videos to unlock them.
    for (auto& item : CarromAssets::all())
        if (hasRewardedVideos() || item.LoadAssetsState() == CarromAssets::Unlocked)
            assets_Items.add(item, *this);

    // Start at the last card and scroll to the first, so that players see all items.
    cardScrollRect.SetupCardScroll(int(assets_Items.size()));
    cardScrollRect.DirectSelectCard(int(assets_Items.size()) - 1);
    later("ScrollToZero", 0.4, [this] { cardScrollRect.ScrollToCardInTime(0, 3); });
}

// --- Looks

bool ChooserDificultyPanel::AmSelected(OfflineAssetsType type, int id) const {
    auto* selected = selectedAssets.find(nameOf(type));
    return selected && *selected == id;
}

void ChooserDificultyPanel::SetInUse(OfflineAssetsType type, int id) {
    selectedAssets[nameOf(type)] = id;
    Prefs::AssetsInUse = recordText(selectedAssets);
    UpdateCardUI();
}

void ChooserDificultyPanel::UpdateCardUI() {
    KindTab* tabs[] = {&boardTab, &tokensTab, &strikerTab};
    for (auto& card : assets_Items) {
        card.OnSelected();
        if (card.state == CarromAssets::InUse) tabs[int(card.item.Type)]->picture = card.picture.get();
    }
}

void ChooserDificultyPanel::CardChanged(int index) {
    cancel("ScrollToZero"); // stop the automatic scrolling, because the player has selected a card
    currentInView = index;
    kindTabs.select(int(assets_Items[size_t(index)].item.Type));
    UpdateCardUI();
}

void ChooserDificultyPanel::ShowKind(OfflineAssetsType type) {
    for (auto& card : assets_Items) {
        if (card.item.Type != type || card.state != CarromAssets::InUse) continue;
        int index = assets_Items.indexOf(card);
        cardScrollRect.ScrollToCardInTime(index, 0.4);
        return CardChanged(index);
    }
}

// --- Start

void ChooserDificultyPanel::OnClickStart() {
    if (isStarting) return;
    isStarting = true;
    FireAnalytics(match);
    // Team matches have their own preference for the computer's strength. Set it to the strength chosen here.
    if (match.IsTeamUpMode()) Prefs::AITier2 = Prefs::AITier.get();
    // Starts the match, but can first offer the player a power aim, which previews shots. `isStarting`
    // becomes false again if the match can't be opened.
    PowerAimOffer::propose(match, {this, [this] { isStarting = LoadGamePlay(match); }});
}

bool ChooserDificultyPanel::LoadGamePlay(const ChosenMatch& match) {
    if (!sceneManager().startMatch(match)) return false;
    if (auto* sound = find<Sound>()) sound->PlayGameMusic();
    return true;
}

void ChooserDificultyPanel::FireAnalytics(const ChosenMatch& match) {
    auto* analytics = find<Analytics>();
    if (!analytics) return;
    bool isTeamUp = match.IsTeamUpMode();
    bool isAgainstComputer = isTeamUp ? match.TeamUpType == TeamUpEnum::SOLO : match.IsComputerType();
    // In the order of `GameModeEnum`: the name for two players, and the name for teams.
    constexpr const char* Variants[][2] = {
        {"BW", "team_BW"}, {"FreeStyle", "team_Freestyle"}, {"Discpool", "team_Discpool"}};
    analytics->logEvent("select_content", {{"content_type", isAgainstComputer ? "computer" : "local"},
                                           {"item_id", Variants[int(match.GameMode)][isTeamUp]}});
}
