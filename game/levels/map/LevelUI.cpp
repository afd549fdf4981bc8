#include "levels/map/LevelUI.h"

#include "backend/hub/StatsSync.h"
#include "backend/social/FacebookHandler.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/catalogue/LevelProgress.h"
#include "matchui/offer/PowerAimOffer.h"
#include "shared/Portrait.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/LevelCelebration.h"
#include "shared/services/RatingPrompt.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/waiting/LoadingOverlay.h"

#include <cmath>

namespace {

/// The number of `LevelHolder`s. Each shows one block of levels. Three are enough, because a block is taller
/// than the screen.
constexpr int HolderCount = 3;

/// Marks levels that the player has won on another device. Otherwise, the server's statistics would count
/// this player twice.
void markEarlierWins() {
    int nextLevel = LevelProgress::nextLevel();
    bool hasReported = Prefs::LevelEntryFirstTime != -1 || Prefs::LevelCompletionFirstTime != -1;
    if (nextLevel == 0 || hasReported) return;
    Prefs::LevelEntryFirstTime = nextLevel;
    Prefs::LevelCompletionFirstTime = nextLevel - 1;
}

} // namespace

LevelUI::LevelUI() : Screen("LevelUI", Layer::Scene) {
    auto& manager = levelManager();
    isTutorialDue = tutorials().Tutorial2(); // true if a new player must play the first level next
    // True if the player has pressed "Next" after a level. Reset, so that only this visit offers the level.
    mustOfferNextLevel = std::exchange(manager.IsComingFromGame, false);

    int startPosition = isTutorialDue ? 0 : manager.SelectedLevel;
    int lastPosition = manager.blockCount() * LevelNumbers::BlockSize - 1;
    opensAt = std::max(0, std::min(startPosition, lastPosition));
    scroll.value = opensAt / LevelNumbers::BlockSize;
    scroll.value.onChange.connect(this, [this](double) { showBlocks(); });
    refresh();

    BackBtn.onClick = [this] { back(); };
    CurrentLevelBtn.onClick = [this] { openLevel(current); };
    facebook().onAvatar.connect(this, [this] { showPlayer(); });
}

void LevelUI::started() {
    if (auto* overlay = find<LoadingOverlay>()) overlay->Hide();
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Level Scene");
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    // Tells the player if they have reached a new level of experience.
    if (auto* feast = find<LevelCelebration>()) feast->showNotification();
    if (blocks == 0) return;        // there are no levels to play
    Prefs::TutorialSession = false; // ends the logging of a new player's first matches
    later("ShowAds", 0.16, [this] { ShowAds(); });
    auto* prompt = find<RatingPrompt>();
    bool hasJustWon = std::exchange(levelManager().CanShowReviewPopup, false);
    if (hasJustWon && prompt) prompt->ShowReviewPopup();
    lastCoveredAt = app().time();  // `offerNextLevel` waits for a moment after this time
    statsSync().getAllStatsOnce(); // the player may have won levels on another device
}

void LevelUI::frame() {
    // Update the map when new progress has been loaded from the player's account.
    if (MapProgress::now() != progress) refresh();
    if (mustOfferNextLevel) offerNextLevel();
}

/// Shows the player's current progress on the map.
void LevelUI::refresh() {
    progress = MapProgress::now();
    blocks = progress.blockCount;
    if (blocks > 0) markEarlierWins();     // so that wins on another device aren't reported again
    guiding = isTutorialDue && blocks > 0; // the player can only press the first level
    current = guiding ? 0 : progress.nextLevel;
    CurrentLevelBtn.show(current < progress.levelCount());
    starsText = formatStars(progress.stars(0, progress.levelCount()), progress.levelCount());
    starsText.show(blocks > 0);
    showPlayer();

    // Each holder in `contectView` shows one block of levels. While the map scrolls, `showBlocks` reuses the
    // holders for other blocks.
    auto holders = size_t(std::min(HolderCount, progress.blockCount));
    while (contectView.size() > holders) contectView.remove(contectView[holders]);
    while (contectView.size() < holders) contectView.add([this](int position) { openLevel(position); });
    scroll.interactable = !guiding;
    scroll.max = std::max(0, blocks - 1);
    scroll.value = std::min(scroll.value.get(), scroll.max.get());
    showBlocks();
}

