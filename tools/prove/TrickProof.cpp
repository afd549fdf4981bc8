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
using Hand = ModelPlayers::Hand;

namespace {

constexpr int Looked = 2000, Tried = 20, Counted = 200;

/// The model players who aim at the large, the middle and the small circle, in this order.
constexpr const Hand* Players[] = {&ModelPlayers::Middling, &ModelPlayers::Good, &ModelPlayers::Good};

struct Rated {
    TrickSolver::Option option;
    double hitRate = 0;
};

/// Returns whether the golden token stops in the circle. Uses the same simulation as the server.
bool endsIn(TrickSolver& solver, const Shot& shot, int circle) {
    auto end = solver.play(shot);
    return end && solver.layout.circleAt(*end) == circle;
}

/// Returns the best shots that put the golden token into a circle, one for each combination of moves. The
/// best shot is first.
std::vector<Rated> waysInto(TrickSolver& solver, const std::vector<TrickSolver::Option>& options,
                            int circle) {
    constexpr size_t Kinds = 12, OfAKind = 3;
    auto& target = solver.layout.circles[size_t(circle)];
    std::map<unsigned long, std::vector<Rated>> kinds;
    for (auto& option : options)
        if (solver.layout.circleAt(option.end) == circle)
            kinds[option.moves.to_ulong()].push_back(
                {option, usable(option.turns) * (1.2 - distance(option.end, target.centre) / target.radius)});
    std::vector<std::vector<Rated>> promising;
    for (auto& [moves, all] : kinds) {
        std::ranges::stable_sort(all, std::greater(), &Rated::hitRate);
        all.resize(std::min(all.size(), OfAKind));
        promising.push_back(std::move(all));
    }
    std::ranges::stable_sort(promising, std::greater(), [](auto& all) { return all.front().hitRate; });
    promising.resize(std::min(promising.size(), Kinds));
    std::vector<Rated> best;
    for (auto& all : promising) {
        for (auto& one : all)
            one.hitRate = endsIn(solver, one.option.shot, circle)
                              ? solver.hitRate(one.option, *Players[circle], target, Tried)
                              : 0;
        best.push_back(*std::ranges::max_element(all, {}, &Rated::hitRate));
    }
    std::ranges::stable_sort(best, std::greater(), &Rated::hitRate);
    return best;
}

/// Changes a shot in small random steps, and keeps the changes that hit the circle more often.
Rated improved(TrickSolver& solver, Rated best, int circle) {
    constexpr int Steps = 10;
    auto& target = solver.layout.circles[size_t(circle)];
    Random random;
    best.hitRate = solver.hitRate(best.option, *Players[circle], target, 2 * Tried);
    for (int step = 0; step < Steps; ++step) {
        auto shot = best.option.shot;
        shot.slider = std::clamp(shot.slider + float(random.between(-0.08, 0.08)), -SliderRange, SliderRange);
        shot.yaw += float(random.between(-1.2, 1.2));
        shot.pull *= float(random.between(0.94, 1.06));
        auto other = solver.tryShot(shot.rounded());
        if (!other || other->moves != best.option.moves || !endsIn(solver, other->shot, circle)) continue;
        double hitRate = solver.hitRate(*other, *Players[circle], target, 2 * Tried);
        if (hitRate > best.hitRate) best = {*other, hitRate};
    }
    return best;
}

int percent(double share) { return int(std::lround(share * 100)); }

} // namespace

std::string fingerprintOf(const SuperShotData& shot) { return sha256Text(recordText(shot)).substr(0, 8); }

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
    auto options = solver.lookAround(Looked);
    TrickProof proof{.fingerprint = fingerprintOf(shot), .obstacles = int(solver.layout.obstacles.size())};
    for (int circle = 0; circle < SuperShotCircles::Count; ++circle) {
        auto ways = waysInto(solver, options, circle);
        if (ways.empty()) continue;
        constexpr size_t Followed = 4;
        for (size_t i = 0; i < std::min(ways.size(), Followed); ++i)
            ways[i] = improved(solver, ways[i], circle);
        std::ranges::stable_sort(ways, std::greater(), &Rated::hitRate);
        auto& best = ways.front();
        proof.best[size_t(circle)] = best.option.shot;
        int hits = percent(
            solver.hitRate(best.option, *Players[circle], solver.layout.circles[size_t(circle)], Counted));
        (circle == 0 ? proof.large : circle == 1 ? proof.middle : proof.small) = hits;
        proof.way = best.option.moves; // the last circle is the small one, whose moves are stored
    }
    proof.blind = percent(solver.hitRateOfBlind(2 * Counted));
    return proof;
}

