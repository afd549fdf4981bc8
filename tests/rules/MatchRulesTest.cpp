#include "rules/MatchRules.h"

#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

#include <string>

namespace {

using Tokens::Black, Tokens::White, Tokens::Red;

constexpr GameModeEnum BW = GameModeEnum::BW, Freestyle = GameModeEnum::FREESTYLE,
                       DiscPool = GameModeEnum::DISCPOOL;

/// Plays shots from any state of a match. Pieces are named from the shooter's side: "m" is a token of mine,
/// "t" one of theirs, "Q" the queen, "S" the striker.
class Match {
public:
    explicit Match(const MatchState& setup)
        : scores(store, setup.GameMode), rules(setup, scores), me(setup.currentPlayerTurn) {}

    /// Sets the tokens that a side has pocketed earlier. "q" is the queen without a cover.
    void earlier(int seat, std::string_view tokens) {
        auto& match = rules.match;
        for (char what : tokens) {
            int token = next(what);
            match.board.reset(size_t(token));
            if (what == 'q') {
                match.isQueenHolding = match.queenObjectRef = true;
                continue;
            }
            scores.setPlayerScore(seat, Tokens::kindOf(token));
            if (what != 'Q') match.pottedBy(seat).push_back(token);
        }
    }

    /// Plays a shot in which these pieces fall in this order. Returns the decisions as text.
    std::string shoot(std::string_view falls) {
        said.clear();
        praise.clear();
        for (char what : falls)
            if (what == 'S')
                rules.strikerPocketed();
            else
                tell(rules.tokenPocketed(next(what), 0));
        tell(rules.shotOver());
        return said;
    }

    /// Returns my side's score and theirs, and which side has the queen.
    std::string standing() {
        int score[2] = {}, queens[2] = {};
        for (int seat = 0; seat < 4; ++seat) {
            bool mine = rules.match.isBlackSeat(seat) == rules.match.isBlackSeat(me);
            score[!mine] += scores.getPlayerScore(seat);
            queens[!mine] += scores.getPlayerCoinCountForColor(seat, Red);
        }
        auto text = std::to_string(score[0]) + ":" + std::to_string(score[1]);
        if (rules.match.isQueenHolding) text += " waits";
        while (queens[0]-- > 0) text += " mine";
        while (queens[1]-- > 0) text += " theirs";
        return text;
    }

    PreferenceStore store{""};
    ScoreManager scores;
    MatchRules rules;
    /// Praise and experience points for the last shot.
    std::string praise;

private:
    int kindOf(char what) const {
        int mine = rules.match.colourOf(me);
        return what == 'm' ? mine : what == 't' ? Tokens::otherColour(mine) : Red;
    }
    int next(char what) const {
        for (int token = 0; token < Tokens::Count; ++token)
            if (Tokens::kindOf(token) == kindOf(what) && rules.match.board.test(size_t(token))) return token;
        throw std::logic_error("no such token left");
    }

    void tell(const Decisions& decisions) {
        for (auto& decision : decisions) std::visit([this](auto& what) { tell(what); }, decision);
    }
    static void add(std::string& text, const std::string& what) { text += (text.empty() ? "" : ", ") + what; }
    template <class T> void tell(const T&) {}
    void tell(const Decide::ReturnToken& d) {
        for (char what : {'m', 't', 'Q'})
            if (kindOf(what) == Tokens::kindOf(d.token)) add(said, what + std::string(" back"));
    }
    void tell(const Decide::ShowCallout& d) {
        switch (d.callout) {
        case Callout::Foul:
            return add(said, "foul");
        case Callout::Queen:
            return add(praise, "queen");
        case Callout::Combo:
            return add(praise, "combo " + std::to_string(d.count));
        case Callout::Streak:
            return add(praise, "streak " + std::to_string(d.count));
        default:
            return add(praise, "?");
        }
    }
    void tell(const Decide::SameShooter&) { add(said, "again"); }
    void tell(const Decide::NextShooter&) { add(said, "next"); }
    void tell(const Decide::EndMatch&) { add(said, "over"); }
    void tell(const Decide::FireXpEvent& d) { add(praise, std::string("xp ") + d.event); }

