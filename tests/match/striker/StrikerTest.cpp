#include "FakeAudio.h"
#include "StandIn.h"
#include "drive/MatchByHand.h"
#include "match/GameAudioHolder.h"
#include "match/PlayedMatch.h"
#include "match/striker/AimLine.h"
#include "match/striker/StrikerCatalogue.h"
#include "platform/Screen.h"
#include "shared/prefs/OnlinePrefs.h"

#include <algorithm>
#include <gmock/gmock.h>

using namespace BoardSheet;
using testing::DoubleNear;
using testing::ElementsAre;
using testing::Not;
using testing::StartsWith;

void PrintTo(Vec2 v, std::ostream* out) { *out << v.x << ", " << v.z; }

namespace {

MATCHER_P(IsAt, where, "") { return distance(arg, where) < 0.001f; }

/// Fixture with two players at one board. It is the first player's turn. The fixture counts ended turns, but
/// starts no new ones.
struct Table {
    App game{{}};
    App::Enter in{game};
    GameTypeEnum chosen = matchByHand().GameType = GameTypeEnum::LOCAL;
    Board& board = game.make<Board>(2);
    GameManager& match = game.make<GameManager>(board);
    StrikerDragger &first = match.make<StrikerDragger>(match, 0),
                   &second = match.make<StrikerDragger>(match, 1);
    Striker& striker = first.striker;
    Slider& slider = first.strikerBaseMover.baseMoverSlider;
    const Vec2 base = BaseLineCentres[0];
    double fps;
    int turns = 0;

    explicit Table(double fps = 60) : fps(fps) {
        match.rules->setShooter(0);
        for (auto* dragger : {&first, &second}) dragger->onSettled = [this] { ++turns; };
        second.striker.hide();
        step();
    }

    void step(double seconds = 0) {
        for (int frames = std::max(1, int(std::lround(seconds * fps))); frames > 0; --frames)
            game.tick(1 / fps, 0);
    }
    /// Runs frames until the turn is over. Returns false if the turn never ends.
    bool settle() {
        for (int before = turns, frames = int(20 * fps); turns == before; --frames) {
            if (!frames) return false;
            step();
        }
        return true;
    }
    bool tokensRest() {
        return std::ranges::all_of(board.bodies.tokens, [](auto* token) { return token->isAtRest(); });
    }
    void clear() {
        for (auto& coin : board.coins) coin.disappearCoin();
    }
    void put(int coin, Vec2 spot) {
        board.coins[coin].show();
        board.coins[coin].place(spot);
    }

