#include "backend/hub/MatchPayments.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "shared/session/LocalStorage.h"

void Call_EmojiClould(int index, const std::string& type, int isResultScreen, Reply<bool> done) {
    auto gameId = std::to_string(localStorage().getLastServerId()) + "/" + localStorage().getLastGameId();
    // "t" is the currency, "i" the emoji, and "go" is 1 on the result screen.
    cloud().call(
        "Emoji_sendFun",
        {{"t", type}, {"i", "c" + std::to_string(index)}, {"go", isResultScreen}, {"gameId", gameId}},
        {&hub(), [done](Snapshot reply) { done(outcomeOf(reply).is(FunctionReply::Done)); }});
}

void onGiftsSent(const std::string& giftId, int count, Reply<bool> done) {
    cloud().call("giftCoinsDeduction", {{"giftId", giftId}, {"no", count}},
                 {&hub(), [done](Snapshot reply) { done(outcomeOf(reply).is(FunctionReply::Done)); }});
}
