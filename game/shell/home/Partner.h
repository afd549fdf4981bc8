#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"
#include "shell/queue/HomePopupData.h"

#include <string>

/// Who asks to join the partner's tournaments.
struct KestroSeason {
    std::string UserId, UserName, Name, DeviceId;
    int Level = 0;
};

/// The partner's tournaments and wallet, as far as the home screen needs them. What it knows of the player
/// stands in the preferences.
class Partner {
public:
    struct Config {
        bool KestroFeatureIsOn = false;
        bool KestroJoinPopup = false; ///< joining is advertised
        std::string GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON = {};
    };

    virtual ~Partner() = default;
    virtual Config config() const = 0;
    virtual void SendEvent(const std::string& id) = 0;

    /// Answers none when it is refused.
    virtual void GetAccessToken(const KestroSeason& player, Reply<std::string> done) = 0;
    /// Answers whether the player is in the season now.
    virtual void GetSeasonData(Reply<bool> done) = 0;
    /// Joins again in the background.
    virtual void KestroJoin() = 0;
    virtual bool IsJoining() const = 0;
    /// A join has ended, and whether well.
    Event<bool> JoiningCallback;
    /// A date and time; empty before the first.
    virtual std::string LastTimeDataFetch() const = 0;
    virtual void FetchAndSaveActiveTournamentList() = 0;

    virtual HomePopupData KestroWinLossPopupData() = 0;
    virtual HomePopupData KestroTournamentJoinPopupData() = 0;
    /// In this run.
    bool TournamentJoinPopupShown = false;
};

/// The home screen, for the partner's popup that invites the player.
class PartnerJoin {
public:
    virtual ~PartnerJoin() = default;
    /// `joined` is answered only when he has.
    virtual void KestroJoin(Reply<> joined) = 0;
};