    void finger(Surface::Phase phase, Vec2 at) {
        board.field.touch(phase, at.x, at.z);
        step();
    }
    /// Touches the striker and pulls it back, as a finger does.
    void aim(float yaw, float pull) {
        Vec2 at = striker.position();
        finger(Surface::Press, at);
        for (int i = 1; i <= 4; ++i) {
            Vec2 to = at - directionOf(yaw) * (pull * float(i) / 4);
            board.field.touch(Surface::Move, to.x, to.z);
            step(0.05);
        }
        step(0.1);
    }
    void shoot(float yaw, float pull) {
        aim(yaw, pull);
        finger(Surface::Release, {});
    }
};

// --- Touches

TEST(StrikerTest, CompleteShotFromSliderToNextTurn) {
    Table t;
    ASSERT_TRUE(t.slider.grab());
    t.slider.slide(0.9);
    t.step(0.1);
    t.slider.letGo();
    EXPECT_THAT(t.striker.position(), IsAt(Vec2{0.9f, -1.75f}));
    EXPECT_TRUE(t.striker.ready);

    t.aim(-25, 1);
    EXPECT_TRUE(t.striker.aiming);
    EXPECT_FALSE(t.striker.ready);
    EXPECT_FALSE(t.slider.grab()) << "the slider is locked while aiming";
    EXPECT_NEAR(t.striker.yaw, -25, 0.01);
    EXPECT_NEAR(t.striker.aim.power, 2.9 / 1.5, 0.01);
    EXPECT_EQ(t.striker.aim.tint, 3);

    t.finger(Surface::Release, {});
    EXPECT_FALSE(t.striker.aiming);
    EXPECT_EQ(t.first.totalShotsFired[0], 1);
    EXPECT_FALSE(t.first.isStrikerRested());

    t.step(0.1);
    auto& left = t.striker.aim;
    EXPECT_THAT((std::vector<double>{left.x, left.yaw, left.power, double(left.tint)}),
                testing::Pointwise(DoubleNear(0.01), {0.9, -25.0, 2.9 / 1.5, 3.0}))
        << "the aim line fades without moving";

    ASSERT_TRUE(t.settle());
    EXPECT_TRUE(t.tokensRest());
    EXPECT_THAT(t.board.coins[18].position(), Not(IsAt(StartPositions[18])))
        << "the striker missed the tokens";
    EXPECT_TRUE(t.first.isStrikerRested());
    EXPECT_EQ(t.striker.yaw, 0);
}

TEST(StrikerTest, TouchesThatMustNotAim) {
    struct Popup : Screen {
        Popup() : Screen("Popup", Layer::Popup) { modal = true; }
    };
    struct {
        const char* because;
        void (*make)(Table&);
        Vec2 beside = {};
    } cases[] = {
        {"beside the striker", [](Table&) {}, {0.7f, 0}},
        {"another seat's turn", [](Table& t) { t.match.rules->setShooter(2); }},
        {"the computer's turn", [](Table& t) { t.first.isCpu = true; }},
        {"the time was up", [](Table& t) { t.first.OnSkipTurn(); }},
        {"the match is over", [](Table& t) { t.match.isGameOver = true; }},
        {"the striker overlaps a token",
         [](Table& t) {
             t.put(0, t.base + Vec2{0.37f, 0});
         }},
        {"the striker appears",
         [](Table& t) { t.first.Hide_Striker_Anim(), t.step(1), t.first.Show_LiveStriker_Anim(0); }},
        {"the striker disappears", [](Table& t) { t.first.Hide_Striker_Anim(); }},
        {"during a shot", [](Table& t) { t.clear(), t.shoot(0, 0.3f); }},
        {"a popup covers the board", [](Table& t) { t.game.make<Popup>(); }},
        {"no trick shot is allowed", [](Table&) { matchByHand().GameType = GameTypeEnum::SUPERSHOT; }},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.because);
        Table t;
        c.make(t);
        t.finger(Surface::Press, t.striker.position() + c.beside);
        EXPECT_FALSE(t.first.isMouseDown());
    }
    Table t;
    t.finger(Surface::Press, t.base + Vec2{0.4f, -0.4f});
    EXPECT_TRUE(t.first.isMouseDown()) << "a finger is wider than the striker";
}

TEST(StrikerTest, PullGivesPower) {
    // `speed` is in board units per second. It is 0 if the pull is too short for a shot.
    struct {
        float pull, speed;
    } cases[] = {{0, 0}, {0.25f, 0}, {0.27f, 2.97f}, {1, 11}, {1.5f, 16.49f}, {2.5f, 16.49f}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.pull);
        Table t;
        t.clear();
        // Sends each touch in a new frame, like a fast finger on a slow device. The direction must still be
        // exact.
        t.finger(Surface::Press, t.base);
        t.finger(Surface::Move, t.base + Vec2{0, c.pull});
        t.finger(Surface::Release, {});
        t.step(0.02);
        EXPECT_NEAR(t.striker.body().velocity().z, -c.speed, c.speed / 30);
        EXPECT_EQ(t.first.isStrikerRested(), c.speed == 0);
        EXPECT_EQ(t.slider.canTouch(), c.speed == 0) << "the turn continues without a shot";
    }
}

