#include "online/replay/RecorderScript.h"

#include "platform/Numbers.h"

namespace {

/// The last stretch, from the last thing that was hit to where the piece lies.
constexpr float LastSeconds = 0.3f;

} // namespace

void path_tracker::clearStoredData() {
    collisions_position_list.clear();
    collision_time_list.clear();
}

std::string path_tracker::path(Vec2 now) const {
    if (collision_time_list.empty() || collision_time_list.size() != collisions_position_list.size())
        return {};
    std::string text;
    auto add = [&](Vec2 at, float time) {
        text +=
            (text.empty() ? "" : ":") + numberText(at.x) + ",0," + numberText(at.z) + "," + numberText(time);
    };
    for (size_t i = 0; i < collision_time_list.size(); ++i)
        add(collisions_position_list[i], collision_time_list[i]);
    add(now, collision_time_list.back() + LastSeconds);
    return text;
}

void RecorderScript::addPositionsData() {
    auto keep = [this](const std::string& name, const std::string& path) {
        if (!path.empty()) shotFired_data[name] = path;
    };
    auto striker = size_t(currentStriker);
    keep("striker", strikers[striker].path(board.strikers[striker]->position()));
    for (size_t token = 0; token < coins.size(); ++token)
        keep("coin_" + std::to_string(token), coins[token].path(board.coins[token].position()));
}

void RecorderScript::clearPositionData() {
    shotFired_data.clear();
    strikers[size_t(currentStriker)].clearStoredData();
    for (size_t token = 0; token < coins.size(); ++token) {
        coins[token].clearStoredData();
        lastPosList[token] = {board.coins[token].position(), board.coins[token].isCoinActive()};
    }
}

void RecorderScript::restoreLastCoinsPositons() {
    for (size_t token = 0; token < coins.size(); ++token) {
        board.coins[token].place(lastPosList[token].spot);
        if (lastPosList[token].isThere) board.coins[token].show();
    }
}
