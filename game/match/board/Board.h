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

/// The board of a match, as it is played on, drawn and touched: the world with its bodies, 19 tokens, 4
/// pockets, 2 or 4 strikers with their base-line sliders. It knows no rules.
///
/// A striker set is a striker, its slider and what plays them. Two sets serve seats 0 and 2, four serve each
/// seat.
class Board : public Screen {
public:
    explicit Board(int sets);

    int sets() const { return strikerSets; }
    int seatOf(int set) const { return sets() == 2 ? set * 2 : set; }
    Tokens::Board tokensInPlay() const;
    /// The strikers on the board and all tokens in play.
    bool isAtRest() const;

    PhysicsWorld world;
    BoardBodies bodies{world};

    /// 0 to 8 black, 9 to 17 white, 18 the queen.
    List<CoinController> coins{*this, "coins"};
    List<Obstacle> obstacles{*this, "obstacles"};
    /// PT1 to PT4.
    List<PocketCoinAnimator> pockets{*this, "pockets"};
    Prop<int> strikerSets{*this, "strikerSets"};
    std::vector<std::unique_ptr<Striker>> strikers;
    /// Where a striker stands on its base line: -1.35 to 1.35 along the x or z axis.
    std::vector<std::unique_ptr<Slider>> sliders;
    /// A finger on the field. It comes down at a spot in board units; how far it moves from there is its
    /// pull, for which the picture gives it a longer way.
    Surface field{*this, "field"};
    /// How the board is turned for the player at the device, degrees.
    Prop<double> turn{*this, "turn", 0};
    /// Its woods: a folder of assets/art/board, or empty for the usual ones.
    Prop<std::string> look{*this, "look"};
    /// What tokens of each kind look like, for whoever shows some beside the board: files of
    /// assets/art/discs.
    Prop<std::string> blackToken{*this, "blackToken", "black"}, whiteToken{*this, "whiteToken", "white"},
        queenToken{*this, "queenToken", "queen"};
    /// The level of a boss is played on it: it keeps its woods, and the table has another cloth.
    Prop<bool> isBoss{*this, "isBoss", false};
    /// The city that it stands in: the table has its cloth.
    CityProp city{*this, "city"};
    /// The city's mark is burnt into the usual woods.
    Prop<bool> boardWaterMark{*this, "boardWaterMark", false};
    /// Tokens bear the points that they are worth.
    Prop<bool> numbered{*this, "numbered", false};
    /// A second person plays from the far side, with a slider of their own.
    Prop<bool> isShared{*this, "isShared", false};
    /// The match is set up: strikers and sliders show.
    Prop<bool> revealed{*this, "revealed", false};

    TokenController tokens{*this};
    List<FlyingToken> flights{*this, "flights"};
    Callouts callouts{*this};
    TokenColorToast tokenColorToast{*this};
    AimPaths aimPaths{*this};
    /// What stands at a striker that can't be shot from where it is.
    Text blockedText{*this, "blockedText", "BLOCKED"};

    /// One that there are no pictures of gives the usual board.
    void setLook(const std::string& name);
    void dressForBoss();
    /// Gives the tokens of a kind the look that a set has for it: a folder of assets/art/discs, or empty for
    /// the usual one.
    void dressTokens(int coinType, const std::string& set);
    /// Puts the tokens and obstacles of a level on it, and nothing else.
    void setLevelCoinsFor(const LevelObjectClass& level);
    /// A copy of a token flies to panel 1 (of whoever sits at the device) or 2.
    void fly(int coinType, int pocket, int panel, double delay);

    /// A token fell into a pocket; it is off the board by now.
    Signal<CoinController&, PocketCoinAnimator&> onPocketed;

private:
    void solve() override { world.step(); }
};
