#include "shared/session/UserPrefs.h"

#include "platform/Log.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/RewardPrefs.h"

#include <charconv>
#include <variant>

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

using Member = std::variant<bool UserPrefs::*, int UserPrefs::*, int64_t UserPrefs::*,
                            std::string UserPrefs::*, GameTypeEnum UserPrefs::*, GameModeEnum UserPrefs::*,
                            GameVSTypeEnum UserPrefs::*, TeamUpEnum UserPrefs::*, LeagueEnum UserPrefs::*>;

struct NamedMember {
    std::string_view name;
    Member member;
};

const NamedMember members[] = {
    {"GameType", &UserPrefs::GameType},
    {"GameMode", &UserPrefs::GameMode},
    {"GameVsType", &UserPrefs::GameVsType},
    {"TeamUpType", &UserPrefs::TeamUpType},
    {"IsGameRunning", &UserPrefs::IsGameRunning},
    {"SelectedLevel", &UserPrefs::SelectedLevel},
    {"Total_PowerAim", &UserPrefs::Total_PowerAim},
    {"isMatchStartFromOfflineToOnlineNotify", &UserPrefs::isMatchStartFromOfflineToOnlineNotify},
    {"DbOnline", &UserPrefs::DbOnline},
    {"IsKestroMode", &UserPrefs::IsKestroMode},
    {"enableTutorial_session", &UserPrefs::enableTutorial_session},
    {"PrivateRoom", &UserPrefs::PrivateRoom},
    {"Creator", &UserPrefs::Creator},
    {"PrivateRoomType", &UserPrefs::PrivateRoomType},
    {"RoomId", &UserPrefs::RoomId},
    {"TabNumber", &UserPrefs::TabNumber},
    {"ShopType", &UserPrefs::ShopType},
    {"LeagueType", &UserPrefs::LeagueType},
    {"MainMenuShownCount", &UserPrefs::MainMenuShownCount},
    {"LastShownSaleOrLockedDeal", &UserPrefs::LastShownSaleOrLockedDeal},
    {"isLeaguePopupShowing", &UserPrefs::isLeaguePopupShowing},
    {"OnlinePlayersCountDataReceivedSucessfully", &UserPrefs::OnlinePlayersCountDataReceivedSucessfully},
    {"onlinePlayersCountRunThreshold", &UserPrefs::onlinePlayersCountRunThreshold},
    {"SessionStartTime", &UserPrefs::SessionStartTime},
    {"LastInterstitialShown", &UserPrefs::LastInterstitialShown},
    {"InterstitialInterval", &UserPrefs::InterstitialInterval},
    {"SessionInterstitialInterval", &UserPrefs::SessionInterstitialInterval},
    {"CanShowInterstitial", &UserPrefs::CanShowInterstitial},
    {"isFirstInterstitialShown", &UserPrefs::isFirstInterstitialShown},
    {"isRemoveAdsPopupShown", &UserPrefs::isRemoveAdsPopupShown},
    {"UserCameBackFromGAmeScreen", &UserPrefs::UserCameBackFromGAmeScreen},
    {"IS_ANDROID_UPDATE_AVAILABLE", &UserPrefs::IS_ANDROID_UPDATE_AVAILABLE},
    {"UPDATE_VERSION", &UserPrefs::UPDATE_VERSION},
};

template <class T> std::optional<T> parse(std::string_view text) {
    if constexpr (std::is_same_v<T, std::string>) {
        return std::string(text);
    } else if constexpr (std::is_same_v<T, bool>) {
        return text == "true" ? std::optional(true) : text == "false" ? std::optional(false) : std::nullopt;
    } else if constexpr (std::is_enum_v<T>) {
        return valueOf<T>(text);
    } else {
        T number;
        auto end = text.data() + text.size();
        auto [rest, error] = std::from_chars(text.data(), end, number);
        return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
    }
}

} // namespace

bool UserPrefs::IsOnlineMode() const {
    return GameType == GameTypeEnum::MULTIPLAYER || GameType == GameTypeEnum::GOLD ||
           GameType == GameTypeEnum::PRIVATE;
}

bool UserPrefs::set(std::string_view field, std::string_view value) {
    for (auto& [name, member] : members)
        if (name == field)
            return std::visit(
                [&]<class T>(T UserPrefs::*member) {
                    auto parsed = parse<T>(value);
                    if (parsed) this->*member = std::move(*parsed);
                    return parsed.has_value();
                },
                member);
    return false;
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
