#pragma once

#include "drive/BadConnection.h"
#include "platform/App.h"
#include "platform/Json.h"
#include "platform/Vec2.h"
#include "records/GameTypes.h"

#include <bitset>
#include <functional>
#include <optional>
#include <string>
#include <vector>

class ComputerPlayer;
class Node;
class Path;

/// Controls an app by commands, without a display. Commands simulate touches, or return what the app shows
/// and stores. Each command is one line, and each answer is a JSON object. docs/tools.md lists the commands.
/// An invalid command changes nothing.
class Driver {
public:
    explicit Driver(App& app);

    /// Runs a command. Returns `{"ok":true, ...}` or `{"ok":false,"error":"..."}`.
    Json run(const std::string& line);

    /// Advances game time and the wall clock, frame by frame.
    void step(double seconds);
    /// Duration of a frame in seconds.
    double frameSeconds = 1.0 / 60;
    /// Runs one frame of this app while the commands go to another app, so that game time advances in both
    /// apps. Starts this app if necessary.
    void runFrame();
    /// Pauses the app as a phone does when the player puts it away. Until `wake`, `step` and `runFrame` only
    /// let time pass. The first frame after `wake` gets all this time.
    void sleep();
    void wake();
    bool isAsleep() const { return asleep; }
    /// The wall clock, which also runs while the app sleeps.
    int64_t utc() const;
    /// Returns the control with this name or path, such as "GameUI.rows[1].name". Throws a
    /// `std::runtime_error` if there is none, or more than one.
    Node& control(const std::string& path) const;

    /// Starts the app as a player would. Called before the first command that needs a scene, if no scene is
    /// open.
    std::function<void()> startApp;
    /// Saves a screenshot to a file. This function is empty if the program can't draw.
    std::function<bool(const std::string& file)> saveScreenshot;
    /// `touch` simulates a finger, at a position in pixels of the screenshot. `positionOf` returns the
    /// position of a control on the screenshot.
    std::function<void(const std::string& phase, int finger, Vec2 at)> touch;
    std::function<std::optional<Vec2>(const Node& control)> positionOf;
    /// Called after each frame, for example to draw the frame.
    std::function<void()> onFrame;
    std::function<void()> beforeFrame;
    /// Sends all further commands to another app, from 1 to `MostGames`. This function is empty if the
    /// program runs only one app.
    std::function<void(int number)> switchApp;
    static constexpr int MostGames = 7;
    /// Kills this app after the current command, and starts it again with its stored data. This function is
    /// empty if the app stores nothing.
    std::function<void()> killApp;
    /// The network between the app and its server, or null if the program doesn't simulate one.
    BadConnection::Faults* network = nullptr;

private:
    using Words = std::vector<std::string>;
    struct Command {
        size_t minWords, maxWords;
        Json (Driver::*run)(const Words& words);
        const char* usage;
        bool needsScene = true;
    };
    static const std::map<std::string, Command> commands;

    Json open(const Words& words);
    Json stepTime(const Words& words);
    Json sleepFor(const Words& words);
    Json screens(const Words& words);
    Json get(const Words& words);
    Json press(const Words& words);
    Json type(const Words& words);
    Json slide(const Words& words);
    Json pref(const Words& words);
    Json shot(const Words& words);
    Json finger(const Words& words);
    Json where(const Words& words);
    Json pace(const Words& words);
    Json back(const Words& words);
    Json match(const Words& words);
    Json shoot(const Words& words);
    Json autoPlay(const Words& words);
    Json line(const Words& words);
    Json server(const Words& words);
    Json fake(const Words& words);
    Json game(const Words& words);
    Json kill(const Words& words);
    Json askServer(const std::vector<std::pair<const char*, Path>>& paths);
    void letComputerPlay();
    void giveBack();

    App& app;
    double unplayedTime = 0; ///< game time that wasn't enough for another frame
    double elapsed = 0;
    int64_t startUtc;
    bool asleep = false;
    double secondsSinceFrame = 0; ///< more than one frame if the app has slept

    /// How well the computer plays for the people on this device, or `UNDEFINED` if they play themselves.
    /// `helper` is the computer player of the current match, and `computerSeats` has the seats that it has
    /// taken over.
    AITier autoTier = AITier::UNDEFINED;
    Ref<ComputerPlayer> helper;
    std::bitset<4> computerSeats;
};
