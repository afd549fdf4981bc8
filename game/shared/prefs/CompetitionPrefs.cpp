#include "shared/prefs/CompetitionPrefs.h"

#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, competitionRows,
    (bool, IsLeaderBoardActive, "isLeaderBoard", true)

    (std::string, KestroConfig, "kestroConfig", DefaultKestroConfig, {.secret = true})
    (int, KestroPopupCount, "kestroPopupCount", 1)
    (std::string, KestroAccessToken, "kestroAccessToken", "", {.secret = true})
    (std::string, KestroWalletAddress, "kestroWalletAddress", "", {.secret = true})
    (float, KestroWalletBalance, "kestroWallet", 0)
    (std::string, KestroActiveTournamentList, "kestroActiveTournamentList")
    (std::string, KestroCurrentTournamentId, "kestroCurrentTournamentId")
    (std::string, KestroTournamentStartTime, "kestroTournamentStartTime")
    (std::string, KestroTournamentEndTime, "kestroTournamentEndTime")
    (bool, UserHasJoinedKestroTournamentId, "userHasJoinedKestroTournament", false)
    (bool, KestroResultPopupShown, "kestroResultPopupShown", false)
    (std::string, KestroGameUid, "kestroGameUid")
    (std::string, KestroLastTournamentId, "kestroLastTournamentId")
    (std::string, KestroPlayer, "kestroPlayer")
    (bool, HasAcceptedKestroTerms, "kestroTerms", false, {.perUser = true})
    (bool, FirstTimeJoinTournament, "firstTimeJoinTournament", true)
    (bool, KestroFeatureIsOn, "kestroFeatureIsOn", true)
    (bool, KestroJoinPopup, "kestroJoinPopup", true)
    (std::string, KestroConfigFetchTime, "kestroApiKey")
    (std::string, KestroAccountId, "kestroAccountId")
)

PREF_TABLE(Prefs_LeaderBoard, rows,
    (std::string, FriendOfFriend_LeaderBoard, "fof", "", {.perServer = true})
    (float, LeaderBoard_CacheTime, "l_cachetime", 3)
)
// clang-format on
