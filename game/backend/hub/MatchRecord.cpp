#include "backend/hub/MatchRecord.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/OwnPresence.h"
#include "platform/Json.h"
#include "platform/Log.h"
#include "records/PlayerStatus.h"
#include "rules/ConstantsMp.h"
#include "shared/Formatter.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/StoredMatch.h"
#include "shell/SceneManager.h"
#include "shell/home/Partner.h"

namespace {

/// Returns whether the player has won. In a match of four, players who sit opposite each other are a team.
bool hasWon(const PlayerStatus& status) {
    auto& winner = status.result->winner;
    if (winner.size() != 1 || status.ownSeat.size() != 1) return false;
    int seatDistance = winner[0] - status.ownSeat[0]; // seats are letters, in their order around the board
    bool isSameTeam = seatDistance % 2 == 0;
    return status.seatCount == 4 ? isSameTeam : winner == status.ownSeat;
}

} // namespace

/// Returns the path of the player's status: the match that they are in, or its result.
DatabaseReference psNode() { return hub().ownRecord(addresses().LOBBY_GAME_INAPP_DBURL, "S"); }

void getPsNodeData(Reply<Snapshot> done) { psNode().get(done); }

void deletePsNode(Reply<> done, const std::string& matchId) {
    if (hub().getCurrentUserId().empty()) return done();
    // Writing null deletes the record. Writing an id deletes it only if it belongs to the match with this id.
    psNode().set(matchId.empty() ? Json() : Json(matchId),
                 {&hub(), [done](bool isDeleted) {
                      done();
                      if (isDeleted)
                          Prefs::ThemeCardSelectedTheme = -1; // the design was chosen for this match only
                      else
                          logLine("deletePsNode : Exception: not removed");
                  }});
}

void ReConnectToOldGame(const PlayerStatus& status) {
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    sceneManager().rejoin(status);
}

void showGameOverPopup(const std::optional<PlayerStatus>& status) {
    localStorage().setPsNodeData(); // there is no match to return to
    if (!status) return;
    // The player has seen the result, but the record wasn't deleted, because the connection was lost.
    bool wasSeen = StoredMatch::SeenResult == status->matchId;
    auto* results = find<AwayResults>();
    if (!status->result || !results || wasSeen) return deletePsNode({}, status->matchId);
    bool won = hasWon(*status);
    auto coins = won ? status->result->winnerCoins : 0;
    const char* message = "ps_msg_1"; // the player has lost
    if (won) message = coins ? "ps_msg_2" : "no_prize_today";
    bool countsForTournaments = status->seatCount != 4 && !status->isPrivateMatch;
    results->queue(message, coins ? Formatter::AbbreviateNumber(coins) : "",
                   [=, matchId = status->matchId] { markResultSeen(matchId, won, countsForTournaments); });
}

void markResultSeen(const std::string& matchId, bool hasWon, bool countsForTournaments) {
    StoredMatch::SeenResult = matchId;
    deletePsNode({}, matchId);
    auto* partner = find<Partner>();
    if (partner && countsForTournaments) partner->SubmitScore(hasWon);
}
