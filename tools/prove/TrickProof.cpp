/*
 * Proves that each trick shot can be made, and turns the results into a table that can be read
 * back and checked. For every circle, a search supplies candidate shots, which are ranked by a
 * cheap estimate, then by simulated players, then refined in small steps and measured once more
 * with more shots. The results go into one proof per trick, written as a row of tab-separated
 * text. Reading the table gives the proofs back in row order, and the final check pairs row and
 * shot by index, so both lists must keep the same order.
 */
#include "prove/TrickProof.h"

#include "platform/Crypto.h"
#include "platform/Json.h"
#include "prove/TrickSolver.h"

#include <algorithm>
#include <fstream>
#include <iomanip>
#include <set>
#include <sstream>

using namespace BoardSheet;
using Skill = ModelPlayers::Skill;

namespace {

// The three stages trade time for accuracy: many candidates get a rough rating, a few get a better
// one in `improve`, which doubles `RatingShots`, and just the chosen shot of a circle gets
// `FinalShots`.
constexpr int SearchShots = 2000, RatingShots = 20, FinalShots = 200;

/// The model players who aim at the large, the middle and the small circle, in this order.
constexpr const Skill* Players[] = {&ModelPlayers::Middling, &ModelPlayers::Good, &ModelPlayers::Good};

// A shot with its current score. In `findBestShots`, `hitRate` first has an estimate that is only
// good for ranking, and is then overwritten with the measured share. The two must not be compared
// with each other.
struct RatedShot {
    TrickSolver::Option option;
    double hitRate = 0;
};

/// Returns whether the golden token stops in the circle. Uses the same simulation as the server.
bool endsIn(TrickSolver& solver, const Shot& shot, int circle) {
    // `play` may return no end point, and that counts as a miss.
    auto end = solver.play(shot);
    return end && solver.layout.circleAt(*end) == circle;
}

/// Returns the best shots that put the golden token into a circle, one for each combination of moves. The
/// best shot is first.
std::vector<RatedShot> findBestShots(TrickSolver& solver, const std::vector<TrickSolver::Option>& options,
                                     int circle) {
    // These limits bound the slow part: at most 12 * 3 = 36 candidates are measured for each
    // circle.
    constexpr size_t MostKinds = 12, MostPerKind = 3;
    auto& target = solver.layout.circles[size_t(circle)];
    std::map<unsigned long, std::vector<RatedShot>> kinds;
    for (auto& option : options)
        if (solver.layout.circleAt(option.end) == circle) {
            // Estimate the hit rate first, because measuring it for all shots would take too long. Shots with
            // few deflections that end near the circle's centre are the most promising.
            // `nearness` is 1.2 at the centre and 0.2 at the edge.
            double nearness = 1.2 - distance(option.end, target.centre) / target.radius;
            // A direct shot that ends halfway to the edge scores 1 * 0.7 = 0.7. With two
            // deflections, a shot that ends at the centre scores 0.55 * 0.55 * 1.2, or about 0.36,
            // so it ranks lower.
            kinds[option.moves.to_ulong()].push_back(
                {option, precisionFactor(option.deflections) * nearness});
        }
    std::vector<std::vector<RatedShot>> promising;
    for (auto& [moves, all] : kinds) {
        std::ranges::stable_sort(all, std::greater(), &RatedShot::hitRate);
        all.resize(std::min(all.size(), MostPerKind));
        promising.push_back(std::move(all));
    }
    // Each group is already sorted, so its front has the group's best estimate. Groups are never
    // empty, because an entry in `kinds` is only created together with its first shot.
    std::ranges::stable_sort(promising, std::greater(), [](auto& all) { return all.front().hitRate; });
    promising.resize(std::min(promising.size(), MostKinds));
    // Now measure the hit rates. `Players` has one simulated player for each circle.
    std::vector<RatedShot> best;
    for (auto& all : promising) {
        for (auto& candidate : all)
            candidate.hitRate = endsIn(solver, candidate.option.shot, circle)
                                    ? solver.hitRate(candidate.option, *Players[circle], target, RatingShots)
                                    : 0;
        // If rates are equal, `max_element` takes the first, which is the shot with the better
        // estimate.
        best.push_back(*std::ranges::max_element(all, {}, &RatedShot::hitRate));
    }
    std::ranges::stable_sort(best, std::greater(), &RatedShot::hitRate);
    return best;
}

/// Changes a shot in small random steps, and keeps the changes that hit the circle more often.
RatedShot improve(TrickSolver& solver, RatedShot best, int circle) {
    // A hill climb: each step starts from the best shot so far, not from the original one, so
    // small gains add up.
    constexpr int Steps = 10;
    auto& target = solver.layout.circles[size_t(circle)];
    Random random;
    // Measure the starting shot again with as many shots as its rivals below. Its earlier rate
    // came from half as many.
    best.hitRate = solver.hitRate(best.option, *Players[circle], target, 2 * RatingShots);
    for (int step = 0; step < Steps; ++step) {
        auto shot = best.option.shot;
        shot.slider = std::clamp(shot.slider + float(random.between(-0.08, 0.08)), -SliderRange, SliderRange);
        shot.yaw += float(random.between(-1.2, 1.2));
        // The pull changes by a factor, so weak shots get smaller steps: a pull of 0.5 changes by
        // at most 0.03.
        shot.pull *= float(random.between(0.94, 1.06));
        // Round before trying the shot, so that what is measured is what the table can store with
        // its two decimals.
        auto other = solver.tryShot(shot.rounded());
        // The moves must stay the same, because each candidate stands for one combination of
        // moves. Without this, several candidates could drift to the same one.
        if (!other || other->moves != best.option.moves || !endsIn(solver, other->shot, circle)) continue;
        double hitRate = solver.hitRate(*other, *Players[circle], target, 2 * RatingShots);
        if (hitRate > best.hitRate) best = {*other, hitRate};
    }
    return best;
}

// Rounds to the nearest whole percent, with halves going up: 0.125 becomes 13.
int percent(double share) { return int(std::lround(share * 100)); }

} // namespace

