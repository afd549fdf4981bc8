#include "backend/hub/MatchPayments.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "shared/session/LocalStorage.h"

#include <set>

namespace {

/// The arguments of all payments that the server hasn't answered yet, as JSON text.
struct UnansweredPayments : std::set<std::string> {};

/// Calls the server's function that charges the player.
///
/// If the same payment isn't answered yet, does nothing. The player has chosen the same again because of a
/// slow connection, and the server would charge them only once. So the emoji or gift may be sent only once,
/// too.
void pay(const char* function, const Json& arguments, const Reply<bool>& done) {
    auto& unanswered = app().singleton<UnansweredPayments>();
    auto payment = arguments.dump();
    bool isRepeated = !unanswered.insert(payment).second;
    if (isRepeated) return;
    cloud().call(function, arguments, {&hub(), [=, &unanswered](Snapshot reply) {
                                           unanswered.erase(payment);
                                           done(outcomeOf(reply).is(FunctionReply::Done));
                                       }});
}

} // namespace

void Call_EmojiClould(int index, const std::string& type, int isResultScreen, Reply<bool> done) {
    auto gameId = std::to_string(localStorage().getLastServerId()) + "/" + localStorage().getLastGameId();
    // "t" is the currency, "i" the emoji, and "go" is 1 on the result screen.
    pay("Emoji_sendFun",
        {{"t", type}, {"i", "c" + std::to_string(index)}, {"go", isResultScreen}, {"gameId", gameId}}, done);
}

void onGiftsSent(const std::string& giftId, int count, Reply<bool> done) {
    pay("giftCoinsDeduction", {{"giftId", giftId}, {"no", count}}, done);
}
