#pragma once

#include "ToldToasts.h"
#include "competition/partner/KestroJoinRoomUI.h"
#include "competition/partner/KestroManager.h"
#include "home/HomeWorld.h"
#include "matchui/result/WelcomePopup.h"
#include "partner/SmallPartner.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/services/Toasts.h"

/// Fake web client that is connected to a simulated server of the company that runs tournaments. It can
/// simulate network errors.
struct PartnerWeb : Object, WebClient {
    enum class Mood {
        Good,
        Down,    ///< no request arrives
        Lost,    ///< a POST request arrives, but its answer is lost
        Fallen,  ///< a POST request is processed, but answered with status 500
        Garbled, ///< the body of every answer is `garbage`
    };

    PartnerWeb(SmallPartner& partner, const int64_t& utc) : partner(partner), utc(utc) {
        standIn<WebClient>(*this);
    }
    void send(HttpRequest request, Reply<HttpResponse> done) override {
        requests.push_back(request.method + " " + request.url + " " + request.body);
        later("answer", delay, [done, answer = answerTo(request)] { done(answer); });
    }
    HttpResponse answerTo(const HttpRequest& request) {
        bool isDeed = request.method == "POST" && request.url.find("/session?") == request.url.npos;
        if (mood == Mood::Down) return {.error = "no way to https://partner.example" + request.url};
        auto answer = partner.answer(request, utc);
        if (isDeed && mood == Mood::Lost) return {.error = "the line broke"};
        if (isDeed && mood == Mood::Fallen) return {.status = 500, .error = "500", .body = "<html>"};
        if (mood == Mood::Garbled) answer.body = garbage;
        if (answer.status >= 400) answer.error = "as the web client says it: " + request.url;
        return answer;
    }
    size_t count(const std::string& part) const {
        return size_t(std::ranges::count_if(requests, [&](auto& one) { return one.find(part) != one.npos; }));
    }

    SmallPartner& partner;
    const int64_t& utc;
    Mood mood = Mood::Good;
    std::string garbage;
    double delay = 0.1;
    std::vector<std::string> requests;
};

/// A server clock that doesn't depend on the device's clock.
struct ServerClock : Object, ServerTime {
    explicit ServerClock(const int64_t& utc) : utc(utc) { standIn<ServerTime>(*this); }
    int64_t now() const override { return utc - ahead; }

    const int64_t& utc;
    int64_t ahead = 0;
};

/// Fixture with a player on the home screen, and a simulated company that runs tournaments. Each tournament
/// lasts five minutes.
struct PartnerWorld : HomeWorld {
    SmallPartner partner{{}};
    PartnerWeb& web = app().make<PartnerWeb>(partner, utc);
    std::vector<std::string>& said = app().make<ToldToasts>().all;

    PartnerWorld() { setUp(); }
    static void setUp() {
        constexpr auto Settings =
            R"({"KestroFeatureIsOn":true,"KestroJoinPopup":true,"KESTRO_API_KEY":"test",)"
            R"("KESTRO_URL":"https://partner.example",)"
            R"("KESTRO_EVENT_URL":"https://partner.example/events",)"
            R"("TOURNAMENT_LOBBY_WALLET_CLICK":"a wallet/b&c",)"
            R"("FirstClassRank":"1","FirstClassPrice":"6"})";
        prefsTables().setOverride(*prefsTables().find("kestroConfig"), Settings);
    }
    /// Connects another device to the simulated tournament server.
    PartnerWeb& join(Game& device) {
        Game::In here(device);
        play(3, 2);
        markDailyPopupsSeen();
        setUp();
        return app().make<PartnerWeb>(partner, utc);
    }
    static HomeEntry& icon() {
        auto* icons = home().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node("KestroIcon"));
    }
    /// Presses the tournaments' icon on the home screen, accepts the terms and returns the lobby of the
    /// tournaments.
    KestroJoinRoomUI& joinPartner() {
        visit();
        if (findScreen<WelcomePopup>()) back();
        press(icon());
        auto& popup = openScreen<KestroJoinPopup>();
        EXPECT_TRUE(popup._checkBox.press());
        press(popup._button, 3);
        return openScreen<KestroJoinRoomUI>();
    }
    KestroJoinRoomUI& openLobby() {
        app().scenes().load(SceneManager::KestroJoinScene);
        wait(2);
        return openScreen<KestroJoinRoomUI>();
    }
    double balanceThere() { return partner.player(hub().getCurrentUserId())->balance; }
};