// Depends on the exact text from `recordText`. If that format changes, the stored fingerprints no
// longer match and the tricks must be proved again.
std::string fingerprintOf(const SuperShotData& shot) { return sha256Text(recordText(shot)).substr(0, 8); }

// Throws at the first entry that can't be read or laid out. The message has its index, counted
// from 0, since `shots` contains the entries before it. `prove` and `trickFaults` use the layout
// without testing it, so they rely on this check.
std::vector<SuperShotData> readTricks(const std::string& file) {
    std::vector<SuperShotData> shots;
    auto tree = Json::parse(std::ifstream(file));
    for (auto& entry : tree.at("shots")) {
        auto shot = readRecord<SuperShotData>(entry);
        if (!shot || !TrickLayout::read(*shot))
            throw std::runtime_error("shot " + std::to_string(shots.size()) + " can't be laid out");
        shots.push_back(std::move(*shot));
    }
    return shots;
}

TrickProof prove(const SuperShotData& shot) {
    TrickSolver solver(*TrickLayout::read(shot));
    // One search serves all circles. `findBestShots` picks the options that end in the circle it
    // is asked for.
    auto options = solver.searchShots(SearchShots);
    TrickProof proof{.fingerprint = fingerprintOf(shot), .obstacles = int(solver.layout.obstacles.size())};
    for (int circle = 0; circle < SuperShotCircles::Count; ++circle) {
        auto candidates = findBestShots(solver, options, circle);
        if (candidates.empty()) continue;
        constexpr size_t MostImproved = 4;
        for (size_t i = 0; i < std::min(candidates.size(), MostImproved); ++i)
            candidates[i] = improve(solver, candidates[i], circle);
        // Sort again, because the improved rates can change the order.
        std::ranges::stable_sort(candidates, std::greater(), &RatedShot::hitRate);
        auto& best = candidates.front();
        proof.bestShots[size_t(circle)] = best.option.shot;
        int* const results[] = {&proof.largeHits, &proof.middleHits, &proof.smallHits};
        *results[circle] = percent(
            solver.hitRate(best.option, *Players[circle], solver.layout.circles[size_t(circle)], FinalShots));
        proof.moves = best.option.moves; // the last circle is the small one, whose moves are stored
    }
    proof.blindHits = percent(solver.hitRateOfBlind(2 * FinalShots));
    return proof;
}

// The order of the columns must match the cell numbers in `readTrickTable`.
std::string tableText(const std::vector<TrickProof>& proofs) {
    std::ostringstream out;
    out << "shot\tway into the small circle\ttokens in the way\tmiddling hits the large circle (%)\tgood "
           "hits the middle one (%)\t"
           "good hits the small one (%)\tblind hits any (%)\tfingerprint\t"
           "best shots, large to small (slider angle pull)\n"
        << std::fixed << std::setprecision(2);
    for (size_t index = 0; index < proofs.size(); ++index) {
        auto& it = proofs[index];
        out << index << '\t' << it.moves.text() << '\t' << it.obstacles << '\t' << it.largeHits << '\t'
            << it.middleHits << '\t' << it.smallHits << '\t' << it.blindHits << '\t' << it.fingerprint;
        // A tab starts the last cell, then spaces separate the shots, so all of them stay in one
        // column.
        char separator = '\t';
        for (auto& shot : it.bestShots) {
            out << separator << shot.slider << ' ' << shot.yaw << ' ' << shot.pull;
            separator = ' ';
        }
        out << '\n';
    }
    return out.str();
}

