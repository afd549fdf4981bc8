#include "home/screen/PlayButtons.h"

#include "backend/hub/MatchRecord.h"
#include "home/screen/DiscPoolPopup.h"
#include "home/screen/HomeAB.h"
#include "match/aim/AimPrefs.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "records/PlayerStatus.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Campaign.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/services/VoiceController.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "shell/home/WaysToPlay.h"
#include "shell/queue/HomePopupQueue.h"

using enum GameTypeEnum;

namespace {

/// Loads a rewarded video for players who have few power aims and have passed the first level.
void LoadRewardAds() {
    auto* ads = find<Ads>();
    if (!ads) return;
    bool needsPowerAims = Prefs::IsPowerUp_Active &&
                          soloStats().total_PowerAim < Prefs::PowerUp_Striker_Collect &&
                          campaignStats().level >= 1;
    // `HigheCpm` is the best-paid video. If it is loaded, it is shown instead of `PowerUpOnLevel`.
    bool hasVideo = ads->isLoaded(RewardedAd::PowerUpOnLevel) || ads->isLoaded(RewardedAd::HigheCpm);
    if (needsPowerAims && !hasVideo) ads->load(RewardedAd::PowerUpOnLevel);
}

} // namespace

PlayButtons::PlayButtons(Node& pages, HomeScreen& home)
    : HomePage(pages, "PlayButtons", TabNumber::Home, "home", "HOME"), home(home) {
    using enum HomeMode;
    const struct {
        HomeMode mode;
        bool isAvailable;
        const char *name, *picture, *sign, *term;
        std::function<void()> press;
    } modes[] = {
        {Live, app().scenes().has(SceneManager::onlineMatchSceneName1), "OnlineMatchBtn",
         "chooser/carrom.jpg", "globe", "LIVE_MATCH_Main_Menu", [this] { OnlineMatchBtn_OnClick(); }},
        {Practice, true, "PracticeBtn", "home/computer.jpg", "robot", "COMPUTER",
         [this] { OnClickPractice(); }},
        {Levels, find<Campaign>() != nullptr, "LevelMatchBtn", "home/levels.jpg", "star", "offline_levels",
         [this] { LevelMatchBtn_OnClick(); }},
        {Local, true, "LocalMatchBtn", "home/two.jpg", "friends", "LOCAL_Main_Menu",
         [this] { LocalMatchBtn_OnClick(); }},
        {DiscPool, true, "StartDiscPoolBtn", "chooser/discpool.jpg", "board", "Disc_pool",
         [] {
             homePopupQueue().ShowOverlayPopup({HomePopupType::ModeSelectionPopup,
                                                [](Object& scene) { return &scene.make<DiscPoolPopup>(); }});
         }},
    };
    for (auto& row : modes) {
        if (!row.isAvailable) continue;
        auto& entry = addMode(row.mode, row.name, row.picture, row.term);
        entry.sign = row.sign;
        entry.onClick = row.press;
        // Marks the mode in which the players can talk to each other.
        entry.voice = row.mode == Live && VoiceController::getVoiceStatus() != VoiceController::NoVoice;
    }
}

/// Adds a button that starts a kind of match.
HomeEntry& PlayButtons::addMode(HomeMode mode, const char* name, std::string picture, std::string term) {
    auto& entry = ways.make<HomeEntry>(ways, name, std::move(picture), std::move(term));
    entries[mode] = &entry;
    // The new button may move the others. The place of each is the number of buttons before it. For one group
    // of an A/B test, `positionOf` swaps two buttons.
    for (auto& [movedMode, movedEntry] : entries) {
        auto isBefore = [position = HomeAB::positionOf(movedMode)](auto& other) {
            return HomeAB::positionOf(other.first) < position;
        };
        movedEntry->place = int(std::ranges::count_if(entries, isBefore));
    }
    wayCount = int(entries.size());
    return entry;
}

HomeEntry* PlayButtons::modeEntry(HomeMode mode) const {
    auto found = entries.find(mode);
    return found == entries.end() ? nullptr : found->second;
}

