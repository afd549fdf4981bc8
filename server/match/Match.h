#pragma once

#include "records/DbSchema.h"
#include "records/MoveResponse.h"
#include "records/StrikerAttributes.h"
#include "records/TokensFinalPosition.h"
#include "rules/MatchState.h"
#include "server/numbers/MatchKind.h"
#include "server/records/Change.h"

/// An online match in hand: the record "default/A/<id>".
///
/// Its players are numbered by their seat keys: 0 is "i", 3 is "l". The even ones play together, and so do
/// the odd ones.
class Match {
public:
    using Node = DbSchema::Match;
    enum State { Waiting = 1, Running, CannotStart, Over, Deserted };

    struct Player {
        std::string uid;
        int striker = 73; ///< the usual one
        // What his game says of itself.
        int version = 0, chat = 0, voice = 0;
        bool hasPartner = false; ///< came with a friend, for a match of two teams
        int xp = 0;              ///< earned by what his shots came to
        int64_t since = 0;       ///< he has looked for a match
        int shots = 0;
        std::string address; ///< from which he, or his partner, has begun to look for it
        /// How that striker plays: as the catalogue had it when the match was made.
        std::optional<StrikerAttributes> plays = {};

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"uid", &Me::uid},         {"striker", &Me::striker}, {"version", &Me::version},
            {"chat", &Me::chat},       {"voice", &Me::voice},     {"partner", &Me::hasPartner},
            {"xp", &Me::xp},           {"since", &Me::since},     {"shots", &Me::shots},
            {"address", &Me::address}, {"plays", &Me::plays}};
    };
    /// What the shot of this turn comes to.
    struct Shot {
        TokensFinalPosition board; ///< names who shoots next; nobody when the match is over
        int winner = -1;
        int64_t rests = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"board", &Me::board}, {"winner", &Me::winner}, {"rests", &Me::rests}};
    };
    /// What the server keeps for itself.
    struct Books {
        MatchKind kind;
        int64_t fee = 0, prize = 0;
        int tokens = 0; ///< of each colour
        std::vector<Player> players;
        std::optional<Shot> shot;
        std::optional<MoveResponse> aim; ///< protocol 0: the last one, which the shot goes by

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"kind", &Me::kind},       {"fee", &Me::fee},   {"prize", &Me::prize}, {"tokens", &Me::tokens},
            {"players", &Me::players}, {"shot", &Me::shot}, {"aim", &Me::aim}};
    };

    static Path nodeOf(std::string_view id) { return {"default", Node::MATCH, id}; }
    static bool exists(Change& change, const Path& node);
    /// The player of the match around a place that the caller is; -1 for who doesn't play there.
    static int playerIn(Change& change, const Path& place, const Caller& caller);
    /// Players read all of it but the books, and others nothing.
    static bool isOpenTo(Change& change, const Caller& caller, const Path& place);
    /// The caller's number if he may shoot in the turn of that counter, else -1. Aims come many times a
    /// second, so it doesn't read the whole match.
    static int shooterIn(Change& change, const Caller& caller, const Path& place, int counter);

    /// The match that a place lies in; refuses when there is none.
    Match(Change& change, const Path& place);
    /// A new one, once its books are kept.
    Match(Change& change, const Path& node, Books books)
        : change(change), node(node), books(std::move(books)) {}

    Change& change;
    const Path node;
    Books books;
    void keepBooks();
    /// The board record in force.
    TokensFinalPosition turn;

    // --- Its players

    static std::string keyOf(int player) { return {"ijkl"[player]}; }
    /// -1 for none of them.
    int playerOf(std::string_view key) const;
    int playerOf(const Caller& caller) const { return playerIn(change, node, caller); }
    int playerAfter(int player) const { return (player + 1) % int(books.players.size()); }
    /// As the rules and the board count seats.
    int seatOf(int player) const;
    int playerAt(int seat) const;
    bool isOut(int player) const;
    bool isAutomatic(int player) const;
    /// His side has shot often enough for what a match brings besides coins, whoever leaves then.
    bool hasPlayed(int player) const;
    const std::optional<StrikerAttributes>& strikerOf(int player) const {
        return books.players[size_t(player)].plays;
    }

    // --- Its course

    State state() const;
    void setState(State state);
    /// It has no more turns, and is forgotten when its players have had time to look back.
    void end(State state);
    /// For the referee.
    MatchState rules() const;
    /// Makes it the board in force, which opens the turn of the player that it names.
    void publish(TokensFinalPosition board);
    int shooter() const { return playerOf(turn.u); }
    /// When the time of the running turn is up.
    int64_t turnEnds() const;
};
