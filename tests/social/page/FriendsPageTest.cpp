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

struct FriendsVisit : HomeWorld {
    /// Fake of the service that sends friend requests. It records each call and answers immediately.
    struct Requests : Object, BuddyRequests {
        Requests() { standIn<BuddyRequests>(*this); }
        bool isRequestPending(const std::string& uid) const override { return asked == uid; }
        void Send_Buddy_Request(const std::string& uid, const std::string&, const std::string&,
                                Reply<bool> sent) override {
            asked = uid;
            sent(true);
        }
        void Buddy_Request_Accept_Reject(const std::string& uid, bool accept, Reply<bool> done) override {
            answered = uid + (accept ? " yes" : " no");
            done(true);
        }
        std::string asked, answered;
    };
    struct Cards : Object, PlayerCards {
        Cards() { standIn<PlayerCards>(*this); }
        void ShowCard(const CardSubject& whose) override { shown = whose.uid + " " + whose.name; }
        std::string shown;
    };
    Requests& requests = app().make<Requests>();
    Cards& cards = app().make<Cards>();

    void befriend(const std::vector<std::string>& uids, const char* node = "B") {
        Json all;
        for (auto& uid : uids) all[uid] = {{"n", "name of " + uid}, {"a", "3"}, {"t", "1"}};
        setServerValue("buddy/" + std::string(node) + "/" + game.uid(), all);
        wait(0.5);
    }
    void come(const std::string& uid, int presence) {
        setServerValue("presence/P/" + uid, presence);
        wait(0.5);
    }
    Friends& enter(double seconds = 2) {
        userPrefs().TabNumber = TabNumber::Friends;
        visit(seconds);
        page().OnlyBuddyList();
        return page();
    }
    static Friends& page() { return dynamic_cast<Friends&>(*home().tabViewScroll.page(TabNumber::Friends)); }
    /// Returns the ids of the players in the visible rows and in the rows next to them, from top to bottom.
    static std::vector<std::string> order() {
        std::map<double, std::string> byPlace;
        for (auto& row : page().list.rows)
            if (row.shown()) byPlace[row.top] = row.uid;
        std::vector<std::string> all;
        for (auto& [top, uid] : byPlace) all.push_back(uid);
        return all;
    }
    static FriendRow& row(const std::string& uid) {
        for (auto& row : page().list.rows)
            if (row.shown() && row.uid == uid) return row;
        throw std::runtime_error("there is no row of " + uid);
    }
};

TEST_F(FriendsVisit, OnlineFriendsAreListedFirst) {
    befriend({"a", "b", "c"});
    befriend({"q", "r"}, "N");
    enter();
    wait(0.5);
    EXPECT_THAT(order(), ElementsAre("r", "q", "c", "b", "a"));

    const std::tuple<const char*, int, std::vector<std::string>> steps[] = {
        {"a", 1, {"r", "q", "a", "c", "b"}}, {"b", 1, {"r", "q", "b", "a", "c"}},
        {"a", 2, {"r", "q", "b", "a", "c"}}, // entering a match keeps the position
        {"a", 1, {"r", "q", "a", "b", "c"}}, {"q", 1, {"q", "r", "a", "b", "c"}},
        {"a", 0, {"q", "r", "b", "a", "c"}}, {"b", 2, {"q", "r", "b", "a", "c"}},
    };
    for (auto& [uid, presence, expected] : steps) {
        come(uid, presence);
        EXPECT_EQ(order(), expected) << uid << " " << presence;
    }
    EXPECT_FALSE(row("b").actionBtn.shown()) << "no challenge for a friend in a match";
}

TEST_F(FriendsVisit, LongListCreatesOneRowPerFrame) {
    std::vector<std::string> all;
    for (int i = 100; i < 300; ++i) all.push_back("f" + std::to_string(i));
    befriend(all);
    enter(Frame);
    for (size_t shown = order().size(); shown < 10; ++shown) {
        EXPECT_LE(order().size(), shown + 1);
        frame();
    }
    wait(1);
    page().list.sight.slide(1200);
    // Scrolls as fast as a finger can.
    for (double at = 0; at < page().list.scroll.max; at += 7000 * Frame / 3) {
        page().list.scroll.slide(at);
        frame();
    }
    page().list.scroll.slide(page().list.scroll.max);
    wait(1);
    EXPECT_EQ(order().back(), "f100");
    EXPECT_EQ(row("f100").top, page().list.length - 196);
}

TEST_F(FriendsVisit, RowOpensTheCardAnswersRequestsAndChallenges) {
    befriend({"a"});
    befriend({"q"}, "N");
    enter();
    wait(0.5);
    press(row("q").card, 0);
    EXPECT_EQ(cards.shown, "q name of q");
    press(row("q").AcceptBtn, 0.5);
    EXPECT_EQ(requests.answered, "q yes");
    press(row("q").RejectBtn, 0.5);
    EXPECT_EQ(requests.answered, "q no");

    press(row("a").actionBtn);
    press(openScreen<ChooseModePopUp>().panel1.CarromBWBtn);
    EXPECT_TRUE(findScreen<SelectBid>()) << "the bet is chosen before the challenge is sent";
}

TEST_F(FriendsVisit, RecentTabOffersRequestsOnlyToPossibleFriends) {
    for (bool isMember : {false, true}) {
        if (isMember) logIn(Asha);
        auto& lists = *find<SocialLists>();
        lists.Manage_RecentPlayer("guest", {.name = "Guest", .isBuddy = "0"});
        lists.Manage_RecentPlayer("member", {.name = "Member", .isBuddy = "1"});
        userPrefs().TabNumber = TabNumber::Friends;
        visit(2);
        EXPECT_EQ(page().currentTab, isMember ? Friends::Tab::Social : Friends::Tab::Recent);
        if (isMember) back(); // closes the welcome popup
        press(page().tabs[2].btn, 1);
        EXPECT_THAT(order(), ElementsAre("member", "guest")) << "the latest player is listed first";
        EXPECT_FALSE(row("guest").asks);
        EXPECT_EQ(row("member").asks, isMember) << "guests send requests from the card";
    }
    press(row("member").actionBtn, 1);
    EXPECT_EQ(requests.asked, "member");
}

TEST_F(FriendsVisit, EmptyListExplainsHowToAddFriendsOncePeopleWereMet) {
    auto automatic = guest().uid(), person = guest().uid();
    server->change([&](Change& change) { Accounts::makeAutomatic(change, automatic); });
    for (auto [met, message] : {std::pair{automatic, "Friends_invite"}, {person, "Friends_add"}}) {
        find<SocialLists>()->Manage_RecentPlayer(met, {.name = "Met"});
        EXPECT_EQ(enter().infoPanel.message.term(), message);
    }
}

TEST_F(FriendsVisit, CounterOpensTheShopForMorePlaces) {
    befriend({"a"});
    enter();
    EXPECT_EQ(page().places.text(), "1/10");
    press(page().addMore, 1);
    auto& shop = openScreen<SocialPurchase>();
    EXPECT_EQ(shop.shopContainer[0].recents.text(), "Places for recent players: +30");
    press(shop.shopContainer[1].shopItemButton, 1);
    press(openScreen<TestStorePage>().buyBtn, 3);
    EXPECT_EQ(page().places.text(), "1/14");
    EXPECT_TRUE(findScreen<SocialPurchase>());
}

} // namespace
