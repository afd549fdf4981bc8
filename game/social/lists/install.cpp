#include "shared/Ranks.h"
#include "social/lists/SocialLists.h"

void installFriendLists(App& app) {
    app.make<SocialLists>();
    auto have = [](void (SocialLists::*act)()) {
        return [act](auto&&...) {
            if (auto* lists = find<SocialLists>()) (lists->*act)();
        };
    };
    for (auto [rank, act] : {std::pair{AfterSignIn::Friends, &SocialLists::followBuddies},
                             {AfterSignIn::RecentPlayers, &SocialLists::followRecentPlayers}}) {
        afterSignIn().add(rank, have(act));
        afterReturn().add(rank, have(act));
    }
    steps<Forgetting>().add(Forgetting::Friends, have(&SocialLists::ClearData));
}
