#include "shared/session/UserPrefs.h"

#include "platform/Log.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/session/SetByName.h"

namespace {

/// What the game itself brings for a preference.
template <class R> R builtIn(const Pref<std::string>& row) {
    return readRecordText<R>(std::get<std::string_view>(row.missing)).value();
}

/// The record kept, or else the stored text decoded. Null when nothing is stored or it can't be read.
template <class R> R* kept(std::optional<R>& cache, const std::string& stored) {
    if (!cache && !stored.empty()) {
        auto read = readRecordText<R>(stored);
        if (!read) logFailure("stored record refused: " + read.problem);
        cache = std::move(read);
    }
    return cache ? &*cache : nullptr;
}

} // namespace

bool UserPrefs::set(std::string_view field, std::string_view value) {
    static constexpr std::tuple members{
        std::pair{"IsGameRunning", &UserPrefs::IsGameRunning},
        std::pair{"Total_PowerAim", &UserPrefs::Total_PowerAim},
        std::pair{"DbOnline", &UserPrefs::DbOnline},
        std::pair{"enableTutorial_session", &UserPrefs::enableTutorial_session},
        std::pair{"TabNumber", &UserPrefs::TabNumber},
        std::pair{"ShopType", &UserPrefs::ShopType},
        std::pair{"LeagueType", &UserPrefs::LeagueType},
        std::pair{"MainMenuShownCount", &UserPrefs::MainMenuShownCount},
        std::pair{"LastShownSaleOrLockedDeal", &UserPrefs::LastShownSaleOrLockedDeal},
        std::pair{"isLeaguePopupShowing", &UserPrefs::isLeaguePopupShowing},
        std::pair{"OnlinePlayersCountDataReceivedSucessfully",
                  &UserPrefs::OnlinePlayersCountDataReceivedSucessfully},
        std::pair{"onlinePlayersCountRunThreshold", &UserPrefs::onlinePlayersCountRunThreshold},
        std::pair{"SessionStartTime", &UserPrefs::SessionStartTime},
        std::pair{"LastInterstitialShown", &UserPrefs::LastInterstitialShown},
        std::pair{"InterstitialInterval", &UserPrefs::InterstitialInterval},
        std::pair{"SessionInterstitialInterval", &UserPrefs::SessionInterstitialInterval},
        std::pair{"CanShowInterstitial", &UserPrefs::CanShowInterstitial},
        std::pair{"isFirstInterstitialShown", &UserPrefs::isFirstInterstitialShown},
        std::pair{"isRemoveAdsPopupShown", &UserPrefs::isRemoveAdsPopupShown},
        std::pair{"UserCameBackFromGAmeScreen", &UserPrefs::UserCameBackFromGAmeScreen},
        std::pair{"IS_ANDROID_UPDATE_AVAILABLE", &UserPrefs::IS_ANDROID_UPDATE_AVAILABLE},
        std::pair{"UPDATE_VERSION", &UserPrefs::UPDATE_VERSION},
    };
    return setByName(*this, field, value, members);
}

// --- Records

UserStats_Node& UserPrefs::PlayerStats() {
    if (!kept(nodeY, Prefs::PlayerStats)) nodeY = builtIn<UserStats_Node>(Prefs::PlayerStats);
    return *nodeY;
}

void UserPrefs::SetPlayerStats(std::optional<UserStats_Node> stats) {
    if (stats) Prefs::PlayerStats = recordText(*stats);
    nodeY = std::move(stats);
}

void UserPrefs::StorePlayerStats() { Prefs::PlayerStats = recordText(PlayerStats()); }

TextMap<int> UserPrefs::XpList() {
    auto received = readRecordText<TextMap<int>>(Prefs::XpMap.get());
    return received ? *received : builtIn<TextMap<int>>(Prefs::XpMap);
}

LockedDealsData* UserPrefs::SavedLockedDealsData() {
    return kept(savedlockedDealsData, Prefs::SavedLockedDealsData);
}

void UserPrefs::SetSavedLockedDealsData(std::optional<LockedDealsData> deals) {
    if (deals) Prefs::SavedLockedDealsData = recordText(*deals);
    savedlockedDealsData = std::move(deals);
}

void UserPrefs::ResetLockedDealData() {
    Prefs::SavedLockedDealsData = "";
    savedlockedDealsData.reset();
}

bool UserPrefs::IsAllDealsClaimed() {
    auto* deals = SavedLockedDealsData();
    return deals && deals->allClaimed();
}

PiggyBankResponseData* UserPrefs::SavedPiggyBankData() {
    return kept(savedPiggyBankData, Prefs::SavedPiggyBankData);
}

void UserPrefs::SetSavedPiggyBankData(std::optional<PiggyBankResponseData> bank) {
    if (bank) Prefs::SavedPiggyBankData = recordText(*bank);
    savedPiggyBankData = std::move(bank);
}

bool UserPrefs::IsAllPiggyBankClaimed() {
    auto* bank = SavedPiggyBankData();
    return bank && bank->allClaimed();
}

bool UserPrefs::IsCurrentPiggyBankisFull() {
    auto* bank = SavedPiggyBankData();
    return bank && bank->currentIsFull();
}

// --- Tutorials

bool UserPrefs::Tutorial() { return isTutorialDue(_tutorialShown, Prefs::canShowTutorial); }
bool UserPrefs::Tutorial2() { return isTutorialDue(_tutorialShown2, Prefs::canShowTutorial2); }

void UserPrefs::SetTutorial(bool due) {
    _tutorialShown = !due;
    Prefs::canShowTutorial = due;
}

void UserPrefs::SetTutorial2(bool due) {
    _tutorialShown2 = !due;
    Prefs::canShowTutorial2 = due;
}

bool UserPrefs::hasPlayed() {
    auto& stats = PlayerStats();
    return stats.multiplayerStats.totalPlayed >= 1 || stats.challengeStats.level >= 1 ||
           stats.soloStats.playedCount >= 1;
}

bool UserPrefs::isNewPlayer() { return !hasPlayed() && (Prefs::canShowTutorial || Prefs::canShowTutorial2); }

bool UserPrefs::isTutorialDue(bool& shown, const Pref<bool>& stored) {
    if (shown) return false;
    if (!hasPlayed()) return stored;
    stored = false;
    shown = true;
    return enableTutorial_session;
}
