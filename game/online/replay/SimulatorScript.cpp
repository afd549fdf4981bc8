#include "online/replay/SimulatorScript.h"

#include <algorithm>
#include <cstdio>

namespace {

/// For the eye, after the last piece has come to rest.
constexpr double Pause = 3;

/// A place on a way, whose pieces are gone at one speed.
Vec2 along(const std::vector<Vec2>& points, float part) {
    float length = 0;
    for (size_t i = 1; i < points.size(); ++i) length += distance(points[i - 1], points[i]);
    float left = length * part;
    for (size_t i = 1; i < points.size(); ++i) {
        float stretch = distance(points[i - 1], points[i]);
        if (left < stretch) return points[i - 1] + (points[i] - points[i - 1]) * (left / stretch);
        left -= stretch;
    }
    return points.back();
}

} // namespace

SimulatorScript::Way SimulatorScript::wayOf(Piece& piece, std::string_view path) {
    Way way{&piece};
    while (!path.empty()) {
        auto point = path.substr(0, path.find(':'));
        path.remove_prefix(std::min(point.size() + 1, path.size()));
        float x, height, z, time;
        if (std::sscanf(std::string(point).c_str(), "%f,%f,%f,%f", &x, &height, &z, &time) != 4) continue;
        if (way.points.empty()) way.begins = time;
        way.points.push_back({x, z});
        way.ends = time;
    }
    return way;
}

void SimulatorScript::simulateCoins() {
    auto& board = recorderScript.board;
    std::vector<Way> ways;
    for (auto& [name, path] : recorderScript.shotFired_data) {
        auto& piece = name == "striker"
                          ? static_cast<Piece&>(*board.strikers[size_t(recorderScript.currentStriker)])
                          : board.coins[size_t(std::atoi(name.c_str() + 5))];
        if (auto way = wayOf(piece, path); !way.points.empty()) ways.push_back(std::move(way));
    }
    stop("play");
    run("play", play(std::move(ways)));
}

Routine SimulatorScript::play(std::vector<Way> ways) {
    double longest = 0;
    for (auto& way : ways) {
        way.piece->body().setActive(false);
        longest = std::max(longest, way.ends);
    }
    for (double time = 0; time < longest; time += app().frameTime()) {
        for (auto& way : ways)
            if (time >= way.begins)
                way.piece->place(
                    along(way.points, float((time - way.begins) / std::max(way.ends - way.begins, 1e-6))));
        co_await nextFrame();
    }
    for (auto& way : ways) way.piece->place(way.points.back());
    co_await seconds(Pause);
    for (auto& way : ways) way.piece->body().setActive(way.piece->shown());
    recorderScript.clearPositionData();
    showViews();
}
