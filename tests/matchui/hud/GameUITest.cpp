#include "matchui/hud/GameUI_Local.h"

#include "OpenScreen.h"
#include "ReplaceService.h"
#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"
#include "match/aim/AimPrefs.h"
#include "matchui/result/GameOverUIManager.h"
#include "records/UserStats_Node.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/popups/ExitPopup.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto BW = GameModeEnum::BW, Freestyle = GameModeEnum::FREESTYLE, DiscPool = GameModeEnum::DISCPOOL;
constexpr auto Computer = GameTypeEnum::COMPUTER, Friend = GameTypeEnum::LOCAL;

/// Fake toasts that record by how many matches the player is ahead of the computer.
struct LeadToasts : Object, Toasts {
    LeadToasts() { replaceService<Toasts>(*this); }
    void ShowToast(const std::string&, Text::Parameters, double) override {}
    void ShowGreenToast(const std::string&, Text::Parameters parameters, double) override {
        leads.push_back(parameters[0].second);
    }
    std::vector<std::string> leads;
};

constexpr int FirstSeat = 0, SecondSeat = 2; ///< of a match of two

/// A match that has just begun, against the computer or a friend.
struct MatchAgainst : PlayedMatch {
    MatchAgainst(GameTypeEnum opponent, GameModeEnum mode)
        : PlayedMatch(mode, /*fps=*/60, /*seed=*/1, opponent) {}
};

/// Numbers of tokens that one player has pocketed: black ones, white ones, and the queen.
struct Pocketed {
    int black = 0, white = 0, queen = 0;
    bool operator==(const Pocketed&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Pocketed& all) {
        return out << all.black << " black, " << all.white << " white, " << all.queen << " queen";
    }
};

void addToScore(GameManager& match, int seat, const Pocketed& tokens) {
    for (auto [kind, count] :
         {std::pair(Tokens::Black, tokens.black), {Tokens::White, tokens.white}, {Tokens::Red, tokens.queen}})
        for (int i = 0; i < count; ++i) match.scores.setPlayerScore(seat, kind);
}

/// Lets the match end. It then waits until the last token is counted.
void endMatch(PlayedMatch& match) {
    match.match().endMatch();
    match.step(1.5);
}

// Checks the end of a match: the banner, the delay, the result's title, the winner's panel and the
// statistics. In freestyle, a black token has 10 points, a white one 20, and the queen 50. In the other
// modes, the tokens are counted. If both players have equally many, the queen decides, or in disc pool the
// colour that was pocketed first.
TEST(GameUITest, ShowsTheRightEndOfAMatch) {
    enum Winner { First, Second, Nobody };
    const struct {
        const char* why;
        GameTypeEnum opponent;
        GameModeEnum mode;
        Pocketed first, second; ///< of both players: black tokens, white tokens, queen
        Winner winner;
        const char *title, *winnersName, *winnersCount; ///< after a draw, those of the first player
        bool isWhitePottedFirst = false;                ///< in the last shot
    } cases[] = {
        {"more tokens", Computer, BW, {3, 0}, {0, 2}, First, "YOU WIN!", "YOU", "3"},
        {"equal tokens and the queen", Computer, BW, {1, 0, 1}, {0, 1}, First, "YOU WIN!", "YOU", "1"},
        {"equal tokens, without the queen", Computer, BW, {1, 0}, {0, 1, 1}, Second, "YOU LOSE", "CPU", "1"},
        {"equal points", Computer, Freestyle, {2, 0}, {0, 1}, Nobody, "DRAW", "YOU", "20"},
        {"more tokens", Computer, DiscPool, {3, 0}, {0, 1}, First, "YOU WIN!", "YOU", "3", true},
        {"white fell first", Computer, DiscPool, {1, 0}, {0, 1}, Second, "YOU LOSE", "CPU", "1", true},
        {"more tokens", Friend, BW, {1, 0}, {0, 3}, Second, "PLAYER 2 WINS!", "PLAYER 2", "3"},
        {"more points", Friend, Freestyle, {1, 0, 1}, {0, 1}, First, "PLAYER 1 WINS!", "PLAYER 1", "60"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::string(nameOf(c.opponent)) + " " + std::string(nameOf(c.mode)) + ", " + c.why);
        const bool isAgainstComputer = c.opponent == Computer;
        MatchAgainst match(c.opponent, c.mode);
        addToScore(match.match(), FirstSeat, c.first);
        addToScore(match.match(), SecondSeat, c.second);
        match.match().rules->match.isWhitePottedFirst = c.isWhitePottedFirst;
        match.match().rules->match.hasLostTurn.fill(true); // no "perfect game"

        endMatch(match);
        match.step(0.6);
        bool hasBanner = match.board().callouts.node("wide")->shown();
        EXPECT_EQ(hasBanner, isAgainstComputer && c.winner != Nobody);

        // The result opens later if the first player has won, because the confetti needs some time.
        const double secondsToResult = c.winner == First ? 5 : 1.5;
        match.step(secondsToResult - 0.7);
        const int confettiOfWinner = isAgainstComputer ? 2 : 1; // less between friends: one of them has lost
        EXPECT_EQ(openScreen<GameUI_Local>(match.game).confetti, c.winner == First ? confettiOfWinner : 0);
        EXPECT_EQ(findScreen<GameOverUIManager>(match.game), nullptr);
        match.step(0.2);
        auto* result = findScreen<GameOverUIManager>(match.game);
        ASSERT_NE(result, nullptr);
        EXPECT_EQ(result->WinnerTxt.text(), c.title);
        EXPECT_EQ(result->golProfileI.name.text(), c.winnersName);
        EXPECT_EQ(result->golProfileI.count.text(), c.winnersCount);
        EXPECT_EQ(result->hasWinner, c.winner != Nobody);
        match.step(0.5);
        const bool hasComputerWon = isAgainstComputer && c.winner == Second;
        EXPECT_EQ(result->confetti == ResultScreen::Celebration::None, hasComputerWon);
        EXPECT_EQ(soloStats().total_win, isAgainstComputer && c.winner == First);
    }
}

