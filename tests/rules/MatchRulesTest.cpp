#include "rules/MatchRules.h"

#include "platform/PreferenceStore.h"
#include "rules/Pieces.h"

#include <gtest/gtest.h>

#include <string>

namespace MatchRulesTests {

using Pieces::Piece, Pieces::pieceOf;
using enum Pieces::Piece;

constexpr GameModeEnum BW = GameModeEnum::BW, Freestyle = GameModeEnum::FREESTYLE,
                       DiscPool = GameModeEnum::DISCPOOL;

/// Where the queen is before a shot. An uncovered queen needs another token in the next shot.
enum QueenIs { OnBoard, Uncovered, OwnSide, TheirSide };

/// The tokens that the shooter's side and the other side have pocketed before a shot.
struct Pocketed {
    int own = 0, theirs = 0;                                  ///< each side's own colour
    int black = 0, white = 0, theirBlack = 0, theirWhite = 0; ///< for `FREESTYLE`
    QueenIs queen = OnBoard;
};

/// Plays shots from any state of a match.
class Match {
public:
    explicit Match(const MatchState& setup)
        : scores(store, setup.GameMode), rules(setup, scores), shooter(setup.currentPlayerTurn),
          opponent(setup.opponentOf(shooter)) {}

    /// Credits tokens to both sides, as if earlier shots had pocketed them.
    void addPocketed(const Pocketed& tokens) {
        addPocketed(shooter, tokens.own, Own);
        addPocketed(shooter, tokens.black, Black);
        addPocketed(shooter, tokens.white, White);
        addPocketed(opponent, tokens.theirs, Theirs);
        addPocketed(opponent, tokens.theirBlack, Black);
        addPocketed(opponent, tokens.theirWhite, White);
        if (tokens.queen == OnBoard) return;
        rules.match.board.reset(Tokens::Queen);
        if (tokens.queen == Uncovered)
            rules.match.isQueenHolding = rules.match.queenObjectRef = true;
        else
            scores.setPlayerScore(tokens.queen == OwnSide ? shooter : opponent, Tokens::Red);
    }

    /// Plays a shot in which these pieces fall in this order. Returns what the rules decide, for example
    /// "foul, own back, next player": "own back" returns one of the shooter's tokens to the board.
    std::string shoot(const std::vector<Piece>& falls) {
        decided.clear();
        praise.clear();
        for (Piece piece : falls)
            if (piece == Striker)
                rules.strikerPocketed();
            else
                note(rules.tokenPocketed(nextOnBoard(piece), /*pocket=*/0));
        note(rules.shotOver());
        return decided;
    }

    /// Returns the points of the shooter's side and of the other side, and who has the queen.
    std::string points() {
        int points[2] = {}, queens[2] = {};
        for (int seat = 0; seat < 4; ++seat) {
            bool isTheirs = rules.match.isBlackSeat(seat) != rules.match.isBlackSeat(shooter);
            points[isTheirs] += scores.getPlayerScore(seat);
            queens[isTheirs] += scores.getPlayerCoinCountForColor(seat, Tokens::Red);
        }
        auto text = std::to_string(points[0]) + ":" + std::to_string(points[1]);
        if (rules.match.isQueenHolding) text += ", queen uncovered";
        while (queens[0]-- > 0) text += ", own queen";
        while (queens[1]-- > 0) text += ", their queen";
        return text;
    }

    PreferenceStore store{""};
    ScoreManager scores;
    MatchRules rules;
    /// Callouts that praise the last shot, and its events that earn experience points (XP).
    std::string praise;
    const int shooter, opponent;

private:
    int nextOnBoard(Piece piece) const {
        return tokenOnBoard(rules.match.board, piece, rules.colourToPlay(shooter));
    }
    void addPocketed(int seat, int count, Piece piece) {
        for (; count > 0; --count) {
            int token = nextOnBoard(piece);
            rules.match.board.reset(size_t(token));
            rules.match.pottedBy(seat).push_back(token);
            scores.setPlayerScore(seat, Tokens::kindOf(token));
        }
    }