    std::string said;
    int me;
};

struct Case {
    const char *mine, *theirs; ///< tokens that each side has pocketed earlier
    const char* falls;
    const char *then, *standing;
};

void check(const MatchState& setup, const Case& c) {
    SCOPED_TRACE(std::string("mine '") + c.mine + "', theirs '" + c.theirs + "', falls '" + c.falls +
                 "', seat " + std::to_string(setup.currentPlayerTurn) + (setup.fourSeats ? " of four" : ""));
    Match match(setup);
    match.earlier(setup.currentPlayerTurn, c.mine);
    match.earlier(setup.opponentOf(setup.currentPlayerTurn), c.theirs);
    EXPECT_EQ(match.shoot(c.falls), c.then);
    EXPECT_EQ(match.standing(), c.standing);
}

const Case Classic[] = {
    // Shots in which only tokens fall
    {"", "", "", "next", "0:0"},
    {"", "", "m", "again", "10:0"},
    {"", "", "t", "foul, next", "0:10"},
    {"", "", "tm", "again", "10:10"},
    // Shots in which the striker falls, too
    {"", "", "S", "foul, next", "0:0"},
    {"mm", "", "S", "foul, m back, next", "10:0"},
    {"", "", "mS", "foul, m back, next", "0:0"},
    {"m", "", "tS", "foul, m back, next", "0:10"},
    // The queen and her cover
    {"", "", "Q", "again", "0:0 waits"},
    {"q", "", "", "Q back, next", "0:0"},
    {"q", "", "m", "again", "10:0 mine"},
    {"", "", "Qm", "again", "10:0 mine"},
    {"", "", "mQ", "again", "10:0 mine"},
    {"", "", "Qtm", "again", "10:10 mine"},
    {"", "", "Qt", "foul, next", "0:10 theirs"},
    {"q", "", "t", "Q back, foul, next", "0:10"},
    // Shots in which the queen and the striker fall
    {"m", "", "QS", "foul, m back, Q back, next", "0:0"},
    {"", "", "QmS", "foul, m back, Q back, next", "0:0"},
    {"", "", "QmmS", "foul, m back, next", "10:0 mine"},
    {"", "", "QmtS", "foul, m back, next", "0:10 theirs"},
    {"", "", "QmttS", "foul, m back, next", "0:20 theirs"},
    {"", "", "QmmtS", "foul, m back, next", "10:10 mine"},
    {"q", "", "mtS", "foul, m back, Q back, next", "0:10"},
    // The last token of a side
    {"mmmmmmmm", "", "m", "m back, foul, next", "80:0"},
    {"m", "tttttttt", "t", "t back, m back, foul, next", "0:80"},
    {"mmmmmmmm", "Q", "m", "over", "90:0 theirs"},
    {"mmmmmmmmq", "", "m", "over", "90:0 mine"},
    {"mmmmmmmm", "Q", "mS", "foul, m back, next", "80:0 theirs"},
    {"mQ", "tttttttt", "t", "over", "10:90 mine"},
    {"mQ", "tttttttt", "tS", "m back, over", "0:90 mine"},
    {"mmmmmmmmQ", "tttttttt", "mtS", "m back, over", "80:90 mine"},
    {"mq", "tttttttt", "t", "m back, t back, Q back, foul, next", "0:80"},
    {"mq", "ttttttt", "tt", "m back, t back, Q back, foul, next", "0:80"},
    {"mmmmmmmmq", "tttttttt", "mtS", "m back, t back, foul, m back, Q back, next", "70:80"},
};

TEST(MatchRules, ClassicShots) {
    for (int seat : {0, 2})
        for (auto& c : Classic) check({.GameMode = BW, .currentPlayerTurn = seat}, c);
    for (int seat : {0, 1, 2, 3})
        for (auto& c : Classic)
            check({.GameMode = BW,
                   .GameType = GameTypeEnum::MULTIPLAYER,
                   .fourSeats = true,
                   .IsOnlineMode = true,
                   .localSeat = seat,
                   .currentPlayerTurn = seat},
                  c);
}

TEST(MatchRules, CoverCountsOnlyInItsOwnShot) {
    Match match({.GameMode = BW, .currentPlayerTurn = 0});
    match.earlier(0, "mmmmmmm");
    match.earlier(2, "tttttttt");
    EXPECT_EQ(match.shoot("Qm"), "again");
    EXPECT_EQ(match.shoot("mtS"), "m back, over");
}

MatchState online(GameModeEnum variant, int seat, bool fourSeats = false) {
    return {.GameMode = variant,
            .GameType = GameTypeEnum::MULTIPLAYER,
            .fourSeats = fourSeats,
            .IsOnlineMode = true,
            .localSeat = seat,
            .currentPlayerTurn = seat};
}

// Here, my tokens are black and count 10 points. Theirs are white and count 20.
const Case FreestyleShots[] = {
    {"", "", "", "next", "0:0"},
    {"", "", "mt", "again", "30:0"},
    {"", "", "Q", "again", "0:0 waits"},
    {"", "", "Qt", "again", "70:0 mine"},
    {"", "", "tQ", "again", "70:0 mine"},
    {"q", "", "", "Q back, next", "0:0"},
    {"mt", "", "S", "foul, t back, next", "10:0"},
    {"", "", "mtS", "foul, t back, next", "10:0"},
    // The foul returns the queen's cover to the board, so the queen returns, too. Her points aren't
    // subtracted, because they were never added.
    {"mmm", "", "QtS", "foul, t back, Q back, next", "30:0"},
    {"ttttm", "", "Qt", "over", "160:0 mine"},
    {"ttttt", "", "Qm", "over", "160:0 mine"},
    {"tttttttm", "", "", "next", "150:0"},
    {"ttttttmm", "", "tS", "over", "160:0"},
    // The last token on the board: first with the queen still there, then without the queen.
    {"mmmmtttt", "mmmmmtttt", "t", "t back, next", "120:130"},
    {"mmmmttt", "Qmmmmttttt", "mt", "over", "130:190 theirs"},
};

TEST(MatchRules, FreestyleShots) {
    for (auto& c : FreestyleShots) check({.GameMode = Freestyle, .currentPlayerTurn = 0}, c);
    // An online match ends only when the board is empty. Here, the foul returns a token to the board, so the
    // match continues.
    check(online(Freestyle, 0), {"mmmmtttt", "Qmmmmmtttt", "tS", "foul, t back, next", "120:180 theirs"});
}

TEST(MatchRules, DiscPoolIsWonByTheSideThatFinishesFirst) {
    const Case cases[] = {
        {"m", "", "tS", "foul, m back, next", "0:10"},
        {"mmmmmmmm", "", "m", "over", "90:0"},
        {"mmmmmmmm", "", "mS", "foul, m back, next", "80:0"},
    };
    for (int seat : {0, 2})
        for (auto& c : cases) check({.GameMode = DiscPool, .currentPlayerTurn = seat}, c);

    struct {
        const char *theirs, *falls;
        bool isMine;
    } ends[] = {{"", "tm", true}, {"ttttttt", "tm", false}, {"ttttttt", "mt", true}, {"ttttttt", "t", false}};
    for (auto setup : {MatchState{.GameMode = DiscPool}, online(DiscPool, 0), online(DiscPool, 0, true)})
        for (int seat : {0, setup.opponentOf(0)})
            for (auto& c : ends) {
                SCOPED_TRACE(testing::Message() << c.theirs << ", falls " << c.falls << ", seat " << seat
                                                << (setup.IsOnlineMode ? " online" : ""));
                setup.currentPlayerTurn = setup.localSeat = seat;
                setup.board.reset(Tokens::Queen);
                Match match(setup);
                match.earlier(seat, "mmmmmmmm");
                match.earlier(setup.opponentOf(seat), c.theirs);
                match.shoot("t"); // must not count in the next turn
                match.rules.match.currentPlayerTurn = seat;
                EXPECT_EQ(match.shoot(c.falls), "over");
                EXPECT_EQ(match.rules.outcome().winner == (seat == 0 ? 0 : 1), c.isMine);
            }
}

TEST(MatchRules, WinnerOfAnOfflineMatch) {
    struct {
        GameModeEnum variant;
        const char *first, *second;
        int winner;
    } cases[] = {
        {BW, "mm", "t", 0}, {BW, "m", "tt", 1},          {BW, "mQ", "t", 0},
        {BW, "m", "tQ", 1}, {Freestyle, "mmm", "tt", 1}, {Freestyle, "mQ", "tt", 0},
    };
    for (auto& c : cases) {
        Match match({.GameMode = c.variant, .currentPlayerTurn = 0});
        match.earlier(0, c.first);
        match.earlier(2, c.second);
        EXPECT_EQ(match.rules.outcome().winner, c.winner) << c.first << " " << c.second;
    }
}

TEST(MatchRules, PraiseAndExperience) {
    struct {
        MatchState setup;
        std::vector<std::pair<const char*, const char*>> shots;
    } cases[] = {
        {{.GameMode = BW, .currentPlayerTurn = 0},
         {{"mmm", "combo 3"}, {"m", ""}, {"m", "streak 2"}, {"m", "streak 3"}, {"m", "streak 4"}, {"m", ""}}},
        {{.GameMode = BW, .currentPlayerTurn = 0}, {{"Q", ""}, {"m", "queen"}}},
        {{.GameMode = BW, .currentPlayerTurn = 0}, {{"Qm", "queen"}}},
        // In classic offline matches, only black tokens count for a streak, even if the shooter plays white.
        {{.GameMode = BW, .currentPlayerTurn = 2}, {{"mm", "combo 2"}, {"m", ""}, {"m", ""}}},
        {{.GameMode = Freestyle, .currentPlayerTurn = 0}, {{"Q", ""}, {"mtt", "queen, combo 3"}}},
        {{.GameMode = Freestyle, .currentPlayerTurn = 0}, {{"Qt", "queen"}, {"mt", "combo 2, streak 3"}}},

        {online(BW, 0),
         {{"m", ""}, {"m", "streak 2"}, {"m", "streak 3"}, {"m", "streak 4, xp e"}, {"m", ""}}},
        {online(BW, 2), {{"m", ""}, {"mm", "combo 2"}, {"m", "streak 4, xp e"}}},
        // The queen and her cover add 1 each to the streak.
        {online(BW, 2), {{"Q", ""}, {"m", "xp c, queen, streak 2"}}},
        {online(BW, 0, true), {{"Qm", "xp c, queen, xp b, streak 2"}}},
        {online(Freestyle, 0), {{"mtt", "combo 3, streak 3"}}},
        {online(Freestyle, 2), {{"mtt", "combo 3"}}},
    };
    for (auto& c : cases) {
        Match match(c.setup);
        std::string before;
        for (auto& [falls, praise] : c.shots) {
            SCOPED_TRACE(before += std::string(" '") + falls + "'");
            match.shoot(falls);
            EXPECT_EQ(match.praise, praise) << "case " << &c - cases;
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

TEST(MatchRules, TokensFlyToTheirPanels) {
    Match match({.GameMode = BW, .GameType = GameTypeEnum::COMPUTER, .currentPlayerTurn = 0});
    auto& rules = match.rules;
    rules.tokenPocketed(0, 1);
    rules.tokenPocketed(9, 1);
    rules.tokenPocketed(1, 3);
    rules.tokenPocketed(2, 1);
    rules.match.BlackPocketList.pop_back(); // one pocket is missing, so this token's flight is left out
    auto decisions = rules.shotOver();

    std::string flights;
    for (auto& d : only<Decide::FlyToken>(decisions))
        flights += std::to_string(d.kind) + " from " + std::to_string(d.pocket) + "." +
                   std::to_string(d.order) + " to " + std::to_string(d.panelSeat) + "; ";
    EXPECT_EQ(flights, "0 from 1.0 to 0; 0 from 3.0 to 0; 1 from 1.1 to 2; ");
    auto counters = only<Decide::AddTokens>(decisions);
    ASSERT_EQ(counters.size(), 2u);
    EXPECT_EQ(counters[0].count, 3);
    EXPECT_EQ(counters[1].seat, 2);
    ASSERT_EQ(only<Decide::CountSoloPots>(decisions).size(), 1u);
    EXPECT_EQ(only<Decide::CountSoloPots>(decisions)[0].count, 3);
    EXPECT_TRUE(rules.match.BlackPocketList.empty());

    // A foul costs the player one token, so their counter must go down by 1.
    rules.strikerPocketed();
    counters = only<Decide::AddTokens>(rules.shotOver());
    ASSERT_EQ(counters.size(), 1u);
    EXPECT_EQ(counters[0].count, -1);

    Match four(online(BW, 0, true));
    four.rules.tokenPocketed(9, 0);
    auto flight = only<Decide::FlyToken>(four.rules.shotOver());
    ASSERT_EQ(flight.size(), 1u);
    EXPECT_EQ(flight[0].panelSeat, 2);
}

TEST(MatchRules, EachOfTwoPlayersSeesTheirColourOnce) {
    auto told = [](MatchState setup) {
        Match match(setup);
        std::string seats;
        for (int turn = 0; turn < 6; ++turn) {
            auto decisions = match.rules.shotOver();
            if (!only<Decide::HideColour>(decisions).empty()) seats += "-";
            for (auto& d : only<Decide::ShowColour>(decisions)) seats += std::to_string(d.seat);
        }
        return seats;
    };
    // "2": a message shows the player in seat 2 their colour. "-": this message closes.
    EXPECT_EQ(told({.GameMode = BW}), "-2-");
    EXPECT_EQ(told({.GameMode = Freestyle}), "-");
    EXPECT_EQ(told({.GameMode = BW, .GameType = GameTypeEnum::COMPUTER}), "-");
}

TEST(MatchRules, OnlineTallyCountsTheLocalPlayersTokens) {
    auto tally = [](MatchState setup, std::vector<int> tokens) {
        Match match(setup);
        int count = 0;
        for (int token : tokens) count += int(match.rules.tokenPocketed(token, 0).size());
        return count;
    };
    EXPECT_EQ(tally(online(BW, 0), {18, 0, 9}), 2);
    EXPECT_EQ(tally(online(BW, 0), {0, 18}), 1);
    EXPECT_EQ(tally(online(BW, 2), {0, 9}), 1);
    EXPECT_EQ(tally(online(Freestyle, 2), {0, 9}), 2);
    auto theirs = online(BW, 0);
    theirs.currentPlayerTurn = 2;
    EXPECT_EQ(tally(theirs, {0, 9, 18}), 0);
}

TEST(MatchRules, PerfectGameIsWonInTheFirstTurn) {
    for (bool passed : {false, true}) {
        Match match(online(BW, 0));
        match.earlier(0, "mmmmmmmmQ");
        if (passed) {
            match.shoot("");
            match.rules.match.currentPlayerTurn = 0;
        }
        EXPECT_EQ(match.shoot("m"), "over");
        EXPECT_EQ(match.praise, passed ? "" : "xp d");
    }
}
} // namespace
