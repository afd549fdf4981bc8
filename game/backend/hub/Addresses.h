#pragma once

#include "platform/App.h"
#include "shared/Constants.h"

/// Where the game finds what it doesn't have itself. Settings of a deployment: no host is built in anywhere
/// else.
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
    /// Of shards that have databases of their own. Servers that share one are shards by their lines alone.
    std::string DB_BASE_PRE_PART, DB_BASE_POST_PART;

    /// The database of a match's shard.
    std::string shard(int number) const {
        return number == 1 || DB_BASE_PRE_PART.empty()
                   ? DEFAULT_DB_URL
                   : DB_BASE_PRE_PART + "-" + std::to_string(number) + DB_BASE_POST_PART;
    }

    // --- Plain requests: "server:" is the game's own server, anything else a web address

    std::string configUrl = "server:/ConfigServlet";
    std::string shopURL = "server:/OvkShopSdkService/OvkShopServlet";
    /// The same for several catalogues at once.
    std::string shopURL2 = "server:/OvkShopSdkService/OvkShopServlet2;";
    /// A proof that the store may sell for that server follows it.
    std::string testStoreUrl = "server:/testStore?proof=";
    std::string loggingUrl = "server:/CarromMatchDataLogger";
    /// The keys of the ways to play follow it.
    std::string playersOnlineUrl = "server:/playersOnline?modes=";
    /// The name of a level file follows it.
    std::string levelFileUrl = "server:/levels/";
    /// "Ldb" follows it for a league group's list, "LdbRank" for the player's rank there.
    std::string ldbLeagueService = "server:/league/";
    /// The boards of all players, and of friends; who these are is posted there.
    std::string LeaderBoardURL = "server:/ldb/win", FriendsLeaderBoardURL = "server:/ldb/fof";
    /// Answers 204.
    std::string serverURl = "server:/generate_204";
    /// Whose answers the connection's badge times: the game's own server, or the name of a host.
    std::string pingHost = "server:";
    /// What the developer's scene pings when no host is typed.
    std::string developerPingHost = "example.com";

    // --- The push relay

    std::string OnlineFcmNotification = "server:/CarromNotification/Online";
    std::string FriendRequestFcmNotification = "server:/CarromNotification/FriendRequest";
    std::string ChallengeCancelFcmNotification = "server:/CarromNotification/ChallengeRejected";
    std::string inviteFcmNotification = "server:/CarromNotification/Invite";

    // --- The social network

    std::string graphUrl = "server:/graph/";
    /// Joined by "|" they stand in the place of a player's token. The server's own network asks for neither.
    std::string socialAppId, socialClientToken;

    // --- Links

    std::string dynamicLinkUrl = Constants::dynamicLinkUrl;
    std::string GameLinkAndroid = Constants::GameLinkAndroid, GameLinkIOS = Constants::GameLinkAndroid;
    std::string inviteLinkBase = "https://carrom-zelvar.example";
    std::string shortLinkService = "server:/links";
    /// What the stores know the game by.
    std::string appIdentifier = "example.carromzelvar";
};

/// Those of the running game.
inline Addresses& addresses() { return app().the<Addresses>(); }
