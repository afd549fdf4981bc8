#pragma once

#include "ReplaceService.h"
#include "platform/Scenes.h"
#include "shared/services/PrivateRooms.h"

/// Records which private rooms the player joins.
struct FakeRooms : Object, PrivateRooms {
    FakeRooms() { replaceService<PrivateRooms>(*this); }
    void Join(const std::string& roomId, Loading* spinner, Reply<int>, int kind, std::optional<int>,
              Reply<bool> onAnswered) override {
        joins.push_back(joinOf(roomId, kind) + (spinner ? " with a spinner" : ""));
        onAnswered(true);
    }
    bool isJoining() const override { return false; }
    /// Returns the text that `joins` gets for a room. `kind` is a `Room::Kind`. If a loading spinner is shown
    /// meanwhile, " with a spinner" follows.
    static std::string joinOf(const std::string& roomId, int kind) {
        return roomId + " " + std::to_string(kind);
    }

    std::vector<std::string> joins;
};

/// Loads an empty scene with this name. The scene is active after the next frame.
inline void goToEmptyScene(const std::string& name) {
    app().scenes().add(name, [](Object&) {});
    app().scenes().load(name);
}
