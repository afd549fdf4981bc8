#pragma once

#include "StandIn.h"
#include "platform/Scenes.h"
#include "shared/services/PrivateRooms.h"

/// Notes each join as "<room> <type>", and "with a spinner" where it has one.
struct FakeRooms : Object, PrivateRooms {
    FakeRooms() { standIn<PrivateRooms>(*this); }
    void Join(const std::string& roomId, Loading* loading, Reply<int>, int type,
              std::optional<int>) override {
        joins.push_back(roomId + " " + std::to_string(type) + (loading ? " with a spinner" : ""));
    }
    std::vector<std::string> joins;
};

/// The running game is in a scene of that name, with nothing in it, from the end of its next frame.
inline void goToEmptyScene(const std::string& name) {
    app().scenes().add(name, [](Object&) {});
    app().scenes().load(name);
}
