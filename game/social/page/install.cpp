#include "shared/Ranks.h"
#include "social/lists/SocialLists.h"
#include "social/page/Friends.h"

void installFriendsPage(App&) {
    homeBuild().add(HomeBuild::Friends, [](HomeScreen& home) {
        if (find<SocialLists>()) home.addPage<Friends>(home);
    });
}
