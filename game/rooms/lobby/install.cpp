#include "online/roles.h"
#include "online/search/MatchmakingHandler.h"
#include "rooms/lobby/PrivateRoomConnecter.h"

namespace {

class Lobby : public Object, public RoomLobby {
public:
    Lobby() { provide<RoomLobby>(*this); }
    void open(MatchmakingHandler& match) override { match.parent()->make<PrivateRoomConnecter>(match); }
};

} // namespace

void installLobby(App& app) { app.make<Lobby>(); }
