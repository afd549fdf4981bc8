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
    void checkRoom(const PushMessage& challenge, const std::optional<Room>& room);
    void showChallenge(const PushMessage& challenge, const Room& room);
    void close(const std::string& challenger);

    struct OpenChallenge {
        Subscription room;
        bool isShown = false;
    };
    std::map<std::string, OpenChallenge> openChallenges; ///< by the id of the challenger
};
