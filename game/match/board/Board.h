#pragma once

#include "board/BoardBodies.h"
#include "board/LevelObjectClass.h"
#include "match/aim/AimPaths.h"
#include "match/board/Callouts.h"
#include "match/board/CoinController.h"
#include "match/board/FlyingToken.h"
#include "match/board/Obstacle.h"
#include "match/board/PocketCoinAnimator.h"
#include "match/board/Striker.h"
#include "match/board/TokenColorToast.h"
#include "match/board/TokenController.h"
#include "platform/Screen.h"
#include "platform/Surface.h"
#include "shared/CityProp.h"

#include <memory>
#include <vector>

/// The board of a match: the physics world, 19 tokens, 4 pockets, 2 or 4 strikers and a slider for each
/// striker. `Board` is also the screen that draws the board and receives touches.
///
/// A striker and its slider are called a set. With two players, set 0 belongs to seat 0, and set 1 to seat 2.
class Board : public Screen {
public:
    explicit Board(int seatCount);

    int strikerCount() const { return strikerSets; }
    int seatOf(int strikerIndex) const { return strikerCount() == 2 ? strikerIndex * 2 : strikerIndex; }
    Tokens::Board tokensInPlay() const;
    /// True if the strikers and all tokens in play are at rest.
    bool isAtRest() const;

    PhysicsWorld world;
    BoardBodies bodies{world};

    /// Tokens 0 to 8 are black, 9 to 17 are white, and 18 is the queen.
    List<CoinController> coins{*this, "coins"};
    List<Obstacle> obstacles{*this, "obstacles"};
    /// Pockets "PT1" to "PT4".
    List<PocketCoinAnimator> pockets{*this, "pockets"};
    Prop<int> strikerSets{*this, "strikerSets"};
    std::vector<std::unique_ptr<Striker>> strikers;
    /// Sliders that set the position of each striker on its base line: -1.35 to 1.35 along the x or z axis.
    std::vector<std::unique_ptr<Slider>> sliders;
    /// Receives the touches that aim a shot, in board units. `Board.qml` scales the finger's movement down,
    /// so that soft shots are easy to aim.
    Surface field{*this, "field"};
    /// Rotation of the board for the player at this device, in degrees.
    Prop<double> turn{*this, "turn", 0};
    /// The board's appearance: a folder in assets/art/board, or empty for the default board.
    Prop<std::string> look{*this, "look"};
    /// Images of black tokens, white tokens and the queen, for the players' panels. The files are in
    /// assets/art/discs.
    Prop<std::string> blackToken{*this, "blackToken", "black"}, whiteToken{*this, "whiteToken", "white"},
        queenToken{*this, "queenToken", "queen"};
    /// True in a boss level. The table then has a red cloth, and `setLook` does nothing.
    Prop<bool> isBoss{*this, "isBoss", false};
    /// The city where the match is played. It determines the cloth on the table.
    CityProp city{*this, "city"};
    /// True to draw the city's emblem on the default board.
    Prop<bool> boardWaterMark{*this, "boardWaterMark", false};
    /// True to print the value in points on each token.
    Prop<bool> numbered{*this, "numbered", false};
    /// True if two people at this device play from opposite sides of the board.
    Prop<bool> isShared{*this, "isShared", false};
    /// True once the match is set up. Strikers and sliders are hidden before that.
    Prop<bool> revealed{*this, "revealed", false};

    TokenController tokenController{*this};
    List<FlyingToken> flights{*this, "flights"};
    Callouts callouts{*this};
    TokenColorToast tokenColorToast{*this};
    AimPaths aimPaths{*this};
    /// Text beside a striker that can't be shot from its current position.
    Text blockedText{*this, "blockedText", "BLOCKED"};

    /// Sets the board's appearance. An unknown name selects the default board.
    void setLook(const std::string& name);
    void setBossLook();
    /// Sets the appearance of all tokens of a kind. `set` is a folder in assets/art/discs, or empty for the
    /// default tokens.
    void setTokenLook(int coinType, const std::string& folder);
    /// Replaces the tokens and obstacles on the board with those of a level.
    void setLevelCoinsFor(const LevelObjectClass& level);
    /// Lets a copy of a token fly from a pocket to a player's panel. Panel 1 belongs to the player at this
    /// device, panel 2 to the opponent.
    void flyToken(int coinType, int pocket, int panel, double delay);

    /// Emitted when a token has fallen into a pocket. The token is already off the board.
    Signal<CoinController&, PocketCoinAnimator&> onPocketed;

private:
    void solve() override { world.step(); }
};
