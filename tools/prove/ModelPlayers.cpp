#include "prove/ModelPlayers.h"

#include "levels/play/BoosterChances.h"
#include "levels/play/GloveChoice.h"
#include "prove/Sight.h"

#include <algorithm>
#include <numbers>

namespace {

/// Returns a random number with a standard normal distribution. Uses the Box-Muller transform.
float normalRandom(Random& random) {
    double radius = std::sqrt(-2 * std::log(1 - random.uniform()));
    return float(radius * std::cos(2 * std::numbers::pi * random.uniform()));
}

int randomToken(const Tokens::Board& tokens, Random& random) {
    for (;;)
        if (int token = random.range(0, Tokens::Count); tokens.test(size_t(token))) return token;
}

/// Uses the booster `Glove`, which takes a random token off the board after the shot. It never takes the
/// queen or `touchingToken`, the token that ran over the booster.
void takeWithGlove(Attempt& attempt, Trace& shot, int touchingToken, Random& random) {
    auto afterShot = attempt.rules; // a copy: `applyRules` later applies the shot to the real rules
    shot.applyTo(afterShot);
    GloveChoice choice(touchingToken);
    choice.updateCandidates(shot.after.tokens, shot.after.tokens); // all tokens are at rest
    auto tokens = choice.candidates(afterShot);
    if (tokens.empty()) return;
    int taken = tokens[size_t(random.range(0, int(tokens.size())))];
    shot.after.tokens.reset(size_t(taken));
    attempt.rules.removeByGlove(taken);
}

} // namespace

Shot ModelPlayers::withErrors(const Skill& skill, Shot intended, int deflections, Random& random) {
    intended.yaw += normalRandom(random) * skill.aimError / precisionFactor(deflections);
    intended.pull *= 1 + normalRandom(random) * skill.pullError;
    return intended;
}

// Returns the most promising shot that really pockets a token, or nothing if the player sees none.
std::optional<ModelPlayers::Plan> ModelPlayers::findBestShot(const Position& from) {
    constexpr size_t MostTried = 6;
    constexpr int StartPoints = 7;
    auto shots = findShots(from, board.layout.obstacles, StartPoints);
    // The queen must not be the last token on the board, because another token has to cover her. So prefer
    // her when three tokens are left, and hit only her when two are left.
    if (from.has(Tokens::Queen) && from.tokens.count() <= 3) {
        auto others =
            std::ranges::stable_partition(shots, [](auto& seen) { return seen.token == Tokens::Queen; });
        if (from.tokens.count() <= 2) shots.erase(others.begin(), others.end());
    }
    shots.resize(std::min(shots.size(), MostTried));
    for (auto& seen : shots)
        // If the shot fails, try it once more with less force.
        for (int tries = 0; tries < 2; ++tries, seen.shot.pull *= 0.8f)
            if (board.play(from, seen.shot).pocketsToken()) return Plan{seen.shot, seen.deflections};
    return {};
}

// Returns a hard shot at a random token.
ModelPlayers::Plan ModelPlayers::aimAtAnyToken(const Position& from, Random& random) {
    constexpr int MostTries = 100; // in case the base line has no room for the striker
    Shot shot{.pull = 1.3f};       // in board units; the hardest possible shot has 1.5
    for (int tries = 0; tries < MostTries; ++tries) {
        shot.slider = float(random.between(-1, 1)) * BoardSheet::SliderRange;
        if (board.hasRoom(from, shot.slider)) break;
    }
    shot.yaw = yawOf(from.spots[size_t(randomToken(from.tokens, random))] - shot.startPoint());
    return {shot};
}

int ModelPlayers::playGame(const Skill& skill, Random& random) {
    auto attempt = board.startAttempt();
    BoosterChances boosters;
    // Decides at random which boosters can appear in this game.
    boosters.CheckExtraLife(levelPosition, attempt.rules.totalShotsInaLevel, random);
    while (!attempt.rules.isGameOver) {
        auto& from = attempt.position;
        auto booster = boosters.onTurnChange(attempt.rules.totalCoins_left, random);

        std::optional<Plan> plan;
        if (skill.choosesShots) {
            auto [entry, isNew] = plans.try_emplace(from.key());
            if (isNew) entry->second = findBestShot(from);
            plan = entry->second;
        }
        auto [shot, deflections] = plan ? *plan : aimAtAnyToken(from, random);
        auto trace = board.play(from, withErrors(skill, shot, deflections, random));

        // The player gets the booster if a token runs over it. The booster is near a pocket, which depends on
        // the position of the first token.
        int pocket = BoosterChances::SelectPocket(from.firstSpot());
        int touchingToken = trace.firstTokenOver(BoosterChances::positionOf(booster, pocket));
        if (touchingToken != Tokens::None && booster == Booster::ExtraStricker)
            ++attempt.rules.total_Shots_left;
        if (touchingToken != Tokens::None && booster == Booster::Glove)
            takeWithGlove(attempt, trace, touchingToken, random);
        board.applyRules(attempt, trace);
    }
    return attempt.isWon() ? attempt.rules.starsEarned() : 0;
}

ModelPlayers::Score ModelPlayers::play(const Skill& skill, int games) {
    int wins = 0, stars = 0;
    Random seeds;
    for (int game = 0; game < games; ++game) {
        Random random(seeds.next());
        int earnedStars = playGame(skill, random);
        wins += earnedStars > 0;
        stars += earnedStars;
    }
    int winPercent = (wins * 100 + games / 2) / games; // rounded to the nearest number
    return {winPercent, wins ? double(stars) / wins : 0};
}
