#pragma once

#include "competition/partner/KestroConfig.h"
#include "competition/partner/KestroRecords.h"
#include "platform/Reply.h"
#include "shell/home/Partner.h"

struct HttpResponse;

/// The way to the partner: who the player is there, his wallet, and the tournaments.
///
/// Nothing is sent before he has accepted the partner's terms. All answers come once; those of an account
/// that isn't there any more are none. What a request or its failure says is never logged: the token is in
/// its address.
class KestroManager : public Object, public Partner {
public:
    KestroManager();

    /// As it was when first asked for: a later one counts from the next start on.
    const KestroConfig& KestroConfigClass() const;
    bool isOn() const;
    void acceptTerms();

    Config config() const override;
    void SendEvent(const std::string& id) override;
    /// Tells the partner and the makers what the player looks at.
    void tell(std::string KestroConfig::*hit, const char* event);

    void KestroJoin() override;
    bool IsJoining() const override { return isJoining; }
    std::string LastTimeDataFetch() const override { return lastFetch; }
    /// Forgets the player, but not his word for the terms.
    void ResetKestro();

    void GetWalletData(Reply<bool> done);
    /// Renews the wallet, and what is stored of the player's tournaments. Answers whether he is in one that
    /// isn't over; nothing where that can't be known.
    void CheckKestroTournamentJoined(Reply<std::optional<bool>> done);
    void FetchAndSaveActiveTournamentList() override;
    void GetActiveTournamentList(Reply<std::optional<std::vector<KestroTournamentDataList>>> done);
    /// The tournaments of such a list that can be joined some day: whole, and not over.
    static std::vector<KestroTournamentDataList> openTournaments(const std::string& list);

    /// Pays, and only once: the partner's own list decides where no answer comes. Says itself why it fails.
    void JoinTournament(const KestroTournamentDataList& tournament, Reply<bool> done);
    /// He has seen how it has ended.
    void leave(const std::string& id);
    void SubmitScore(bool hasWon) override;

    // Nothing where no answer comes; one that says nothing of use is empty.

    void GetLeaderBoardData(const std::string& id, Reply<std::optional<KestroLeaderBoardResponse>> done);
    /// The same of the tournament of these days, as the preferences keep its start and end.
    void GetLastWeekResult(const std::string& start, const std::string& end,
                           Reply<std::optional<KestroLeaderBoardResponse>> done);
    void GetUserStats(Reply<std::optional<std::vector<KestroStatsData>>> done);
    void GetHistoryData(Reply<std::optional<std::vector<KestroWalletHistoryData>>> done);

    HomePopupData KestroJoinPopupData() override;
    HomePopupData KestroWinLossPopupData() override;
    HomePopupData KestroTournamentJoinPopupData() override;

private:
    struct Request;
    void send(Request request, Reply<HttpResponse> done);
    template <class T> void getList(const char* path, Reply<std::optional<std::vector<T>>> done);
    /// Another account may be there; what is stored belongs to one.
    void followAccount();
    void renewToken(const std::string& expired, Reply<bool> done);
    void GetAccessToken(Reply<bool> done);
    void GetSeasonData(Reply<bool> done);
    void endJoin(bool hasJoined);
    /// The player's own, the newest first. Nothing where it can't be had.
    void CheckForJoinedTournament(Reply<std::optional<std::vector<std::string>>> done);
    /// Whether he is in that one still.
    void follow(const std::string& id, Reply<std::optional<bool>> done);
    void pay(const KestroTournamentDataList& tournament, Reply<bool> done);
    void enter(const KestroTournamentDataList& tournament);

    mutable std::optional<KestroConfig> settings;
    std::string lastFetch;
    bool isJoining = false, isPaying = false;
    bool FirstTimeFetch = false;
    double nextRenewal = 0;
    std::vector<Reply<bool>> awaitingToken;
};

/// That of the running game.
inline KestroManager& kestro() { return *find<KestroManager>(); }
