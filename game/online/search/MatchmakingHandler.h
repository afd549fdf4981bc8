#pragma once

#include "online/link/RealTimeMultiplayer.h"
#include "online/search/MatchMaking.h"
#include "online/search/PreGameUI.h"

class WayOut;

/// Brings the scene of an online match to its board: by the search for opponents, by the lobby of a private
/// room, or straight where the match is known already.
///
/// What a match needs is made when its time has come: the link once there is a match, board and HUD once
/// all have joined it.
class MatchmakingHandler : public Object {
public:
    /// The board lies on the table, and the versus screen is gone.
    Event<> OnMatchmakingDone;

    // --- For the lobby of a private room

    /// All members go to this match.
    void StartPrivateRoom(const PlayerStatus& match);
    /// The player and this partner look for two opponents. The server knows.
    void startTeamUpMatchMaking(const UserInPs& partner);

private:
    void started() override;
    void destroyed() override;
    MatchMaking& openVersus();
    /// The opponents who were found haven't come.
    void searchAgain();
    void OnMatchmakingComplete();
    void OnOpponnetJoined();
    /// The board falls on the table, and the versus screen leaves over it.
    Routine Drop();
    void playMusic();

    Ref<PreGameUI> screen;
    Ref<MatchMaking> matchMaking;
    Ref<RealTimeMultiplayer> link;
    Ref<WayOut> way;
    bool isSearched = false;              ///< the match was found by a search of this scene
    std::optional<UserInPs> friendBeside; ///< who looks for opponents together with the player
};
