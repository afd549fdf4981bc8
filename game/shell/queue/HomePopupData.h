#pragma once

#include <functional>

class Object;
class PopupAnimation;

/// The kinds of popups on the home screen. Their numbers are the keys of the queue's priorities.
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

/// The wish to show a popup. It may wait through many scenes, so it holds values and no screen.
struct HomePopupData {
    HomePopupType popupType;
    /// Opens the popup in the scene that is there when its turn has come. Null where there is nothing to show
    /// any more.
    std::function<PopupAnimation*(Object& scene)> show;
};
