#pragma once

#include "match/BoardBodies.h"
#include "match/CoinController.h"
#include "match/PocketCoinAnimator.h"
#include "match/Striker.h"
#include "platform/Screen.h"
#include "platform/Surface.h"

/// The board of a match, as it is played on, drawn and touched: the world with its bodies, 19 tokens, 4
/// pockets, 2 or 4 strikers with their base-line sliders. It knows no rules.
class Board : public Screen {
public:
    explicit Board(int strikerSets);

    PhysicsWorld world;
    BoardBodies bodies{world};

    /// 0 to 8 black, 9 to 17 white, 18 the queen.
    List<CoinController> coins{*this, "coins"};
    /// PT1 to PT4.
    List<PocketCoinAnimator> pockets{*this, "pockets"};
    std::vector<std::unique_ptr<Striker>> strikers;
    std::vector<std::unique_ptr<Slider>> sliders;
    /// A finger on the field, in board units.
    Surface field{*this, "field"};
    /// How the board is turned for the player at the device, degrees.
    Prop<double> turn{*this, "turn", 0};

private:
    void solve() override { world.step(); }
};
