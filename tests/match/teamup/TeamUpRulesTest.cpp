#include "match/teamup/TeamUpRules.h"

#include "rules/Pieces.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <random>
#include <set>

using testing::ElementsAre;

namespace TeamUpRulesTests {

using Pieces::Piece, Pieces::pieceOf;
using enum Pieces::Piece;

constexpr GameModeEnum BW = GameModeEnum::BW, Freestyle = GameModeEnum::FREESTYLE,
                       DiscPool = GameModeEnum::DISCPOOL;

/// The tokens that each team has pocketed before a shot.
struct Pocketed {
    int own = 0, theirs = 0; ///< each team's own colour
    /// For `FREESTYLE`. Each team has pocketed its white tokens last.
    int black = 0, white = 0, theirBlack = 0, theirWhite = 0;
    std::vector<Piece> lastShot = {}; ///< the same player's last shot, if it earned this one
};

/// Plays shots from one seat.
class Match {
public:
    Match(GameModeEnum variant, int seat) : rules(TeamUpEnum::VSDUO, variant), seat(seat) {
        rules.shotOver(); // starts the match
        rules.currentPlayerTurn = seat;
    }

    /// Credits tokens to both teams, as if earlier shots had pocketed them.
    void addPocketed(const Pocketed& tokens) {
        int opponent = (seat + 1) % 4;
        addPocketed(seat, tokens.own, Own);
        addPocketed(seat, tokens.black, Black);
        addPocketed(seat, tokens.white, White);
        addPocketed(opponent, tokens.theirs, Theirs);
        addPocketed(opponent, tokens.theirBlack, Black);
        addPocketed(opponent, tokens.theirWhite, White);
    }

    /// Plays a shot in which these pieces fall in this order. Returns what the rules decide, for example
    /// "own back, foul, next player": "own back" returns a token of the shooter's team to the board.
    std::string shoot(const std::vector<Piece>& falls) {
        for (Piece piece : falls)
            if (piece == Striker)
                rules.strikerPocketed();
            else
                rules.tokenPocketed(nextOnBoard(piece), /*pocket=*/0);
        std::string decided;
        std::vector<Piece> returned;
        for (auto& decision : rules.shotOver())
            if (auto* token = std::get_if<Decide::ReturnToken>(&decision))
                returned.push_back(pieceOf(token->token, rules.colourToPlay(seat)));
            else
                decided += std::visit([this](auto& what) { return textOf(what); }, decision);
        std::ranges::sort(returned, std::greater());
        for (Piece piece : returned) decided = nameOf(piece) + (" back, " + decided);
        return decided;
    }

    /// Returns the numbers of tokens of the own team and of the opponents, and which team has the queen.
    std::string tokens() const {
        int own = seat % 2, queen = rules.TeamWithQueen();
        auto tokensOf = [&](int team) {
            return std::to_string(rules.teamPotted(team, Tokens::Black) +
                                  rules.teamPotted(team, Tokens::White));
        };
        return tokensOf(own) + ":" + tokensOf(1 - own) +
               (queen < 0      ? ""
                : queen == own ? ", own queen"
                               : ", their queen");
    }

private:
    int nextOnBoard(Piece piece) const { return tokenOnBoard(rules.board, piece, rules.colourToPlay(seat)); }
    void addPocketed(int owner, int count, Piece piece) {
        for (; count > 0; --count) {
            int token = nextOnBoard(piece);
            rules.board.reset(size_t(token));
            rules.players[size_t(owner)].pottedList.push_back(token);
        }
    }

    template <class T> std::string textOf(const T&) const { return ""; }
    std::string textOf(const Decide::ShowCallout& d) const {
        return d.callout == Callout::Foul ? "foul, " : "";
    }
    std::string textOf(const Decide::SameShooter&) const { return "same player"; }
    std::string textOf(const Decide::NextShooter&) const { return "next player"; }
    std::string textOf(const Decide::EndMatch&) const {
        constexpr int Draw = 4;
        return rules.winnningTeam == Draw ? "draw" : rules.winnningTeam == seat % 2 ? "won" : "lost";
    }

