#include "home/HomeWorld.h"

#include "backend/hub/Addresses.h"
#include "platform/Device.h"
#include "shared/prefs/HomePrefs.h"

namespace {

struct Counter : HomeWorld {
    struct Service : Object, WebClient {
        Service() { provide<WebClient>(*this); }
        void send(HttpRequest, Reply<HttpResponse> done) override { ++asked, done(answer); }
        int asked = 0;
        HttpResponse answer;
    };

    Counter() {
        addScene(SceneManager::onlineMatchSceneName1);
        Prefs::Home_Player_count_AB = "1";
    }
    Service& useService() {
        addresses().playersOnlineUrl = "https://players.example/";
        return app().make<Service>();
    }
    /// Opens the home screen, and returns the number of active players that the button of `modeEntry` shows.
    /// Returns "-" if the button shows no number.
    std::string badge(HomeMode way) {
        auto& players = visit().modeEntry(way)->players;
        return players.shown() ? players.text() : "-";
    }
};

TEST_F(Counter, ServerCountsConnectedPlayers) {
    guest();
    guest().connector().isOffline = true;
    wait(1);
    EXPECT_EQ(badge(HomeMode::Live), "2");
    EXPECT_EQ(badge(HomeMode::Practice), "-");
}

TEST_F(Counter, FailedRequestKeepsOldNumbersAndIsRepeatedFourTimes) {
    auto& service = useService();
    Prefs::online_users_data = R"({"status":true,"data":{"computer":12500}})";
    const HttpResponse failures[] = {
        {}, {500}, {200, "", "<html>"}, {200, "", R"({"status":false,"data":{}})"}, {}};
    for (int tries = 0; auto& failure : failures) {
        service.answer = failure;
        for (int visits = 0; visits < 2; ++visits) EXPECT_EQ(badge(HomeMode::Practice), "12.5K");
        EXPECT_EQ(service.asked, std::min(++tries, 4));
        utc += 23 * 3'600'000; // also goes past midnight
    }
}

TEST_F(Counter, CountIsRequestedOnceAndOnlyIfEnabled) {
    auto& service = useService();
    service.answer = {200, "", R"({"status":true,"data":{"live":7},"message":""})"};
    Prefs::Home_Player_count_AB = "0";
    EXPECT_EQ(badge(HomeMode::Live), "-");
    Prefs::Home_Player_count_AB = "1";
    for (int visits = 0; visits < 2; ++visits) {
        utc += 60'000;
        EXPECT_EQ(badge(HomeMode::Live), "7");
    }
    EXPECT_EQ(service.asked, 1);
    Prefs::Home_Player_count_AB = "0";
    EXPECT_EQ(badge(HomeMode::Live), "-") << "old numbers are hidden when the count is disabled";
}

} // namespace
