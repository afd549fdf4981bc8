#pragma once

#include <functional>

class Object;
class PopupAnimation;

/// The kinds of popups on the home screen. The settings of the queue use these numbers to assign priorities.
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

/// A popup that waits in the queue. It may wait while the scene changes several times, so it must not refer
/// to a screen.
struct HomePopupData {
    HomePopupType popupType;
    /// Opens the popup in the active scene when its turn has come. Returns null if the popup is no longer
    /// needed.
    std::function<PopupAnimation*(Object& scene)> show;
};