/// Places icons alternately on the left and the right side. Hidden icons count too, so that no icon ever
/// changes sides.
void PlayButtons::placeIcons() {
    int shownCount[2] = {}, side = 0; // 0 is the left side, 1 the right
    for (auto* node : icons.nodes()) {
        auto& icon = static_cast<HomeEntry&>(*node);
        if (icon.shown()) {
            int row = shownCount[side]++;
            icon.place = 2 * row + side;
        }
        side = 1 - side;
    }
    iconRows = std::max(shownCount[0], shownCount[1]);
}

/// Shows popups that were queued while the player was on another page.
void PlayButtons::onPageShown(bool) { homePopupQueue().ShowPopupFromQueue(); }

void PlayButtons::enableOnly(HomeEntry& enabledEntry) {
    for (auto& [mode, entry] : entries) entry->interactable = entry == &enabledEntry;
    icons.interactable = false;
    keptPlace = enabledEntry.place.get();
}

/// Lets the player choose the settings of a match. If they choose a private match, `callback` gets it.
void PlayButtons::ShowGameTypePopup(const ChosenMatch& match, Reply<ChosenMatch> callback,
                                    std::optional<ChosenMatch> interrupted) {
    if (!popup || popup->leaving)
        homePopupQueue().ShowOverlayPopup({HomePopupType::ModeSelectionPopup, [this](Object& scene) {
                                               popup = &scene.make<ChooseModePopUp>();
                                               return popup.get();
                                           }});
    bool isLocal = match.IsLocalType() || match.IsTeamUpMode();
    // `interrupted` is a private match that the player was setting up. Closing the popup returns to it.
    popup->ShowPopup(isLocal ? ChooseModePopUp::Local : ChooseModePopUp::Usual, match, std::move(callback),
                     std::move(interrupted));
}

/// Returns to a running match, or starts a new one against players on other devices.
void PlayButtons::OnlineMatchBtn_OnClick() {
    if (!home.checkAppVersion()) return; // the player has been asked to update the app
    if (!Prefs::IsMultiplayerActive) return showToast("Coming_Soon!");
    FireAnalytics("LiveMatch");
    if (!home.checkLogin()) return; // a sign-in has been started
    auto runningMatch = localStorage().runningMatch();
    if (runningMatch) return ReConnectToOldGame(*runningMatch);
    // In this popup, the player first chooses the rules, and then a city with its fee.
    if (Prefs::IsBetRoomActive && app().scenes().has(SceneManager::cityBetSceneName))
        return ShowGameTypePopup({.GameType = MULTIPLAYER});
    auto fee = CommonUtill::getCoinFromBetId(Prefs::Default_Bet);
    if (!fee) return showToast("Try_After_sometime");
    if (requireFee(*fee)) // otherwise, the player has seen an offer for coins
        sceneManager().startMatch({.GameType = MULTIPLAYER, .Selected_BetID = Prefs::Default_Bet});
}

void PlayButtons::OnClickPractice() {
    adBreaks().CanShowInterstitial = true; // an advert may be shown before the match
    if (auto* ads = find<Ads>(); ads && !ads->canShow(InterstitialAd::Computer))
        ads->request(InterstitialAd::Computer);
    FireAnalytics("practice");
    ShowGameTypePopup({.GameType = COMPUTER});
}

void PlayButtons::LocalMatchBtn_OnClick() {
    adBreaks().CanShowInterstitial = true;
    FireAnalytics("local");
    ShowGameTypePopup({.GameType = LOCAL});
}

void PlayButtons::LevelMatchBtn_OnClick() {
    if (tutorials().Tutorial()) return void(sceneManager().GoToLevel());
    FireAnalytics("level");
    if (auto* campaign = find<Campaign>(); campaign && campaign->hasLevels() && !tutorials().isNewPlayer())
        LoadRewardAds();
    sceneManager().GoToLevel();
}
