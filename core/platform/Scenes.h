#pragma once

#include "platform/Object.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

/// Which scene is shown, and how the next one comes: the old one is gone before the new one is made.
class Scenes {
public:
    explicit Scenes(App& app) : app(app) {}

    /// Says what a scene of that name consists of: `make` fills its empty root object. `fits`, where given,
    /// says whether it can be played with what the player has chosen.
    void add(const std::string& name, std::function<void(Object& root)> make,
             std::function<bool()> fits = {}) {
        makers[name] = {std::move(make), std::move(fits)};
    }
    bool has(const std::string& name) const { return makers.contains(name); }
    std::vector<std::string> names() const {
        std::vector<std::string> all;
        for (auto& [name, make] : makers) all.push_back(name);
        return all;
    }

    /// Opens a scene at the end of this frame. Refused, with a line in the log, for an unknown name, for one
    /// that doesn't fit, and while another one is on its way.
    bool load(const std::string& name);
    /// Why `load` would refuse it; empty when it wouldn't.
    std::string refusal(const std::string& name) const;
    /// The scene on show; empty before the first.
    const std::string& active() const { return name; }
    /// The one that was on show before it.
    const std::string& previous() const { return before; }
    /// The scene on its way, or empty.
    const std::string& next() const { return coming; }
    Object* root() const { return current; }
    /// How many have been shown so far.
    int count() const { return shown; }
    /// Everything of the scene is made, nothing of it has started.
    std::function<void()> onLoaded;

private:
    friend class App;
    struct Maker {
        std::function<void(Object&)> make;
        std::function<bool()> fits;
    };
    void change();

    App& app;
    std::map<std::string, Maker> makers;
    std::string name, coming, before;
    Object* current = nullptr;
    int shown = 0;
};
