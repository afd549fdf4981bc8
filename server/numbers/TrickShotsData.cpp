#include "server/numbers/TrickShotsData.h"

#include "board/TrickLayout.h"
#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

#include <set>

void readTrickShots(ServerData& data, const Json& file) {
    auto& settings = *data.trickShots = readOrRefuse<TrickShotsData>(file);
    require(settings.midnight == "player" || settings.midnight == "UTC", "midnight is \"player\" or \"UTC\"");
    require(!settings.free.empty() && !settings.bumper.empty() && !settings.shots.empty(),
            "there are no shots, or no prizes");
    // Prizes are coins "c", gems "g", power aims "p", or spins of the bumper, daily or lucky wheel.
    for (auto* prizes : {&settings.free, &settings.bumper})
        for (auto& circles : *prizes)
            for (int circle = 0; circle < SuperShotCircles::Count; ++circle)
                require(
                    circles[circle].value > 0 &&
                        std::set<std::string>{"c", "g", "p", "bs", "ds", "ls"}.contains(circles[circle].type),
                    "a circle has no prize, or an unknown kind of prize");
    for (size_t at = 0; at < settings.shots.size(); ++at)
        require(TrickLayout::read(settings.shots[at]).has_value(),
                "shot " + std::to_string(at) + " can't be laid out");
}
