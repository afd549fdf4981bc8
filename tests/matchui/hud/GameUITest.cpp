#include "matchui/hud/GameUI_Local.h"

#include "StandIn.h"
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

struct Notes : Object, Toasts {
    Notes() { standIn<Toasts>(*this); }
    void ShowToast(const std::string&, Text::Parameters, double) override {}
    void ShowGreenToast(const std::string&, Text::Parameters parameters, double, bool) override {
        leads.push_back(parameters[0].second);
    }
    std::vector<std::string> leads;
};

template <class T> T* screen(App& game) {
    for (auto* open : game.screens())
        if (auto* found = dynamic_cast<T*>(open)) return found;
    return nullptr;
}

/// Adds pocketed tokens to a seat's score: "m" is a black token, "t" a white token and "Q" the queen.
void book(GameManager& match, int seat, std::string_view tokens) {
    for (char token : tokens) match.scores.setPlayerScore(seat, token == 'm' ? 0 : token == 't' ? 1 : 2);
}

// Checks the end of a match: the banner, the delay, the result's text, the winner's panel and the statistics.
TEST(GameUITest, ShowsTheRightEndOfAMatch) {
    struct {
        GameTypeEnum type;
        GameModeEnum mode;
        const char *first, *second;
        bool whiteFirst;
        bool banner;
        double wait;
        const char* words;
        const char *crowned, *count;
        bool celebrates;
        int wins;
    } cases[] = {
        {Computer, BW, "mmm", "tt", false, true, 5, "YOU WIN!", "YOU", "3", true, 1},
        {Computer, BW, "mQ", "t", false, true, 5, "YOU WIN!", "YOU", "1", true, 1},
        {Computer, BW, "m", "tQ", false, true, 1.5, "YOU LOSE", "CPU", "1", false, 0},
        {Computer, Freestyle, "mm", "t", false, false, 1.5, "DRAW", "YOU", "20", true, 0},
        {Computer, DiscPool, "mmm", "t", true, true, 5, "YOU WIN!", "YOU", "3", true, 1},
        {Computer, DiscPool, "m", "t", true, true, 1.5, "YOU LOSE", "CPU", "1", false, 0},
        {Friend, BW, "m", "ttt", false, false, 1.5, "PLAYER 2 WINS!", "PLAYER 2", "3", true, 0},
        {Friend, Freestyle, "mQ", "t", false, false, 5, "PLAYER 1 WINS!", "PLAYER 1", "60", true, 0},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::string(nameOf(c.type)) + " " + std::string(nameOf(c.mode)) + " " + c.first + ":" +
                     c.second);
        PlayedMatch match(c.mode, 60, 1, c.type);
        book(match.match(), 0, c.first);
        book(match.match(), 2, c.second);
        match.match().rules->match.isWhitePottedFirst = c.whiteFirst;
        match.match().rules->match.hasLostTurn.fill(true);

        match.match().endMatch();
        match.step(1.5); // until the last token is counted
        match.step(0.6);
        auto& banner = *match.board().callouts.node("wide");
        EXPECT_EQ(banner.shown(), c.banner);
        match.step(c.wait - 0.7);
        // Only if the first player wins, the app waits 5 s before it shows the result.
        bool won = c.wait == 5;
        EXPECT_EQ(screen<GameUI_Local>(match.game)->confetti, won ? c.type == Computer ? 2 : 1 : 0);
        EXPECT_EQ(screen<GameOverUIManager>(match.game), nullptr);
        match.step(0.2);
        auto* result = screen<GameOverUIManager>(match.game);
        ASSERT_NE(result, nullptr);
        EXPECT_EQ(result->WinnerTxt.text(), c.words);
        EXPECT_EQ(result->golProfileI.name.text(), c.crowned);
        EXPECT_EQ(result->golProfileI.count.text(), c.count);
        EXPECT_EQ(result->hasWinner, std::string_view(c.words) != "DRAW");
        match.step(0.5);
        EXPECT_EQ(result->confetti != ResultScreen::Celebration::None, c.celebrates);
        EXPECT_EQ(soloStats().total_win, c.wins);
    }
}

// The player might close the app as soon as the last token is pocketed, so the win must be stored
// immediately.
TEST(GameUITest, WinIsStoredImmediately) {
    PlayedMatch match(BW, 60, 1, Computer);
    auto stored = [] {
        SetPlayerStats({}); // reads the stored statistics, as the next start does
        auto& solo = soloStats();
        return std::tuple(solo.playedCount, solo.total_Pot, solo.total_win);
    };
    EXPECT_EQ(stored(), std::tuple(1, 0, 0));
    book(match.match(), 0, "mm");
    match.match().carryOut({Decide::CountSoloPots{2}});
    EXPECT_EQ(stored(), std::tuple(1, 2, 0));
    match.match().carryOut({Decide::EndMatch{}, Decide::EndMatch{}});
    EXPECT_EQ(stored(), std::tuple(1, 2, 1));
    match.step(10);
    ASSERT_NE(screen<GameOverUIManager>(match.game), nullptr);
    EXPECT_EQ(stored(), std::tuple(1, 2, 1)) << "the result screen doesn't count the win again";
}

