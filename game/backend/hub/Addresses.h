#pragma once

#include "platform/App.h"
#include "shared/Constants.h"

/// Addresses of the databases and services that the game uses. They are settings of a deployment: no other
/// file contains a host name.
struct Addresses {
    // --- Databases of the server

    std::string DEFAULT_DB_URL = "default";
    std::string LOBBY_GAME_INAPP_DBURL = "lobby";
    std::string FB_GEM_CLAIM_DBURL = "command";
    std::string FB_GEM_STATUS_DBURL = "economy";
    std::string configUrlFirebase = "configuration";
    std::string BuddyUrl = "buddy";
    std::string PresenceUrl = "presence";
    std::string TasksUrl = "tasks";
    std::string EventURL = "event";
    std::string LevelStatsUrl = "levels";
    std::string DB_BASE_HotWheeURL = "hotwheel";
    std::string PushUrl = "push";
    /// Prefix and suffix of the databases' names if each shard has its own database. Empty if all shards
    /// share one.
    std::string DB_BASE_PRE_PART, DB_BASE_POST_PART;

    /// Returns the name of the database for a match on this shard.
    std::string shard(int number) const {
        return number == 1 || DB_BASE_PRE_PART.empty()
                   ? DEFAULT_DB_URL
                   : DB_BASE_PRE_PART + "-" + std::to_string(number) + DB_BASE_POST_PART;
    }

    // --- HTTP requests: "server:" is the app's own server, anything else a web address

    std::string configUrl = "server:/ConfigServlet";
    std::string shopURL = "server:/OvkShopSdkService/OvkShopServlet";
    /// Address for requests of several shop catalogues at once.
    std::string shopURL2 = "server:/OvkShopSdkService/OvkShopServlet2;";
    /// Address of the test store's prices. The caller appends the result of `TestStoreKey::proof`.
    std::string testStoreUrl = "server:/testStore?proof=";
    std::string loggingUrl = "server:/CarromMatchDataLogger";
    /// Address for the numbers of online players. The caller appends the keys of the game modes to count.
    std::string playersOnlineUrl = "server:/playersOnline?modes=";
    /// The caller appends the name of a level file.
    std::string levelFileUrl = "server:/levels/";
    /// The caller appends "Ldb" for the leaderboard of the player's league group, or "LdbRank" for the
    /// player's rank.
    std::string ldbLeagueService = "server:/league/";
    /// Leaderboards of all players, and of the player's friends.
    std::string LeaderBoardURL = "server:/ldb/win", FriendsLeaderBoardURL = "server:/ldb/fof";
    /// Always answers with status 204, to test the network.
    std::string serverURl = "server:/generate_204";
    /// In an online match, the response time of this host shows how good the connection is. "server:" is the
    /// app's own server.
    std::string pingHost = "server:";
    /// Host that the network test for developers pings if no other host is entered.
    std::string developerPingHost = "example.com";

    // --- The push relay

    std::string OnlineFcmNotification = "server:/CarromNotification/Online";
    std::string FriendRequestFcmNotification = "server:/CarromNotification/FriendRequest";
    std::string ChallengeCancelFcmNotification = "server:/CarromNotification/ChallengeRejected";
    std::string inviteFcmNotification = "server:/CarromNotification/Invite";

    // --- The social network

    std::string graphUrl = "server:/graph/";
    /// The app's credentials at the social network. They are sent instead of an access token if the player
    /// isn't logged in there.
    std::string socialAppId, socialClientToken;

    // --- Links

    std::string dynamicLinkUrl = Constants::dynamicLinkUrl;
    std::string GameLinkAndroid = Constants::GameLinkAndroid, GameLinkIOS = Constants::GameLinkAndroid;
    std::string inviteLinkBase = "https://carrom-zelvar.example";
    std::string shortLinkService = "server:/links";
    /// The game's id in the app stores.
    std::string appIdentifier = "example.carromzelvar";
};

inline Addresses& addresses() { return app().singleton<Addresses>(); }
