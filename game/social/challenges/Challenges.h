#pragma once

#include "backend/cloud/Session.h"
#include "backend/push/roles.h"
#include "platform/App.h"
#include "rooms/friends/Challenge.h"

#include <map>

struct Room;

/// Friends' challenges that arrive while the player is there. Each is open as long as there is a place for
/// him in its room.
class Challenges : public Object, public ChallengeSlideIn {
public:
    Challenges() {
        provide<Challenges>(*this);
        provide<ChallengeSlideIn>(*this);
    }

    void ShowChallengePopup(const PushMessage& challenge) override;

    /// Lets him challenge a friend from wherever he is: at home, where the ways to friends' matches are.
    void challenge(const ChallengedFriend& buddy);
    /// What he has come home for.
    void goOn();

private:
    void look(const PushMessage& challenge, const std::optional<Room>& room);
    static void call(const PushMessage& challenge, const Room& room);

    struct Open {
        Listening room;
        bool isShown = false;
    };
    std::map<std::string, Open> open; ///< by who has challenged him
    std::optional<ChallengedFriend> wanted;
};