TEST(GameUITest, OfflineMatchHasTwoSeatsAfterAnOnlineMatchOfFour) {
    PlayedMatch match;
    matchByHand().GameVsType = GameVSTypeEnum::VS2;
    match.game.scenes().load("Game_Local");
    match.step(0.2);
    auto& next = screen<GameUI_Local>(match.game)->gameManager;
    EXPECT_EQ(next.board.strikerCount(), 2);
    next.changePlayerTurn();
    EXPECT_EQ(next.currentPlayerTurn(), 2);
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

TEST(GameUITest, PowerAimClosesTheInfoPanel) {
    PlayedMatch match(BW, 60, 1, Computer);
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    soloStats().total_PowerAim = 1;
    match.game.scenes().load("Game_Local");
    match.step(0.1);
    auto& hud = *screen<GameUI_Local>(match.game);
    while (!hud.powerUpBtn.interactable) match.step();
    ASSERT_TRUE(hud.localInfo.MenuBtn.press());
    ASSERT_TRUE(hud.localInfo.isOpen());
    ASSERT_TRUE(hud.powerUpBtn.press());
    EXPECT_FALSE(hud.localInfo.isOpen());
    EXPECT_TRUE(hud.powerUpBtn.IsPowerUp);
}

TEST(GameUITest, ToastShowsTheLeadInWins) {
    for (auto [played, won, lead] : {std::tuple{9, 5, "2"}, {9, 4, ""}}) {
        PlayedMatch match(BW, 60, 1, Computer);
        auto& notes = match.game.make<Notes>();
        soloStats() = {.playedCount = played + 1, .total_win = won};
        book(match.match(), 0, "mm");
        match.match().endMatch();
        match.step(1.5); // until the last token is counted
        match.step(8);
        if (*lead)
            EXPECT_THAT(notes.leads, ElementsAre(lead));
        else
            EXPECT_THAT(notes.leads, IsEmpty());
    }
}

TEST(GameUITest, ResultShowsThePocketedTokens) {
    struct {
        GameTypeEnum type;
        GameModeEnum mode;
        const char *first, *second;
        std::tuple<int, int, int> crowned, other; // numbers of black tokens, white tokens and queens
    } cases[] = {
        {Computer, Freestyle, "mmt", "mttQ", {1, 2, 1}, {2, 1, 0}},
        {Computer, Freestyle, "mm", "t", {2, 0, 0}, {0, 1, 0}},
        {Friend, BW, "mmmQ", "t", {3, 0, 1}, {0, 1, 0}},
    };
    auto potted = [](auto& side) {
        return std::tuple<int, int, int>(side.black.times, side.white.times, side.queen.times);
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::string(c.first) + ":" + c.second);
        PlayedMatch match(c.mode, 60, 1, c.type);
        book(match.match(), 0, c.first);
        book(match.match(), 2, c.second);
        match.match().endMatch();
        match.step(7);
        auto& result = *screen<GameOverUIManager>(match.game);
        EXPECT_EQ(potted(result.golProfileI), c.crowned);
        EXPECT_EQ(potted(result.golProfileJ), c.other);
    }
}

TEST(GameUITest, ExitPopupWarnsOnlyIfLeavingCountsAsALoss) {
    for (auto type : {Computer, Friend}) {
        PlayedMatch match(BW, 60, 1, type);
        ASSERT_TRUE(screen<GameUI_Local>(match.game)->ExitBtn.press());
        match.step(1);
        auto& solo = soloStats();
        EXPECT_EQ(screen<ExitPopup>(match.game)->message.text(), solo.playedCount > solo.total_win
                                                                     ? "This match will count as a loss."
                                                                     : "This match ends without a winner.");
    }
}

TEST(GameUITest, InfoPanelDescribesTheMatch) {
    struct {
        GameTypeEnum type;
        GameVSTypeEnum seats;
        GameModeEnum mode;
        const char *type_, *style;
        bool strength, points;
    } cases[] = {
        {Computer, GameVSTypeEnum::VS1, BW, "CPU, 1VS1", "Carrom", true, false},
        {Friend, GameVSTypeEnum::VS1, Freestyle, "Two players, 1VS1", "Freestyle", false, true},
        {GameTypeEnum::PRIVATE, GameVSTypeEnum::VS2, DiscPool, "Friends, 2VS2", "Disc pool", false, false},
        {GameTypeEnum::TEAM_UP, GameVSTypeEnum::VS2, BW, "CPU, 2VS2", "Carrom", true, false},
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
        EXPECT_EQ(info.ModeType.text(), c.type_);
        EXPECT_EQ(info.StyleType.text(), c.style);
        EXPECT_EQ(info.DifficultyType.shown(), c.strength);
        EXPECT_EQ(info.Point.shown(), c.points);
    }
}

} // namespace
