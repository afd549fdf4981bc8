#include "shared/Ranks.h"
#include "social/requests/FriendCalls.h"
#include "social/requests/Requests.h"

void installRequests(App& app) {
    app.make<FriendCalls>();
    auto open = [requests = Ref(&app.make<Requests>())](auto&&) {
        if (requests) requests->open();
    };
    afterSignIn().add(AfterSignIn::BuddyRequests, open);
    afterReturn().add(AfterSignIn::BuddyRequests, open);
}