TEST(StrikerTest, LiftingTheFingerDoesNotChangeTheDirection) {
    struct {
        const char* what;
        double heldFor;
        Vec2 last, aimed;
    } cases[] = {
        {"the finger moves slightly while it is lifted", 0.3, {0.04f, -1.015f}, {0, -1}},
        {"the finger moves farther", 0.3, {0.1f, -1}, {0.1f, -1}},
        {"the finger hasn't stopped", 0, {0.04f, -1.015f}, {0.04f, -1.015f}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        StrikerAim aim;
        double time = 0;
        aim.press({0, 0}, time);
        for (int i = 1; i <= 20; ++i) aim.move({0, -0.05f * float(i)}, time += 0.01);
        aim.move(c.last, time += c.heldFor + 0.01);
        aim.release(time + 0.01);
        EXPECT_THAT(aim.direction(), IsAt(-c.aimed.unit()));
    }
}

// --- The shot

TEST(StrikerTest, SameShotAtAnyFrameRate) {
    auto play = [](double fps) {
        Table t(fps);
        t.shoot(3, 1.3f);
        EXPECT_TRUE(t.settle());
        std::vector<Vec2> spots{t.striker.position()};
        for (auto& coin : t.board.coins) spots.push_back(coin.isCoinActive() ? coin.position() : Vec2{9, 9});
        return spots;
    };
    auto usual = play(60);
    EXPECT_EQ(play(20), usual);
    EXPECT_EQ(play(120), usual);
}

TEST(StrikerTest, TurnEndsOnceAllTokensHaveStopped) {
    Table t;
    t.clear();
    t.put(0, {-2, 0});
    t.shoot(0, 1);
    t.step(1.2);
    // Stops the striker, and at the same moment gives a token a new push. The turn must not end before the
    // token has stopped.
    t.striker.body().stop();
    t.board.coins[0].body().applyImpulse({0, 6});
    ASSERT_TRUE(t.settle());
    EXPECT_TRUE(t.tokensRest());
    EXPECT_GT(t.board.coins[0].position().z, 1);
}

TEST(StrikerTest, EveryShotEnds) {
    struct {
        const char* what;
        void (*make)(Table&);
    } cases[] = {
        {"into a pocket", [](Table& t) { t.clear(), t.shoot(yawOf(PocketPositions[1] - t.base), 0.6f); }},
        {"the computer's shot, from above a token",
         [](Table& t) {
             t.put(0, t.base + Vec2{0.2f, 0});
             t.first.isCpu = true;
             t.first.thrust = 3000;
             EXPECT_TRUE(t.first.cpuMouseUp());
             EXPECT_FALSE(t.first.cpuMouseUp()) << "no second shot during a shot";
         }},
        {"the striker is hidden with an animation",
         [](Table& t) { t.shoot(0, 1), t.first.Hide_Striker_Anim(); }},
        {"the striker is hidden immediately", [](Table& t) { t.shoot(0, 1), t.striker.hide(); }},
        {"to rest on a token's home",
         [](Table& t) { t.shoot(0, 1), t.step(0.5), t.put(1, t.striker.position()); }},
        {"the game is paused and resumed",
         [](Table& t) { t.shoot(0, 1), t.game.pause(true), t.game.pause(false); }},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        Table t;
        c.make(t);
        EXPECT_TRUE(t.settle());
        t.step(3);
        EXPECT_EQ(t.turns, 1);

        t.first.isCpu = false;
        t.clear();
        t.first.Show_LiveStriker_Anim(0);
        t.step(0.7);
        EXPECT_THAT(t.striker.position(), IsAt(t.base));
        EXPECT_EQ(t.striker.scale, 1);
        t.finger(Surface::Press, t.base);
        EXPECT_TRUE(t.first.isMouseDown());
    }
}

TEST(StrikerTest, PocketedStrikerStaysInThePocket) {
    Table t;
    t.clear();
    t.shoot(yawOf(PocketPositions[1] - t.base), 0.6f);
    ASSERT_TRUE(t.settle());
    EXPECT_THAT(t.striker.position(), IsAt(PocketPositions[1]));
    EXPECT_LT(t.striker.scale, 1);
    EXPECT_FALSE(t.striker.body().isActive()) << "other tokens must not hit the pocketed striker";
}

TEST(StrikerTest, SoundOfAHitDependsOnItsSpeed) {
    struct {
        float pull;
        bool atToken;
        const char* first;
    } cases[] = {{1.5f, true, "over striker-hits-token 0.8"},
                 {0.3f, true, "over striker-touches-token 0.1"},
                 {1.5f, false, "over hits-frame 0.3"}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.first);
        Table t;
        auto& audio = t.game.make<FakeAudio>();
        auto& sounds = t.match.make<GameAudioHolder>();
        sounds.provide(sounds);
        t.clear();
        if (c.atToken) t.put(0, {0, 0});
        t.shoot(0, c.pull);
        t.step(1);
        ASSERT_FALSE(audio.heard.empty());
        EXPECT_THAT(audio.heard[0], StartsWith(c.first));
    }
}

