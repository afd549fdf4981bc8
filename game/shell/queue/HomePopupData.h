#pragma once

#include <functional>

class Object;
class PopupAnimation;

/// The kinds of popups on the home screen. `PopupQueueData` refers to them by number, so new ones must be
/// added at the end.
enum class HomePopupType {
    AppBlock,
    FacebookWelcomePopup,
    GameOver,
    WelcomeBack,
    whatsNew,
    SevenDayReward,
    DailySpinPopup,
    RewardTimeLinePopup,
    LeagueClaimPopup,
    LimitedSalePopup,
    ModeSelectionPopup,
    GoldModePopup,
    PiggyBankPopup,
    lastWeekLeaderboard,
    RemoveAds,
    LevelUpNotify,
    ReviewPopup,
    ChestGameOverPopup,
    GoldModeLivePopup,
    LockDeal,
    SalePopup,
    DirectAssetSale,
    KestroJoinPopup,
    KestroInfoPopup,
    KestroWinLossPopup,
    KestroTournamentJoinPopup,
    LeagueRankUpPopup,
    HotWheelResult,
};

/// A popup that waits in `HomePopupQueue`. The scene may change several times meanwhile, so this struct must
/// not refer to a screen.
struct HomePopupData {
    HomePopupType popupType;
    /// Opens the popup in `scene`. Returns null if the popup is no longer needed.
    std::function<PopupAnimation*(Object& scene)> show;
};
