#pragma once

#include "online/link/RealTimeMultiplayer.h"
#include "online/search/MatchMaking.h"
#include "online/search/PreGameUI.h"

class MatchExit;

/// Leads the player into an online match: through a search for opponents, through the lobby of a private
/// room, or back into a running match.
///
/// `RealTimeMultiplayer` is created when the players are known. The board and its HUD are created when all
/// players have joined.
class MatchmakingHandler : public Object {
public:
    /// Emitted when the board is in place and the versus screen has closed.
    Event<> OnMatchmakingDone;

    // --- For the lobby of a private room

    /// Begins this match, which the server has opened for all members of the room.
    void StartPrivateRoom(const PlayerStatus& match);
    /// Searches for two opponents for the player and this friend.
    void startTeamUpMatchMaking(const UserInPs& partner);

private:
    void started() override;
    void destroyed() override;
    MatchMaking& openVersusScreen();
    /// Searches again, because the opponents who were found didn't join.
    void searchAgain();
    void OnMatchmakingComplete();
    void OnOpponnetJoined();
    /// Lets the board fall onto the table, and then closes the versus screen.
    Routine Drop();
    void playMusic();

    Ref<PreGameUI> screen;
    Ref<MatchMaking> matchMaking;
    Ref<RealTimeMultiplayer> link;
    Ref<MatchExit> matchExit;
    bool isSearched = false; ///< true if the match was found by a search
    std::optional<UserInPs>
        searchPartner; ///< the partner who searches for opponents together with the player
};