TEST(StrikerTest, LevelWaitsForTheGlovesAnimation) {
    struct Hud : Object, MatchHud {
        Hud() { standIn<MatchHud>(*this); }
        bool Check_GloveAnim_Complete() const override { return glove; }
        void setProfile() override {}
        void bounceProfile(int) override {}
        void bounceOpponentProfile() override {}
        void hideExit() override {}
        void addTokens(int, int, int) override {}
        void setQueen(int) override {}
        void setProgress(int, double) override {}
        void showTimeAlert(bool) override {}
        void Set_BoltGray() override {}
        void gameOver() override {}
        void handleEndBanner() override {}
        bool glove = false;
    };
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::CHALLENGE);
    auto& hud = table.game.make<Hud>();
    table.match().startGameWithLevel({.numberOfShots = 9, .coinsList = {{.coinColor = "Black", .z = 1}}});
    table.step(1);
    int left = table.match().levelRules->total_Shots_left;

    Hand hand(table.match(), [&] { table.step(); });
    ASSERT_TRUE(hand.play({.yaw = 90, .pull = 0.5f}));
    hud.glove = true;
    table.step(8);
    EXPECT_EQ(table.match().levelRules->total_Shots_left, left);
    hud.glove = false;
    table.step(1);
    EXPECT_EQ(table.match().levelRules->total_Shots_left, left - 1);

    hud.glove = true;
    EXPECT_TRUE(hand.play({.yaw = 0, .pull = 1}));
    EXPECT_TRUE(table.shooter().isStrikerRested()) << "no shot during the glove's animation";

    hud.glove = false;
    ASSERT_TRUE(hand.play({.yaw = 90, .pull = 0.5f}));
    hud.glove = true;
    table.step(8);
    table.shooter().cancelShot();
    hud.glove = false;
    table.step(1);
    EXPECT_EQ(table.match().levelRules->total_Shots_left, left - 1) << "a cancelled shot doesn't count";
}

// --- Showing and hiding the striker

TEST(StrikerTest, LastShowOrHideRequestCounts) {
    // '+' shows the striker, '-' hides it and '.' does nothing. Each character takes 0.2 s.
    struct {
        const char* asked;
        bool there;
        int arrivals;
    } cases[] = {
        {"-", false, 0},      {"-....+", true, 1}, {"-+", true, 1},   {"-....+-", false, 0},
        {"-....++", true, 1}, {"--", false, 0},    {"-+-+", true, 1},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.asked);
        Table t;
        int arrivals = 0;
        for (const char* ask = c.asked; *ask; ++ask) {
            if (*ask == '+') t.first.Show_LiveStriker_Anim(0.01, [&] { ++arrivals; });
            if (*ask == '-') t.first.Hide_Striker_Anim();
            t.step(0.2);
        }
        t.step(1);
        EXPECT_EQ(t.striker.shown(), c.there);
        EXPECT_EQ(arrivals, c.arrivals);
        EXPECT_FALSE(t.first.strikerAnim_running());
        EXPECT_EQ(t.striker.opacity, c.there);
        EXPECT_EQ(t.striker.body().isActive(), c.there);
        EXPECT_THAT(t.striker.position(), IsAt(t.base * (c.there ? 1 : OffBoardFactor)));
    }
}

TEST(StrikerTest, PauseCancelsTheAim) {
    Table t;
    t.aim(0, 1);
    t.game.pause(true);
    t.game.pause(false);
    t.finger(Surface::Release, {});
    t.step(0.1);
    EXPECT_THAT(t.striker.position(), IsAt(t.base));
    EXPECT_TRUE(t.slider.canTouch());
}

TEST(StrikerTest, ServesAllSeatsOfATeamMatch) {
    Table t;
    matchByHand().GameType = GameTypeEnum::TEAM_UP;
    for (int seat : {1, 2, 3, 0}) {
        SCOPED_TRACE(seat);
        t.first.UpdateParams(seat, false);
        t.step(0.1);
        EXPECT_TRUE(t.second.striker.shown()) << "the previous striker disappears with an animation";
        EXPECT_FALSE(t.second.striker.ready);
        t.step(1);
        EXPECT_FALSE(t.second.striker.shown());
        EXPECT_THAT(t.striker.position(), IsAt(BaseLineCentres[seat]));
        t.slider.value = 0.5;
        t.step(0.1);
        Vec2 along = seat % 2 ? Vec2{0, 0.5f} : Vec2{0.5f, 0};
        EXPECT_THAT(t.striker.position(), IsAt(BaseLineCentres[seat] + along));
    }
}

