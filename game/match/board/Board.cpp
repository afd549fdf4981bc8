/*
 * Sets up the pieces of a match on one physics world and changes their look and layout. The
 * constructor ties tokens, pockets and strikers to bodies in that world; a level then decides
 * which tokens are shown, and a shown token counts as in play. Token images are kept on the tokens
 * themselves, so flying copies can take them from there.
 */
#include "match/board/Board.h"

#include "board/LevelLayout.h"

#include <algorithm>

namespace {
constexpr const char* StrikerNames[] = {"Striker1", "Striker2", "Striker3", "Striker4"};
constexpr const char* SliderNames[] = {"slider1", "slider2", "slider3", "slider4"};
constexpr std::string_view BoardLooks[] = {"aiman",    "aina",     "anish", "arnar",   "asena",
                                           "bamboo",   "colorido", "glitz", "mandala", "marble",
                                           "sherwood", "teal",     "walnut"};
} // namespace

Board::Board(int seatCount) : Screen("Board", Layer::Scene) {
    for (int i = 0; i < BoardSheet::TokenCount; ++i) coins.add(*this, i);
    for (int i = 0; i < BoardSheet::PocketCount; ++i) pockets.add(*this, i);
    // Set this before the loop, because `seatOf` reads it: with two seats, index 1 must give seat
    // 2, not 1.
    strikerSets = seatCount; // a set is a striker with its slider
    for (int index = 0; index < seatCount; ++index) {
        // `bodies` already contains the first striker.
        auto& body = index == 0 ? *bodies.striker : BoardBodies::addStriker(world, seatOf(index));
        strikers.push_back(std::make_unique<Striker>(*this, StrikerNames[index], body, index));
        sliders.push_back(std::make_unique<Slider>(*this, SliderNames[index], -BoardSheet::SliderRange,
                                                   BoardSheet::SliderRange));
    }
}

// `bodies` doesn't know the strikers that the constructor added to `world` directly, so they are
// checked separately.
bool Board::isAtRest() const {
    return bodies.isAtRest() &&
           std::ranges::all_of(strikers, [](auto& striker) { return striker->body().isAtRest(); });
}

Tokens::Board Board::tokensInPlay() const {
    Tokens::Board inPlay;
    for (auto& coin : coins) inPlay.set(size_t(coin.coinIndex), coin.isCoinActive());
    return inPlay;
}

void Board::setLook(const std::string& name) {
    if (!isBoss) look = std::ranges::count(BoardLooks, name) ? name : "";
}

void Board::setBossLook() {
    // Must come before `isBoss` is set, since `setLook` ignores calls after that.
    setLook("walnut");
    isBoss = true;
}

void Board::setTokenLook(int coinType, const std::string& folder) {
    // The players' panels show the same images as the board.
    Prop<std::string>* panelLooks[] = {&blackToken, &whiteToken, &queenToken};
    // For white tokens, folder "marble" gives "marble/white", and an empty folder gives "white".
    auto image = (folder.empty() ? "" : folder + "/") + Tokens::nameOf(coinType);
    *panelLooks[coinType] = image;
    for (auto& coin : coins)
        if (coin.coinType == coinType) coin.look = image;
}

void Board::setLevelCoinsFor(const LevelObjectClass& level) {
    LevelLayout layout(level);
    for (auto& coin : coins) {
        // Tokens that the level doesn't use stay hidden. The others are stopped here, and are
        // moved before they are shown, so they never touch anything at their old position.
        coin.disappearCoin();
        if (!layout.tokens.test(size_t(coin.coinIndex))) continue;
        coin.coinPos = layout.tokenPositions[size_t(coin.coinIndex)];
        coin.place(coin.coinPos, /*yaw=*/0);
        coin.show();
    }
    obstacles.clear();
    for (auto& obstacle : layout.obstacles) obstacles.add(world, obstacle);
}

// `coinType` must be 0, 1 or 2, as it indexes the table. With a delay of 0.5, the copy is removed
// after 1.5 seconds.
void Board::flyToken(int coinType, int pocket, int panel, double delay) {
    constexpr int FirstOfKind[] = {0, 9, Tokens::Queen}; // all tokens of a kind look the same
    auto& tokenLook = coins[size_t(FirstOfKind[coinType])].look;
    auto& copy = flights.add(tokenLook, pocket, panel, delay);
    copy.later("arrived", delay + FlyingToken::Seconds, [this, &copy] { flights.remove(copy); });
}
