#pragma once

#include "platform/Object.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

/// Knows all scenes, and changes from one scene to the next. The old scene is destroyed before the new one is
/// created.
class Scenes {
public:
    explicit Scenes(App& app) : app(app) {}

    /// Adds a scene. `make` creates the scene's objects in `root`. If `canOpen` is given, the scene can only
    /// be opened while `canOpen` returns true.
    void add(const std::string& name, std::function<void(Object& root)> make,
             std::function<bool()> canOpen = {}) {
        entries[name] = {std::move(make), std::move(canOpen)};
    }
    bool has(const std::string& name) const { return entries.contains(name); }
    std::vector<std::string> names() const {
        std::vector<std::string> all;
        for (auto& [name, entry] : entries) all.push_back(name);
        return all;
    }

    /// Opens a scene at the end of this frame. Returns false and logs the reason if the name is unknown, if
    /// `canOpen` returns false, or if another scene is about to open.
    bool load(const std::string& name);
    /// Returns the reason why `load` would refuse the scene, or an empty text.
    std::string refusal(const std::string& name) const;
    /// Name of the current scene; empty before the first scene.
    const std::string& active() const { return currentName; }
    /// Name of the scene before the current one.
    const std::string& previous() const { return previousName; }
    /// Name of the scene that is about to open, or empty.
    const std::string& next() const { return nextName; }
    Object* root() const { return currentRoot; }
    /// Number of scenes opened so far.
    int count() const { return openedCount; }
    /// Called after all objects of a new scene have been created, and before their `started` functions.
    std::function<void()> onLoaded;

private:
    friend class App;
    struct SceneEntry {
        std::function<void(Object&)> make;
        std::function<bool()> canOpen;
    };
    void openNext();

    App& app;
    std::map<std::string, SceneEntry> entries;
    std::string currentName, nextName, previousName;
    Object* currentRoot = nullptr;
    int openedCount = 0;
};