// Stops at the first row with a wrong number of cells or unknown moves, and returns the rows
// before it. `trickFaults` then reports that the numbers of rows and shots differ. A number cell
// without digits makes `std::stoi` throw instead.
std::vector<TrickProof> readTrickTable(const std::string& file) {
    std::ifstream in(file);
    std::string line;
    std::getline(in, line); // the headings
    std::vector<TrickProof> proofs;
    while (std::getline(in, line)) {
        // Start with one cell, as a row has one cell more than it has tabs. Two tabs in a row give
        // an empty cell, so later cells keep their numbers.
        std::vector<std::string> cells(1);
        for (char letter : line)
            if (letter == '\t')
                cells.emplace_back();
            else
                cells.back().push_back(letter);
        constexpr size_t Columns = 9; // as in `tableText`
        if (cells.size() != Columns) break;
        auto moves = Moves::read(cells[1]);
        if (!moves) break;
        TrickProof proof{.fingerprint = cells[7],
                         .obstacles = std::stoi(cells[2]),
                         .moves = *moves,
                         .largeHits = std::stoi(cells[3]),
                         .middleHits = std::stoi(cells[4]),
                         .smallHits = std::stoi(cells[5]),
                         .blindHits = std::stoi(cells[6])};
        std::istringstream shots(cells[8]);
        for (auto& shot : proof.bestShots) shots >> shot.slider >> shot.yaw >> shot.pull;
        proofs.push_back(std::move(proof));
    }
    return proofs;
}

namespace {

/// Returns false if a token or a circle is misplaced, for example outside the board.
bool hasRoom(const TrickLayout& layout) {
    // The golden token follows the same rules as the obstacles, so check them all in one list.
    auto tokens = layout.obstacles;
    tokens.push_back(layout.token);
    for (size_t a = 0; a < tokens.size(); ++a) {
        if (std::max(std::abs(tokens[a].x), std::abs(tokens[a].z)) + TokenRadius > FieldHalfWidth)
            return false;
        Vec2 baseLineLeft{-SliderRange, -BaseLineDistance}, baseLineRight{SliderRange, -BaseLineDistance};
        // Keeps the whole base line free, so the striker can start at any slider position without
        // touching a token.
        if (distanceToSegment(tokens[a], baseLineLeft, baseLineRight) < StrikerRadius + TokenRadius)
            return false;
        for (Vec2 pocket : PocketPositions)
            if (distance(tokens[a], pocket) < PocketRadius + TokenRadius) return false;
        // Compares each pair once, and no token with itself. Tokens that just touch are allowed.
        for (size_t b = 0; b < a; ++b)
            if (distance(tokens[a], tokens[b]) < 2 * TokenRadius) return false;
    }
    for (size_t a = 0; a < layout.circles.size(); ++a) {
        auto& [centre, radius] = layout.circles[a];
        if (std::max(std::abs(centre.x), std::abs(centre.z)) + radius > FieldHalfWidth) return false;
        if (distance(centre, layout.token) < radius + TokenRadius) return false;
        for (size_t b = 0; b < a; ++b) {
            auto& larger = layout.circles[b]; // the circles must be sorted by size, the largest first
            // Equal sizes count as unsorted too, because the index of a circle decides which
            // player and which limit apply to it.
            bool isUnsorted = radius >= larger.radius;
            if (isUnsorted || distance(centre, larger.centre) < radius + larger.radius) return false;
        }
    }
    return true;
}

} // namespace

std::vector<std::string> trickFaults(const std::vector<SuperShotData>& shots,
                                     const std::vector<TrickProof>& proofs) {
    // Must come first, because the loop uses one index for both lists.
    if (shots.size() != proofs.size()) return {"the table has not one row for each shot"};
    std::vector<std::string> faults;
    std::set<unsigned long> usedMoves;
    for (size_t index = 0; index < shots.size(); ++index) {
        auto& proof = proofs[index];
        // Collects faults instead of stopping, so one run lists everything that is wrong with a
        // shot.
        auto demand = [&](bool holds, const char* fault) {
            if (!holds) faults.push_back("shot " + std::to_string(index) + ": " + fault);
        };
        demand(proof.fingerprint == fingerprintOf(shots[index]), "changed since it was proved");
        demand(hasRoom(*TrickLayout::read(shots[index])), "something has no room on the board");
        // The limits themselves still pass: 50 is enough here, and 49 is a fault.
        demand(proof.largeHits >= 50, "the large circle is missed too often");
        demand(proof.middleHits >= 34, "the middle circle is missed too often");
        demand(proof.smallHits >= 34, "the small circle is missed too often");
        demand(proof.blindHits <= 20, "hit by blind shots");
        // `insert` returns false in `second` if the set already has these moves. So the later of
        // two equal shots gets the fault, and the first one doesn't.
        demand(usedMoves.insert(proof.moves.to_ulong()).second,
               "its small circle is hit in the same way as that of another shot");
    }
    return faults;
}
