#include "online/replay/RecorderScript.h"

#include "platform/Numbers.h"

#include <algorithm>

namespace {

/// Physics steps between two recorded points while nothing collides.
constexpr int RecordInterval = 5;
/// Seconds that the replay takes for the last part of a path, from the last recorded point to the final
/// position.
constexpr float LastSeconds = 0.3f;

} // namespace

void path_tracker::addPoint(Vec2 position, float time) {
    collisions_position_list.push_back(position);
    collision_time_list.push_back(time);
}

std::string path_tracker::path(Vec2 currentPosition) const {
    if (collision_time_list.empty() || collision_time_list.size() != collisions_position_list.size())
        return {};
    std::string text;
    // Adds a point as "x,height,z,time". The height is always 0.
    auto add = [&](Vec2 position, float time) {
        text += (text.empty() ? "" : ":") + numberText(position.x) + ",0," + numberText(position.z) + "," +
                numberText(time);
    };
    for (size_t i = 0; i < collision_time_list.size(); ++i)
        add(collisions_position_list[i], collision_time_list[i]);
    // The piece stops at its current position. The replay moves it there in `LastSeconds`.
    add(currentPosition, collision_time_list.back() + LastSeconds);
    return text;
}

// --- Recording

void RecorderScript::startRecording(int striker) {
    currentStriker = striker;
    clearPositionData();
    strikers[size_t(striker)].addPoint(board.strikers[size_t(striker)]->position(), 0);
    steps = 0;
}

/// Records the results of the last physics step. They are available only until the next step is solved.
void RecorderScript::physicsStep() {
    bool isRecording = steps >= 0;
    if (!isRecording) return;
    ++steps;
    if (steps == 1) return; // the results are still from before the shot
    auto& striker = strikers[size_t(currentStriker)];
    recordBody(striker, board.strikers[size_t(currentStriker)]->body());
    for (size_t token = 0; token < coins.size(); ++token) recordBody(coins[token], board.coins[token].body());
    bool areCoinsMoving = std::ranges::any_of(coins, &path_tracker::isMoving);
    if (striker.isMoving || areCoinsMoving) return;
    steps = -1; // the recording is complete
    addPositionsData();
}

/// Records the path of a moving piece: each point where it bounced, some points between them, and the point
/// where it stopped.
void RecorderScript::recordBody(path_tracker& tracker, const PhysicsBody& body) {
    float time = float(steps - 1) * PhysicsWorld::StepSeconds;
    bool movesNow = body.isActive() && body.velocity() != Vec2{};
    if (movesNow || tracker.isMoving)
        for (Vec2 corner : board.world.bouncePositions(body)) tracker.addPoint(corner, time);
    bool hasStopped = tracker.isMoving && !movesNow;
    tracker.isMoving = movesNow;
    if (hasStopped || (movesNow && steps % RecordInterval == 0)) tracker.addPoint(body.position(), time);
}

// --- The recorded paths

/// Stores the recorded paths as texts, by the names of the pieces: "striker", "coin_0", "coin_1" and so on.
void RecorderScript::addPositionsData() {
    auto storePath = [this](const std::string& name, const std::string& path) {
        if (!path.empty()) shotFired_data[name] = path;
    };
    auto striker = size_t(currentStriker);
    storePath("striker", strikers[striker].path(board.strikers[striker]->position()));
    for (size_t token = 0; token < coins.size(); ++token)
        storePath("coin_" + std::to_string(token), coins[token].path(board.coins[token].position()));
}

void RecorderScript::clearPositionData() {
    steps = -1; // not recording
    shotFired_data.clear();
    strikers[size_t(currentStriker)].clearStoredData();
    for (size_t token = 0; token < coins.size(); ++token) {
        coins[token].clearStoredData();
        // The replay of the next shot begins with the current positions.
        lastPosList[token] = {board.coins[token].position(), board.coins[token].isCoinActive()};
    }
}

void RecorderScript::restoreLastCoinsPositons() {
    for (size_t token = 0; token < coins.size(); ++token) {
        board.coins[token].place(lastPosList[token].position);
        board.coins[token].show(lastPosList[token].isOnBoard);
    }
}
