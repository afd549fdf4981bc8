#include "match/rules/MatchRules.h"

#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

#include <string>

namespace {

using Tokens::Black, Tokens::White, Tokens::Red;

constexpr GameModeEnum BW = GameModeEnum::BW, Freestyle = GameModeEnum::FREESTYLE,
                       DiscPool = GameModeEnum::DISCPOOL;

/// A match in some situation and a shot played in it, in words of the shooter: "m" is a token of mine, "t"
/// one of theirs, "Q" the queen, "S" the striker.
class Match {
public:
    explicit Match(const MatchState& setup)
        : scores(store, setup.GameMode), rules(setup, scores), me(setup.currentPlayerTurn) {}

    /// Tokens that a side got earlier. "q" is the queen without a cover.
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

    /// What comes of a shot in which these fall, in this order.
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

    /// My side's score and theirs, and who has the queen.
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
    /// Good words and experience of the last shot.
    std::string praise;

private:
    int kindOf(char what) const {
        int mine = rules.match.colourOf(me);
        return what == 'm' ? mine : what == 't' ? Tokens::other(mine) : Red;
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
    const char *mine, *theirs; ///< pocketed earlier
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
    // Tokens
    {"", "", "", "next", "0:0"},
    {"", "", "m", "again", "10:0"},
    {"", "", "t", "foul, next", "0:10"},
    {"", "", "tm", "again", "10:10"},
    // The striker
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
    // The queen and the striker
    {"m", "", "QS", "foul, m back, Q back, next", "0:0"},
    {"", "", "QmS", "foul, m back, Q back, next", "0:0"},
    {"", "", "QmmS", "foul, m back, next", "10:0 mine"},
    {"", "", "QmtS", "foul, m back, next", "0:10 theirs"},
    {"q", "", "mtS", "foul, m back, Q back, next", "0:10"},
    // The last token of a side
    {"mmmmmmmm", "", "m", "m back, foul, next", "80:0"},
    {"m", "tttttttt", "t", "t back, m back, foul, next", "0:80"},
    {"mmmmmmmm", "Q", "m", "over", "90:0 theirs"},
    {"mmmmmmmmq", "", "m", "over", "90:0 mine"},
    {"mmmmmmmm", "Q", "mS", "foul, m back, next", "80:0 theirs"},
    {"mQ", "tttttttt", "t", "over", "10:90 mine"},
    {"mQ", "tttttttt", "tS", "m back, over", "0:90 mine"},
    {"mq", "tttttttt", "t", "m back, t back, Q back, foul, next", "0:80"},
    {"mmmmmmmmq", "tttttttt", "mtS", "m back, t back, foul, m back, Q back, next", "70:80"},
};

TEST(MatchRules, ClassicShots) {
    for (int seat : {0, 2})
        for (auto& c : Classic) check({.GameMode = BW, .currentPlayerTurn = seat}, c);
    for (int seat : {0, 1, 3})
        for (auto& c : Classic)
            check({.GameMode = BW,
                   .GameType = GameTypeEnum::MULTIPLAYER,
                   .fourSeats = true,
                   .IsOnlineMode = true,
                   .localSeat = seat,
                   .currentPlayerTurn = seat},
                  c);
}

} // namespace