TEST(StrikerTest, ResetCoinsRestoresTheStartLayout) {
    Table t;
    t.shoot(0, 1.5f);
    ASSERT_TRUE(t.settle());
    t.first.Show_LiveStriker_Anim(0);
    t.step(1);
    t.first.resetCoins();
    for (auto& coin : t.board.coins) EXPECT_THAT(coin.position(), IsAt(coin.coinPos));
    t.finger(Surface::Press, t.base);
    EXPECT_FALSE(t.first.isMouseDown());
    t.step(2);
    t.finger(Surface::Press, t.base);
    EXPECT_TRUE(t.first.isMouseDown());

    PlayedMatch withoutQueen(GameModeEnum::DISCPOOL);
    withoutQueen.shooter().resetCoins();
    EXPECT_EQ(withoutQueen.board().tokensInPlay().count(), 18u);
}

// --- The aim line

TEST(StrikerTest, AimLineEndsAtTheFirstObstacle) {
    struct {
        const char* what;
        Vec2 from;
        float yaw, token;
        double reach;
    } cases[] = {
        {"nothing near", {0, -1.75f}, 0, 4, 1.7}, {"just within reach", {0, -1.75f}, 0, 1.5f, 1.5},
        {"close by", {0, -1.75f}, 0, 0.5f, 0.5},  {"over a pocket to the corner", {1.5f, 1.5f}, 45, 9, 1.7},
        {"a rail", {1.35f, -1.75f}, 90, 9, 1.36},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        Table t;
        t.clear();
        // Puts two tokens on the aim line. The line must end at the nearer token, whatever its index.
        if (c.token < 4) t.put(5, c.from + directionOf(c.yaw) * (c.token + TokenRadius + 0.5f));
        if (c.token < 9) t.put(7, c.from + directionOf(c.yaw) * (c.token + TokenRadius));
        t.striker.place(c.from, c.yaw);
        EXPECT_NEAR(aimLine(t.board.world, t.striker.body(), 5).reach, c.reach, 0.01);
    }
}

TEST(StrikerTest, AimLineMarksWhereTheStrikerTouchesAToken) {
    struct {
        const char* what;
        Vec2 token;
        double longest, touch, side;
    } cases[] = {
        {"full on", {0, 1.2f}, 5, 0.82, 0},
        {"a token beside the line", {0.19f, 1.2f}, 5, 0.871, 30},
        {"a token too far from the line", {0.4f, 1.2f}, 5, -1, 0},
        {"beyond its reach", {0, 2.3f}, 5, -1, 0},
        {"a striker with a longer line", {0, 2.3f}, 12, 1.92, 0},
    };
    for (auto& c : cases)
        for (float pull : {0.3f, 1.5f}) {
            SCOPED_TRACE(c.what);
            Table t;
            t.clear();
            t.put(0, t.base + c.token);
            t.first.aimLineLength = c.longest;
            t.aim(0, pull);
            EXPECT_NEAR(t.striker.aim.contact, c.touch, 0.015);
            EXPECT_NEAR(t.striker.aim.side, c.side, 1.5);
        }
}

TEST(StrikerTest, ShowsTheAimOfAnotherPlayer) {
    struct {
        const char* until;
        void (*end)(Table&);
    } cases[] = {
        {"the other player cancels the aim", [](Table& t) { t.first.showAim(0, 0, 0); }},
        {"the other player shoots", [](Table& t) { t.first.thrust = 900, t.first.cpuMouseUp(); }},
        {"the striker disappears", [](Table& t) { t.first.Hide_Striker_Anim(); }},
        {"the other player's next turn", [](Table& t) { t.first.Show_LiveStriker_Anim(0); }},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.until);
        Table t;
        t.match.rules->setShooter(2);
        t.first.showAim(3.3, 2310, 20);
        // Touches on this device must not change the other player's aim.
        t.aim(-40, 0.3f);
        t.finger(Surface::Release, {});
        EXPECT_TRUE(t.striker.aiming && t.striker.aim.loaded && !t.striker.ready);
        EXPECT_NEAR(t.striker.aim.yaw, 20, 0.01);
        EXPECT_NEAR(t.striker.aim.power, 2.2, 0.01);
        EXPECT_EQ(t.striker.aim.tint, 4);
        EXPECT_GT(t.striker.aim.contact, 0);

        c.end(t);
        t.step(0.8);
        EXPECT_FALSE(t.striker.aiming);
    }
    Table t;
    t.shoot(0, 1);
    t.first.showAim(3.3, 2310, 20);
    ASSERT_TRUE(t.settle());
    EXPECT_FALSE(t.striker.aiming) << "an aim that arrives after its shot is ignored";
}

