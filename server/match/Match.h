#pragma once

#include "records/DbSchema.h"
#include "records/MoveResponse.h"
#include "records/StrikerAttributes.h"
#include "records/TokensFinalPosition.h"
#include "rules/MatchState.h"
#include "server/numbers/MatchKind.h"
#include "server/records/Change.h"

/// A running or recent online match: the record "default/A/<id>".
///
/// Players are numbered from 0 to 3, and their seat letters are "i" to "l". Players with even numbers are
/// partners, and so are those with odd numbers.
class Match {
public:
    using Node = DbSchema::Match;
    using State = Node::State;
    using enum Node::State;

    struct Player {
        std::string uid;
        int striker = 73; ///< 73 is the standard striker
        // Reported by the player's client: its version, and its settings for chat and voice calls.
        int version = 0, chat = 0, voice = 0;
        bool hasPartner = false; ///< the player came with a friend to play a match of two teams
        int xp = 0;              ///< experience points earned by shots in this match
        int64_t searchStart = 0; ///< when the player began to search for this match
        int shots = 0;
        std::string address; ///< IP address from which the player, or their partner, started the search
        std::string device;  ///< device on which the player searches; see `Caller`
        /// The striker's attributes. They are copied from the catalogue when the match is created.
        std::optional<StrikerAttributes> strikerAttributes = {};

        template <class Me>
        static inline const Field<Me> fields[] = {{"uid", &Me::uid},
                                                  {"striker", &Me::striker},
                                                  {"version", &Me::version},
                                                  {"chat", &Me::chat},
                                                  {"voice", &Me::voice},
                                                  {"partner", &Me::hasPartner},
                                                  {"xp", &Me::xp},
                                                  {"since", &Me::searchStart},
                                                  {"shots", &Me::shots},
                                                  {"address", &Me::address},
                                                  {"device", &Me::device, WhenEmpty::LeftOut},
                                                  {"plays", &Me::strikerAttributes}};
    };
    /// The result of the shot that was made in this turn.
    struct Shot {
        TokensFinalPosition board; ///< names the next shooter, or nobody if the match is over
        int winner = -1;
        int64_t restsAt = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"board", &Me::board}, {"winner", &Me::winner}, {"rests", &Me::restsAt}};
    };
    /// The server's own data about the match. Players can't read it.
    struct Data {
        MatchKind kind;
        int64_t fee = 0, prize = 0;
        int tokensPerColour = 0; ///< number of tokens of each colour
        std::vector<Player> players;
        std::optional<Shot> shot;
        std::optional<MoveResponse> aim; ///< protocol 0 only: the last aim, which decides the shot

        template <class Me>
        static inline const Field<Me> fields[] = {{"kind", &Me::kind},       {"fee", &Me::fee},
                                                  {"prize", &Me::prize},     {"tokens", &Me::tokensPerColour},
                                                  {"players", &Me::players}, {"shot", &Me::shot},
                                                  {"aim", &Me::aim}};
    };

    /// Keys in the record of the current turn, a `TokensFinalPosition`.
    static constexpr const char *TurnNumberKey = "c", *ShooterKey = "u", *StartTimeKey = "t";
    /// Keys in the record of a player, which is at `Node::PLAYERS` and the player's seat letter. The missed
    /// turns are those in a row that have timed out.
    static constexpr const char *PlayerStatusKey = "s", *MissedTurnsKey = "c";

    static Path nodeOf(std::string_view id) { return {"default", Node::MATCH, id}; }
    static bool exists(Change& change, const Path& node);
    /// Returns the caller's player number in the match that contains `path`, or -1 if the caller doesn't
    /// play in this match.
    static int playerIn(Change& change, const Path& path, const Caller& caller);
    /// Returns whether the caller may read `path`. Players can read everything in their match except
    /// `Data`.
    static bool canRead(Change& change, const Caller& caller, const Path& path);
    /// Returns the caller's player number if they may aim and shoot now, and `counter` is the number of the
    /// current turn. Otherwise returns -1. This function doesn't read the whole match, because clients send
    /// aims many times a second.
    static int shooterIn(Change& change, const Caller& caller, const Path& path, int counter);

    /// Loads the match that contains `path`. Throws a `Refusal` if there is no such match.
    Match(Change& change, const Path& path);
    /// Creates a new match. It is only stored when `save` is called.
    Match(Change& change, const Path& node, Data data) : change(change), node(node), data(std::move(data)) {}

    Change& change;
    const Path node;
    std::string_view id() const { return node[2]; }
    Data data;
    void save();
    /// The current board, which also names the shooter of this turn.
    TokensFinalPosition turn;

    // --- Players

    static std::string keyOf(int player) { return {"ijkl"[player]}; }
    /// Returns the number of the player with this seat letter, or -1 if there is none.
    int playerOf(std::string_view key) const;
    int playerOf(const Caller& caller) const { return playerIn(change, node, caller); }
    int playerAfter(int player) const { return (player + 1) % int(data.players.size()); }
    /// Returns the player's seat on the board. In a match of two, player 1 has seat 2.
    int seatOf(int player) const;
    int playerAt(int seat) const;
    bool hasLeft(int player) const;
    bool isAutomatic(int player) const;
    /// True if the player's side has taken enough shots to get rewards other than coins.
    bool hasPlayedEnough(int player) const;
    const std::optional<StrikerAttributes>& strikerOf(int player) const {
        return data.players[size_t(player)].strikerAttributes;
    }

    // --- Course of the match

    State state() const;
    void setState(State state);
    /// Ends the match. Its record is deleted ten minutes later, so that players can still look at the result.
    void end(State state);
    /// Returns the rules of this match, for the referee.
    MatchState rules() const;
    /// Makes `board` the current board. This starts the turn of the player whom `board` names.
    void publish(TokensFinalPosition board);
    int shooter() const { return playerOf(turn.shooter); }
    /// Returns the time at which the current turn ends.
    int64_t turnEndTime() const;
};
