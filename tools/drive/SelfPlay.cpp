#include "drive/SelfPlay.h"

#include "Game.h"

#include <stdexcept>

SelfPlay::SelfPlay(const std::string& assets, const std::string& match, AITier people, uint64_t seed)
    : game({.assets = assets, .seed = seed}) {
    installGame(game);
    run("open " + match);
    run("auto " + std::string(nameOf(people)));
}

Json SelfPlay::run(const std::string& command) {
    auto answer = driver.run(command);
    if (!answer["ok"]) throw std::runtime_error(command + ": " + answer.dump());
    return answer;
}

Json SelfPlay::second() {
    driver.step(1);
    return run("match");
}

int SelfPlay::winner() {
    for (int seconds = 0; seconds < 3600; ++seconds)
        if (auto match = second(); match["over"]) return match["winner"];
    return -1;
}
