#pragma once

#include "platform/Steps.h"

// Defines the order of the steps that features add to shared events, such as a sign-in. A feature adds its
// step in its `install` function: `steps<BackendStart>().add(BackendStart::Push, ...)`. Only the `install`
// files and the code that runs the steps include this file.

/// Steps that run when the app starts, after it has set up the connection to the server and before it loads
/// an account.
enum class BackendStart {
    Push, ///< runs first, because a push message may be waiting for this start
    RemoteConfig,
    LevelStats,
    Partner,
};

/// Steps that load the data of an account after a sign-in, in this order. No step waits for the server's
/// answers.
enum class AfterSignIn {
    LaunchLog,    ///< runs first, because this step logs that the guest account signs out
    DeleteAssets, ///< deletes the items of the previous account, before anything of the new account is loaded
    Stats,        ///< runs before all steps that pay rewards, so that its listener receives the new balance
    Presence,
    Claims, ///< runs before all steps that request the player's current values
    Rewards,
    WelcomeWeek,
    LockedDeals,
    PiggyBank,
    TrickShots,
    LinkSocialId,
    Sales,
    DeviceId,
    PushToken,
    OldRoom,
    Tasks,
    HotWheel,
    LeaderBoards,
    Assets,
    Chests,
    League,
    SocialProfile,
    Friends,
    BuddyRequests,
    FreeSlots,
    RecentPlayers,
    Analytics,
    Partner,
};
/// Steps that run after the player has signed in. The argument is the code of the sign-in provider.
inline auto& afterSignIn() { return steps<AfterSignIn, const std::string&>(); }
/// Steps that run when the app starts with a player who is already signed in. The argument is true if the
/// daily bonus is already loaded.
inline auto& afterSignedInStart() { return steps<AfterSignIn, bool>(); }

/// Steps that delete the player's data from the device, for example when the player signs out.
enum class DataDeletion {
    Friends, ///< `Friends` and `Assets` run first, because they may still read the player's id
    Assets,
    Rewards,
    Chests,
    WelcomeWeek,
    LockedDeals,
    PiggyBank,
    Leagues,
    Partner,
    Account,
    Popups,
};

class HomeScreen;

/// Steps that build the home screen: its pages, ways to play and icons. The icons appear in this order.
enum class HomeBuild {
    Shop,
    Rewards,
    Friends,
    Chests,
    Strikers,
    PrivateRooms,
    GoldMode,
    Leaderboard, ///< the icons start here; permanent icons come first, so that their positions never change
    TrickShot,
    Tasks,
    HotWheel,
    SevenDays,
    PiggyBank,
    SaleAndDeals, ///< runs before `LockedDeals`, because this step decides which of the two icons is visible
    LockedDeals,
    Partner,
    FloatingIcon,
    PlayersOnline, ///< runs last, because this step adds player counts to the existing ways to play
};
inline auto& homeBuild() { return steps<HomeBuild, HomeScreen&>(); }

/// Steps that run each time the home screen opens.
enum class HomeStart {
    FirstGameStage,
    TrickShotUsers,
    HideOverlay,
    Catalogue,
    BackFromRoom,
    GoldReminders,
    UpdateCheck, ///< runs before the popups, which may have to wait for the player's answer about an update
    Retention,
    LevelUp,
    Links, ///< runs before a pending link is opened
    Popups,
    OldRoom, ///< runs after `Popups`, because they use the record of the pending match
    Tasks,
    HotWheel,
    NewPlayer,
    Ads,
    DefaultAssets,
    League,
    BackFromBetRoom,
    LiveCallUsers,
    LaunchLog,
    PartnerResult,
    PartnerRefresh,
};
inline auto& homeStart() { return steps<HomeStart, HomeScreen&>(); }

/// Steps that queue popups for the home screen, such as the daily reward. Popups of equal priority are shown
/// in this order.
enum class StartPopup { GameLaunchReward, WhatsNew, SevenDays, GoldMode, Spin, Timeline, Partner };
inline auto& startPopups() { return steps<StartPopup, HomeScreen&>(); }
