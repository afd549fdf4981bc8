#pragma once

#include "backend/cloud/Session.h"

#include <map>

/// Where other players are, as the server tells from moment to moment.
class OthersPresence : public Object {
public:
    explicit OthersPresence(Object& parent) : Object(parent) {}

    /// From now on of these, the most important ones first: a game may not listen to any number of places.
    void follow(const std::vector<std::string>& uids);
    /// 0 away, 1 there, 2 in a match. Who isn't followed is away.
    int of(const std::string& uid) const;
    Event<const std::string&> onChange;

private:
    struct Followed {
        Listening place;
        int state = 0;
    };
    std::map<std::string, Followed> all;
};
