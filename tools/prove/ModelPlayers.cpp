#include "prove/ModelPlayers.h"

#include "levels/play/BoosterChances.h"
#include "levels/play/GloveChoice.h"
#include "prove/Sight.h"

#include <algorithm>
#include <numbers>

namespace {

float normal(Random& random) {
    double size = std::sqrt(-2 * std::log(1 - random.uniform()));
    return float(size * std::cos(2 * std::numbers::pi * random.uniform()));
}

int anyOf(const Tokens::Board& tokens, Random& random) {
    for (;;)
        if (int token = random.range(0, Tokens::Count); tokens.test(size_t(token))) return token;
}

void takeWithGlove(Attempt& attempt, Trace& shot, int touching, Random& random) {
    auto afterShot = attempt.rules;
    shot.tell(afterShot);
    GloveChoice choice(touching);
    choice.watch(shot.after.tokens, shot.after.tokens);
    auto tokens = choice.candidates(afterShot);
    if (tokens.empty()) return;
    int taken = tokens[size_t(random.range(0, int(tokens.size())))];
    shot.after.tokens.reset(size_t(taken));
    attempt.rules.gloveTook(taken);
}

} // namespace

Shot ModelPlayers::shotBy(const Hand& hand, Shot meant, int turns, Random& random) {
    meant.yaw += normal(random) * hand.aim / usable(turns);
    meant.pull *= 1 + normal(random) * hand.pull;
    return meant;
}

std::optional<ModelPlayers::Plan> ModelPlayers::bestSeen(const Position& from) {
    constexpr size_t Weighed = 6;
    auto lines = seeLines(from, board.layout.obstacles, 7);
    // The queen must not be the last token on the board, because another token has to cover her. So prefer
    // her when three tokens are left, and hit only her when two are left.
    if (from.has(Tokens::Queen) && from.tokens.count() <= 3) {
        auto others =
            std::ranges::stable_partition(lines, [](auto& line) { return line.token == Tokens::Queen; });
        if (from.tokens.count() <= 2) lines.erase(others.begin(), others.end());
    }
    lines.resize(std::min(lines.size(), Weighed));
    for (auto& line : lines)
        for (int tries = 0; tries < 2; ++tries, line.shot.pull *= 0.8f)
            if (board.play(from, line.shot).pockets()) return Plan{line.shot, line.turns};
    return {};
}

ModelPlayers::Plan ModelPlayers::hitAnything(const Position& from, Random& random) {
    Shot shot{.pull = 1.3f};
    for (int tries = 0; tries == 0 || (tries < 100 && !board.isFree(from, shot.slider)); ++tries)
        shot.slider = float(random.between(-1, 1)) * BoardSheet::SliderRange;
    shot.yaw = yawOf(from.spots[size_t(anyOf(from.tokens, random))] - shot.from());
    return {shot};
}

int ModelPlayers::starsOfGame(const Hand& hand, Random& random) {
    auto attempt = board.begin();
    BoosterChances boosters;
    boosters.CheckExtraLife(position, attempt.rules.totalShotsInaLevel, random);
    while (!attempt.rules.isGameOver) {
        auto& from = attempt.position;
        auto booster = boosters.onTurnChange(attempt.rules.totalCoins_left, random);

        std::optional<Plan> plan;
        if (hand.looks) {
            auto [known, isNew] = plans.try_emplace(from.key());
            if (isNew) known->second = bestSeen(from);
            plan = known->second;
        }
        auto [shot, turns] = plan ? *plan : hitAnything(from, random);
        auto trace = board.play(from, shotBy(hand, shot, turns, random));

        int touching =
            trace.tokenOver(BoosterChances::spot(booster, BoosterChances::SelectPocket(from.firstSpot())));
        if (touching != Tokens::None && booster == Booster::ExtraStricker) ++attempt.rules.total_Shots_left;
        if (touching != Tokens::None && booster == Booster::Glove)
            takeWithGlove(attempt, trace, touching, random);
        board.judge(attempt, trace);
    }
    return attempt.isWon() ? attempt.rules.starsEarned() : 0;
}

ModelPlayers::Score ModelPlayers::play(const Hand& hand, int games) {
    int wins = 0, stars = 0;
    Random seeds;
    for (int game = 0; game < games; ++game) {
        Random random(seeds.next());
        int won = starsOfGame(hand, random);
        wins += won > 0;
        stars += won;
    }
    return {(wins * 100 + games / 2) / games, wins ? double(stars) / wins : 0};
}
