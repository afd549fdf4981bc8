#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the leaderboard, and for the tournaments of the partner company Kestro.
namespace Prefs {

extern const Pref<bool> IsLeaderBoardActive;

// --- Tournaments of Kestro

extern const Pref<std::string> KestroConfig; // includes the partner's API key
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
extern const Pref<std::string> KestroPlayer; // user id of the player whom these values belong to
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
extern const Pref<float> LeaderBoard_CacheTime;            // cache time in minutes

extern const PrefTable rows;

} // namespace Prefs_LeaderBoard
