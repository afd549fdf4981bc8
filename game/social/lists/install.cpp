#include "shared/Ranks.h"
#include "social/lists/SocialLists.h"

void installFriendLists(App& app) {
    app.make<SocialLists>();
    // Makes a step of the sign-in or the app's start from a function of `SocialLists`. The function doesn't
    // need the step's arguments.
    auto callOnLists = [](void (SocialLists::*action)()) {
        return [action](auto&&...) {
            if (auto* lists = find<SocialLists>()) (lists->*action)();
        };
    };
    // Both lists are loaded after signing in, and when the app starts with a player who is already signed in.
    for (auto [order, action] : {std::pair{AfterSignIn::Friends, &SocialLists::listenToBuddies},
                                 {AfterSignIn::RecentPlayers, &SocialLists::listenToRecentPlayers}}) {
        afterSignIn().add(order, callOnLists(action));
        afterSignedInStart().add(order, callOnLists(action));
    }
    steps<DataDeletion>().add(DataDeletion::Friends, callOnLists(&SocialLists::ClearData));
}
