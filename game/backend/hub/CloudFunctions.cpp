#include "backend/hub/CloudFunctions.h"

#include "backend/cloud/Cloud.h"
#include "platform/Json.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"

/// Calls a server function. `done` gets its reply, or an empty value if the call has failed.
void CloudFunctions::CallFunction(const std::string& name, const Json& arguments,
                                  Reply<std::optional<Json>> done) {
    auto onReply = [done](Snapshot reply) {
        bool isValid = reply.value().is_object();
        done(isValid ? std::optional<Json>(std::in_place, reply.value()) : std::nullopt);
    };
    cloud().call(name, arguments, {this, onReply});
}

void CloudFunctions::Call_BuddyNumberManager(bool isNewUser, bool isRCValueChanged, Reply<Snapshot> done) {
    int freeBuddy = isNewUser || isRCValueChanged ? SocialClass::Max_Buddy_Count : Prefs::Total_Buddy;
    cloud().call("onBuddyNumberManager",
                 {{"freeBuddy", freeBuddy}, {"freeRecent", SocialClass::Max_Recent_Count.get()}}, done);
}

/// Sends the server the free lengths of the lists of friends and of recent players. Does nothing unless the
/// player is new, or the remote configuration ("RC") has changed these lengths.
void CloudFunctions::UpdateFreeSocialFdCount() {
    auto& stats = PlayerStats();
    if (tutorials().isNewPlayer())
        return Call_BuddyNumberManager(/*isNewUser=*/true, /*isRCValueChanged=*/false);
    if (!stats.extras) return; // the server's numbers aren't loaded yet
    auto slots = stats.extras->friendSlots.value_or(SocialBuddies{});
    if (!slots.freeBuddies && !slots.freeRecentPlayers) // the server has no numbers yet
        return Call_BuddyNumberManager(/*isNewUser=*/false, /*isRCValueChanged=*/false);
    if (slots.freeBuddies != SocialClass::Max_Buddy_Count ||
        slots.freeRecentPlayers != SocialClass::Max_Recent_Count)
        Call_BuddyNumberManager(/*isNewUser=*/false, /*isRCValueChanged=*/true);
}