// Fills the `LevelHolder`s with the blocks near the middle of the screen. A visible block keeps its holder
// while the map scrolls.
void LevelUI::showBlocks() {
    int holders = int(contectView.size());
    int first = std::clamp(int(std::lround(scroll.value)) - HolderCount / 2, 0, blocks - holders);
    for (int block = first; block < first + holders; ++block)
        contectView[size_t(block % holders)].setUp(block, progress, guiding);
}

void LevelUI::showPlayer() {
    auto shown = ownPortrait();
    portrait.source = shown.avatar;
    frameImg.source = shown.frame;
}

void LevelUI::ShowAds() {
    auto* ads = find<Ads>();
    if (!ads || isTutorialDue || !takesTouches()) return;
    if (ads->canShow(InterstitialAd::Level))
        ads->show(InterstitialAd::Level);
    else
        ads->request(InterstitialAd::Level);
}

// Opens the popup of the next level. Waits until no other popup, such as the rating prompt, covers the map.
void LevelUI::offerNextLevel() {
    constexpr double SettleSeconds = 0.15;
    auto* prompt = find<RatingPrompt>();
    // While a popup covers the map, no button of the map can be touched.
    bool isCovered = !BackBtn.canTouch() || (prompt && prompt->isPromptDue());
    if (isCovered) lastCoveredAt = app().time();
    if (app().time() < lastCoveredAt + SettleSeconds) return;
    mustOfferNextLevel = false;
    if (CurrentLevelBtn.shown()) openLevel(current);
}

/// Returns whether the list has a level at `position`. If not, a toast tells the player.
bool LevelUI::checkLevel(int position) const {
    if (position >= 0 && size_t(position) < levelManager().LevelList.size()) return true;
    showToast("Level_not_defined");
    return false;
}

/// Opens the popup of a level. If the player has already reached the level, they can start it there.
void LevelUI::openLevel(int position) {
    mustOfferNextLevel = false;
    if (!checkLevel(position)) return; // there is no such level; `checkLevel` has shown a toast
    bool isLocked = position > progress.nextLevel;
    if (isLocked) {
        popup = &parent()->make<LevelPopup>(position);
        return;
    }
    auto& manager = levelManager();
    manager.SelectedLevel = position;
    popup =
        &parent()->make<LevelPopup>(position, manager.LevelList[size_t(position)], progress.stars(position));
    popup->saveBtn.onClick = [this, position] { ClickOnYes(position); };
}

/// Called when the player presses "Play" in a level's popup.
void LevelUI::ClickOnYes(int position) {
    popup->HideAnim();
    if (!checkLevel(position)) return; // there is no such level; `checkLevel` has shown a toast
    // A player who closed the game during the first tutorial must finish the tutorial before the first level.
    if (tutorials().Tutorial()) return void(sceneManager().startMatch({.GameType = GameTypeEnum::TUTORIAL}));
    isStarting = true;
    ChosenMatch level{.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = position};
    // Starts the level, but can first offer the player a power aim.
    PowerAimOffer::propose(level, {this, [this, level] { LoadGamePlay(level); }});
}

void LevelUI::LoadGamePlay(const ChosenMatch& level) {
    isStarting = false;
    if (!checkLevel(level.SelectedLevel) || !sceneManager().startMatch(level)) return;
    if (auto* sound = find<Sound>()) sound->PlayGameMusic();
}

bool LevelUI::takesTouches() const { return !isStarting && !sceneManager().isLeaving(); }

bool LevelUI::back() {
    if (!takesTouches()) return true;
    userPrefs().TabNumber = TabNumber::Home;
    if (tutorials().Tutorial()) tutorials().SetTutorial(false); // leaving the map skips the tutorial
    sceneManager().GoToMainMenu();
    return true;
}
