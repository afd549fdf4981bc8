#include "rooms/lobby/roles.h"
#include "social/challenges/Challenges.h"
#include "social/challenges/FriendAlerts.h"
#include "social/challenges/InvitePopup.h"

namespace {

class Invites : public Object, public FriendInvites {
public:
    Invites() { provide<FriendInvites>(*this); }
    void Show_InvitePopup(Object& lobby, const Room& room, const std::string& roomId) override {
        lobby.parent()->make<InvitePopup>(&lobby, room, roomId);
    }
};

} // namespace

void installChallenges(App& app) {
    app.make<Challenges>();
    app.make<FriendAlerts>();
    app.make<Invites>();
}
