#include "home/screen/StartSteps.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/LaunchRows.h"
#include "backend/hub/StatsSync.h"
#include "backend/links/DeepLinks.h"
#include "backend/notifications/GoldReminders.h"
#include "home/screen/MainMenuUI.h"
#include "matchui/livecall/LiveCallPrefs.h"
#include "rooms/hours/GoldRoom.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/Ranks.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shell/waiting/LoadingOverlay.h"
#include "store/assets/AssetsManager.h"

namespace {

/// Sets `done` to true. Returns false if it was already true.
bool markFirstTime(const Pref<bool>& done) {
    if (done) return false;
    done = true;
    return true;
}

void logTrickShotUsers(MainMenuUI&) {
    constexpr int FirstVersionWithTrickShots = 683;
    if (CommonUtill::GetVersionCode() < FirstVersionWithTrickShots) return;
    bool isFirstTime = markFirstTime(Prefs::IsSuperShotVersion);
    if (!isFirstTime) return;
    logEvent("SS_users");
    logEvent("WR_Users");
}

/// Logs an event if the player opens the home screen exactly 1, 7, 15 or 30 days after the first visit.
void logDaysEvent(MainMenuUI&) {
    using Store = LocalStorage;
    static constexpr struct {
        int day;
        const char* event;
        int (Store::*isLogged)() const;
        void (Store::*setLogged)(int);
    } milestones[] = {{1, "D1", &Store::isDay1EvetLogged, &Store::setD1EventLogged},
                      {7, "D7", &Store::isDay7EvetLogged, &Store::setD7EventLogged},
                      {15, "D15", &Store::isDay15EvetLogged, &Store::setD15EventLogged},
                      {30, "D30", &Store::isDay30EvetLogged, &Store::setD30EventLogged}};
    auto& store = localStorage();
    auto first = Dates::ReadDateTime(store.getStartDateTime());
    if (!first) return store.setStartDateTime(Dates::getCurrentDateTime());
    auto days = std::chrono::floor<std::chrono::days>(Dates::getLocalTime() - *first).count();
    for (auto& milestone : milestones) {
        if (milestone.day != days || (store.*milestone.isLogged)() == 1) continue;
        (store.*milestone.setLogged)(1);
        logEvent(milestone.event);
    }
}

/// Logs the coins and gems with which a new account starts.
void logFirstBalances(MainMenuUI&) {
    auto& online = onlineStats();
    bool hasWelcomeCoins = online.totalCoins > 0;
    if (!hasWelcomeCoins || !hub().isNewUser) return;
    hub().isNewUser = false;
    if (auto* analytics = find<Analytics>()) {
        using Currency = Constants::CURRENCY_NAME;
        using Placement = Constants::PLACEMENT_CURRENCY;
        constexpr auto Free = Constants::SOURCE_CURRENCY::FREE;
        // `WC` and `WG` stand for the welcome coins and the welcome gems.
        analytics->logEarnedVirtualCurrencyEvent(Currency::COINS, online.totalCoins, Placement::WC, Free);
        analytics->logEarnedVirtualCurrencyEvent(Currency::GEMS, online.totalGems, Placement::WG, Free);
    }
}

/// Equips a default striker, board, frame and tokens if the player uses none. Until the account is loaded,
/// does nothing: the defaults would overwrite the player's own choice.
void equipDefaults() {
    // The default striker, board, tokens and frame. The keys are those of `equippedKey`, the numbers are ids.
    static constexpr std::pair<const char*, int> defaults[] = {
        {"a0", 73}, {"a1", 74}, {"a2", 75}, {"a4", 77}};
    if (!statsSync().areStatsLoaded()) return;
    auto& equipped = equippedAssets();
    size_t countBefore = equipped.size();
    for (auto& [key, id] : defaults)
        if (!equipped.contains(key)) equipped[key] = id;
    bool hasChanged = equipped.size() > countBefore;
    if (hasChanged) statsSync().UpdateAssetsData();
}

/// Opens the popup for online matches again if the player has come back from the list of cities, `BetRoomUI`.
void reopenMatchPopup(MainMenuUI& home) {
    if (Prefs::IsComingFromBetRoom == 0) return;
    if (auto* live = home.modeEntry(HomeMode::Live)) live->onClick();
    Prefs::IsComingFromBetRoom.remove();
}

constexpr struct {
    HomeStart rank;
    void (*step)(MainMenuUI& home);
} startSteps[] = {
    {HomeStart::FirstGameStage,
     [](MainMenuUI&) {
         constexpr int Begun = 1, AllLogged = 3;
         if (Prefs::FTU_2_Gameplay >= Begun) Prefs::FTU_2_Gameplay = AllLogged;
     }},
    {HomeStart::TrickShotUsers, logTrickShotUsers},
    {HomeStart::HideOverlay,
     [](MainMenuUI&) {
         if (auto* overlay = find<LoadingOverlay>()) overlay->Hide();
     }},
    {HomeStart::Catalogue, [](MainMenuUI&) { assetsManager().GetAssetStoreData(); }},
    {HomeStart::GoldReminders,
     [](MainMenuUI&) {
         if (!GoldRoom::find()) return;
         bool isFirstVisit = !goldReminders().isStartSetNotification;
         goldReminders().isStartSetNotification = true;
         constexpr bool OncePerDay = true;
         if (isFirstVisit) goldReminders().SendGoldMode_Notification(OncePerDay);
     }},
    {HomeStart::UpdateCheck, [](MainMenuUI& home) { home.popups.askForUpdate(); }},
    {HomeStart::Retention, logDaysEvent},
    {HomeStart::Links, [](MainMenuUI& home) { deepLinks().loading = &home.loading; }},
    {HomeStart::Popups, [](MainMenuUI& home) { home.popups.handleLaunch(); }},
    {HomeStart::NewPlayer, logFirstBalances},
    {HomeStart::DefaultAssets,
     [](MainMenuUI& home) {
         statsSync().onStatsLoaded.connect(&home, equipDefaults);
         equipDefaults();
     }},
    {HomeStart::BackFromBetRoom, reopenMatchPopup},
    {HomeStart::LiveCallUsers,
     [](MainMenuUI&) {
         bool isFirstTime = markFirstTime(Prefs::IsOnlineNotifactionUsersEventLogged);
         if (isFirstTime) logEvent("Online_notification_users");
     }},
    {HomeStart::LaunchLog,
     [](MainMenuUI&) {
         if (!launchRows().IsGameLaunchBigQueryDataSend) launchRows().SendGameLaunchBigQueryData();
     }},
};

} // namespace

void addStartSteps() {
    for (auto [rank, step] : startSteps)
        homeStart().add(rank, [step = step](HomeScreen& home) { step(static_cast<MainMenuUI&>(home)); });
}