TEST(StrikerTest, WorksAfterAnySequenceOfActions) {
    int shots = 0;
    for (uint64_t seed = 1; seed <= 100; ++seed) {
        SCOPED_TRACE(seed);
        Table t;
        Random random(seed);
        int before = shots;
        t.first.onShot.connect(&t.match, [&] { ++shots; });
        for (int i = 0; i < 40; ++i) {
            void (*deeds[])(Table&, float) = {
                [](Table& t, float some) { t.aim(40 * some, 1 + some); },
                [](Table& t, float) { t.finger(Surface::Release, {}); },
                [](Table& t, float some) { t.shoot(40 * some, 1 + some); },
                [](Table& t, float some) { t.slider.slide(some); },
                [](Table& t, float) { t.first.Show_LiveStriker_Anim(0); },
                [](Table& t, float) { t.first.Hide_Striker_Anim(); },
                [](Table& t, float) { t.game.pause(true), t.game.pause(false); },
            };
            deeds[random.range(0, int(std::size(deeds)))](t, float(random.between(-1, 1)));
            if (random.range(0, 2) == 0) t.step(random.between(0, 3));
        }
        t.finger(Surface::Cancel, {});
        t.step(8);
        EXPECT_EQ(t.turns, shots - before) << "each shot ends once";
        t.clear();
        t.first.Show_LiveStriker_Anim(0);
        t.step(0.7);
        t.finger(Surface::Press, t.base);
        EXPECT_TRUE(t.first.isMouseDown());
    }
    EXPECT_GT(shots, 100);
}

// --- Online matches

/// Fake connection that records what the opponent's device would receive.
struct Link : Object, MatchLink {
    Link() { provide<MatchLink>(*this); }
    bool isConnected() const override { return connected; }
    bool isOwnTurn() const override { return ownTurn; }
    double elapsedTurnTime() const override { return 0; }
    void sendAim(double scale, double thrust, double yaw) override { aims.push_back({scale, thrust, yaw}); }
    void sendShot(double, double thrust, double yaw) override { shots.push_back({thrust, yaw}); }
    void shotSettled() override { ++settled; }
    void addTokenPotted(int) override {}
    void fireXpEvent(const std::string&, int) override {}

    bool connected = true, ownTurn = true;
    std::vector<std::vector<double>> aims, shots;
    int settled = 0;
};

struct OnlineTable : Table {
    Link& link = game.make<Link>();

    OnlineTable() {
        matchByHand().GameType = GameTypeEnum::MULTIPLAYER;
        localStorage().online_me_playerIndex = 0;
    }
};

TEST(StrikerTest, SendsAimsAndShotsToTheOpponent) {
    OnlineTable t;
    t.slider.value = 0.5;
    EXPECT_THAT(t.link.aims, ElementsAre(ElementsAre(0, 0, 0)));
    t.shoot(10, 1);
    EXPECT_THAT(t.link.aims.back(),
                ElementsAre(DoubleNear(2.9, 0.01), DoubleNear(1925, 1), DoubleNear(10, 0.01)));
    EXPECT_THAT(t.link.shots, ElementsAre(ElementsAre(DoubleNear(1925, 1), DoubleNear(10, 0.01))));
}

