#pragma once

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

/// Plays a game by commands, without a display: what a finger does, what a debugger wants to see. One line
/// in, one JSON object out; docs/tools.md lists the commands. A bad command changes nothing.
class Driver {
public:
    explicit Driver(App& app);

    /// Carries out one command line: `{"ok":true, ...}` or `{"ok":false,"error":"..."}`.
    Json run(const std::string& line);

    /// Moves game time and the wall clock on, frame by frame.
    void step(double seconds);
    /// Seconds of each.
    double frame = 1.0 / 60;
    /// One frame, for a game beside the one that is commanded. It begins if it hasn't.
    void keepUp();
    /// The control of that name or path; fails where there is none, or several.
    Node& control(const std::string& path) const;

    /// Starts the game as a player would. It is called for the first command that needs a scene while none is
    /// open.
    std::function<void()> begin;
    /// Writes the screen to a file; only where pictures can be drawn.
    std::function<bool(const std::string& file)> save;
    /// A real finger there, in the picture's pixels, and where a control is drawn.
    std::function<void(const std::string& phase, int finger, Vec2 at)> touch;
    std::function<std::optional<Vec2>(const Node& control)> whereIs;
    /// After each frame, for whoever shows it.
    std::function<void()> onFrame;
    std::function<void()> beforeFrame;
    /// Makes game 1 or 2 the one that is commanded; only where there can be two.
    std::function<void(int number)> turnTo;

private:
    using Words = std::vector<std::string>;
    struct Command {
        size_t least, most;
        Json (Driver::*run)(const Words& words);
        const char* use;
        bool needsScene = true;
    };
    static const std::map<std::string, Command> commands;

    Json open(const Words& words);
    Json stepOn(const Words& words);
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
    Json askServer(const std::vector<std::pair<const char*, Path>>& places);
    void helpOut();
    void giveBack();

    App& app;
    double owed = 0; ///< less than a frame
    double passed = 0;
    int64_t start;

    /// How well the computer also plays for the people here, if it does, and for whom in which match.
    AITier autoTier = AITier::UNDEFINED;
    Ref<ComputerPlayer> helper;
    std::bitset<4> helped;
};
