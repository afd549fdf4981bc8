#include "duel/Drift.h"

#include "board/BoardSheet.h"
#include "platform/Json.h"
#include "platform/Random.h"
#include "server/match/Referee.h"

#include <cstdio>
#include <fstream>
#include <limits>
#include <stdexcept>

namespace {

const MatchState StandardMatch{.GameMode = GameModeEnum::BW, .totalTokenForAPlayerInMultiplayer = 9};

struct Shot {
    int seat = 0;
    float slider = 0, yaw = 0, thrust = 0;
    TokensFinalPosition before, after;

    template <class Me>
    static inline const Field<Me> fields[] = {{"seat", &Me::seat},     {"slider", &Me::slider},
                                              {"yaw", &Me::yaw},       {"thrust", &Me::thrust},
                                              {"before", &Me::before}, {"after", &Me::after}};
};

/// Returns a shot at a random token, with a random strength and a small error in its direction.
Shot randomShot(Random& random, const TokensFinalPosition& board, int seat) {
    std::vector<Vec2> tokens;
    for (auto& text : board.tokens)
        if (auto token = TokenState::decode(text); token->kind == TokenState::OnBoard)
            tokens.push_back(token->position);
    float slider = float(random.between(-BoardSheet::SliderRange, BoardSheet::SliderRange));
    Vec2 direction =
        tokens[size_t(random.range(0, int(tokens.size())))] - BoardSheet::strikerPosition(seat, slider);
    // The direction is wrong by up to 3 degrees. The greatest possible pull is 1.499.
    return {seat, slider, yawOf(direction) + float(random.between(-3, 3)),
            BoardSheet::thrust(float(random.between(0.5, 1.499))), board};
}

std::optional<Referee::Verdict> play(const Shot& shot) {
    return Referee::judge(StandardMatch, shot.before, {shot.seat, shot.slider, shot.yaw, shot.thrust});
}

/// Returns how far the boards differ: the largest distance between the two positions of the same token.
/// Infinite if a token is on only one of the boards.
float distance(const TokensFinalPosition& one, const TokensFinalPosition& other) {
    float farthest = 0;
    for (size_t token = 0; token < one.tokens.size(); ++token) {
        auto here = TokenState::decode(one.tokens[token]), there = TokenState::decode(other.tokens[token]);
        if (!here || !there || here->kind != there->kind) return std::numeric_limits<float>::infinity();
        if (here->kind == TokenState::OnBoard)
            farthest = std::max(farthest, ::distance(here->position, there->position));
    }
    return farthest;
}

} // namespace

void Drift::record(const std::string& file, int shots) {
    std::ofstream out(file);
    if (!out) throw std::runtime_error("can't write " + file);
    Random random(1);
    auto board = Referee::openingBoard(StandardMatch);
    for (int seat = 0; shots > 0;) {
        auto shot = randomShot(random, board, seat);
        auto verdict = play(shot);
        if (!verdict) continue; // no player could make this shot, so try another one
        shot.after = verdict->board;
        out << recordText(shot) << '\n';
        --shots;
        bool isMatchOver = verdict->nextSeat < 0;
        board = isMatchOver ? Referee::openingBoard(StandardMatch) : verdict->board;
        seat = std::max(verdict->nextSeat, 0);
    }
}

void Drift::compare(const std::string& file) {
    constexpr float Close = 0.02f, Visible = 0.1f; // distances in board units
    std::ifstream in(file);
    int shots = 0, equal = 0, close = 0, visible = 0, otherPockets = 0, otherScores = 0;
    for (std::string line; std::getline(in, line); ++shots) {
        auto shot = readRecordText<Shot>(line);
        if (!shot) throw std::runtime_error(file + " is no list of shots");
        auto verdict = play(*shot);
        float difference = distance(shot->after, verdict->board);
        equal += difference == 0;
        close += difference <= Close;
        visible += difference > Visible;
        otherPockets += std::isinf(difference); // a token is on only one of the boards
        otherScores +=
            verdict->board.score1 != shot->after.score1 || verdict->board.score2 != shot->after.score2;
    }
    std::printf(
        "%d shots: %d end the same to the last digit, %d within 0.02 board units; %d leave a token more than "
        "0.1 away, %d of them pocket another one, and %d score otherwise\n",
        shots, equal, close, visible, otherPockets, otherScores);
}
