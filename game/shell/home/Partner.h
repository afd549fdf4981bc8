#pragma once

#include "platform/Signal.h"
#include "shell/queue/HomePopupData.h"

#include <string>

/// The partner's tournaments and wallet, as far as others need them. What it knows of the player stands in
/// the preferences.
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

    /// Joins, or joins again, in the background. Without the player's word for the partner's terms it does
    /// nothing.
    virtual void KestroJoin() = 0;
    virtual bool IsJoining() const = 0;
    /// A join has ended, and whether well.
    Event<bool> JoiningCallback;
    /// A date and time; empty before the first.
    virtual std::string LastTimeDataFetch() const = 0;
    virtual void FetchAndSaveActiveTournamentList() = 0;
    /// An online match of two has ended. It counts if the player is in a tournament.
    virtual void SubmitScore(bool hasWon) = 0;

    virtual HomePopupData KestroJoinPopupData() = 0;
    virtual HomePopupData KestroWinLossPopupData() = 0;
    virtual HomePopupData KestroTournamentJoinPopupData() = 0;
    /// In this run.
    bool TournamentJoinPopupShown = false;
};
