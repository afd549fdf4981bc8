#pragma once

#include "RecordedToasts.h"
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
    enum class Fault {
        None,
        NoConnection,  ///< no request arrives
        LostAnswers,   ///< a request that changes data is processed, but its answer is lost
        ServerErrors,  ///< a request that changes data is processed, but answered with status 500
        InvalidBodies, ///< the body of every answer is `invalidBody`
    };

    PartnerWeb(SmallPartner& partner, const int64_t& utc) : partner(partner), utc(utc) {
        replaceService<WebClient>(*this);
    }
    void send(HttpRequest request, Reply<HttpResponse> done) override {
        requests.push_back(request.method + " " + request.url + " " + request.body);
        later("answer", delay, [done, answer = answerTo(request)] { done(answer); });
    }
    HttpResponse answerTo(const HttpRequest& request) {
        bool isSignIn = request.url.find("/session?") != request.url.npos;
        bool changesData = request.method == "POST" && !isSignIn;
        if (fault == Fault::NoConnection)
            return {.error = "no connection to https://partner.example" + request.url};
        auto answer = partner.answer(request, utc);
        if (changesData && fault == Fault::LostAnswers) return {.error = "the connection was lost"};
        if (changesData && fault == Fault::ServerErrors)
            return {.status = 500, .error = "500", .body = "<html>"};
        if (fault == Fault::InvalidBodies) answer.body = invalidBody;
        if (answer.status >= 400) answer.error = "as the web client says it: " + request.url;
        return answer;
    }
    /// Returns how many requests contain this text.
    size_t countRequests(const std::string& text) const {
        return size_t(
            std::ranges::count_if(requests, [&](auto& request) { return request.find(text) != text.npos; }));
    }

    SmallPartner& partner;
    const int64_t& utc;
    Fault fault = Fault::None;
    std::string invalidBody;
    double delay = 0.1;                ///< seconds until each answer
    std::vector<std::string> requests; ///< "<method> <address> <body>"
};

/// A server clock that doesn't depend on the device's clock.
struct ServerClock : Object, ServerTime {
    explicit ServerClock(const int64_t& utc) : utc(utc) { replaceService<ServerTime>(*this); }
    int64_t now() const override { return utc - deviceIsAheadBy; }

    const int64_t& utc;
    int64_t deviceIsAheadBy = 0;
};

/// Fixture with a player on the home screen, and a simulated company that runs tournaments. One tournament is
/// always running, and the next one is announced. Each lasts five minutes.
struct PartnerWorld : HomeWorld {
    static constexpr bool HasWon = true; ///< for `kestro().SubmitScore`, which is called after each match
    static constexpr int StartBalance = 500, EntryFee = 100, TournamentSeconds = 300;

    SmallPartner partner{{.duration = TournamentSeconds * 1000, .fee = EntryFee, .balance = StartBalance}};
    PartnerWeb& web = app().make<PartnerWeb>(partner, utc);
    std::vector<std::string>& toasts = app().make<RecordedToasts>().all;

    PartnerWorld() { enableTournaments(); }
    static void enableTournaments() {
        constexpr auto Settings =
            R"({"KestroFeatureIsOn":true,"KestroJoinPopup":true,"KESTRO_API_KEY":"test",)"
            R"("KESTRO_URL":"https://partner.example",)"
            R"("KESTRO_EVENT_URL":"https://partner.example/events",)"
            R"("TOURNAMENT_LOBBY_WALLET_CLICK":"a wallet/b&c",)"
            R"("FirstClassRank":"1","FirstClassPrice":"6"})";
        prefsTables().setOverride(*prefsTables().find("kestroConfig"), Settings);
    }
    /// Connects another device to the simulated tournament server.
    PartnerWeb& connectDevice(Game& device) {
        Game::In here(device);
        setProgress(/*matches=*/3, /*levels=*/2);
        markDailyPopupsSeen();
        enableTournaments();
        return app().make<PartnerWeb>(partner, utc);
    }
    static HomeEntry& tournamentIcon() { return homeIcon("KestroIcon"); }
    /// Presses the tournaments' icon on the home screen, accepts the company's terms, and returns the lobby
    /// of the tournaments.
    KestroJoinRoomUI& acceptTerms() {
        openHome();
        if (findScreen<WelcomePopup>()) back();
        press(tournamentIcon());
        auto& popup = openScreen<KestroJoinPopup>();
        EXPECT_TRUE(popup._checkBox.press());
        press(popup._button, 3);
        return openScreen<KestroJoinRoomUI>();
    }
    /// Accepts the terms, and joins the running tournament for its fee.
    KestroJoinRoomUI& joinTournament() {
        auto& lobby = acceptTerms();
        press(lobby.cards[0]._joinBtn);
        return lobby;
    }
    KestroJoinRoomUI& openLobby() {
        app().scenes().load(SceneManager::KestroJoinScene);
        wait(2);
        return openScreen<KestroJoinRoomUI>();
    }
    /// Returns what the company knows about the player.
    const SmallPartner::Player& playerAtPartner() { return *partner.player(hub().getCurrentUserId()); }
    /// Replaces the access token with one that the company rejects, as if it had expired.
    static void expireToken() { Prefs::KestroAccessToken = "\"old\""; }
};
