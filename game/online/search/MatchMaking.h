#pragma once

#include "backend/cloud/Session.h"
#include "online/search/TimeoutPopup.h"
#include "records/PlayerStatus.h"

class PreGameUI;

/// Searches for opponents. It asks the server for a match, waits until the player's status record names one,
/// and shows the players on the versus screen.
class MatchMaking : public Object {
public:
    explicit MatchMaking(PreGameUI& screen);

    /// Searches for opponents. If the player is in a match on another device, joins that match instead.
    void StartMatchmaking();
    /// Searches again, because the opponents who were found didn't join. `secondsAway` is how long the app
    /// was paused, or 0.
    void continueSearch(int secondsAway);
    /// Shows a search that the server has already started. The player and this friend search for two
    /// opponents together.
    void startTeamUpMatchMaking(const UserInPs& partner);
    /// Shows the players of a match between friends, and then begins the match.
    void startFriendMatch(const PlayerStatus& match);
    /// Returns to a running match.
    void rejoin(const PlayerStatus& match);

    /// Emitted when all players have been shown, so that the match can begin.
    Signal<> OnMatchmakingComplete;

private:
    /// One search. Owns its requests, so that their late answers have no effect when the search is over.
    struct Search : Object {
        Subscription statusListener;
    };

    void forgetLastMatch();
    void showSearch();
    void beginSearch();
    /// `isRestart` is true if the game continues a search by itself. The server then doesn't take the player
    /// out of a room, search or match on another device.
    void startOrRejoin(bool isRestart);
    /// Restarts the search, because the server may have stopped it.
    void restartSearch();
    void startMatch(bool isRestart);
    void handleReply(const Snapshot& reply);
    /// Waits until the player's status record names a match.
    void listenForCommandStatus();
    void pSnodeListener(const Snapshot& value);

    /// Shows the players who were found, one after another, and then the versus animation.
    Routine FoundPlayerWithDelay();
    Routine reveal(int seat, double duration);
    /// Shows the versus animation, and then emits `OnMatchmakingComplete`.
    Routine showVersus();
    void showOtherPlayers(const PlayerStatus& match);
    const UserInPs& playerAt(int seat) const;

    void handleTimeout(int secondsAway);
    void handleTimeoutAnswer(TimeoutPopup::Answer answer);
    void offerSignIn();
    void match_failed_send_user_back(const char* reasonTerm, Text::Parameters parameters = {},
                                     double readingTime = 2);
    void stopSearch();
    void leaveSearch();
    void loadMainmenu();

    PreGameUI& screen;
    Ref<Search> search; ///< null if the player isn't searching
    bool isWithFriend = false;
    PlayerStatus status;
    Ref<TimeoutPopup> timeoutPopup;
};
