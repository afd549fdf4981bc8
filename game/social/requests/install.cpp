#include "shared/Ranks.h"
#include "social/requests/FriendNotifications.h"
#include "social/requests/Requests.h"

void installRequests(App& app) {
    app.make<FriendNotifications>();
    auto listen = [requests = Ref(&app.make<Requests>())](auto&&) {
        if (requests) requests->listen();
    };
    afterSignIn().add(AfterSignIn::BuddyRequests, listen);
    afterSignedInStart().add(AfterSignIn::BuddyRequests, listen);
}