std::string tableText(const std::vector<TrickProof>& proofs) {
    std::ostringstream out;
    out << "shot\tway into the small circle\ttokens in the way\tmiddling hits the large circle (%)\tgood "
           "hits the middle one (%)\t"
           "good hits the small one (%)\tblind hits any (%)\tfingerprint\t"
           "best shots, large to small (slider angle pull)\n"
        << std::fixed << std::setprecision(2);
    for (size_t at = 0; at < proofs.size(); ++at) {
        auto& it = proofs[at];
        out << at << '\t' << it.way.text() << '\t' << it.obstacles << '\t' << it.large << '\t' << it.middle
            << '\t' << it.small << '\t' << it.blind << '\t' << it.fingerprint;
        char part = '\t';
        for (auto& shot : it.best) {
            out << part << shot.slider << ' ' << shot.yaw << ' ' << shot.pull;
            part = ' ';
        }
        out << '\n';
    }
    return out.str();
}

std::vector<TrickProof> readTrickTable(const std::string& file) {
    std::ifstream in(file);
    std::string line;
    std::getline(in, line);
    std::vector<TrickProof> proofs;
    while (std::getline(in, line)) {
        std::vector<std::string> cells(1);
        for (char letter : line) letter == '\t' ? void(cells.emplace_back()) : cells.back().push_back(letter);
        if (cells.size() != 9) break;
        auto way = Moves::read(cells[1]);
        if (!way) break;
        TrickProof proof{cells[7],
                         std::stoi(cells[2]),
                         *way,
                         std::stoi(cells[3]),
                         std::stoi(cells[4]),
                         std::stoi(cells[5]),
                         std::stoi(cells[6])};
        std::istringstream shots(cells[8]);
        for (auto& shot : proof.best) shots >> shot.slider >> shot.yaw >> shot.pull;
        proofs.push_back(std::move(proof));
    }
    return proofs;
}

namespace {

/// Returns false if a token or a circle is misplaced, for example outside the board.
bool hasRoom(const TrickLayout& layout) {
    auto tokens = layout.obstacles;
    tokens.push_back(layout.token);
    for (size_t a = 0; a < tokens.size(); ++a) {
        if (std::max(std::abs(tokens[a].x), std::abs(tokens[a].z)) + TokenRadius > FieldHalfWidth)
            return false;
        Vec2 line{SliderRange, -BaseLineDistance};
        if (distanceToWay(tokens[a], {-line.x, line.z}, line) < StrikerRadius + TokenRadius) return false;
        for (Vec2 pocket : PocketPositions)
            if (distance(tokens[a], pocket) < PocketRadius + TokenRadius) return false;
        for (size_t b = 0; b < a; ++b)
            if (distance(tokens[a], tokens[b]) < 2 * TokenRadius) return false;
    }
    for (size_t a = 0; a < layout.circles.size(); ++a) {
        auto& [at, radius] = layout.circles[a];
        if (std::max(std::abs(at.x), std::abs(at.z)) + radius > FieldHalfWidth) return false;
        if (distance(at, layout.token) < radius + TokenRadius) return false;
        for (size_t b = 0; b < a; ++b)
            if (distance(at, layout.circles[b].centre) < radius + layout.circles[b].radius ||
                radius >= layout.circles[b].radius)
                return false;
    }
    return true;
}

} // namespace

std::vector<std::string> trickFaults(const std::vector<SuperShotData>& shots,
                                     const std::vector<TrickProof>& proofs) {
    if (shots.size() != proofs.size()) return {"the table has not one row for each shot"};
    std::vector<std::string> faults;
    std::set<unsigned long> ways;
    for (size_t at = 0; at < shots.size(); ++at) {
        auto& proof = proofs[at];
        auto demand = [&](bool holds, const char* fault) {
            if (!holds) faults.push_back("shot " + std::to_string(at) + ": " + fault);
        };
        demand(proof.fingerprint == fingerprintOf(shots[at]), "changed since it was proved");
        demand(hasRoom(*TrickLayout::read(shots[at])), "something has no room on the board");
        demand(proof.large >= 50, "the large circle is missed too often");
        demand(proof.middle >= 34, "the middle circle is missed too often");
        demand(proof.small >= 34, "the small circle is missed too often");
        demand(proof.blind <= 20, "hit by blind shots");
        demand(ways.insert(proof.way.to_ulong()).second,
               "its small circle is hit in the same way as that of another shot");
    }
    return faults;
}
