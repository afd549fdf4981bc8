#include "online/link/FakeOnline.h"

#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/hub/Addresses.h"
#include "platform/Json.h"
#include "records/DbSchema.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/StoredMatch.h"

namespace {

std::string betId() { return std::to_string(localStorage().fakeBetId); }

Reply<Snapshot> clearBetOnReply() {
    return {&cloud(), [](Snapshot reply) {
                if (reply.ok() && reply.exists()) localStorage().clearLastFakeBetId();
            }};
}

} // namespace

void FakeOnline::startFakeOnline() { cloud().call("gameStartBot", {{"b", betId()}}, {}); }

void FakeOnline::fakeOnlineGameOver(const Json& board) {
    cloud().call("botGameOver", {{"T", board}, {"b", betId()}}, clearBetOnReply());
}

void FakeOnline::fakeOnlineLeftBot() { cloud().call("userLeftBot", Json::object(), clearBetOnReply()); }

void FakeOnline::updateAutoBot(const std::string& seatKey, int status) {
    using Node = DbSchema::Match;
    auto& match = localStorage();
    if (!match.node_P) return;
    auto seat = [&](const char* key, int stored) {
        return recordJson(Node_P_ij{.status = key == seatKey ? status : stored});
    };
    (cloud().database(addresses().shard(match.getLastServerId())) / Node::MATCH / match.getLastGameId() /
     Node::PLAYERS)
        .update({{"i", seat("i", StoredMatch::i_from_NODE_P)}, {"j", seat("j", StoredMatch::j_from_NODE_P)}});
}
