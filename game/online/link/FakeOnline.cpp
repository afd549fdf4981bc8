#include "online/link/FakeOnline.h"

#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/hub/Addresses.h"
#include "platform/Json.h"
#include "records/DbSchema.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/StoredMatch.h"

namespace {

// Names of the arguments of the server's functions.
constexpr const char *BetArgument = "b", *TokensArgument = "T";

std::string betId() { return std::to_string(localStorage().fakeBetId); }

Reply<Snapshot> clearBetOnReply() {
    return {&cloud(), [](Snapshot reply) {
                bool isProcessed = reply.ok() && reply.exists();
                if (isProcessed) localStorage().clearLastFakeBetId();
            }};
}

} // namespace

void FakeOnline::startFakeOnline() { cloud().call("gameStartBot", {{BetArgument, betId()}}, {}); }

void FakeOnline::fakeOnlineGameOver(const Json& board) {
    cloud().call("botGameOver", {{TokensArgument, board}, {BetArgument, betId()}}, clearBetOnReply());
}

/// Reports that the player has left a simulated match. Deletes the stored bet when the server has replied.
void FakeOnline::fakeOnlineLeftBot() { cloud().call("userLeftBot", Json::object(), clearBetOnReply()); }

/// Reports whether a person or a bot plays a seat of a simulated match.
void FakeOnline::updateAutoBot(const std::string& seatKey, int status) {
    using Node = DbSchema::Match;
    auto& storage = localStorage();
    if (!storage.node_P) return; // the server hasn't sent the players of the match yet
    // The letters "i" and "j" are the two seats of the match. The other player's record gets its stored
    // status again.
    auto seatRecord = [&](const char* key, int storedStatus) {
        bool isChanged = key == seatKey;
        return recordJson(Node_P_ij{.status = isChanged ? status : storedStatus});
    };
    auto matchNode = cloud().database(addresses().shard(storage.getLastServerId())) / Node::MATCH /
                     storage.getLastGameId();
    (matchNode / Node::PLAYERS)
        .update({{"i", seatRecord("i", StoredMatch::i_from_NODE_P)},
                 {"j", seatRecord("j", StoredMatch::j_from_NODE_P)}});
}
