/*
 * Puts the tokens, pockets, strikers and sliders of a match on one physics world, and tells when
 * all of it has come to rest. There are four striker names, so strikerSets must not exceed 4.
 */
#include "match/Board.h"

#include <algorithm>

namespace {
constexpr const char* StrikerNames[] = {"Striker1", "Striker2", "Striker3", "Striker4"};
constexpr const char* SliderNames[] = {"slider1", "slider2", "slider3", "slider4"};
} // namespace

Board::Board(int strikerSets) : Screen("Board", Layer::Scene) {
    for (int i = 0; i < BoardSheet::Tokens; ++i) coins.add(*this, i);
    for (int i = 0; i < BoardSheet::Pockets; ++i) pockets.add(*this, i);
    for (int set = 0; set < strikerSets; ++set) {
        // Two players sit opposite each other: sets 0 and 1 take seats 0 and 2. With four, set and
        // seat are the same.
        int seat = strikerSets == 2 ? set * 2 : set;
        auto& body = set == 0 ? *bodies.striker : BoardBodies::addStriker(world, seat);
        strikers.push_back(std::make_unique<Striker>(*this, StrikerNames[set], body, set));
        sliders.push_back(std::make_unique<Slider>(*this, SliderNames[set], -BoardSheet::SliderRange,
                                                   BoardSheet::SliderRange));
    }
}

bool Board::isAtRest() const {
    // Strikers after the first are added to the world and not kept in bodies, so each is asked
    // here.
    return bodies.isAtRest() &&
           std::ranges::all_of(strikers, [](auto& striker) { return striker->body().isAtRest(); });
}