    TeamUpRules rules;
    const int seat;
};

struct Case {
    Pocketed before;
    std::vector<Piece> falls;
    const char *decided, *tokens;
};

void check(GameModeEnum variant, int seat, const Case& c) {
    Match match(variant, seat);
    match.addPocketed(c.before);
    SCOPED_TRACE(testing::Message() << nameOf(variant) << ", seat " << seat << ", before: " << match.tokens()
                                    << "; last shot: " << testing::PrintToString(c.before.lastShot)
                                    << "; falls: " << testing::PrintToString(c.falls));
    if (!c.before.lastShot.empty()) {
        EXPECT_EQ(match.shoot(c.before.lastShot), "same player");
    }
    EXPECT_EQ(match.shoot(c.falls), c.decided);
    EXPECT_EQ(match.tokens(), c.tokens);
}

TEST(TeamUpRules, ClassicShots) {
    // The tokens that both teams have pocketed before, the pieces that fall in this shot, what the rules
    // decide, and the numbers of pocketed tokens afterwards (own:theirs). `lastShot` is the same player's
    // shot just before.
    const Case cases[] = {
        // Only tokens fall. An own token earns another shot. Without one, a token of theirs is a foul.
        {{}, {}, "next player", "0:0"},
        {{}, {Own, Own}, "same player", "2:0"},
        {{}, {Theirs}, "foul, next player", "0:1"},
        {{}, {Own, Theirs}, "same player", "1:1"},
        // The striker falls, too. All own tokens of this shot go back, or an earlier one.
        {{.own = 2}, {Striker}, "own back, foul, next player", "1:0"},
        {{.own = 1}, {Own, Own, Striker}, "own back, own back, foul, next player", "1:0"},
        {{}, {Own, Theirs, Striker}, "own back, foul, next player", "0:1"},
        // The queen earns another shot, but needs a cover: an own token in the same or in the next shot. If
        // only theirs fall with her, they get her.
        {{.lastShot = {Queen}}, {Own}, "same player", "1:0, own queen"},
        {{.lastShot = {Queen}}, {}, "queen back, next player", "0:0"},
        {{.lastShot = {Queen}}, {Theirs}, "queen back, foul, next player", "0:1"},
        {{}, {Queen, Own}, "same player", "1:0, own queen"},
        {{}, {Own, Theirs, Queen}, "same player", "1:1, own queen"},
        {{}, {Queen, Theirs}, "foul, next player", "0:1, their queen"},
        // The queen and the striker fall. Any token of this shot covers her. She goes to the opponents if one
        // of theirs fell.
        {{.own = 1}, {Queen, Striker}, "own back, queen back, foul, next player", "0:0"},
        {{}, {Queen, Own, Striker}, "own back, foul, next player", "0:0, own queen"},
        {{}, {Queen, Own, Theirs, Striker}, "own back, foul, next player", "0:1, their queen"},
        // A team's last token falls before any team has the queen, so it goes back. If it is theirs, the
        // shooter also loses an own token.
        {{.own = 8}, {Own}, "own back, foul, next player", "8:0"},
        {{.own = 1, .theirs = 8}, {Theirs}, "own back, theirs back, foul, next player", "0:8"},
        {{.own = 3, .theirs = 8},
         {Own, Theirs, Striker},
         "own back, own back, theirs back, foul, next player",
         "2:8"},
        // A team has the queen, so the team that has all its 9 tokens wins. If both have them, the queen
        // decides.
        {{.own = 7, .lastShot = {Queen, Own}}, {Own}, "won", "9:0, own queen"},
        {{.theirs = 8, .lastShot = {Queen, Own}}, {Theirs}, "lost", "1:9, own queen"},
        {{.own = 7, .theirs = 8, .lastShot = {Queen, Own}}, {Own, Theirs}, "won", "9:9, own queen"},
        {{.own = 8, .theirs = 8}, {Queen, Theirs}, "lost", "8:9, their queen"},
        // The striker returns the own token, so only the opponents can have all their tokens.
        {{.own = 7, .lastShot = {Queen, Own}},
         {Own, Striker},
         "own back, foul, next player",
         "8:0, own queen"},
        {{.own = 7, .lastShot = {Queen, Own}},
         {Own, Theirs, Striker},
         "own back, foul, next player",
         "8:1, own queen"},
        {{.own = 7, .theirs = 8, .lastShot = {Queen, Own}},
         {Own, Theirs, Striker},
         "own back, lost",
         "8:9, own queen"},
    };
    for (int seat : {0, 1, 2, 3})
        for (auto& c : cases) check(BW, seat, c);

    // The opponents' last token is pocketed while the queen is on the board. White (seat 0) must return one
    // token more than black (seat 1).
    struct {
        int theirs;
        std::vector<Piece> falls;
    } lastShots[] = {{.theirs = 8, .falls = {Own, Theirs}}, {.theirs = 7, .falls = {Own, Theirs, Theirs}}};
    for (auto& [theirs, falls] : lastShots) {
        Pocketed before{.own = 3, .theirs = theirs};
        check(BW, 1, {before, falls, "own back, theirs back, foul, next player", "3:8"});
        check(BW, 0, {before, falls, "own back, own back, theirs back, foul, next player", "2:8"});
    }
}

TEST(TeamUpRules, FreestyleShots) {
    // The tokens that both teams have pocketed before, the pieces that fall in this shot, what the rules
    // decide, and the numbers of pocketed tokens afterwards (own:theirs). A white token counts 20 points, a
    // black one 10, and the queen 50. The match is won with 160 points. Any token earns another shot, and
    // covers the queen. `lastShot` is the same player's shot just before.
    const Case cases[] = {
        {{}, {White, Black}, "same player", "2:0"},
        {{}, {Queen, Black}, "same player", "1:0, own queen"},
        {{.lastShot = {Queen}}, {}, "queen back, next player", "0:0"},
        // The striker returns all tokens of its shot, or the token that the player pocketed last: here, a
        // white one.
        {{.black = 1, .white = 1}, {Striker}, "white back, foul, next player", "1:0"},
        {{.white = 1}, {Queen, Black, Striker}, "black back, queen back, foul, next player", "1:0"},
        {{.white = 7, .lastShot = {Black}}, {Black}, "won", "9:0"}, // 7 * 20 + 2 * 10 = 160 points
        {{.white = 5}, {Queen, Black}, "won", "6:0, own queen"},    // 5 * 20 + 50 + 10 = 160 points
        // The queen must not be the last piece on the board, so the last token returns. If she has fallen,
        // too, the match is over.
        {{.black = 5, .white = 4, .theirBlack = 3, .theirWhite = 4, .lastShot = {Black}},
         {White},
         "white back, next player",
         "10:7"},
        {{.black = 5, .white = 4, .theirBlack = 3, .theirWhite = 5},
         {Queen, Black},
         "won",
         "10:8, own queen"},
    };
    for (auto& c : cases) check(Freestyle, 0, c);
}

TEST(TeamUpRules, DiscPoolIsWonByTheTeamThatClearsItsTokensFirst) {
    // The seat, the tokens that both teams have pocketed before, the pieces that fall in this shot, what the
    // rules decide, and the numbers of pocketed tokens afterwards (own:theirs). There is no queen. If one
    // shot pockets the last tokens of both teams, its first token decides.
    check(DiscPool, 1, {{.own = 8}, {Own}, "won", "9:0"});
    for (int seat : {0, 1}) {
        check(DiscPool, seat, {{.own = 8}, {Theirs, Own}, "won", "9:1"});
        check(DiscPool, seat, {{.own = 8, .theirs = 8}, {Theirs, Own}, "lost", "9:9"});
        check(DiscPool, seat, {{.own = 8, .theirs = 8}, {Own, Theirs}, "won", "9:9"});
    }
    // The striker returns the own token, so only the opponents can finish.
    check(DiscPool, 0, {{.own = 8}, {Own, Striker}, "own back, foul, next player", "8:0"});
    check(DiscPool, 0, {{.own = 8}, {Own, Theirs, Striker}, "own back, foul, next player", "8:1"});
    check(DiscPool, 0, {{.theirs = 8}, {Own, Theirs, Striker}, "own back, lost", "0:9"});
}

TEST(TeamUpRules, SeatsOfEachTeamType) {
    auto playersBySeat = [](TeamUpEnum type) {
        std::vector<std::string> names;
        for (auto& player : teamUpPlayers(type, BW))
            names.push_back(player.name + (player.number ? std::to_string(player.number) : ""));
        return names;
    };
    // Seats 0 and 2 play against seats 1 and 3. "CPU" is the computer. The types starting with "VS" have
    // people in both teams.
    EXPECT_THAT(playersBySeat(TeamUpEnum::SOLO), ElementsAre("YOU", "CPU1", "CPU2", "CPU3"));
    EXPECT_THAT(playersBySeat(TeamUpEnum::DUO), ElementsAre("PLAYER1", "CPU1", "PLAYER2", "CPU2"));
    EXPECT_THAT(playersBySeat(TeamUpEnum::VSSOLO), ElementsAre("PLAYER1", "PLAYER2", "CPU1", "CPU2"));
    EXPECT_THAT(playersBySeat(TeamUpEnum::VSDUO), ElementsAre("PLAYER1", "PLAYER2", "PLAYER3", "PLAYER4"));
    EXPECT_EQ(teamUpPlayers(TeamUpEnum::DUO, BW)[2].validCoins, Tokens::White)
        << "the seats 0 and 2 play white";
    EXPECT_EQ(teamUpPlayers(TeamUpEnum::DUO, Freestyle)[2].validCoins, Tokens::AnyKind);
}

/// Plays random shots until the match is over, and checks the tokens after each shot.
void playAtRandom(GameModeEnum variant, unsigned seed) {
    SCOPED_TRACE(testing::Message() << nameOf(variant) << ", seed " << seed);
    std::mt19937 random(seed);
    TeamUpRules rules(TeamUpEnum::VSDUO, variant);
    rules.shotOver(); // starts the match
    for (int shot = 1; !rules.isGameOver; ++shot) {
        SCOPED_TRACE(testing::Message() << "shot " << shot);
        ASSERT_LT(shot, 2000) << "never ends";
        std::vector<int> falls;
        for (int token = 0; token < Tokens::Count; ++token)
            if (rules.board.test(size_t(token))) falls.push_back(token);
        std::shuffle(falls.begin(), falls.end(), random);
        // In half of the shots, no token falls; in the others, 1 to 3.
        falls.resize(std::min<size_t>(falls.size(), std::max(2, int(random() % 6)) - 2));
        if (random() % 6 == 0) rules.strikerPocketed();
        for (int token : falls) rules.tokenPocketed(token, /*pocket=*/int(random() % 4));
        auto lastDecision = rules.shotOver().back();

        // Each token must be either on the board or with one player.
        std::vector<int> tokens;
        for (int token = 0; token < Tokens::Queen; ++token)
            if (rules.board.test(size_t(token))) tokens.push_back(token);
        for (auto& player : rules.players)
            tokens.insert(tokens.end(), player.pottedList.begin(), player.pottedList.end());
        constexpr size_t BlackAndWhite = 18;
        ASSERT_EQ(tokens.size(), BlackAndWhite);
        ASSERT_EQ(std::set(tokens.begin(), tokens.end()).size(), BlackAndWhite) << "a token is in two places";

        // Usually, the queen is on the board or belongs to a team. The only exception is while she waits for
        // her cover, which is a token that the same player must pocket next.
        bool isQueenOnBoard = rules.board.test(Tokens::Queen), hasTeamQueen = rules.TeamWithQueen() >= 0;
        ASSERT_FALSE(isQueenOnBoard && hasTeamQueen);
        bool isUncovered = variant != DiscPool && !isQueenOnBoard && !hasTeamQueen;
        ASSERT_TRUE(!isUncovered || std::holds_alternative<Decide::SameShooter>(lastDecision));
    }
    ASSERT_GE(rules.winnningTeam, 0);
}

TEST(TeamUpRules, RandomMatchesEndWithConsistentTokens) {
    for (auto variant : {BW, Freestyle, DiscPool})
        for (unsigned seed = 0; seed < 500 && !HasFatalFailure(); ++seed) playAtRandom(variant, seed);
}

} // namespace TeamUpRulesTests
