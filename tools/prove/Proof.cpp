/*
 * Reads level designs from JSON, measures a level by playing it, and stores the results as a
 * table. `prove` first lets the solver look for the easiest solution, and then lets three kinds of
 * simulated players play the level. `tableText` and `readTable` must agree on the order of the
 * columns, because the reader takes values by their place and skips the headings. The fingerprint
 * ties a row to its level: `campaignFaults` compares it with a fresh one.
 */
#include "prove/Proof.h"

#include "levels/catalogue/LevelNumbers.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "prove/Solver.h"

#include <fstream>
#include <iomanip>
#include <sstream>

std::string Design::fingerprint() const { return sha256Text(recordText(level)).substr(0, 8); }

std::vector<Design> readDesigns(const std::string& file) {
    std::vector<Design> designs;
    for (auto& entry : Json::parse(std::ifstream(file))) {
        auto level = readRecord<LevelObjectClass>(entry);
        auto intendedMoves = Moves::read(entry.value("idea", "")); // how players should solve the level
        // `designs` holds all entries before this one, so its size is the position of the bad
        // entry: 2 for the third.
        if (!level || !intendedMoves)
            throw std::runtime_error("position " + std::to_string(designs.size()) + ": " +
                                     (level ? "its idea is not made of moves" : level.problem));
        designs.push_back({*level, *intendedMoves});
    }
    return designs;
}

// Looks for the easiest solution of a level, and measures how often simulated players win the level.
Proof prove(const Design& design, int levelPosition) {
    TrialBoard board(design.level);
    Solver solver(board, levelPosition);
    auto result = solver.solve();
    Proof proof{
        .fingerprint = design.fingerprint(),
        .tokens = int(board.layout.tokens.count()),
        .obstacles = int(board.layout.obstacles.size()),
        .allowedShots = board.startAttempt().rules.total_Shots_left,
        .neededMoves = result.neededMoves,
        // The ease of the best solution without one of the `neededMoves`, relative to the easiest solution.
        .easeWithoutNeeded = result.easeWithoutNeeded,
        .stars = result.easiest.stars};
    // The window of a shot is the range of angles in which the shot has the same result.
    for (auto* shot : result.easiest.shots) {
        // The first shot sets the value, because a minimum with the initial 0 would stay 0.
        // Windows of 4, 1.5 and 3 degrees give 1.5.
        proof.narrowestWindow =
            proof.solution.empty() ? shot->window : std::min(proof.narrowestWindow, shot->window);
        // Copies the shot, because the solver owns the options and is gone when `prove` returns.
        proof.solution.push_back(shot->trace.shot);
    }
    ModelPlayers players(board, levelPosition);
    proof.middling = players.play(ModelPlayers::Middling, Proof::Games);
    proof.good = players.play(ModelPlayers::Good, Proof::Games);
    proof.blind = players.play(ModelPlayers::Blind, Proof::Games);
    return proof;
}

std::string tableText(const std::vector<Proof>& proofs) {
    std::ostringstream out;
    out << "level\tneeds\tease without\ttokens\tobstacles\tshots\tnarrowest window (degrees)\tstars\t"
           "middling wins (%)\this stars\tgood wins (%)\this stars\tblind wins (%)\this stars\t"
           "fingerprint\teasiest solution (slider angle pull)\n"
        << std::fixed << std::setprecision(2);
    int position = 0;
    for (auto& it : proofs) {
        out << LevelNumbers::label(position++) << '\t' << it.neededMoves.text() << '\t'
            << it.easeWithoutNeeded << '\t' << it.tokens << '\t' << it.obstacles << '\t' << it.allowedShots
            << '\t' << it.narrowestWindow << '\t' << it.stars;
        for (auto& score : {it.middling, it.good, it.blind}) out << '\t' << score.wins << '\t' << score.stars;
        out << '\t' << it.fingerprint << '\t';
        const char* separator = "";
        for (auto& shot : it.solution) {
            out << separator << shot.slider << ' ' << shot.yaw << ' ' << shot.pull;
            separator = ", ";
        }
        out << '\n';
    }
    return out.str();
}

std::vector<Proof> readTable(const std::string& file) {
    std::vector<Proof> proofs;
    // If the file can't be opened, all reads fail and the result is empty.
    std::ifstream table(file);
    std::string line;
    std::getline(table, line); // the headings
    while (std::getline(table, line)) {
        std::istringstream row(line);
        std::string label, needs;
        Proof it;
        // `needs` may hold several words or none, so it is read up to the tab and not with `>>`.
        std::getline(std::getline(row, label, '\t'), needs, '\t');
        row >> it.easeWithoutNeeded >> it.tokens >> it.obstacles >> it.allowedShots >> it.narrowestWindow >>
            it.stars;
        for (auto* score : {&it.middling, &it.good, &it.blind}) row >> score->wins >> score->stars;
        auto moves = Moves::read(needs);
        // A failed read makes all later ones fail, so this check also covers the numbers before
        // the fingerprint.
        if (!(row >> it.fingerprint) || !moves) break;
        it.neededMoves = *moves;
        // After the last shot, no number follows and the loop ends. A row without a solution gets
        // no shots.
        for (Shot shot; row >> shot.slider >> shot.yaw >> shot.pull; row.ignore()) // ignores the comma
            it.solution.push_back(shot);
        proofs.push_back(it);
    }
    return proofs;
}