    void note(const Decisions& decisions) {
        for (auto& decision : decisions) std::visit([this](auto& what) { note(what); }, decision);
    }
    static void add(std::string& text, const std::string& what) { text += (text.empty() ? "" : ", ") + what; }
    template <class T> void note(const T&) {}
    void note(const Decide::ReturnToken& d) {
        add(decided, nameOf(pieceOf(d.token, rules.colourToPlay(shooter))) + std::string(" back"));
    }
    void note(const Decide::ShowCallout& d) {
        if (d.callout == Callout::Foul) return add(decided, "foul");
        add(praise, d.callout == Callout::Queen    ? "queen"
                    : d.callout == Callout::Combo  ? "combo " + std::to_string(d.count)
                    : d.callout == Callout::Streak ? "streak " + std::to_string(d.count)
                                                   : "unexpected callout");
    }
    void note(const Decide::SameShooter&) { add(decided, "same player"); }
    void note(const Decide::NextShooter&) { add(decided, "next player"); }
    void note(const Decide::EndMatch&) { add(decided, "match over"); }
    void note(const Decide::FireXpEvent& d) {
        // Literals, because the server's configuration has the experience for each event under these letters.
        add(praise, d.event == 'b'   ? "XP for queen with tokens"
                    : d.event == 'c' ? "XP for covered queen"
                    : d.event == 'd' ? "XP for perfect game"
                    : d.event == 'e' ? "XP for full streak"
                                     : "unexpected XP");
    }

