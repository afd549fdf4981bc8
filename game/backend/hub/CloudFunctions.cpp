#include "backend/hub/CloudFunctions.h"

#include "backend/cloud/Cloud.h"
#include "platform/Json.h"
#include "shared/prefs/SocialPrefs.h"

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
