/*
 * Lists screens of the friends page and of its shop, each as a name with a function that brings
 * the app there. The friends rows share one path that differs only in the number of friends: start
 * a server inside the app, sign in, write players into its records, then load the menu and choose
 * the tab. Time passes only when the code ticks the app, so each step that needs an answer is
 * followed by a run of some seconds.
 */
#include "Game.h"
#include "ServerInGame.h"
#include "app/ScreenRows.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "matchui/result/SharingPhone.h"
#include "platform/Json.h"
#include "records/BuddyRequest.h"
#include "server/account/OwnedAssets.h"
#include "server/records/Change.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/home/HomeScreen.h"
#include "social/page/Friends.h"
#include "social/page/SocialPurchase.h"
#include "social/requests/FriendNotifications.h"

namespace {

void runAppFor(double seconds) {
    // The remaining time is a rounded double, so a tiny rest above zero can add one more tick.
    for (; seconds > 0; seconds -= 0.05) app().tick(0.05, 0);
}

/// Creates a player with an account. The name, coins, frame and presence depend on `number`.
void createPlayer(Change& change, const std::string& uid, int number) {
    // There are six names and five frames, so the pairs repeat only after 30 players. Number 5
    // gets the last name, which openFriends repeats in the request of "asker".
    constexpr const char* Names[] = {"Sunnymorgan12345", "Ravi", "प्रिया शर्मा",
                                     "نور حداد",         "小明", "Lena Vogt"};
    constexpr int Frames[] = {77, 43, 44, 47, 48};
    change.set({"system", "accounts", uid}, {{"uid", uid}});
    change.set({"default", "E", uid},
               {{"n", Names[number % std::size(Names)]}, {"a", std::to_string(1 + number * 3 % 20)}});
    change.set({"default", "Y", uid, "m", "c"}, number * 12345);
    OwnedAssets::grant(change, uid, Frames[number % std::size(Frames)]);
    OwnedAssets::equip(change, uid, Frames[number % std::size(Frames)]);
    // The presence runs through 1, 2, 0, 0 for the numbers 0 to 3 and then repeats, so 0 is twice
    // as frequent as 1 or 2.
    change.set({"presence", "P", uid}, (number + 1) % 4 % 3);
}

/// Opens the friends page of a player who has `count` friends and one open friend request.
void openFriends(int count) {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    hub().isfirstSessionDone = false; // no daily popups
    app().make<SharingPhone>();
    installServer(app(), "server/data");
    accountSession().resumeSignIn();
    runAppFor(2);
    // The user id is read here and copied into the function, so the sign-in must be complete by
    // now.
    find<LocalConnector>()->server()->later([count, me = hub().getCurrentUserId()](Change& change) {
        for (int i = 0; i < count; ++i) {
            auto uid = "friend" + std::to_string(i);
            createPlayer(change, uid, i);
            change.set({"buddy", "B", me, uid}, 1);
        }
        createPlayer(change, "asker", 5);
        if (count)
            change.set({"buddy", "N", me, "asker"},
                       recordJson(BuddyRequest{
                           .name = "Lena Vogt", .avatarId = "4", .type = BuddyRequest::Received}));
    });
    runAppFor(13);
    friendNotifications().remove(FriendNotification::Kind::BuddyRequest,
                                 "asker"); // the friends' list shows the request
    userPrefs().TabNumber = TabNumber::Friends;
    app().scenes().load("MainMenu_NewUI");
    runAppFor(1);
    find<FriendsPage>()->OnClick_Btn(int(Friends::Tab::Buddies));
    runAppFor(1);
}

const ScreenRows friendsPageScreens{
    {"Friends", [] { openFriends(3); }},
    {"Friends/None", [] { openFriends(0); }},
    {"Friends/Many", [] { openFriends(200); }},
    {"SocialPurchase", [] { app().make<SocialPurchase>(); }},
};

} // namespace
