#pragma once

#include "platform/Steps.h"

// Every order among features that counts, with its reasons. A feature adds its step in its `install`:
// `steps<BackendStart>().add(BackendStart::Push, ...)`. Only those files, and who
// runs the steps, include this one.

/// When the way to the server has been opened, before anybody's account is looked at.
enum class BackendStart {
    Push, ///< first: a message may wait for this start
    RemoteConfig,
    LevelStats,
    Partner,
};

/// What a start asks the server for on behalf of a player who is signed in, without waiting for it.
enum class StartRequest { TrickShot, SevenDays, LockedDeals, PiggyBank };

/// What brings the features up to date with an account. No step waits for an answer; the server does what
/// they ask in their order.
enum class AfterSignIn {
    LaunchRow, ///< first: it tells of the guest who leaves
    AssetsOut, ///< what the account before had, before anything of the new one comes
    Stats,     ///< before all that pays, so that its listener hears it
    Presence,
    Claims, ///< before whatever tells how he stands
    Rewards,
    WelcomeWeek,
    LockedDeals,
    PiggyBank,
    TrickShots,
    Mapping,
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
/// After a fresh sign-in, with the code of its provider.
inline auto& afterSignIn() { return steps<AfterSignIn, const std::string&>(); }
/// For an account that was signed in already; with whether the daily bonus has been asked for.
inline auto& afterReturn() { return steps<AfterSignIn, bool>(); }

/// When the device forgets its player.
enum class Forgetting {
    Friends, ///< these two may still ask who he was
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

/// While the home screen is made: its pages, ways to play and icons. Icons stand in this order.
enum class HomeBuild {
    Shop,
    Rewards,
    Friends,
    Chests,
    Strikers,
    PrivateRooms,
    GoldMode,
    Leaderboard, ///< icons: first those that are always there, so that they keep their places
    TrickShot,
    Tasks,
    HotWheel,
    SevenDays,
    PiggyBank,
    SaleAndDeals, ///< before the locked deals: it decides whose turn it is
    LockedDeals,
    Partner,
    FloatingIcon,
    PlayersOnline, ///< last: it marks the ways to play that are there
};
inline auto& homeBuild() { return steps<HomeBuild, HomeScreen&>(); }

/// When the home screen starts, on each visit.
enum class HomeStart {
    FirstGameStage,
    TrickShotUsers,
    HideOverlay,
    Catalogue,
    BackFromRoom,
    GoldReminders,
    VersionGate, ///< before the popups, which may have to wait for its question
    Retention,
    LevelUp,
    Links, ///< before a link that waits is followed
    Popups,
    OldRoom, ///< after them: they look at the match that is pending
    Tasks,
    HotWheel,
    NewPlayer,
    Ads,
    DefaultAssets,
    League,
    BackFromBetRoom,
    LiveCallUsers,
    LaunchRow,
    PartnerResult,
    PartnerRefresh,
};
inline auto& homeStart() { return steps<HomeStart, HomeScreen&>(); }

/// Queues the popups of the day, for a player who is signed in, online and past his first run. Of those with
/// one priority the earlier one is shown first.
enum class HomeGreeting { GameLaunchReward, WhatsNew, SevenDays, GoldMode, Spin, Timeline, Partner };
inline auto& homeGreeting() { return steps<HomeGreeting, HomeScreen&>(); }