// The player might close the app as soon as the last token is pocketed, so the win must be stored
// immediately.
TEST(GameUITest, WinIsStoredImmediately) {
    MatchAgainst match(Computer, BW);
    auto storedStatistics = [] {
        SetPlayerStats({}); // reads the stored statistics, as the next start does
        auto& solo = soloStats();
        return std::to_string(solo.playedCount) + " match, " + std::to_string(solo.total_Pot) + " tokens, " +
               std::to_string(solo.total_win) + " wins";
    };
    EXPECT_EQ(storedStatistics(), "1 match, 0 tokens, 0 wins");
    addToScore(match.match(), FirstSeat, {.black = 2});
    match.match().carryOut({Decide::CountSoloPots{2}});
    EXPECT_EQ(storedStatistics(), "1 match, 2 tokens, 0 wins");
    match.match().carryOut({Decide::EndMatch{}, Decide::EndMatch{}}); // counts the win only once
    EXPECT_EQ(storedStatistics(), "1 match, 2 tokens, 1 wins");
    match.step(10);
    ASSERT_NE(findScreen<GameOverUIManager>(match.game), nullptr);
    EXPECT_EQ(storedStatistics(), "1 match, 2 tokens, 1 wins") << "the result screen doesn't count it again";
}

TEST(GameUITest, OfflineMatchHasTwoSeatsAfterAnOnlineMatchOfFour) {
    PlayedMatch match;
    matchByHand().GameVsType = GameVSTypeEnum::VS2; // the setting of the online match is still there
    match.game.scenes().load("Game_Local");
    match.step(0.2);
    auto& next = openScreen<GameUI_Local>(match.game).gameManager;
    EXPECT_EQ(next.board.strikerCount(), 2);
    next.changePlayerTurn();
    EXPECT_EQ(next.currentPlayerTurn(), SecondSeat) << "the other of two players";
}

TEST(GameUITest, SceneMustMatchTheChosenGameType) {
    for (auto [type, scene] : {std::pair{Computer, "Game_TeamUp"},
                               {GameTypeEnum::TEAM_UP, "Game_Local"},
                               {GameTypeEnum::MULTIPLAYER, "Game_Local"}}) {
        PlayedMatch match;
        matchByHand().GameType = type;
        EXPECT_FALSE(match.game.scenes().load(scene));
        EXPECT_FALSE(sceneManager().LoadSceneMain(scene));
    }
}

// A power aim shows where the striker and the token will go. An open panel would cover this.
TEST(GameUITest, PowerAimClosesTheInfoPanel) {
    MatchAgainst match(Computer, BW);
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    soloStats().total_PowerAim = 1;
    match.game.scenes().load("Game_Local");
    match.step(0.1);
    auto& hud = openScreen<GameUI_Local>(match.game);
    while (!hud.powerUpBtn.interactable) match.step();
    ASSERT_TRUE(hud.localInfo.MenuBtn.press());
    ASSERT_TRUE(hud.localInfo.isOpen());
    ASSERT_TRUE(hud.powerUpBtn.press());
    EXPECT_FALSE(hud.localInfo.isOpen());
    EXPECT_TRUE(hud.powerUpBtn.IsPowerUp);
}

