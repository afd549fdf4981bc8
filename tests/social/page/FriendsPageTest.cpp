/*
 * Tests the page of friends on the home screen, from the order of its rows to the purchase of more
 * places. Tests write friends, requests and presence to the server, or met players straight into
 * the lists, and then read what the rows show. Friend requests and player cards go to fakes that
 * record the last call, so a press can be checked without another player. Most tests fill the
 * lists before they open the page, and the helpers wait after each write so that the app can
 * receive it.
 */
#include "home/HomeWorld.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "rooms/friends/SelectBid.h"
#include "server/account/Accounts.h"
#include "server/records/Change.h"
#include "shared/services/PlayerCards.h"
#include "social/lists/SocialLists.h"
#include "social/page/Friends.h"
#include "social/page/SocialPurchase.h"
#include "store/purchases/TestStorePage.h"

using testing::ElementsAre;

namespace {

/// Fixture with a guest who looks at the home screen's page of friends.
struct FriendsPageTest : HomeWorld {
    using Uids = std::vector<std::string>;

    /// Fake of the service that sends friend requests. It records each call and answers immediately.
    struct FakeRequests : Object, BuddyRequests {
        FakeRequests() { replaceService<BuddyRequests>(*this); }
        bool isRequestPending(const std::string& uid) const override { return lastReceiver == uid; }
        void Send_Buddy_Request(const std::string& uid, const std::string&, const std::string&,
                                Reply<bool> sent) override {
            // Stored before the reply, so that isRequestPending is already true for this player
            // when the callback runs.
            lastReceiver = uid;
            sent(true);
        }
        void Buddy_Request_Accept_Reject(const std::string& uid, bool accept, Reply<bool> done) override {
            lastAnswer = (accept ? "accepted " : "declined ") + uid;
            done(true);
        }
        std::string lastReceiver, lastAnswer;
    };
    struct FakeCards : Object, PlayerCards {
        FakeCards() { replaceService<PlayerCards>(*this); }
        void ShowCard(const CardSubject& subject) override { lastShown = subject.uid + ": " + subject.name; }
        std::string lastShown;
    };
    // Both fakes are members of the fixture, so they replace the services before the body of a
    // test opens the page.
    FakeRequests& requests = app().make<FakeRequests>();
    FakeCards& cards = app().make<FakeCards>();

