#pragma once

#include "backend/cloud/Session.h"
#include "online/search/TimeoutPopup.h"
#include "records/PlayerStatus.h"

class PreGameUI;

/// Finds opponents: it asks the server for a match, follows the player's status record until that names one,
/// and has the screen show who was found.
///
/// Whoever leaves the search has given it up on the server too. Nobody waits for that: what comes after is
/// done after.
class MatchMaking : public Object {
public:
    explicit MatchMaking(PreGameUI& screen);

    /// Looks for opponents, or leads into the match that he plays on another of his devices.
    void StartMatchmaking();
    /// The opponents who were found haven't come. The server looks for others already, unless it was he who
    /// was away.
    void searchOn(int secondsAway);
    /// Looks for two opponents together with a partner; the server has been told.
    void startTeamUpMatchMaking(const UserInPs& partner);
    /// A match begins between players who know each other.
    void meet(const PlayerStatus& match);
    /// Goes back into a running match.
    void rejoin(const PlayerStatus& match);

    /// The players have been shown; the match may begin.
    Signal<> OnMatchmakingComplete;

private:
    void forgetLastMatch();
    void showSearch();
    void startUnlessPlaying();
    /// The server has given up his search, not he. It looks for the whole time again.
    void lookAgain();
    void startMatch();
    void takeReply(const Snapshot& reply);
    void listenForCommandStatus();
    void pSnodeListener(const Snapshot& value);

    /// Shows everybody who was found, one by one, and what it is about.
    Routine FoundPlayerWithDelay();
    Routine reveal(int seat, double landing);
    /// The two sides clash.
    Routine clash();
    void showOthers(const PlayerStatus& match);
    const UserInPs& playerAt(int seat) const;

    void timeOver(int secondsAway);
    void afterTimeOver(TimeoutPopup::Answer answer);
    void offerSignIn();
    void match_failed_send_user_back(const char* why, double readingTime = 2);
    void giveUp();
    void leave();
    void loadMainmenu();

    PreGameUI& screen;
    bool isSearching = false;
    bool isWithFriend = false;
    Listening playerStatusRef, line;
    PlayerStatus status;
    Ref<TimeoutPopup> timeoutPopup;
};