    std::string decided;
};

struct Case {
    Pocketed before;
    std::vector<Piece> falls;
    const char *decided, *points;
};

void check(const MatchState& setup, const Case& c) {
    Match match(setup);
    match.addPocketed(c.before);
    SCOPED_TRACE(testing::Message() << "before: " << match.points()
                                    << "; falls: " << testing::PrintToString(c.falls) << "; seat "
                                    << match.shooter << (setup.fourSeats ? " of four" : ""));
    EXPECT_EQ(match.shoot(c.falls), c.decided);
    EXPECT_EQ(match.points(), c.points);
}

MatchState offlineMatch(GameModeEnum variant, int seat = 0) {
    return {.GameMode = variant, .currentPlayerTurn = seat};
}
MatchState onlineMatch(GameModeEnum variant, int seat) {
    return {.GameMode = variant,
            .GameType = GameTypeEnum::MULTIPLAYER,
            .IsOnlineMode = true,
            .localSeat = seat,
            .currentPlayerTurn = seat};
}
MatchState onlineMatchOfFour(GameModeEnum variant, int seat) {
    auto match = onlineMatch(variant, seat);
    match.fourSeats = true;
    return match;
}

TEST(MatchRules, ClassicShots) {
    // The tokens that both sides have pocketed before, the pieces that fall in this shot, what the rules
    // decide, and the points afterwards (own:theirs). Each token counts 10 points, and the queen none.
    const Case cases[] = {
        // Only tokens fall. An own token earns another shot. Without one, a token of theirs is a foul.
        {{}, {}, "next player", "0:0"},
        {{}, {Own}, "same player", "10:0"},
        {{}, {Theirs}, "foul, next player", "0:10"},
        {{}, {Theirs, Own}, "same player", "10:10"},
        // The striker falls, too. This foul costs an own token.
        {{}, {Striker}, "foul, next player", "0:0"},
        {{.own = 2}, {Striker}, "foul, own back, next player", "10:0"},
        {{}, {Own, Striker}, "foul, own back, next player", "0:0"},
        {{.own = 1}, {Theirs, Striker}, "foul, own back, next player", "0:10"},
        // The queen earns another shot, but needs a cover: an own token in the same or in the next shot. If
        // only theirs fall with her, they get her.
        {{}, {Queen}, "same player", "0:0, queen uncovered"},
        {{.queen = Uncovered}, {}, "queen back, next player", "0:0"},
        {{.queen = Uncovered}, {Own}, "same player", "10:0, own queen"},
        {{}, {Queen, Own}, "same player", "10:0, own queen"},
        {{}, {Own, Queen}, "same player", "10:0, own queen"},
        {{}, {Queen, Theirs, Own}, "same player", "10:10, own queen"},
        {{}, {Queen, Theirs}, "foul, next player", "0:10, their queen"},
        {{.queen = Uncovered}, {Theirs}, "queen back, foul, next player", "0:10"},
        // The queen and the striker fall, and the striker costs an own token. The queen goes to the shooter
        // if another own token of this shot covers her. Otherwise, she goes to the other side if one of
        // theirs fell.
        {{.own = 1}, {Queen, Striker}, "foul, own back, queen back, next player", "0:0"},
        {{}, {Queen, Own, Striker}, "foul, own back, queen back, next player", "0:0"},
        {{}, {Queen, Own, Own, Striker}, "foul, own back, next player", "10:0, own queen"},
        {{}, {Queen, Own, Theirs, Striker}, "foul, own back, next player", "0:10, their queen"},
        {{}, {Queen, Own, Theirs, Theirs, Striker}, "foul, own back, next player", "0:20, their queen"},
        {{}, {Queen, Own, Own, Theirs, Striker}, "foul, own back, next player", "10:10, own queen"},
        // A queen from the shot before goes back if the striker and a token of theirs fall.
        {{.queen = Uncovered}, {Own, Theirs, Striker}, "foul, own back, queen back, next player", "0:10"},
        // A side has all its 9 tokens, and the queen belongs to a side. This ends the match.
        {{.own = 8, .queen = TheirSide}, {Own}, "match over", "90:0, their queen"},
        {{.own = 8, .queen = Uncovered}, {Own}, "match over", "90:0, own queen"},
        {{.own = 1, .theirs = 8, .queen = OwnSide}, {Theirs}, "match over", "10:90, own queen"},
        // The striker falls, too, and costs an own token. So the match ends only if the other side has all 9.
        {{.own = 8, .queen = TheirSide}, {Own, Striker}, "foul, own back, next player", "80:0, their queen"},
        {{.own = 1, .theirs = 8, .queen = OwnSide},
         {Theirs, Striker},
         "own back, match over",
         "0:90, own queen"},
        {{.own = 8, .theirs = 8, .queen = OwnSide},
         {Own, Theirs, Striker},
         "own back, match over",
         "80:90, own queen"},
        // A side's last token falls before the queen is covered, so it goes back. If it is theirs, the
        // shooter also loses an own token.
        {{.own = 8}, {Own}, "own back, foul, next player", "80:0"},
        {{.own = 1, .theirs = 8}, {Theirs}, "theirs back, own back, foul, next player", "0:80"},
        {{.own = 1, .theirs = 8, .queen = Uncovered},
         {Theirs},
         "own back, theirs back, queen back, foul, next player",
         "0:80"},
        {{.own = 1, .theirs = 7, .queen = Uncovered},
         {Theirs, Theirs},
         "own back, theirs back, queen back, foul, next player",
         "0:80"},
        // The last tokens of both sides go back, and then another own token for the striker.
        {{.own = 8, .theirs = 8, .queen = Uncovered},
         {Own, Theirs, Striker},
         "own back, theirs back, foul, own back, queen back, next player",
         "70:80"},
    };
    for (auto& c : cases) {
        for (int seat : {0, 2}) check(offlineMatch(BW, seat), c);
        for (int seat : {0, 1, 2, 3}) check(onlineMatchOfFour(BW, seat), c);
    }
}

TEST(MatchRules, CoverCountsOnlyInItsOwnShot) {
    Match match(offlineMatch(BW));
    match.addPocketed({.own = 7, .theirs = 8});
    EXPECT_EQ(match.shoot({Queen, Own}), "same player") << "this own token covers the queen";
    EXPECT_EQ(match.shoot({Own, Theirs, Striker}), "own back, match over")
        << "the other side has all 9 tokens. The queen stays covered, although an own token goes back";
}

TEST(MatchRules, FreestyleShots) {
    // The tokens that both sides have pocketed before, the pieces that fall in this shot, what the rules
    // decide, and the points afterwards (own:theirs). A black token counts 10 points, a white one 20, and the
    // queen 50. The match is won with 160 points.
    const Case cases[] = {
        // Any token earns another shot, and covers the queen.
        {{}, {}, "next player", "0:0"},
        {{}, {Black, White}, "same player", "30:0"},
        {{}, {Queen}, "same player", "0:0, queen uncovered"},
        {{}, {Queen, White}, "same player", "70:0, own queen"},
        {{}, {White, Queen}, "same player", "70:0, own queen"},
        {{.queen = Uncovered}, {}, "queen back, next player", "0:0"},
        // The striker costs the token that the shooter pocketed last. In `.black = 1, .white = 1`, it is
        // white.
        {{.black = 1, .white = 1}, {Striker}, "foul, white back, next player", "10:0"},
        {{}, {Black, White, Striker}, "foul, white back, next player", "10:0"},
        // The foul returns the queen's cover to the board, so the queen returns, too. Her points aren't
        // subtracted, because they were never added.
        {{.black = 3}, {Queen, White, Striker}, "foul, white back, queen back, next player", "30:0"},
        // 160 points end the match, even if the striker falls, too.
        {{.black = 1, .white = 4}, {Queen, White}, "match over", "160:0, own queen"},
        {{.white = 5}, {Queen, Black}, "match over", "160:0, own queen"},
        {{.black = 1, .white = 7}, {}, "next player", "150:0"},
        {{.black = 2, .white = 6}, {White, Striker}, "match over", "160:0"},
        // The queen must not be the last piece on the board, so the white token goes back. If she has fallen
        // before, the last token ends the match, because one side then has at least 160 points.
        {{.black = 4, .white = 4, .theirBlack = 5, .theirWhite = 4},
         {White},
         "white back, next player",
         "120:130"},
        {{.black = 4, .white = 3, .theirBlack = 4, .theirWhite = 5, .queen = TheirSide},
         {Black, White},
         "match over",
         "130:190, their queen"},
    };
    for (auto& c : cases) check(offlineMatch(Freestyle), c);

    // An online match ends only when the board is empty. Here, the foul returns a token to the board, so the
    // match continues.
    check(onlineMatch(Freestyle, 0),
          {{.black = 4, .white = 4, .theirBlack = 5, .theirWhite = 4, .queen = TheirSide},
           {White, Striker},
           "foul, white back, next player",
           "120:180, their queen"});
}

TEST(MatchRules, DiscPoolIsWonByTheSideThatFinishesFirst) {
    // The tokens that both sides have pocketed before, the pieces that fall in this shot, what the rules
    // decide, and the points afterwards (own:theirs). A side wins with its 9th token, unless the striker
    // falls, which costs an own token.
    const Case cases[] = {
        {{.own = 1}, {Theirs, Striker}, "foul, own back, next player", "0:10"},
        {{.own = 8}, {Own}, "match over", "90:0"},
        {{.own = 8}, {Own, Striker}, "foul, own back, next player", "80:0"},
    };
    for (int seat : {0, 2})
        for (auto& c : cases) check(offlineMatch(DiscPool, seat), c);

    // The shooter's side has 8 of its 9 tokens, and the other side has `theirs`. If one shot pockets the last
    // tokens of both sides, the first one decides.
    struct {
        int theirs;
        std::vector<Piece> falls;
        Piece winner;
    } lastShots[] = {{.theirs = 1, .falls = {Theirs, Own}, .winner = Own},
                     {.theirs = 8, .falls = {Theirs, Own}, .winner = Theirs},
                     {.theirs = 8, .falls = {Own, Theirs}, .winner = Own},
                     {.theirs = 8, .falls = {Theirs}, .winner = Theirs}};
    for (auto setup : {offlineMatch(DiscPool), onlineMatch(DiscPool, 0), onlineMatchOfFour(DiscPool, 0)})
        for (int seat : {0, setup.opponentOf(0)})
            for (auto& c : lastShots) {
                SCOPED_TRACE(testing::Message()
                             << c.theirs << " of theirs, falls " << testing::PrintToString(c.falls)
                             << ", seat " << seat << (setup.IsOnlineMode ? " online" : ""));
                setup.currentPlayerTurn = setup.localSeat = seat;
                setup.board.reset(Tokens::Queen); // this variant is played without her
                Match match(setup);
                match.addPocketed({.own = 8, .theirs = c.theirs - 1});
                match.shoot({Theirs}); // the last of `theirs`, which must not count as the next shot's first
                match.rules.match.currentPlayerTurn = seat;

                EXPECT_EQ(match.shoot(c.falls), "match over");
                int ownSide = seat == 0 ? 0 : 1;
                EXPECT_EQ(match.rules.outcome().winner, c.winner == Own ? ownSide : 1 - ownSide);
            }
}

TEST(MatchRules, WinnerOfAnOfflineMatch) {
    constexpr int BlackSide = 0, WhiteSide = 1;
    struct {
        GameModeEnum variant;
        Pocketed tokens; ///< seen from seat 0, which plays black
        int winner;
    } cases[] = {
        // The side with more tokens wins. If both have the same number, the queen decides.
        {BW, {.own = 2, .theirs = 1}, BlackSide},
        {BW, {.own = 1, .theirs = 2}, WhiteSide},
        {BW, {.own = 1, .theirs = 1, .queen = OwnSide}, BlackSide},
        {BW, {.own = 1, .theirs = 1, .queen = TheirSide}, WhiteSide},
        // Points decide: 30 against 40, and 10 with the queen's 50 against 40.
        {Freestyle, {.black = 3, .theirWhite = 2}, WhiteSide},
        {Freestyle, {.black = 1, .theirWhite = 2, .queen = OwnSide}, BlackSide},
    };
    for (auto& c : cases) {
        Match match(offlineMatch(c.variant));
        match.addPocketed(c.tokens);
        EXPECT_EQ(match.rules.outcome().winner, c.winner) << nameOf(c.variant) << " " << match.points();
    }
}

TEST(MatchRules, PraiseAndExperience) {
    struct Shot {
        std::vector<Piece> falls;
        const char* praise; ///< callouts, and events that earn experience points (XP)
    };
    // Each case is a series of shots by the same player. Several tokens in one shot are a combo. A streak
    // counts the tokens of successful shots in a row, and has a callout from 2 on.
    struct {
        MatchState setup;
        std::vector<Shot> shots;
    } cases[] = {
        // Offline, a streak counts a token only if no other token of its colour falls in the same shot.
        {offlineMatch(BW),
         {{{Own, Own, Own}, "combo 3"},
          {{Own}, ""},
          {{Own}, "streak 2"},
          {{Own}, "streak 3"},
          {{Own}, "streak 4"},
          {{Own}, ""}}}, // after 4, a new streak begins
        {offlineMatch(BW), {{{Queen}, ""}, {{Own}, "queen"}}},
        {offlineMatch(BW), {{{Queen, Own}, "queen"}}},
        // In classic offline matches, only black tokens count for a streak, even if the shooter plays white.
        {offlineMatch(BW, 2), {{{Own, Own}, "combo 2"}, {{Own}, ""}, {{Own}, ""}}},
        {offlineMatch(Freestyle), {{{Queen}, ""}, {{Black, White, White}, "queen, combo 3"}}},
        {offlineMatch(Freestyle), {{{Queen, White}, "queen"}, {{Black, White}, "combo 2, streak 3"}}},

        // Online, a streak counts all own tokens.
        {onlineMatch(BW, 0),
         {{{Own}, ""},
          {{Own}, "streak 2"},
          {{Own}, "streak 3"},
          {{Own}, "streak 4, XP for full streak"},
          {{Own}, ""}}},
        {onlineMatch(BW, 2), {{{Own}, ""}, {{Own, Own}, "combo 2"}, {{Own}, "streak 4, XP for full streak"}}},
        // The queen and her cover add 1 each to the streak.
        {onlineMatch(BW, 2), {{{Queen}, ""}, {{Own}, "XP for covered queen, queen, streak 2"}}},
        {onlineMatchOfFour(BW, 0),
         {{{Queen, Own}, "XP for covered queen, queen, XP for queen with tokens, streak 2"}}},
        // Only for the black side (seat 0), several tokens of the other colour count for a streak.
        {onlineMatch(Freestyle, 0), {{{Black, White, White}, "combo 3, streak 3"}}},
        {onlineMatch(Freestyle, 2), {{{White, Black, Black}, "combo 3"}}},
    };
    for (auto& c : cases) {
        Match match(c.setup);
        for (auto& shot : c.shots) {
            SCOPED_TRACE(testing::Message() << "case " << &c - cases << ", shot " << &shot - c.shots.data()
                                            << ", falls " << testing::PrintToString(shot.falls));
            match.shoot(shot.falls);
            EXPECT_EQ(match.praise, shot.praise);
        }
    }
}

/// Returns the decisions of one type.
template <class T> std::vector<T> only(const Decisions& decisions) {
    std::vector<T> found;
    for (auto& decision : decisions)
        if (auto* what = std::get_if<T>(&decision)) found.push_back(*what);
    return found;
}

// Numbers of some tokens
constexpr int Black1 = 0, Black2 = 1, Black3 = 2, White1 = 9;

// A copy of each pocketed token flies to the panel of its colour's player. Copies from the same pocket start
// one after the other.
TEST(MatchRules, TokensFlyToTheirPanels) {
    Match match({.GameMode = BW, .GameType = GameTypeEnum::COMPUTER, .currentPlayerTurn = 0});
    auto& rules = match.rules;
    rules.tokenPocketed(Black1, /*pocket=*/1);
    rules.tokenPocketed(White1, /*pocket=*/1);
    rules.tokenPocketed(Black2, /*pocket=*/3);
    rules.tokenPocketed(Black3, /*pocket=*/1);
    rules.match.BlackPocketList.pop_back(); // the pocket of `Black3` is unknown, so this token can't fly
    auto decisions = rules.shotOver();

    std::vector<std::string> flights;
    for (auto& d : only<Decide::FlyToken>(decisions))
        flights.push_back(std::string(Tokens::nameOf(d.kind)) + " from pocket " + std::to_string(d.pocket) +
                          " to seat " + std::to_string(d.panelSeat) + ", after " + std::to_string(d.order) +
                          " others");
    EXPECT_EQ(flights, (std::vector<std::string>{"black from pocket 1 to seat 0, after 0 others",
                                                 "black from pocket 3 to seat 0, after 0 others",
                                                 "white from pocket 1 to seat 2, after 1 others"}));
    auto counters = only<Decide::AddTokens>(decisions);
    ASSERT_EQ(counters.size(), 2u) << "one for each colour";
    EXPECT_EQ(counters[0].count, 3) << "black tokens";
    EXPECT_EQ(counters[1].seat, 2) << "the player of the white tokens";
    ASSERT_EQ(only<Decide::CountSoloPots>(decisions).size(), 1u);
    EXPECT_EQ(only<Decide::CountSoloPots>(decisions)[0].count, 3)
        << "the player's black tokens, for the statistics";
    EXPECT_TRUE(rules.match.BlackPocketList.empty());

    // A foul costs the player one token, so their counter must go down by 1.
    rules.strikerPocketed();
    counters = only<Decide::AddTokens>(rules.shotOver());
    ASSERT_EQ(counters.size(), 1u);
    EXPECT_EQ(counters[0].count, -1);

    // In a match of four, the first white seat is 1, but white tokens still fly to the panel of seat 2.
    Match four(onlineMatchOfFour(BW, 0));
    four.rules.tokenPocketed(White1, /*pocket=*/0);
    auto flight = only<Decide::FlyToken>(four.rules.shotOver());
    ASSERT_EQ(flight.size(), 1u);
    EXPECT_EQ(flight[0].panelSeat, 2);
}

TEST(MatchRules, EachOfTwoPlayersSeesTheirColourOnce) {
    auto colourHints = [](MatchState setup) {
        Match match(setup);
        std::string hints;
        for (int turn = 0; turn < 6; ++turn) {
            auto decisions = match.rules.shotOver();
            if (!only<Decide::HideColour>(decisions).empty()) hints += "hide, ";
            for (auto& d : only<Decide::ShowColour>(decisions))
                hints += "show to seat " + std::to_string(d.seat) + ", ";
        }
        return hints;
    };
    // The scene shows the first hint, for seat 0, when it opens. So the rules only hide that one.
    EXPECT_EQ(colourHints({.GameMode = BW}), "hide, show to seat 2, hide, ");
    EXPECT_EQ(colourHints({.GameMode = Freestyle}), "hide, ") << "colours belong to no player";
    EXPECT_EQ(colourHints({.GameMode = BW, .GameType = GameTypeEnum::COMPUTER}), "hide, ")
        << "the computer needs no hint";
}

TEST(MatchRules, DailyTasksCountTheLocalPlayersTokens) {
    auto countForTasks = [](MatchState setup, std::vector<int> pocketed) {
        Match match(setup);
        int count = 0;
        for (int token : pocketed)
            for (auto& decision : match.rules.tokenPocketed(token, /*pocket=*/0)) {
                EXPECT_TRUE(std::holds_alternative<Decide::CountDailyToken>(decision));
                ++count;
            }
        return count;
    };
    constexpr int Queen = Tokens::Queen;
    // Seat 0 plays black, and seat 2 white.
    EXPECT_EQ(countForTasks(onlineMatch(BW, 0), {Queen, Black1, White1}), 2)
        << "not the opponent's white one";
    EXPECT_EQ(countForTasks(onlineMatch(BW, 0), {Black1, Queen}), 1)
        << "the queen counts only if she is first";
    EXPECT_EQ(countForTasks(onlineMatch(BW, 2), {Black1, White1}), 1) << "only the white one";
    EXPECT_EQ(countForTasks(onlineMatch(Freestyle, 2), {Black1, White1}), 2) << "all colours count";

    auto opponentsTurn = onlineMatch(BW, 0);
    opponentsTurn.currentPlayerTurn = 2;
    EXPECT_EQ(countForTasks(opponentsTurn, {Black1, White1, Queen}), 0) << "the opponent has pocketed these";
}

// A player who pockets all tokens without ever losing the turn gets extra experience points (XP).
TEST(MatchRules, PerfectGameIsWonInTheFirstTurn) {
    for (bool hasMissed : {false, true}) {
        Match match(onlineMatch(BW, 0));
        match.addPocketed({.own = 8, .queen = OwnSide});
        if (hasMissed) {
            match.shoot({}); // the turn passes to the opponent
            match.rules.match.currentPlayerTurn = 0;
        }
        EXPECT_EQ(match.shoot({Own}), "match over");
        EXPECT_EQ(match.praise, hasMissed ? "" : "XP for perfect game");
    }
}

} // namespace MatchRulesTests
