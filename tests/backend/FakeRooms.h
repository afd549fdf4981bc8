#pragma once

#include "StandIn.h"
#include "platform/Scenes.h"
#include "shared/services/PrivateRooms.h"

/// Records each join as "<room> <type>", followed by "with a spinner" if the join has a loading spinner.
struct FakeRooms : Object, PrivateRooms {
    FakeRooms() { standIn<PrivateRooms>(*this); }
    void Join(const std::string& roomId, Loading* loading, Reply<int>, int type,
              std::optional<int>) override {
        joins.push_back(roomId + " " + std::to_string(type) + (loading ? " with a spinner" : ""));
    }
    std::vector<std::string> joins;
};

/// Loads an empty scene with this name. The scene is active after the next frame.
inline void goToEmptyScene(const std::string& name) {
    app().scenes().add(name, [](Object&) {});
    app().scenes().load(name);
}
