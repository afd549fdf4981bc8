#pragma once

#include "shared/prefs/Pref.h"

// The leaderboard and the partner tournament.
namespace Prefs {

extern const Pref<bool> IsLeaderBoardActive;

// --- Partner tournament

extern const Pref<std::string> KestroConfig; // holds the partner's key
extern const Pref<int> KestroPopupCount;
extern const Pref<std::string> KestroAccessToken;
extern const Pref<std::string> KestroWalletAddress;
extern const Pref<float> KestroWalletBalance;
extern const Pref<std::string> KestroActiveTournamentList;
extern const Pref<std::string> KestroCurrentTournamentId;
extern const Pref<std::string> KestroTournamentStartTime;
extern const Pref<std::string> KestroTournamentEndTime;
extern const Pref<bool> UserHasJoinedKestroTournamentId;
extern const Pref<bool> KestroResultPopupShown;
extern const Pref<std::string> KestroGameUid;
extern const Pref<std::string> KestroLastTournamentId;
extern const Pref<std::string> KestroPlayer; // whose all that is
extern const Pref<bool> HasAcceptedKestroTerms;
extern const Pref<bool> FirstTimeJoinTournament;
extern const Pref<bool> KestroFeatureIsOn;
extern const Pref<bool> KestroJoinPopup;
extern const Pref<std::string> KestroConfigFetchTime;
extern const Pref<std::string> KestroAccountId;

extern const PrefTable competitionRows;

} // namespace Prefs

namespace Prefs_LeaderBoard {

extern const Pref<std::string> FriendOfFriend_LeaderBoard; // friend ids last sent to the leaderboard service
extern const Pref<float> LeaderBoard_CacheTime;            // minutes

extern const PrefTable rows;

} // namespace Prefs_LeaderBoard
