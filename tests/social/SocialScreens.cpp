/*
 * Opens the cards and popups through which players reach each other, filled with sample data. The
 * rows share two helpers, one for a card of a given kind and one for an invitation. Rows that need
 * a certain situation, such as an open table or a list of recent players, create it before they
 * call the helper.
 */
#include "app/ScreenRows.h"
#include "online/hud/OnlineTable.h"
#include "shared/services/Friends.h"
#include "social/challenges/InvitePopup.h"
#include "social/requests/BuddyRequestPopup.h"

namespace {

/// Opens the card with a message from another player, with a long name and a large fee.
void openMessageCard(FriendNotification::Kind kind) {
    app().make<BuddyRequestPopup>(FriendNotification{.kind = kind,
                                                     .uid = "ravi",
                                                     .name = "Sunnymorgan12345",
                                                     .avatarId = "4",
                                                     .secondsShown = 1000,
                                                     .answer = [](bool) { return true; },
                                                     .coins = 2'500'000});
}

/// Opens the popup that invites a recent player to an empty private room.
void openInvitePopup() {
    // Static, so the room still exists after this function has returned and the popup is open.
    static const Room room;
    app().make<InvitePopup>(app().scenes().root(), room, /*roomId=*/"12345678");
}

const ScreenRows socialScreens{
    {"BuddyRequestPopup", [] { openMessageCard(FriendNotification::Kind::BuddyRequest); }},
    {"BuddyRequestPopup/InMatch",
     [] {
         openOnlineTable(2, false);
         // Gives the table one step of 0.1 seconds before the card is made.
         app().tick(0.1, 0);
         openMessageCard(FriendNotification::Kind::BuddyRequest);
     }},
    {"BuddyRequestPopup/Challenge", [] { openMessageCard(FriendNotification::Kind::Challenge); }},
    {"BuddyRequestPopup/Online", [] { openMessageCard(FriendNotification::Kind::OnlineStatus); }},
    {"InvitePopup",
     [] {
         // Must come before the popup is made. `InvitePopup/Nobody` leaves this step out.
         for (auto* uid : {"a", "b", "c"})
             find<RecentPlayers>()->Manage_RecentPlayer(
                 uid, {.coins = "2500000", .name = "Sunnymorgan12345", .avatarId = "3"});
         openInvitePopup();
     }},
    {"InvitePopup/Nobody", openInvitePopup},
};

} // namespace
