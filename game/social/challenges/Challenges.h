#pragma once

#include "backend/cloud/Session.h"
#include "backend/push/roles.h"
#include "platform/App.h"

#include <map>
#include <optional>

struct Room;

/// Shows friends' challenges that arrive while the app runs. A challenge stays open as long as its private
/// room has a free seat.
class Challenges : public Object, public ChallengeSlideIn {
public:
    Challenges() {
        provide<Challenges>(*this);
        provide<ChallengeSlideIn>(*this);
    }

    void ShowChallengePopup(const PushMessage& challenge) override;

private:
    void look(const PushMessage& challenge, const std::optional<Room>& room);
    static void call(const PushMessage& challenge, const Room& room);

    struct Open {
        Subscription room;
        bool isShown = false;
    };
    std::map<std::string, Open> open; ///< by the id of the challenger
};
