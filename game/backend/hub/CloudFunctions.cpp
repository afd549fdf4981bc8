#include "backend/hub/CloudFunctions.h"

#include "backend/cloud/Cloud.h"
#include "platform/Json.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"

void CloudFunctions::CallFunction(const std::string& name, const Json& arguments,
                                  Reply<std::optional<Json>> done) {
    cloud().call(name, arguments, {this, [done](Snapshot reply) {
                                       done(reply.value().is_object()
                                                ? std::optional<Json>(std::in_place, reply.value())
                                                : std::nullopt);
                                   }});
}

void CloudFunctions::Call_BuddyNumberManager(bool isNewUser, bool isRCValueChanged, Reply<Snapshot> done) {
    int freeBuddy = isNewUser || isRCValueChanged ? SocialClass::Max_Buddy_Count : Prefs::Total_Buddy;
    cloud().call("onBuddyNumberManager",
                 {{"freeBuddy", freeBuddy}, {"freeRecent", SocialClass::Max_Recent_Count.get()}}, done);
}

void CloudFunctions::UpdateFreeSocialFdCount() {
    auto& stats = PlayerStats();
    if (tutorials().isNewPlayer())
        return Call_BuddyNumberManager(/*isNewUser=*/true, /*isRCValueChanged=*/false);
    if (!stats.extras) return;
    auto slots = stats.extras->friendSlots.value_or(SocialBuddies{});
    if (!slots.freeBuddies && !slots.freeRecentPlayers)
        return Call_BuddyNumberManager(/*isNewUser=*/false, /*isRCValueChanged=*/false);
    if (slots.freeBuddies != SocialClass::Max_Buddy_Count ||
        slots.freeRecentPlayers != SocialClass::Max_Recent_Count)
        Call_BuddyNumberManager(/*isNewUser=*/false, /*isRCValueChanged=*/true);
}