TEST(StrikerTest, CancelledShotHasNoEffect) {
    struct {
        const char* when;
        void (*play)(PlayedMatch&, StrikerDragger&);
        float yaw = 0;
    } cases[] = {
        {"when the striker is released", [](PlayedMatch&, StrikerDragger&) {}},
        {"while all tokens move", [](PlayedMatch& t, StrikerDragger&) { t.step(0.3); }},
        {"when the tokens have nearly stopped", [](PlayedMatch& t, StrikerDragger&) { t.step(2.2); }},
        {"the striker falls",
         [](PlayedMatch& t, StrikerDragger& own) {
             for (int frames = 0; frames < 120 && own.striker.scale == 1; ++frames) t.step();
             EXPECT_LT(own.striker.scale, 1);
         },
         yawOf(PocketPositions[3] - BaseLineCentres[0])},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.when);
        PlayedMatch t(GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0);
        auto& link = t.game.make<Link>();
        auto& own = *t.match().dragger(0);
        auto shoot = [&](float yaw) {
            t.match().startTurn(0);
            t.step(1);
            own.turnTo(yaw);
            own.thrust = thrust(1);
            ASSERT_TRUE(own.cpuMouseUp());
        };
        auto spots = [&] {
            std::vector<Vec2> all{own.striker.position()};
            for (auto& coin : t.board().coins) all.push_back(coin.position());
            return all;
        };
        shoot(c.yaw);
        c.play(t, own);
        own.cancelShot();
        auto stopped = spots();
        t.step(8);
        EXPECT_EQ(spots(), stopped);
        EXPECT_EQ(t.match().currentPlayerTurn(), 0);
        EXPECT_EQ(link.settled, 0);
        EXPECT_FALSE(own.striker.ready) << "the striker isn't ready where it stopped";

        shoot(5);
        t.step(8);
        EXPECT_EQ(link.settled, 1) << "the next shot counts";
    }
}

TEST(StrikerTest, ShootsOnlyWhileConnectedAndInTurn) {
    struct {
        const char* because;
        void (*make)(OnlineTable&);
    } cases[] = {
        {"no connection", [](OnlineTable& t) { t.link.connected = false; }},
        {"the other player's turn", [](OnlineTable& t) { t.link.ownTurn = false; }},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.because);
        OnlineTable t;
        t.aim(0, 1);
        c.make(t);
        t.finger(Surface::Release, {});
        EXPECT_TRUE(t.link.shots.empty());
        EXPECT_TRUE(t.first.isStrikerRested());
        t.finger(Surface::Press, t.base);
        EXPECT_FALSE(t.first.isMouseDown());
    }
}

TEST(StrikerTest, PauseCompletesTheStrikersAnimation) {
    OnlineTable t;
    bool there = false;
    t.first.Hide_Striker_Anim();
    t.step(1);
    t.first.Show_LiveStriker_Anim(0, [&] { there = true; });
    t.step(0.1);
    t.game.pause(true);
    t.game.pause(false);
    EXPECT_TRUE(there) << "the opponent's game wasn't paused";
    EXPECT_THAT(t.striker.position(), IsAt(t.base));
}

TEST(StrikerTest, UsesTheAttributesOfTheChosenStriker) {
    OnlineTable t;
    Prefs::Strikers = R"([{"i":1,"m":3,"p":250,"f":0.2,"b":0.5,"a":0,"t":20},
                          {"i":7,"m":4,"p":300,"f":0.1,"b":0.8,"a":12,"t":40}])";
    Users_Node users;
    users.striker1_id = 7;
    users.striker2_id = 99;
    users.curP_vcode = 700;
    users.opp_vcode = 665;
    Set_Striker_Attributes(t.match, users);

    using Values = std::vector<float>;
    auto plays = [](StrikerDragger& d) {
        auto& m = d.striker.body().material();
        return Values{m.mass, float(d.ApplyForceFactor), m.bounciness, float(d.aimLineLength),
                      float(d.turnTime)};
    };
    EXPECT_EQ(plays(t.first), (Values{4, 300, 0.8f, 12, 30}));
    EXPECT_EQ(plays(t.second), (Values{3, 250, 0.5f, 5, 30}));
    users.opp_vcode = 666;
    Set_Striker_Attributes(t.match, users);
    EXPECT_EQ(t.first.turnTime, 40);
    EXPECT_EQ(t.second.turnTime, 20);

    users.striker1 = StrikerAttributes{.id = 7,
                                       .mass = 5,
                                       .forceFactor = 200,
                                       .friction = 0.1f,
                                       .bounciness = 0.9f,
                                       .aimLength = 3,
                                       .turnSeconds = 25};
    Set_Striker_Attributes(t.match, users);
    EXPECT_EQ(plays(t.first), (Values{5, 200, 0.9f, 3, 25}))
        << "the attributes stored in the match have priority";

    for (auto type : membersOf<GameTypeEnum>()) {
        matchByHand().GameType = type;
        if (chosenMatch().IsOnlineMode()) continue;
        users.striker1->mass = 9;
        Set_Striker_Attributes(t.match, users);
        Set_PlayerStriker(t.first, *users.striker1);
        EXPECT_EQ(plays(t.first)[0], 5) << nameOf(type) << ": offline modes use the default striker";
    }
}

} // namespace
