#pragma once

#include "platform/Signal.h"
#include "shell/queue/HomePopupData.h"

#include <string>

/// The interface to the partner company, which runs tournaments and pays prizes into a wallet.
class Partner {
public:
    struct Config {
        bool KestroFeatureIsOn = false;
        bool KestroJoinPopup = false; ///< true if the game advertises the tournaments
        std::string GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON = {};
    };

    virtual ~Partner() = default;
    virtual Config config() const = 0;
    virtual void SendEvent(const std::string& id) = 0;

    /// Registers the player with the partner company in the background, or renews the registration. Does
    /// nothing if the player hasn't accepted the company's terms.
    virtual void KestroJoin() = 0;
    virtual bool IsJoining() const = 0;
    /// Sent when `KestroJoin` has finished. The argument is true if the player is now registered.
    Event<bool> JoiningCallback;
    /// Returns the date and time when the app last received data from the partner company. Empty if it hasn't
    /// received any yet.
    virtual std::string LastTimeDataFetch() const = 0;
    virtual void FetchAndSaveActiveTournamentList() = 0;
    /// Reports the result of an online match of two players to the partner company. Does nothing if the
    /// player hasn't joined a tournament that is running now.
    virtual void SubmitScore(bool hasWon) = 0;

    virtual HomePopupData KestroJoinPopupData() = 0;
    virtual HomePopupData KestroWinLossPopupData() = 0;
    virtual HomePopupData KestroTournamentJoinPopupData() = 0;
    /// True if the popup that invites to a tournament was shown since the app was started.
    bool TournamentJoinPopupShown = false;
};
