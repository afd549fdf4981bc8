#include "online/link/FakeOnline.h"

#include "backend/cloud/Cloud.h"
#include "platform/Json.h"
#include "shared/session/LocalStorage.h"

namespace {

std::string bet() { return std::to_string(localStorage().fakeBetId); }

Reply<Snapshot> settlesBet() {
    return {&cloud(), [](Snapshot reply) {
                if (reply.ok() && reply.exists()) localStorage().clearLastFakeBetId();
            }};
}

} // namespace

void FakeOnline::startFakeOnline() { cloud().call("gameStartBot", {{"b", bet()}}, {}); }

void FakeOnline::fakeOnlineGameOver(const Json& board) {
    cloud().call("botGameOver", {{"T", board}, {"b", bet()}}, settlesBet());
}

void FakeOnline::fakeOnlineLeftBot() { cloud().call("userLeftBot", Json::object(), settlesBet()); }
