#include "drive/SelfPlay.h"

#include "Game.h"

#include <ctime>
#include <stdexcept>

SelfPlay::SelfPlay(const std::string& assets, const std::string& match, AITier humanTier, uint64_t seed)
    : game({.assets = assets, .seed = seed}) {
    installGame(game);
    run("open " + match);
    // From now on, the computer also plays for the people on this device.
    run("auto " + std::string(nameOf(humanTier)));
}

SelfPlay SelfPlay::duel(const std::string& assets, GameModeEnum mode, AITier person, AITier computer,
                        uint64_t seed) {
    auto match = "Game_Local GameType=COMPUTER GameMode=" + std::string(nameOf(mode)) +
                 " AITier=" + std::string(nameOf(computer));
    return {assets, match, person, seed};
}

SelfPlay SelfPlay::teams(const std::string& assets, GameModeEnum mode, TeamUpEnum type, uint64_t seed) {
    auto match = "Game_TeamUp GameType=TEAM_UP GameMode=" + std::string(nameOf(mode)) +
                 " TeamUpType=" + std::string(nameOf(type));
    return {assets, match, AITier::MEDIUM, seed};
}

Json SelfPlay::run(const std::string& command) {
    auto answer = driver.run(command);
    if (!answer["ok"]) throw std::runtime_error(command + ": " + answer.dump());
    return answer;
}

Json SelfPlay::playSecond() {
    constexpr int Frames = 60;
    for (int frame = 0; frame < Frames; ++frame) {
        auto startedAt = std::clock();
        driver.step(1. / Frames);
        slowestFrame = std::max(slowestFrame, 1000. * double(std::clock() - startedAt) / CLOCKS_PER_SEC);
    }
    return run("match"); // the state of the match after this second
}

int SelfPlay::playToEnd() {
    constexpr int LongestMatch = 3600, NoEnd = -1;
    for (int seconds = 0; seconds < LongestMatch; ++seconds)
        if (auto match = playSecond(); match["over"]) return match["winner"];
    return NoEnd;
}
