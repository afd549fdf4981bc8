#include "home/HomeWorld.h"

#include "backend/hub/Addresses.h"
#include "platform/Device.h"
#include "shared/prefs/HomePrefs.h"
#include "time/Spans.h"

namespace {

/// Fixture with a home screen whose buttons show how many players are online. The game server counts them, or
/// a web service at a configured address.
struct Counter : HomeWorld {
    struct WebService : Object, WebClient {
        WebService() { provide<WebClient>(*this); }
        void send(HttpRequest, Reply<HttpResponse> done) override { ++requests, done(answer); }
        int requests = 0;
        HttpResponse answer;
    };

    Counter() {
        addScene(SceneManager::onlineMatchSceneName1);
        enableCount(true);
    }
    static void enableCount(bool isEnabled) { Prefs::Home_Player_count_AB = isEnabled ? "1" : "0"; }
    WebService& useWebService() {
        addresses().playersOnlineUrl = "https://players.example/";
        return app().make<WebService>();
    }
    /// Opens the home screen. Returns the number of players that the button of this mode shows, or "none" if
    /// the button shows no number.
    std::string playersOnButton(HomeMode mode) {
        auto& players = openHome().modeEntry(mode)->players;
        return players.shown() ? players.text() : "none";
    }
};

TEST_F(Counter, ServerCountsConnectedPlayers) {
    guest(); // the second online player, besides the one of the fixture
    guest().connector().isOffline = true;
    wait(1);
    EXPECT_EQ(playersOnButton(HomeMode::Live), "2") << "the third player is offline";
    EXPECT_EQ(playersOnButton(HomeMode::Practice), "none") << "the server has no number for this mode";
}

// After a failed request, a later visit sends the next one. After four failures, the app gives up.
TEST_F(Counter, FailedRequestKeepsOldNumbersAndIsRepeatedFourTimes) {
    constexpr int MaxRequests = 4;
    auto& service = useWebService();
    Prefs::online_users_data = R"({"status":true,"data":{"computer":12500}})"; // in practice matches
    const HttpResponse noResponse, failures[] = {noResponse,
                                                 {.status = 500},
                                                 {.status = 200, .body = "<html>"},
                                                 {.status = 200, .body = R"({"status":false,"data":{}})"},
                                                 noResponse};
    for (int expectedRequests = 0; auto& failure : failures) {
        service.answer = failure;
        for (int visits = 0; visits < 2; ++visits) EXPECT_EQ(playersOnButton(HomeMode::Practice), "12.5K");
        if (expectedRequests < MaxRequests) ++expectedRequests;
        EXPECT_EQ(service.requests, expectedRequests) << "the second visit follows too soon for another one";
        utc += 23 * Span::Hour; // also goes past midnight
    }
}

TEST_F(Counter, CountIsRequestedOnceAndOnlyIfEnabled) {
    auto& service = useWebService();
    service.answer = {.status = 200, .body = R"({"status":true,"data":{"live":7},"message":""})"};
    enableCount(false);
    EXPECT_EQ(playersOnButton(HomeMode::Live), "none");
    enableCount(true);
    for (int visits = 0; visits < 2; ++visits) {
        utc += Span::Minute; // from then on, another visit may send a request
        EXPECT_EQ(playersOnButton(HomeMode::Live), "7");
    }
    EXPECT_EQ(service.requests, 1) << "loaded numbers aren't requested again";
    enableCount(false);
    EXPECT_EQ(playersOnButton(HomeMode::Live), "none") << "old numbers are hidden when the count is disabled";
}

} // namespace
