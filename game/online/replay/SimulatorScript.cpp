#include "online/replay/SimulatorScript.h"

#include "platform/Numbers.h"

#include <algorithm>

/// Returns the position at a time of the replay, interpolated between the recorded points.
Vec2 SimulatorScript::Way::at(double time) const {
    auto next = std::ranges::upper_bound(points, time, {}, &Point::time);
    if (next == points.begin()) return next->spot;
    if (next == points.end()) return points.back().spot;
    auto& last = *std::prev(next);
    return last.spot + (next->spot - last.spot) * float((time - last.time) / (next->time - last.time));
}

SimulatorScript::Way SimulatorScript::wayOf(Piece& piece, std::string_view path) {
    Way way{&piece, {}};
    while (!path.empty()) {
        auto point = path.substr(0, path.find(':'));
        path.remove_prefix(std::min(point.size() + 1, path.size()));
        if (auto place = readNumbers<float, 4>(point, ',')) {
            auto [x, height, z, time] = *place;
            way.points.push_back({{x, z}, time});
        }
    }
    return way;
}

void SimulatorScript::simulateCoins() {
    stop("play");
    auto& board = recorderScript.board;
    auto& striker = *board.strikers[size_t(recorderScript.currentStriker)];
    if (before.empty()) {
        remember(striker);
        for (auto& coin : board.coins) remember(coin);
    }
    recorderScript.restoreLastCoinsPositons();

    std::vector<Way> ways;
    for (auto& [name, path] : recorderScript.shotFired_data) {
        auto& piece = name == "striker" ? static_cast<Piece&>(striker)
                                        : board.coins[size_t(std::atoi(name.c_str() + 5))];
        if (auto way = wayOf(piece, path); !way.points.empty()) ways.push_back(std::move(way));
    }
    for (auto& way : ways) {
        way.piece->opacity = 1;
        way.piece->show();
    }
    for (auto& lay : before) lay.piece->body().setActive(false);
    run("play", play(std::move(ways)));
}

Routine SimulatorScript::play(std::vector<Way> ways) {
    constexpr double Pause = 1; // seconds to look at the final positions
    double longest = 0;
    for (auto& way : ways) longest = std::max(longest, way.points.back().time);
    for (double time = 0; time < longest; time += app().frameTime()) {
        for (auto& way : ways) way.piece->place(way.at(time));
        co_await nextFrame();
    }
    for (auto& way : ways) way.piece->place(way.points.back().spot);
    co_await seconds(Pause);
    handleFoulCase();
    recorderScript.clearPositionData();
    showViews();
}

void SimulatorScript::remember(Piece& piece) {
    before.push_back({&piece, piece.position(), piece.shown(), piece.opacity});
}

/// Restores the board as it was before the replay.
void SimulatorScript::handleFoulCase() {
    for (auto& [piece, spot, isThere, opacity] : before) {
        piece->place(spot);
        piece->opacity = opacity;
        piece->show(isThere);
        piece->body().setActive(isThere);
    }
    before.clear();
}
