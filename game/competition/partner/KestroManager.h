#pragma once

#include "competition/partner/KestroConfig.h"
#include "competition/partner/KestroRecords.h"
#include "platform/Reply.h"
#include "shell/home/Partner.h"

struct HttpResponse;

/// Manages the player's account, wallet and tournaments at the partner company that runs the tournaments.
///
/// Nothing is sent before the player has accepted the partner's terms. Requests are never logged, because
/// their URLs contain the player's access token.
class KestroManager : public Object, public Partner {
public:
    KestroManager();

    /// Returns the settings as they were at the first call. Later changes take effect at the next start.
    const KestroConfig& KestroConfigClass() const;
    bool isOn() const;
    void acceptTerms();

    Config config() const override;
    void SendEvent(const std::string& id) override;
    /// Reports an action of the player to the partner company and to the app's own analytics. `eventId`
    /// points to the setting that contains the company's id for the action.
    void logAction(std::string KestroConfig::*eventId, const char* eventName);

    void KestroJoin() override;
    bool IsJoining() const override { return isJoining; }
    std::string LastTimeDataFetch() const override { return lastFetchTime; }
    /// Deletes the stored data about the player's wallet and tournaments. The partner's terms stay accepted.
    void ResetKestro();

    void GetWalletData(Reply<bool> done);
    /// Updates the wallet and the stored tournaments. Answers whether the player is in a running tournament,
    /// or nothing if the tournament partner can't be reached.
    void CheckKestroTournamentJoined(Reply<std::optional<bool>> done);
    void FetchAndSaveActiveTournamentList() override;
    void GetActiveTournamentList(Reply<std::optional<std::vector<KestroTournamentDataList>>> done);
    /// Reads tournaments from a JSON list. Skips invalid ones and those that are over.
    static std::vector<KestroTournamentDataList> openTournaments(const std::string& list);

    /// Pays the fee and joins a tournament, unless the player has already joined it. Shows errors to the
    /// player. Answers whether they are in the tournament now.
    void JoinTournament(const KestroTournamentDataList& tournament, Reply<bool> done);
    /// Ends the player's part in a tournament, so that they can join another one. Called when they have seen
    /// the result.
    void leaveTournament(const std::string& id);
    void SubmitScore(bool hasWon) override;

    // These requests answer with nothing if the tournament partner can't be reached, and with an empty result
    // if the partner has no data.

    void GetLeaderBoardData(const std::string& id, Reply<std::optional<KestroLeaderBoardResponse>> done);
    /// Requests the leaderboard of the tournament that ran from `start` to `end`. Both dates are in the
    /// format of `storedTime`.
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
    /// Deletes the stored tournament data if another player has signed in.
    void handleAccountChange();
    void renewToken(const std::string& expiredToken, Reply<bool> done);
    void GetAccessToken(Reply<bool> done);
    void GetSeasonData(Reply<bool> done);
    void finishJoin(bool hasJoined);
    /// Loads the ids of the player's tournaments, newest first. `done` gets an empty value if the tournament
    /// partner can't be reached.
    void CheckForJoinedTournament(Reply<std::optional<std::vector<std::string>>> done);
    /// If the tournament `id` is still running, stores it as the player's current tournament and answers
    /// true. The answer is empty if the partner company's server can't be reached.
    void enterIfRunning(const std::string& id, Reply<std::optional<bool>> done);
    void payAndJoin(const KestroTournamentDataList& tournament, Reply<bool> done);
    void enterTournament(const KestroTournamentDataList& tournament);

    mutable std::optional<KestroConfig> settings;
    std::string lastFetchTime;
    bool isJoining = false, isPaying = false;
    bool FirstTimeFetch = false;
    double nextRenewalTime = 0;
    std::vector<Reply<bool>> tokenCallbacks;
};

inline KestroManager& kestro() { return *find<KestroManager>(); }
