#include "backend/hub/MatchPayments.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "shared/session/LocalStorage.h"

#include <set>

namespace {

/// The emoji whose payments the server hasn't answered yet.
struct UnpaidEmoji : std::set<int> {};

} // namespace

void Call_EmojiClould(int index, const std::string& type, int isResultScreen, Reply<bool> done) {
    // Until the server has answered, the same emoji again does nothing, and `done` isn't called. The server
    // would charge for only one emoji, and refuse the other.
    auto& unpaid = app().singleton<UnpaidEmoji>();
    bool isRepeated = !unpaid.insert(index).second;
    if (isRepeated) return;
    auto gameId = std::to_string(localStorage().getLastServerId()) + "/" + localStorage().getLastGameId();
    // "t" is the currency, "i" the emoji, and "go" is 1 on the result screen.
    cloud().call(
        "Emoji_sendFun",
        {{"t", type}, {"i", "c" + std::to_string(index)}, {"go", isResultScreen}, {"gameId", gameId}},
        {&hub(), [=, &unpaid](const Snapshot& reply) {
             unpaid.erase(index);
             done(outcomeOf(reply).is(FunctionReply::Done));
         }});
}

void onGiftsSent(const std::string& giftId, int count, Reply<bool> done) {
    cloud().call("giftCoinsDeduction", {{"giftId", giftId}, {"no", count}},
                 {&hub(), [done](const Snapshot& reply) { done(outcomeOf(reply).is(FunctionReply::Done)); }});
}
