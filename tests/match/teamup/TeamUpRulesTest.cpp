#include "match/teamup/TeamUpRules.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <set>

namespace {

constexpr GameModeEnum BW = GameModeEnum::BW, Freestyle = GameModeEnum::FREESTYLE,
                       DiscPool = GameModeEnum::DISCPOOL;

/// Plays shots from one seat. Pieces are given as letters: "m" is a token of the seat's own team, "t" a token
/// of the opponents, "Q" the queen and "S" the striker. In `FREESTYLE`, "m" is white and "t" is black.
class Match {
public:
    Match(GameModeEnum variant, int seat, std::string_view ours, std::string_view theirs)
        : rules(TeamUpEnum::VSDUO, variant), seat(seat) {
        rules.shotOver();
        rules.currentPlayerTurn = seat;
        give(seat, ours);
        give((seat + 1) % 4, theirs);
    }

    std::string shoot(std::string_view falls) {
        for (char what : falls)
            if (what == 'S')
                rules.strikerPocketed();
            else
                rules.tokenPocketed(next(what), 0);
        std::string then, back;
        for (auto& decision : rules.shotOver())
            if (auto* token = std::get_if<Decide::ReturnToken>(&decision))
                back += letterOf(token->token);
            else
                then += std::visit([this](auto& what) { return word(what); }, decision);
        std::sort(back.begin(), back.end());
        return back.empty() ? then : back + " back, " + then;
    }

    /// Returns the tokens of the seat's own team and of the opponents, and which team has the queen.
    std::string standing() const {
        int us = seat % 2, queen = rules.TeamWithQueen();
        auto all = [&](int team) {
            return std::to_string(rules.teamPotted(team, Tokens::Black) +
                                  rules.teamPotted(team, Tokens::White));
        };
        return all(us) + ":" + all(1 - us) + (queen < 0 ? "" : queen == us ? " ours" : " theirs");
    }

    TeamUpRules rules;

private:
    int kindOf(char what) const {
        int ours = seat % 2 == 0 ? Tokens::White : Tokens::Black;
        return what == 'm' ? ours : what == 't' ? Tokens::otherColour(ours) : Tokens::Red;
    }
    char letterOf(int token) const {
        return kindOf('m') == Tokens::kindOf(token) ? 'm' : kindOf('t') == Tokens::kindOf(token) ? 't' : 'Q';
    }
    int next(char what) const {
        for (int token = 0; token < Tokens::Count; ++token)
            if (Tokens::kindOf(token) == kindOf(what) && rules.board.test(size_t(token))) return token;
        throw std::logic_error("no such token left");
    }
    void give(int who, std::string_view tokens) {
        for (char what : tokens) {
            int token = next(what);
            rules.board.reset(size_t(token));
            rules.players[size_t(who)].pottedList.push_back(token);
        }
    }

    template <class T> std::string word(const T&) const { return ""; }
    std::string word(const Decide::ShowCallout& d) const {
        return d.callout == Callout::Foul ? "foul, " : "";
    }
    std::string word(const Decide::SameShooter&) const { return "again"; }
    std::string word(const Decide::NextShooter&) const { return "next"; }
    std::string word(const Decide::EndMatch&) const {
        return rules.winnningTeam == 4 ? "draw" : rules.winnningTeam == seat % 2 ? "won" : "lost";
    }

