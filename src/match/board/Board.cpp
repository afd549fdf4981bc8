/*
 * Builds the scene of a match: coins, pockets, and one striker with its slider for each set. It
 * answers the questions of the rules, such as whether all is at rest and which tokens lie there,
 * and lays out levels from their files. Tokens that fly to a panel are short-lived copies, apart
 * from the real coins.
 */
#include "match/board/Board.h"

#include <algorithm>

namespace {
constexpr const char* StrikerNames[] = {"Striker1", "Striker2", "Striker3", "Striker4"};
constexpr const char* SliderNames[] = {"slider1", "slider2", "slider3", "slider4"};
constexpr std::string_view Looks[] = {"walnut"};
} // namespace

Board::Board(int sets) : Screen("Board", Layer::Scene) {
    for (int i = 0; i < BoardSheet::Tokens; ++i) coins.add(*this, i);
    for (int i = 0; i < BoardSheet::Pockets; ++i) pockets.add(*this, i);
    strikerSets = sets;
    for (int set = 0; set < sets; ++set) {
        // The first set uses the striker body that the bodies already hold; further sets add
        // theirs to the world.
        auto& body = set == 0 ? *bodies.striker : BoardBodies::addStriker(world, seatOf(set));
        strikers.push_back(std::make_unique<Striker>(*this, StrikerNames[set], body, set));
        sliders.push_back(std::make_unique<Slider>(*this, SliderNames[set], -BoardSheet::SliderRange,
                                                   BoardSheet::SliderRange));
    }
}

bool Board::isAtRest() const {
    return bodies.isAtRest() &&
           std::ranges::all_of(strikers, [](auto& striker) { return striker->body().isAtRest(); });
}

Tokens::Board Board::tokensInPlay() const {
    Tokens::Board there;
    // The bit is the coin's own index, not its place in the list.
    for (auto& coin : coins) there.set(size_t(coin.coinIndex), coin.isCoinActive());
    return there;
}

void Board::setLook(const std::string& name) {
    // An unknown name clears the look. A boss board ignores the call.
    if (!isBoss) look = std::ranges::count(Looks, name) ? name : "";
}

void Board::dressForBoss() {
    // Must come before the flag, which makes setLook() ignore further names.
    setLook("walnut");
    isBoss = true;
}

void Board::setLevelCoinsFor(const LevelObjectClass& level) {
    // Level files count from a spot a little nearer than the middle.
    constexpr Vec2 Middle{0, 0.1f};
    constexpr std::string_view Colours[] = {"Black", "White", "Queen"};

    // Clearing first frees all coins. Each item then takes the first inactive coin of its colour,
    // and items beyond the supply are left out.
    for (auto& coin : coins) coin.disappearCoin();
    for (auto& item : level.coinsList)
        for (auto& coin : coins)
            if (!coin.isCoinActive() && Colours[coin.coinType] == item.coinColor) {
                // An item at z 0.5 lands at 0.6; x stays as it is.
                coin.coinPos = Vec2{item.x, item.z} + Middle;
                coin.place(coin.coinPos, 0);
                coin.show();
                break;
            }
    obstacles.clear();
    for (auto& item : level.obstacleList)
        for (int size = 1; size <= 3; ++size)
            if (item.coinColor == "obstacle_" + std::to_string(size))
                obstacles.add(world, size, Vec2{item.x, item.z});
}

void Board::fly(int coinType, int pocket, int panel, double delay) {
    // First token of each kind, whose picture the copy borrows: kind 1 takes that of token 9.
    constexpr int FirstOfKind[] = {0, 9, Tokens::Queen};
    auto& copy = flights.add(coins[size_t(FirstOfKind[coinType])].look, pocket, panel, delay);
    // The timer belongs to the copy and removes it after its delay and flight, so the reference
    // must stay valid until then.
    copy.later("arrived", delay + FlyingToken::Seconds, [this, &copy] { flights.remove(copy); });
}
