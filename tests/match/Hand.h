#pragma once

#include "match/MatchScene.h"
#include "match/striker/StrikerDragger.h"

#include <algorithm>
#include <cmath>

/// Plays with a simulated finger: moves the slider, pulls the striker back and releases it. By default, it
/// aims at the token that is easiest to pocket.
class Hand {
public:
    /// `tick` runs one frame of the app.
    Hand(GameManager& match, std::function<void()> tick) : match(match), tick(std::move(tick)) {}

    struct Shot {
        double slider = 0;
        float yaw = 0, pull = 0.8f;
    };

    /// Waits until the current player can shoot, then shoots. Returns false if the turn ends first.
    bool shoot(const Shot& shot) {
        int seat = match.currentPlayerTurn();
        auto* dragger = match.dragger(seat);
        auto& slider = dragger->strikerBaseMover.baseMoverSlider;
        while (!slider.grab()) {
            tick();
            if (match.isGameOver || match.isTurnSkipped || match.currentPlayerTurn() != seat) return false;
        }
        // The striker must not overlap a token, so look for the nearest free position.
        for (int i = 0; i < 60; ++i) {
            double aside = (i + 1) / 2 * (i % 2 ? 0.05 : -0.05);
            slider.slide(shot.slider + aside);
            for (int wait = 0; wait < 20 && dragger->striker.position() != spotOf(seat, slider.value); ++wait)
                tick();
            tick();
            if (!dragger->isStrikerBlocked()) break;
        }
        slider.letGo();
        Vec2 at = dragger->striker.position();
        touch(Surface::Press, at);
        for (int i = 1; i <= 3; ++i)
            touch(Surface::Move, at - directionOf(shot.yaw) * (shot.pull * float(i) / 3));
        touch(Surface::Release, at);
        return true;
    }

    /// Runs one frame without a touch.
    void wait() { tick(); }

    /// Returns the straightest shot from the base line that sends a token into a pocket.
    Shot easiestShot() const {
        using namespace BoardSheet;
        auto& board = match.board;
        int seat = match.currentPlayerTurn(), own = match.colourToPlay(seat);
        auto isOwnToken = [&](CoinController& coin) {
            return coin.coinType == own || (own == Tokens::AnyKind && coin.coinType != Tokens::Red);
        };
        int tokensLeft = 0;
        for (auto& coin : board.coins) tokensLeft += coin.isCoinActive() && isOwnToken(coin);
        bool isQueenLeft = board.coins[Tokens::Queen].isCoinActive();

        auto& random = match.app().random();
        Shot best{.slider = random.between(-SliderRange, SliderRange),
                  .yaw = seatYaw(seat) + float(random.between(-40, 40)),
                  .pull = 1.2f};
        float bestCut = 0.4f;
        for (auto& coin : board.coins) {
            // Aims at the queen early, because she must be pocketed before the last own token.
            bool isWanted = coin.coinType == Tokens::Red
                                ? tokensLeft < 8
                                : isOwnToken(coin) && (tokensLeft > 1 || !isQueenLeft);
            if (!coin.isCoinActive() || !isWanted) continue;
            for (Vec2 pocket : PocketPositions) {
                Vec2 toPocket = (pocket - coin.position()).unit();
                Vec2 contactPoint = coin.position() - toPocket * (TokenRadius + StrikerRadius);
                float pathLength = distance(pocket, coin.position());
                if (board.world.circleCast(coin.position(), TokenRadius * 0.95f, toPocket, pathLength,
                                           allExcept(coin)))
                    continue;
                for (double at = -SliderRange; at <= SliderRange; at += 0.15) {
                    Vec2 from = spotOf(seat, at), aim = contactPoint - from;
                    float cut = dot(aim.unit(), toPocket);
                    if (cut <= bestCut ||
                        !board.world.overlaps(from, StrikerRadius, {.layers = BodyLayer::Token}).empty() ||
                        board.world.circleCast(from, StrikerRadius * 0.95f, aim.unit(), aim.length(),
                                               allExcept(coin)))
                        continue;
                    bestCut = cut;
                    best = {at, yawOf(aim.unit()),
                            std::min(1.4f, (0.45f + 0.1f * (aim.length() + pathLength)) / cut)};
                }
            }
        }
        // Adds a small random error, because people never shoot exactly the same twice.
        best.yaw += float(random.between(-1, 1));
        best.pull *= float(random.between(0.95, 1.1));
        return best;
    }

private:
    /// All pieces and rails that can stop a shot, except this token.
    static QueryFilter allExcept(const CoinController& token) {
        return {.layers = BodyLayer::Token | BodyLayer::Boundary, .except = &token.body()};
    }
    static Vec2 spotOf(int seat, double value) {
        Vec2 base = BoardSheet::BaseLineCentres[size_t(seat)];
        return base.z != 0 ? Vec2{float(value), base.z} : Vec2{base.x, float(value)};
    }
    void touch(Surface::Phase phase, Vec2 at) {
        match.board.field.touch(phase, at.x, at.z);
        tick();
    }

    GameManager& match;
    std::function<void()> tick;
};