    void setFriends(const Uids& uids) { setPlayers("B", uids); }
    void setReceivedRequests(const Uids& uids) { setPlayers("N", uids); }
    void setPresence(const std::string& uid, int presence) {
        setServerValue("presence/P/" + uid, presence);
        wait(0.5);
    }
    // The tab number is set before the home screen opens, and the list of buddies is chosen
    // afterwards. A short `thenSeconds` lets a test see the list while its rows are still being
    // created.
    Friends& openFriendsList(double thenSeconds = 2) {
        userPrefs().TabNumber = TabNumber::Friends;
        openHome(thenSeconds);
        page().OnlyBuddyList();
        return page();
    }
    // The cast to a reference throws if the tab holds another type of page, so a test can't go on
    // with a wrong one.
    static Friends& page() { return dynamic_cast<Friends&>(*home().tabViewScroll.page(TabNumber::Friends)); }
    /// Returns the ids of the players in the visible rows and in the rows next to them, from top to bottom.
    static Uids listedPlayers() {
        // The order of `rows` needn't be the order on the screen. The map sorts the shown rows by
        // their top edge, so a row at 0 comes before one at 196.
        std::map<double, std::string> byPosition;
        for (auto& row : page().list.rows)
            if (row.shown()) byPosition[row.top] = row.uid;
        Uids all;
        for (auto& [top, uid] : byPosition) all.push_back(uid);
        return all;
    }
    static FriendRow& rowOf(const std::string& uid) {
        for (auto& row : page().list.rows)
            if (row.shown() && row.uid == uid) return row;
        // A reference can't stand for a missing row, so the exception ends the test with the
        // player's id.
        throw std::runtime_error("there is no row of " + uid);
    }
    /// Returns whether the player's row has a button for a friend request.
    static bool offersRequest(const std::string& uid) { return rowOf(uid).asks; }

private:
    void setPlayers(const std::string& listOnServer, const Uids& uids) {
        Json all;
        // Friends and requests get the same fields. The type "1" marks a request as received, and
        // the name lets a test check that it reaches the card.
        for (auto& uid : uids) all[uid] = {{"n", "name of " + uid}, {"a", "3"}, {"t", "1"}};
        setServerValue("buddy/" + listOnServer + "/" + game.uid(), all);
        wait(0.5);
    }
};

TEST_F(FriendsPageTest, OnlineFriendsAreListedFirst) {
    setFriends({"asha", "ben", "cleo"});
    setReceivedRequests({"rosa", "tom"});
    openFriendsList();
    wait(0.5);
    EXPECT_THAT(listedPlayers(), ElementsAre("tom", "rosa", "cleo", "ben", "asha"))
        << "requests are first, and the last player of a list is at its top";

    // The changes build on each other: each expected order starts from the one before. For
    // example, asha returns from her match and moves above ben, then goes offline and drops below
    // him, but stays above cleo, who was never online.
    const struct {
        const char* player;
        int presence;
        Uids listedPlayers;
        const char* why;
    } changes[] = {
        {"asha", AtHome, {"tom", "rosa", "asha", "cleo", "ben"}, "online friends are above the others"},
        {"ben", AtHome, {"tom", "rosa", "ben", "asha", "cleo"}, "the last one who came is the first"},
        {"asha", InAMatch, {"tom", "rosa", "ben", "asha", "cleo"}, "entering a match keeps the position"},
        {"asha", AtHome, {"tom", "rosa", "asha", "ben", "cleo"}, "asha is back"},
        {"rosa", AtHome, {"rosa", "tom", "asha", "ben", "cleo"}, "requests are sorted, too"},
        {"asha", Away, {"rosa", "tom", "ben", "asha", "cleo"}, "asha was online more recently than cleo"},
        {"ben", InAMatch, {"rosa", "tom", "ben", "asha", "cleo"}, "entering a match keeps the position"},
    };
    for (auto& change : changes) {
        setPresence(change.player, change.presence);
        EXPECT_EQ(listedPlayers(), change.listedPlayers) << change.why;
    }
    // The last change above has put ben into a match.
    EXPECT_FALSE(rowOf("ben").actionBtn.shown()) << "no challenge for a friend in a match";
}

// Creating all rows at once would take so long that the screen stops for a moment.
TEST_F(FriendsPageTest, LongListCreatesOneRowPerFrame) {
    // All numbers have three digits, so sorting the ids as text gives the numeric order. The list
    // shows it reversed, from f299 down to f100.
    Uids all;
    for (int number = 100; number < 300; ++number) all.push_back("f" + std::to_string(number));
    setFriends(all);
    // Only one frame passes after the opening, as a longer wait would hide how the rows appear.
    openFriendsList(Frame);
    // The limit grows by one per frame, with one row to spare: if 3 rows exist at first, at most 6
    // are allowed after two frames.
    for (size_t rows = listedPlayers().size(); rows < 10; ++rows) {
        EXPECT_LE(listedPlayers().size(), rows + 1);
        frame();
    }
    wait(1);

    // Scrolls to the end as fast as a finger can.
    auto& list = page().list;
    // The decimal point in 7000. keeps the division from being cut to a whole number. The speed is
    // about 2333 pixels per second, and each frame moves the list by its share.
    const double visibleHeight = 1200, rowHeight = 196, pixelsPerSecond = 7000. / 3;
    list.sight.slide(visibleHeight);
    for (double position = 0; position < list.scroll.max; position += pixelsPerSecond * Frame) {
        list.scroll.slide(position);
        frame();
    }
    // The steps of the loop needn't meet the maximum exactly, so the last position is set
    // explicitly.
    list.scroll.slide(list.scroll.max);
    wait(1);
    EXPECT_EQ(listedPlayers().back(), "f100") << "the first friend, because the latest are listed first";
    // The last row must end exactly where the list ends, without a gap or a cut.
    EXPECT_EQ(rowOf("f100").top, list.length - rowHeight);
}

TEST_F(FriendsPageTest, RowOpensTheCardAnswersRequestsAndChallenges) {
    setFriends({"asha"});
    setReceivedRequests({"rosa"});
    openFriendsList();
    wait(0.5);
    press(rowOf("rosa").card, 0);
    EXPECT_EQ(cards.lastShown, "rosa: name of rosa");
    // The fake only records the answer and leaves the request on the server, so the same row can
    // be declined next.
    press(rowOf("rosa").AcceptBtn, 0.5);
    EXPECT_EQ(requests.lastAnswer, "accepted rosa");
    press(rowOf("rosa").RejectBtn, 0.5);
    EXPECT_EQ(requests.lastAnswer, "declined rosa");

    press(rowOf("asha").actionBtn);
    press(openScreen<ChooseModePopUp>().panel1.CarromBWBtn);
    EXPECT_TRUE(findScreen<SelectBid>()) << "the bet is chosen before the challenge is sent";
}

// The rows offer friend requests only if both players have signed in. Others can use the player's card.
TEST_F(FriendsPageTest, RecentTabOffersRequestsOnlyToPossibleFriends) {
    // The guest's pass must be first, because the sign-in lasts for the rest of the test. The
    // press after the loop needs it too, as only then does the member's row offer a request.
    for (bool hasSignedIn : {false, true}) {
        SCOPED_TRACE(hasSignedIn);
        if (hasSignedIn) logIn(Asha);
        // The member `isBuddy` has the provider that the other player has signed in with.
        constexpr auto AsGuest = "0", WithSocialNetwork = "1";
        auto& lists = *find<SocialLists>();
        // Both players are added again in each pass and in the same order, so the member is the
        // latest one each time.
        lists.Manage_RecentPlayer("guest", {.name = "Guest", .isBuddy = AsGuest});
        lists.Manage_RecentPlayer("member", {.name = "Member", .isBuddy = WithSocialNetwork});
        userPrefs().TabNumber = TabNumber::Friends;
        openHome(2);
        EXPECT_EQ(page().currentTab, hasSignedIn ? Friends::Tab::Social : Friends::Tab::Recent);
        if (hasSignedIn) back(); // closes the welcome popup
        press(page().tabs[size_t(Friends::Tab::Recent)].btn, 1);
        EXPECT_THAT(listedPlayers(), ElementsAre("member", "guest")) << "the latest player is listed first";
        EXPECT_FALSE(offersRequest("guest"));
        EXPECT_EQ(offersRequest("member"), hasSignedIn);
    }
    press(rowOf("member").actionBtn, 1);
    EXPECT_EQ(requests.lastReceiver, "member");
}

// A player without friends is asked to invite some to the game. After a match with a person, the list says
// that opponents can be added as friends. Automatic players can't.
TEST_F(FriendsPageTest, EmptyListExplainsHowToAddFriendsOncePeopleWereMet) {
    // Both are real accounts, since the server marks one of them as automatic. They are listed
    // under the same name, so the name can't be what tells them apart.
    auto automaticPlayer = guest().uid(), person = guest().uid();
    server->change([&](Change& change) { Accounts::makeAutomatic(change, automaticPlayer); });
    find<SocialLists>()->Manage_RecentPlayer(automaticPlayer, {.name = "Met"});
    EXPECT_EQ(openFriendsList().infoPanel.message.term(), "Friends_invite");
    find<SocialLists>()->Manage_RecentPlayer(person, {.name = "Met"});
    EXPECT_EQ(openFriendsList().infoPanel.message.term(), "Friends_add");
}

// The counter is read again on the same page after the purchase, so it has to follow the new limit
// without being reopened: 10 places and 4 more give 14, while the number of friends stays 1.
TEST_F(FriendsPageTest, CounterOpensTheShopForMorePlaces) {
    setFriends({"asha"});
    openFriendsList();
    EXPECT_EQ(page().places.text(), "1/10") << "one friend, and ten free places at first";
    press(page().addMore, 1);
    auto& shop = openScreen<SocialPurchase>();
    EXPECT_EQ(shop.shopContainer[0].recents.text(), "Places for recent players: +30");
    press(shop.shopContainer[1].shopItemButton, 1);
    press(openScreen<TestStorePage>().buyBtn, 3);
    EXPECT_EQ(page().places.text(), "1/14") << "the second offer has four more places for friends";
    EXPECT_TRUE(findScreen<SocialPurchase>());
}

} // namespace