    const int seat;
};

struct Case {
    const char *ours, *theirs;
    std::vector<std::pair<const char*, const char*>> shots; ///< the pieces that fell, and the expected result
    const char* standing;
};

void check(GameModeEnum variant, int seat, const Case& c) {
    SCOPED_TRACE(testing::Message() << nameOf(variant) << ", seat " << seat << ", ours '" << c.ours
                                    << "', theirs '" << c.theirs << "', falls '" << c.shots.back().first
                                    << "'");
    Match match(variant, seat, c.ours, c.theirs);
    for (auto& [falls, then] : c.shots) EXPECT_EQ(match.shoot(falls), then);
    EXPECT_EQ(match.standing(), c.standing);
}

TEST(TeamUpRules, ClassicShots) {
    const Case cases[] = {
        // Tokens and the striker
        {"", "", {{"", "next"}}, "0:0"},
        {"", "", {{"mm", "again"}}, "2:0"},
        {"", "", {{"t", "foul, next"}}, "0:1"},
        {"", "", {{"mt", "again"}}, "1:1"},
        {"mm", "", {{"S", "m back, foul, next"}}, "1:0"},
        {"m", "", {{"mmS", "mm back, foul, next"}}, "1:0"},
        {"", "", {{"mtS", "m back, foul, next"}}, "0:1"},
        // The queen, and her cover: the own token that must follow her into a pocket
        {"", "", {{"Q", "again"}, {"m", "again"}}, "1:0 ours"},
        {"", "", {{"Q", "again"}, {"", "Q back, next"}}, "0:0"},
        {"", "", {{"Q", "again"}, {"t", "Q back, foul, next"}}, "0:1"},
        {"", "", {{"Qm", "again"}}, "1:0 ours"},
        {"", "", {{"mtQ", "again"}}, "1:1 ours"},
        {"", "", {{"Qt", "foul, next"}}, "0:1 theirs"},
        {"m", "", {{"QS", "Qm back, foul, next"}}, "0:0"},
        {"", "", {{"QmS", "m back, foul, next"}}, "0:0 ours"},
        {"", "", {{"QmtS", "m back, foul, next"}}, "0:1 theirs"},
        // Shots that pocket the last token of a team
        {"mmm", "tttttttt", {{"mtS", "mmt back, foul, next"}}, "2:8"},
        {"mmmmmmmm", "", {{"m", "m back, foul, next"}}, "8:0"},
        {"m", "tttttttt", {{"t", "mt back, foul, next"}}, "0:8"},
        {"mmmmmmm", "", {{"Qm", "again"}, {"m", "won"}}, "9:0 ours"},
        {"mmmmmmm", "", {{"Qm", "again"}, {"mS", "m back, foul, next"}}, "8:0 ours"},
        {"", "tttttttt", {{"Qm", "again"}, {"t", "lost"}}, "1:9 ours"},
        {"mmmmmmm", "tttttttt", {{"Qm", "again"}, {"mt", "won"}}, "9:9 ours"},
        {"mmmmmmmm", "tttttttt", {{"Qt", "lost"}}, "8:9 theirs"},
        {"mmmmmmm", "", {{"Qm", "again"}, {"mtS", "m back, foul, next"}}, "8:1 ours"},
        {"mmmmmmm", "tttttttt", {{"Qm", "again"}, {"mtS", "m back, lost"}}, "8:9 ours"},
    };
    for (int seat : {0, 1, 2, 3})
        for (auto& c : cases) check(BW, seat, c);

    // The opponents' last token is pocketed while the queen is on the board. White (seat 0) must return one
    // token more than black (seat 1).
    for (auto [theirs, falls] : {std::pair{"tttttttt", "mt"}, {"ttttttt", "mtt"}}) {
        check(BW, 1, {"mmm", theirs, {{falls, "mt back, foul, next"}}, "3:8"});
        check(BW, 0, {"mmm", theirs, {{falls, "mmt back, foul, next"}}, "2:8"});
    }
}

TEST(TeamUpRules, FreestyleShots) {
    // For seat 0, "m" is a white token with 20 points, and "t" a black token with 10 points.
    const Case cases[] = {
        {"", "", {{"mt", "again"}}, "2:0"},
        {"", "", {{"Qt", "again"}}, "1:0 ours"},
        {"", "", {{"Q", "again"}, {"", "Q back, next"}}, "0:0"},
        {"tm", "", {{"S", "m back, foul, next"}}, "1:0"},
        {"m", "", {{"QtS", "Qt back, foul, next"}}, "1:0"},
        {"mmmmmmm", "", {{"t", "again"}, {"t", "won"}}, "9:0"},
        {"mmmmm", "", {{"Qt", "won"}}, "6:0 ours"},
        // The queen must not be the last piece on the board, so the last token returns.
        {"mmmmttttt", "mmmmttt", {{"t", "again"}, {"m", "m back, next"}}, "10:7"},
        {"mmmmttttt", "mmmmmttt", {{"Qt", "won"}}, "10:8 ours"},
    };
    for (auto& c : cases) check(Freestyle, 0, c);
}

TEST(TeamUpRules, DiscPoolIsWonByTheTeamThatClearsItsTokensFirst) {
    check(DiscPool, 1, {"mmmmmmmm", "", {{"m", "won"}}, "9:0"});
    for (int seat : {0, 1}) {
        check(DiscPool, seat, {"mmmmmmmm", "", {{"tm", "won"}}, "9:1"});
        check(DiscPool, seat, {"mmmmmmmm", "tttttttt", {{"tm", "lost"}}, "9:9"});
        check(DiscPool, seat, {"mmmmmmmm", "tttttttt", {{"mt", "won"}}, "9:9"});
    }
    check(DiscPool, 0, {"mmmmmmmm", "", {{"mS", "m back, foul, next"}}, "8:0"});
    check(DiscPool, 0, {"mmmmmmmm", "", {{"mtS", "m back, foul, next"}}, "8:1"});
    check(DiscPool, 0, {"", "tttttttt", {{"mtS", "m back, lost"}}, "0:9"});
}

TEST(TeamUpRules, SeatsOfEachTeamType) {
    auto seats = [](TeamUpEnum type) {
        std::string text;
        for (auto& player : teamUpPlayers(type, BW))
            text += player.name + (player.number ? std::to_string(player.number) : "") + " ";
        return text;
    };
    EXPECT_EQ(seats(TeamUpEnum::SOLO), "YOU CPU1 CPU2 CPU3 ");
    EXPECT_EQ(seats(TeamUpEnum::DUO), "PLAYER1 CPU1 PLAYER2 CPU2 ");
    EXPECT_EQ(seats(TeamUpEnum::VSSOLO), "PLAYER1 PLAYER2 CPU1 CPU2 ");
    EXPECT_EQ(seats(TeamUpEnum::VSDUO), "PLAYER1 PLAYER2 PLAYER3 PLAYER4 ");
    EXPECT_EQ(teamUpPlayers(TeamUpEnum::DUO, BW)[2].validCoins, Tokens::White);
    EXPECT_EQ(teamUpPlayers(TeamUpEnum::DUO, Freestyle)[2].validCoins, Tokens::AnyKind);
}

/// Plays random shots until the match is over, and checks the tokens after each shot.
void playAtRandom(GameModeEnum variant, unsigned seed) {
    SCOPED_TRACE(testing::Message() << nameOf(variant) << ", seed " << seed);
    std::mt19937 random(seed);
    TeamUpRules rules(TeamUpEnum::VSDUO, variant);
    rules.shotOver();
    for (int shot = 1; !rules.isGameOver; ++shot) {
        ASSERT_LT(shot, 2000) << "never ends";
        std::vector<int> left;
        for (int token = 0; token < Tokens::Count; ++token)
            if (rules.board.test(size_t(token))) left.push_back(token);
        std::shuffle(left.begin(), left.end(), random);
        left.resize(std::min<size_t>(left.size(), std::max(2, int(random() % 6)) - 2));
        if (random() % 6 == 0) rules.strikerPocketed();
        for (int token : left) rules.tokenPocketed(token, int(random() % 4));
        auto last = rules.shotOver().back();

        std::multiset<int> places;
        for (int token = 0; token < Tokens::Queen; ++token)
            if (rules.board.test(size_t(token))) places.insert(token);
        for (auto& player : rules.players) places.insert(player.pottedList.begin(), player.pottedList.end());
        ASSERT_EQ(places.size(), 18u) << "shot " << shot;
        ASSERT_EQ(std::set(places.begin(), places.end()).size(), 18u) << "shot " << shot;
        ASSERT_FALSE(rules.board.test(Tokens::Queen) && rules.TeamWithQueen() >= 0) << "shot " << shot;
        // Usually, the queen is on the board or belongs to a team. The only exception is while she waits for
        // her cover, which is a token that the same player must pocket next.
        bool waits = variant != DiscPool && !rules.board.test(Tokens::Queen) && rules.TeamWithQueen() < 0;
        ASSERT_TRUE(!waits || std::holds_alternative<Decide::SameShooter>(last)) << "shot " << shot;
    }
    ASSERT_GE(rules.winnningTeam, 0);
}

TEST(TeamUpRules, RandomMatchesEndWithConsistentTokens) {
    for (auto variant : {BW, Freestyle, DiscPool})
        for (unsigned seed = 0; seed < 500 && !HasFatalFailure(); ++seed) playAtRandom(variant, seed);
}

} // namespace