// After a match against the computer, a message says how many more matches the player has won than lost.
TEST(GameUITest, ToastShowsTheLeadInWins) {
    for (int winsBefore : {5, 4}) {
        MatchAgainst match(Computer, BW);
        auto& toasts = match.game.make<LeadToasts>();
        // The tenth match has already begun, and the player wins it.
        soloStats() = {.playedCount = 10, .total_win = winsBefore};
        addToScore(match.match(), FirstSeat, {.black = 2});
        endMatch(match);
        match.step(8);
        if (winsBefore == 5)
            EXPECT_THAT(toasts.leads, ElementsAre("2")) << "6 wins and 4 losses";
        else
            EXPECT_THAT(toasts.leads, IsEmpty()) << "5 wins and 5 losses";
    }
}

TEST(GameUITest, ResultShowsThePocketedTokens) {
    struct {
        GameTypeEnum opponent;
        GameModeEnum mode;
        Pocketed first, second; ///< by the two players
        bool isFirstWinner = true;
    } cases[] = {
        {Computer, Freestyle, {.black = 2, .white = 1}, {.black = 1, .white = 2, .queen = 1}, false},
        {Computer, Freestyle, {.black = 2}, {.white = 1}},
        {Friend, BW, {.black = 3, .queen = 1}, {.white = 1}},
    };
    auto pocketed = [](auto& side) { return Pocketed{side.black.times, side.white.times, side.queen.times}; };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.first));
        MatchAgainst match(c.opponent, c.mode);
        addToScore(match.match(), FirstSeat, c.first);
        addToScore(match.match(), SecondSeat, c.second);
        endMatch(match);
        match.step(5.5);
        auto& result = openScreen<GameOverUIManager>(match.game);
        auto &winnersSide = result.golProfileI, &losersSide = result.golProfileJ;
        EXPECT_EQ(pocketed(winnersSide), c.isFirstWinner ? c.first : c.second);
        EXPECT_EQ(pocketed(losersSide), c.isFirstWinner ? c.second : c.first);
    }
}

TEST(GameUITest, ExitPopupWarnsOnlyIfLeavingCountsAsALoss) {
    for (auto type : {Computer, Friend}) {
        MatchAgainst match(type, BW);
        ASSERT_TRUE(openScreen<GameUI_Local>(match.game).ExitBtn.press());
        match.step(1);
        EXPECT_EQ(openScreen<ExitPopup>(match.game).message.text(),
                  type == Computer ? "This match will count as a loss."
                                   : "This match ends without a winner.");
        bool isLossInStatistics = soloStats().playedCount > soloStats().total_win;
        EXPECT_EQ(isLossInStatistics, type == Computer);
    }
}

TEST(GameUITest, InfoPanelDescribesTheMatch) {
    using enum GameVSTypeEnum;
    using enum GameTypeEnum;
    struct {
        GameTypeEnum type;
        GameVSTypeEnum seats;
        GameModeEnum mode;
        const char *typeText, *modeText;
    } cases[] = {
        {COMPUTER, VS1, BW, "CPU, 1VS1", "Carrom"},
        {LOCAL, VS1, Freestyle, "Two players, 1VS1", "Freestyle"},
        {PRIVATE, VS2, DiscPool, "Friends, 2VS2", "Disc pool"},
        {TEAM_UP, VS2, BW, "CPU, 2VS2", "Carrom"},
    };
    for (auto& c : cases) {
        App game({.assets = "assets"});
        App::Enter in(game);
        matchByHand().GameType = c.type;
        matchByHand().GameVsType = c.seats;
        matchByHand().GameMode = c.mode;
        struct Page : Screen {
            Page() : Screen("Page", Layer::Scene) {}
            LocalInfo info{*this};
        };
        auto& info = game.make<Page>().info;
        game.tick(0.1, 0);
        EXPECT_EQ(info.ModeType.text(), c.typeText);
        EXPECT_EQ(info.StyleType.text(), c.modeText);
        bool isComputerPlaying = c.type == COMPUTER || c.type == TEAM_UP;
        EXPECT_EQ(info.DifficultyType.shown(), isComputerPlaying);
        EXPECT_EQ(info.Point.shown(), c.mode == Freestyle) << "the points of each token";
    }
}

} // namespace
