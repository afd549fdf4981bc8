#include "app/ScreenRows.h"
#include "online/hud/OnlineTable.h"
#include "shared/services/Friends.h"
#include "social/challenges/InvitePopup.h"
#include "social/requests/BuddyRequestPopup.h"

namespace {

void call(FriendNotification::Kind kind) {
    app().make<BuddyRequestPopup>(FriendNotification{.kind = kind,
                                                     .uid = "ravi",
                                                     .name = "Sunnymorgan12345",
                                                     .avatarId = "4",
                                                     .secondsShown = 1000,
                                                     .answer = [](bool) { return true; },
                                                     .coins = 2'500'000});
}

void invite() {
    static const Room room;
    app().make<InvitePopup>(app().scenes().root(), room, "12345678");
}

const ScreenRows socialScreens{
    {"BuddyRequestPopup", [] { call(FriendNotification::Kind::BuddyRequest); }},
    {"BuddyRequestPopup/InMatch",
     [] {
         openOnlineTable(2, false);
         app().tick(0.1, 0);
         call(FriendNotification::Kind::BuddyRequest);
     }},
    {"BuddyRequestPopup/Challenge", [] { call(FriendNotification::Kind::Challenge); }},
    {"BuddyRequestPopup/Online", [] { call(FriendNotification::Kind::OnlineStatus); }},
    {"InvitePopup",
     [] {
         for (auto* uid : {"a", "b", "c"})
             find<RecentPlayers>()->Manage_RecentPlayer(
                 uid, {.coins = "2500000", .name = "Sunnymorgan12345", .avatarId = "3"});
         invite();
     }},
    {"InvitePopup/Nobody", invite},
};

} // namespace
