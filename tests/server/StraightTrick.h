#pragma once

#include "board/TrickBoard.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/TrickShotsData.h"

/// A trick shot for tests. After a straight shot, the golden token comes to rest in the small circle. The
/// other two circles are far from its path.
struct StraightTrick {
    static constexpr TrickBoard::Shot Hit{0, 0, 1500}, Miss{0, 90, 1500};

    /// Returns where the golden token comes to rest.
    static Vec2 end() { return *TrickBoard(*TrickLayout::read(board())).play(Hit); }
    static SuperShotData board(Vec2 small = {0, 0}) {
        SuperShotData shot;
        shot.token.position = {0, -1};
        shot.obstacles.push_back({{-1.5, 0.5}});
        shot.targets = {{.position = {-1.2, 1.6}, .radius = 0.6},
                        {.position = {1.5, 0.9}, .radius = 0.4},
                        {.position = {small.x, small.z}, .radius = 0.3}};
        return shot;
    }
    /// Makes this shot the only trick shot of the server.
    static void install(ServerData& data) {
        auto& tricks = *data.trickShots;
        tricks.shots = {board(end())};
        SuperShotCircles pays{
            {.type = "c", .value = 100}, {.type = "g", .value = 3}, {.type = "c", .value = 7000}};
        tricks.free = {pays};
        pays.small = {.type = "g", .value = 30};
        tricks.bumper = {pays};
    }
};
