#include "online/replay/SimulatorScript.h"

#include "platform/Numbers.h"

#include <algorithm>

/// Returns the position at a time of the replay, interpolated between the recorded points.
Vec2 SimulatorScript::PiecePath::positionAt(double time) const {
    auto next = std::ranges::upper_bound(points, time, {}, &Point::time);
    if (next == points.begin()) return next->position;
    if (next == points.end()) return points.back().position;
    auto& last = *std::prev(next);
    float progress = float((time - last.time) / (next->time - last.time));
    return last.position + (next->position - last.position) * progress;
}

/// Reads a path in the format of `path_tracker::path`, such as "x,0,z,time:x,0,z,time".
SimulatorScript::PiecePath SimulatorScript::readPath(Piece& piece, std::string_view path) {
    PiecePath piecePath{&piece, {}};
    while (!path.empty()) {
        auto point = path.substr(0, path.find(':'));
        path.remove_prefix(std::min(point.size() + 1, path.size()));
        if (auto numbers = readNumbers<float, 4>(point, ',')) {
            auto [x, height, z, time] = *numbers;
            piecePath.points.push_back({{x, z}, time});
        }
    }
    return piecePath;
}

void SimulatorScript::simulateCoins() {
    stop("play"); // a replay that is still running
    auto& board = recorderScript.board;
    auto& striker = *board.strikers[size_t(recorderScript.currentStriker)];
    if (savedPieces.empty()) { // else a replay is being restarted, and its first state must be restored
        saveState(striker);
        for (auto& coin : board.coins) saveState(coin);
    }
    recorderScript.restoreLastCoinsPositons(); // as before the shot

    std::vector<PiecePath> piecePaths;
    constexpr size_t PrefixLength = std::string_view("coin_").size(); // the token's index follows
    for (auto& [name, path] : recorderScript.shotFired_data) {
        auto& piece = name == "striker" ? static_cast<Piece&>(striker)
                                        : board.coins[size_t(std::atoi(name.c_str() + PrefixLength))];
        if (auto piecePath = readPath(piece, path); !piecePath.points.empty())
            piecePaths.push_back(std::move(piecePath));
    }
    for (auto& piecePath : piecePaths) {
        piecePath.piece->opacity = 1; // the striker may have faded out since the shot
        piecePath.piece->show();
    }
    for (auto& saved : savedPieces)
        saved.piece->body().setActive(false); // the pieces only follow their paths
    run("play", play(std::move(piecePaths)));
}

/// Moves the pieces along their recorded paths, and then restores the board.
Routine SimulatorScript::play(std::vector<PiecePath> piecePaths) {
    constexpr double FinalSeconds = 1; // seconds to look at the final positions
    double longest = 0;
    for (auto& piecePath : piecePaths) longest = std::max(longest, piecePath.points.back().time);
    for (double time = 0; time < longest; time += app().frameTime()) {
        for (auto& piecePath : piecePaths) piecePath.piece->place(piecePath.positionAt(time));
        co_await nextFrame();
    }
    for (auto& piecePath : piecePaths) piecePath.piece->place(piecePath.points.back().position);
    co_await seconds(FinalSeconds);
    handleFoulCase(); // restores the board
    recorderScript.clearPositionData();
    showViews(); // reports that the replay has ended
}

void SimulatorScript::saveState(Piece& piece) {
    savedPieces.push_back({&piece, piece.position(), piece.shown(), piece.opacity});
}

/// Restores the board as it was before the replay.
void SimulatorScript::handleFoulCase() {
    for (auto& [piece, position, isOnBoard, opacity] : savedPieces) {
        piece->place(position);
        piece->opacity = opacity;
        piece->show(isOnBoard);
        piece->body().setActive(isOnBoard);
    }
    savedPieces.clear();
}
