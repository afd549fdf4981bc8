#include "FakeAudio.h"
#include "drive/MatchByHand.h"
#include "match/FakeHud.h"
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
using testing::FieldsAre;
using testing::Not;
using testing::StartsWith;

void PrintTo(Vec2 v, std::ostream* out) { *out << v.x << ", " << v.z; }

namespace {

MATCHER_P(IsAt, where, "") { return distance(arg, where) < 0.001f; }

/// A shot by finger. The `yaw` 0 is straight ahead. `pull` is how far the finger pulls the striker back.
struct Shot {
    float yaw = 0, pull = 1;
};
const float toFarRightPocket = yawOf(PocketPositions[1] - BaseLineCentres[0]);

/// Fixture with two players at one board. It is the first player's turn, in seat 0. The fixture counts ended
/// turns, but starts no new ones.
struct Table {
    App game{{}};
    App::Enter in{game};
    GameTypeEnum chosen = matchByHand().GameType = GameTypeEnum::LOCAL;
    Board& board = game.make<Board>(2);
    GameManager& match = game.make<GameManager>(board);
    StrikerDragger &firstPlayer = match.make<StrikerDragger>(match, 0),
                   &secondPlayer = match.make<StrikerDragger>(match, 1);
    Striker& striker = firstPlayer.striker;
    Slider& slider = firstPlayer.strikerBaseMover.baseMoverSlider;
    const Vec2 baseLineCentre = BaseLineCentres[0];
    double fps;
    int endedTurns = 0;

    explicit Table(double fps = 60) : fps(fps) {
        match.rules->setShooter(0);
        for (auto* dragger : {&firstPlayer, &secondPlayer}) dragger->onSettled = [this] { ++endedTurns; };
        secondPlayer.striker.hide();
        step();
    }

    void step(double seconds = 0) {
        for (int frames = std::max(1, int(std::lround(seconds * fps))); frames > 0; --frames)
            game.tick(1 / fps, 0);
    }
    /// Runs frames until the turn is over. Returns false if the turn never ends.
    bool waitForEndOfTurn() {
        for (int before = endedTurns, frames = int(20 * fps); endedTurns == before; --frames) {
            if (!frames) return false;
            step();
        }
        return true;
    }
    void pauseAndResume() {
        game.pause(true);
        game.pause(false);
    }

    bool areTokensAtRest() {
        return std::ranges::all_of(board.bodies.tokens, [](auto* token) { return token->isAtRest(); });
    }
    void removeAllTokens() {
        for (auto& coin : board.coins) coin.disappearCoin();
    }
    void placeToken(int token, Vec2 position) {
        board.coins[token].show();
        board.coins[token].place(position);
    }

    void showStriker() { firstPlayer.Show_LiveStriker_Anim(/*delay=*/0); }
    void hideStriker() { firstPlayer.Hide_Striker_Anim(); }
    bool isFingerAiming() const { return firstPlayer.isMouseDown(); }
    bool isShotRunning() const { return !firstPlayer.isStrikerRested(); }

    void touch(Surface::Phase phase, Vec2 at) {
        board.field.touch(phase, at.x, at.z);
        step();
    }
    void release() { touch(Surface::Release, {}); }
    /// Touches the striker and pulls it back, as a finger does.
    void aim(Shot shot = {}) {
        Vec2 at = striker.position();
        touch(Surface::Press, at);
        for (int i = 1; i <= 4; ++i) {
            Vec2 to = at - directionOf(shot.yaw) * (shot.pull * float(i) / 4);
            board.field.touch(Surface::Move, to.x, to.z);
            step(0.05);
        }
        step(0.1);
    }
    void shoot(Shot shot = {}) {
        aim(shot);
        release();
    }
};

// --- Touches

TEST(StrikerTest, CompleteShotFromSliderToNextTurn) {
    Table t;
    ASSERT_TRUE(t.slider.grab());
    t.slider.slide(0.9);
    t.step(0.1);
    t.slider.letGo();
    EXPECT_THAT(t.striker.position(), IsAt(t.baseLineCentre + Vec2{0.9f, 0}));
    EXPECT_TRUE(t.striker.ready);

    t.aim({.yaw = -25, .pull = 1});
    constexpr double AimedPower = (2 * 1 + 0.9) / 1.5; // the size of the power circle for the pull 1
    constexpr int AimedTint = 3;                       // of 4 colours for the power
    EXPECT_TRUE(t.striker.aiming);
    EXPECT_FALSE(t.striker.ready);
    EXPECT_FALSE(t.slider.grab()) << "the slider is locked while aiming";
    EXPECT_NEAR(t.striker.yaw, -25, 0.01);
    EXPECT_NEAR(t.striker.aim.power, AimedPower, 0.01);
    EXPECT_EQ(t.striker.aim.tint, AimedTint);

    t.release();
    EXPECT_FALSE(t.striker.aiming);
    EXPECT_EQ(t.firstPlayer.totalShotsFired[/*seat=*/0], 1);
    EXPECT_TRUE(t.isShotRunning());

    t.step(0.1);
    auto& fadingAim = t.striker.aim;
    EXPECT_NEAR(fadingAim.x, 0.9, 0.01) << "the aim line fades without moving";
    EXPECT_NEAR(fadingAim.yaw, -25, 0.01);
    EXPECT_NEAR(fadingAim.power, AimedPower, 0.01);
    EXPECT_EQ(fadingAim.tint, AimedTint);

    ASSERT_TRUE(t.waitForEndOfTurn());
    EXPECT_TRUE(t.areTokensAtRest());
    EXPECT_THAT(t.board.coins[Tokens::Queen].position(), Not(IsAt(StartPositions[Tokens::Queen])))
        << "the striker missed the tokens";
    EXPECT_FALSE(t.isShotRunning());
    EXPECT_EQ(t.striker.yaw, 0) << "the striker faces the middle of the board again";
}

TEST(StrikerTest, TouchesThatMustNotAim) {
    struct Popup : Screen {
        Popup() : Screen("Popup", Layer::Popup) { modal = true; }
    };
    struct {
        const char* because;
        void (*prepare)(Table&);
        Vec2 distance = {}; ///< from the striker to the touch
    } cases[] = {
        {"beside the striker", [](Table&) {}, {0.7f, 0}},
        {"another seat's turn", [](Table& t) { t.match.rules->setShooter(2); }},
        {"the computer's turn", [](Table& t) { t.firstPlayer.isCpu = true; }},
        {"the time was up", [](Table& t) { t.firstPlayer.OnSkipTurn(); }},
        {"the match is over", [](Table& t) { t.match.isGameOver = true; }},
        {"the striker overlaps a token",
         [](Table& t) {
             t.placeToken(0, t.baseLineCentre + Vec2{0.37f, 0});
         }},
        {"the striker appears", [](Table& t) { t.hideStriker(), t.step(1), t.showStriker(); }},
        {"the striker disappears", [](Table& t) { t.hideStriker(); }},
        {"during a shot", [](Table& t) { t.removeAllTokens(), t.shoot({.pull = 0.3f}); }},
        {"a popup covers the board", [](Table& t) { t.game.make<Popup>(); }},
        {"trick shots aren't allowed yet", [](Table&) { matchByHand().GameType = GameTypeEnum::SUPERSHOT; }},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.because);
        Table t;
        c.prepare(t);
        t.touch(Surface::Press, t.striker.position() + c.distance);
        EXPECT_FALSE(t.isFingerAiming());
    }
    Table t;
    t.touch(Surface::Press, t.baseLineCentre + Vec2{0.4f, -0.4f});
    EXPECT_TRUE(t.isFingerAiming()) << "a finger is wider than the striker";
}

TEST(StrikerTest, PullGivesPower) {
    constexpr float SpeedPerPull = 11; // in board units per second
    struct {
        float pull, speed; ///< how far the finger pulls the striker back, and the speed of the shot
        const char* why;
    } cases[] = {
        {0, 0, "no pull"},
        {0.25f, 0, "too short for a shot"},
        {0.27f, SpeedPerPull * 0.27f, "just long enough"},
        {1, SpeedPerPull, "a usual shot"},
        {1.5f, SpeedPerPull * 1.5f, "the longest pull"},
        {2.5f, SpeedPerPull * 1.5f, "a longer pull adds nothing"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.why);
        Table t;
        t.removeAllTokens();
        // Sends each touch in a new frame, like a fast finger on a slow device. The direction must still be
        // exact.
        t.touch(Surface::Press, t.baseLineCentre);
        t.touch(Surface::Move, t.baseLineCentre + Vec2{0, c.pull});
        t.release();
        t.step(0.02);
        EXPECT_NEAR(t.striker.body().velocity().z, -c.speed, c.speed / 30);
        EXPECT_EQ(t.isShotRunning(), c.speed > 0);
        EXPECT_EQ(t.slider.canTouch(), c.speed == 0) << "the turn continues without a shot";
    }
}

TEST(StrikerTest, LiftingTheFingerDoesNotChangeTheDirection) {
    // The finger pulls the striker straight back to {0, -1}, holds it there, and moves to `lifted` while it
    // is lifted. `aimedFrom` is the position that decides the direction.
    struct {
        const char* what;
        double secondsHeld;
        Vec2 lifted, aimedFrom;
    } cases[] = {
        {"a slight movement is ignored", 0.3, {0.04f, -1.015f}, {0, -1}},
        {"a longer movement counts", 0.3, {0.1f, -1}, {0.1f, -1}},
        {"a movement counts if the finger wasn't still before", 0, {0.04f, -1.015f}, {0.04f, -1.015f}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        StrikerAim aim;
        double time = 0;
        aim.press({0, 0}, time);
        for (int i = 1; i <= 20; ++i) aim.move({0, -0.05f * float(i)}, time += 0.01);
        aim.move(c.lifted, time += c.secondsHeld + 0.01);
        aim.release(time + 0.01);
        EXPECT_THAT(aim.direction(), IsAt(-c.aimedFrom.unit())) << "the shot goes the opposite way";
    }
}

// --- The shot

TEST(StrikerTest, SameShotAtAnyFrameRate) {
    auto finalPositions = [](double fps) {
        Table t(fps);
        t.shoot({.yaw = 3, .pull = 1.3f});
        EXPECT_TRUE(t.waitForEndOfTurn());
        constexpr Vec2 Pocketed{9, 9};
        std::vector<Vec2> positions{t.striker.position()};
        for (auto& coin : t.board.coins)
            positions.push_back(coin.isCoinActive() ? coin.position() : Pocketed);
        return positions;
    };
    auto usual = finalPositions(60);
    EXPECT_EQ(finalPositions(20), usual);
    EXPECT_EQ(finalPositions(120), usual);
}

TEST(StrikerTest, TurnEndsOnceAllTokensHaveStopped) {
    Table t;
    t.removeAllTokens();
    t.placeToken(0, {-2, 0});
    t.shoot();
    t.step(1.2);
    // Stops the striker, and at the same moment gives a token a new push. The turn must not end before the
    // token has stopped.
    t.striker.body().stop();
    t.board.coins[0].body().applyImpulse({0, 6});
    ASSERT_TRUE(t.waitForEndOfTurn());
    EXPECT_TRUE(t.areTokensAtRest());
    EXPECT_GT(t.board.coins[0].position().z, 1) << "the push has moved the token from z = 0";
}

TEST(StrikerTest, EveryShotEnds) {
    struct {
        const char* what;
        void (*play)(Table&);
    } cases[] = {
        {"into a pocket",
         [](Table& t) { t.removeAllTokens(), t.shoot({.yaw = toFarRightPocket, .pull = 0.6f}); }},
        {"the computer's shot, from above a token",
         [](Table& t) {
             t.placeToken(0, t.baseLineCentre + Vec2{0.2f, 0});
             t.firstPlayer.isCpu = true;
             t.firstPlayer.thrust = 3000;
             EXPECT_TRUE(t.firstPlayer.cpuMouseUp());
             EXPECT_FALSE(t.firstPlayer.cpuMouseUp()) << "no second shot during a shot";
         }},
        {"the striker is hidden with an animation", [](Table& t) { t.shoot(), t.hideStriker(); }},
        {"the striker is hidden immediately", [](Table& t) { t.shoot(), t.striker.hide(); }},
        {"a token is put where the striker is",
         [](Table& t) { t.shoot(), t.step(0.5), t.placeToken(1, t.striker.position()); }},
        {"the game is paused and resumed", [](Table& t) { t.shoot(), t.pauseAndResume(); }},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        Table t;
        c.play(t);
        EXPECT_TRUE(t.waitForEndOfTurn());
        t.step(3);
        EXPECT_EQ(t.endedTurns, 1) << "the turn ends only once";

        // The next shot must be possible.
        t.firstPlayer.isCpu = false;
        t.removeAllTokens();
        t.showStriker();
        t.step(0.7);
        EXPECT_THAT(t.striker.position(), IsAt(t.baseLineCentre));
        EXPECT_EQ(t.striker.scale, 1);
        t.touch(Surface::Press, t.baseLineCentre);
        EXPECT_TRUE(t.isFingerAiming());
    }
}

TEST(StrikerTest, PocketedStrikerStaysInThePocket) {
    Table t;
    t.removeAllTokens();
    t.shoot({.yaw = toFarRightPocket, .pull = 0.6f});
    ASSERT_TRUE(t.waitForEndOfTurn());
    EXPECT_THAT(t.striker.position(), IsAt(PocketPositions[1]));
    EXPECT_LT(t.striker.scale, 1);
    EXPECT_FALSE(t.striker.body().isActive()) << "other tokens must not hit the pocketed striker";
}

TEST(StrikerTest, SoundOfAHitDependsOnItsSpeed) {
    struct {
        float pull;
        bool hitsToken; ///< otherwise, the striker hits the rail
        const char* sound;
        const char* volume;
    } cases[] = {{.pull = 1.5f, .hitsToken = true, .sound = "striker-hits-token", .volume = "0.8"},
                 {.pull = 0.3f, .hitsToken = true, .sound = "striker-touches-token", .volume = "0.1"},
                 {.pull = 1.5f, .hitsToken = false, .sound = "hits-frame", .volume = "0.3"}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.sound);
        Table t;
        auto& audio = t.game.make<FakeAudio>();
        auto& sounds = t.match.make<GameAudioHolder>();
        sounds.provide(sounds);
        t.removeAllTokens();
        if (c.hitsToken) t.placeToken(0, {0, 0});
        t.shoot({.pull = c.pull});
        t.step(1);
        ASSERT_FALSE(audio.calls.empty());
        // "over" plays a clip over others.
        EXPECT_THAT(audio.calls[0], StartsWith(std::string("over ") + c.sound + " " + c.volume));
    }
}

// The glove is a booster that takes a token from the board, with an animation.
TEST(StrikerTest, LevelWaitsForTheGlovesAnimation) {
    PlayedMatch table(GameModeEnum::BW, /*fps=*/60, /*seed=*/1, GameTypeEnum::CHALLENGE);
    auto& hud = table.game.make<FakeHud>();
    table.match().startGameWithLevel({.numberOfShots = 9, .coinsList = {{.coinColor = "Black", .z = 1}}});
    table.step(1);
    auto shotsLeft = [&] { return table.match().levelRules->total_Shots_left; };
    const int shotsAtStart = shotsLeft();

    // The glove moves during a shot, and after it.
    Hand hand(table.match(), [&] { table.step(); });
    const Hand::Shot miss{.yaw = 90, .pull = 0.5f};
    ASSERT_TRUE(hand.shoot(miss));
    hud.isGloveMoving = true;
    table.step(8);
    EXPECT_EQ(shotsLeft(), shotsAtStart) << "the turn isn't over yet";
    hud.isGloveMoving = false;
    table.step(1);
    EXPECT_EQ(shotsLeft(), shotsAtStart - 1);

    hud.isGloveMoving = true;
    EXPECT_TRUE(hand.shoot({.yaw = 0, .pull = 1}));
    EXPECT_TRUE(table.shooter().isStrikerRested()) << "no shot during the glove's animation";

    // The shot is cancelled while its turn waits for the glove.
    hud.isGloveMoving = false;
    ASSERT_TRUE(hand.shoot(miss));
    hud.isGloveMoving = true;
    table.step(8);
    table.shooter().cancelShot();
    hud.isGloveMoving = false;
    table.step(1);
    EXPECT_EQ(shotsLeft(), shotsAtStart - 1) << "a cancelled shot doesn't count";
}

// --- Showing and hiding the striker

TEST(StrikerTest, LastShowOrHideRequestCounts) {
    // `WaitForEnd` lets an animation end. Otherwise, the next request interrupts it.
    enum Request { Show, Hide, WaitForEnd };
    struct {
        std::vector<Request> requests;
        bool isShown;
        int arrivals; ///< how often the striker arrives at the base line. Interrupted animations don't count.
    } cases[] = {
        {.requests = {Hide}, .isShown = false, .arrivals = 0},
        {.requests = {Hide, WaitForEnd, Show}, .isShown = true, .arrivals = 1},
        {.requests = {Hide, Show}, .isShown = true, .arrivals = 1},
        {.requests = {Hide, WaitForEnd, Show, Hide}, .isShown = false, .arrivals = 0},
        {.requests = {Hide, WaitForEnd, Show, Show}, .isShown = true, .arrivals = 1},
        {.requests = {Hide, Hide}, .isShown = false, .arrivals = 0},
        {.requests = {Hide, Show, Hide, Show}, .isShown = true, .arrivals = 1},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::Message() << "case " << &c - cases);
        Table t;
        int arrivals = 0;
        for (Request request : c.requests) {
            if (request == Show) t.firstPlayer.Show_LiveStriker_Anim(/*delay=*/0.01, [&] { ++arrivals; });
            if (request == Hide) t.hideStriker();
            t.step(request == WaitForEnd ? 0.8 : 0.2);
        }
        t.step(1);
        EXPECT_EQ(t.striker.shown(), c.isShown);
        EXPECT_EQ(arrivals, c.arrivals);
        EXPECT_FALSE(t.firstPlayer.strikerAnim_running());
        EXPECT_EQ(t.striker.opacity, c.isShown ? 1 : 0);
        EXPECT_EQ(t.striker.body().isActive(), c.isShown);
        EXPECT_THAT(t.striker.position(), IsAt(t.baseLineCentre * (c.isShown ? 1 : OffBoardFactor)));
    }
}

TEST(StrikerTest, PauseCancelsTheAim) {
    Table t;
    t.aim();
    t.pauseAndResume();
    t.release();
    t.step(0.1);
    EXPECT_THAT(t.striker.position(), IsAt(t.baseLineCentre)) << "no shot";
    EXPECT_TRUE(t.slider.canTouch());
}

// In team matches, all seats share one striker, which moves to the seat of the next player.
TEST(StrikerTest, ServesAllSeatsOfATeamMatch) {
    Table t;
    matchByHand().GameType = GameTypeEnum::TEAM_UP;
    for (int seat : {1, 2, 3, 0}) {
        SCOPED_TRACE(seat);
        t.firstPlayer.UpdateParams(seat, /*cpu=*/false);
        t.step(0.1);
        EXPECT_TRUE(t.secondPlayer.striker.shown()) << "a copy slides off the board at the previous seat";
        EXPECT_FALSE(t.secondPlayer.striker.ready);
        t.step(1);
        EXPECT_FALSE(t.secondPlayer.striker.shown());
        EXPECT_THAT(t.striker.position(), IsAt(BaseLineCentres[seat]));
        t.slider.value = 0.5;
        t.step(0.1);
        Vec2 slide = seat % 2 ? Vec2{0, 0.5f} : Vec2{0.5f, 0}; // along the seat's base line
        EXPECT_THAT(t.striker.position(), IsAt(BaseLineCentres[seat] + slide));
    }
}

TEST(StrikerTest, ResetCoinsRestoresTheStartLayout) {
    Table t;
    t.shoot({.pull = 1.5f});
    ASSERT_TRUE(t.waitForEndOfTurn());
    t.showStriker();
    t.step(1);
    t.firstPlayer.resetCoins();
    for (auto& coin : t.board.coins) EXPECT_THAT(coin.position(), IsAt(coin.coinPos));
    t.touch(Surface::Press, t.baseLineCentre);
    EXPECT_FALSE(t.isFingerAiming()) << "no shot for two seconds";
    t.step(2);
    t.touch(Surface::Press, t.baseLineCentre);
    EXPECT_TRUE(t.isFingerAiming());

    PlayedMatch withoutQueen(GameModeEnum::DISCPOOL); // 9 black and 9 white tokens
    withoutQueen.shooter().resetCoins();
    EXPECT_EQ(withoutQueen.board().tokensInPlay().count(), 18u);
}

// --- The aim line

TEST(StrikerTest, AimLineEndsAtTheFirstObstacle) {
    constexpr double DefaultExtraLength = 5; // in tenths of a board unit
    constexpr double FullLength = 1.2 + 0.5; // the standard length with the striker's extra length
    constexpr float NoToken = 0;
    const Vec2 baseLineCentre = BaseLineCentres[0];
    struct {
        const char* what;
        Vec2 striker;
        float yaw;
        float token; ///< distance to the rim of the nearest token on the aim line
        double length;
    } cases[] = {
        {"a token beyond the line", baseLineCentre, 0, 4, FullLength},
        {"a token just within reach", baseLineCentre, 0, 1.5f, 1.5},
        {"a token close by", baseLineCentre, 0, 0.5f, 0.5},
        {"over a pocket, which doesn't stop it", {1.5f, 1.5f}, 45, NoToken, FullLength},
        {"a rail", {1.35f, -1.75f}, 90, NoToken, FieldHalfWidth - 1.35},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        Table t;
        t.removeAllTokens();
        if (c.token != NoToken) {
            // The line must end at the nearer of two tokens, whatever its index.
            Vec2 direction = directionOf(c.yaw);
            t.placeToken(5, c.striker + direction * (c.token + TokenRadius + 0.5f));
            t.placeToken(7, c.striker + direction * (c.token + TokenRadius));
        }
        t.striker.place(c.striker, c.yaw);
        EXPECT_NEAR(aimLine(t.board.world, t.striker.body(), DefaultExtraLength).reach, c.length, 0.01);
    }
}

TEST(StrikerTest, AimLineMarksWhereTheStrikerTouchesAToken) {
    constexpr double DefaultExtraLength = 5;
    constexpr double Touching = 0.38; // distance between the middles of a striker and a token that touch
    constexpr double None = -1;
    struct {
        const char* what;
        Vec2 token; ///< from the middle of the striker, which aims straight ahead
        double extraLength;
        double contact; ///< how far the striker moves until it touches the token
        double angle;   ///< from the aim to the point of the striker that touches the token
    } cases[] = {
        {"full on", {0, 1.2f}, DefaultExtraLength, 1.2 - Touching, 0},
        // The token is half of `Touching` beside the line, so the angle is 30 degrees.
        {"a token beside the line", {0.19f, 1.2f}, DefaultExtraLength, 1.2 - Touching * 0.866, 30},
        {"a token too far from the line", {0.4f, 1.2f}, DefaultExtraLength, None, 0},
        {"beyond its reach", {0, 2.3f}, DefaultExtraLength, None, 0},
        {"a striker with a longer line reaches it", {0, 2.3f}, 12, 2.3 - Touching, 0},
    };
    for (auto& c : cases)
        for (float pull : {0.3f, 1.5f}) { // the line doesn't depend on the power
            SCOPED_TRACE(c.what);
            Table t;
            t.removeAllTokens();
            t.placeToken(0, t.baseLineCentre + c.token);
            t.firstPlayer.aimLineLength = c.extraLength;
            t.aim({.pull = pull});
            EXPECT_NEAR(t.striker.aim.contact, c.contact, 0.015);
            EXPECT_NEAR(t.striker.aim.side, c.angle, 1.5);
        }
}

TEST(StrikerTest, ShowsTheAimOfAnotherPlayer) {
    struct {
        const char* until;
        void (*end)(Table&);
    } cases[] = {
        {"the other player cancels the aim", [](Table& t) { t.firstPlayer.showAim(/*powerScale=*/0, 0, 0); }},
        {"the other player shoots", [](Table& t) { t.firstPlayer.thrust = 900, t.firstPlayer.cpuMouseUp(); }},
        {"the striker disappears", [](Table& t) { t.hideStriker(); }},
        {"the other player's next turn", [](Table& t) { t.showStriker(); }},
    };
    constexpr double PowerScale = 3.3, Force = 2310, Yaw = 20; // a pull of 1.2
    for (auto& c : cases) {
        SCOPED_TRACE(c.until);
        Table t;
        t.match.rules->setShooter(2); // the other player
        t.firstPlayer.showAim(PowerScale, Force, Yaw);
        // Touches on this device must not change the other player's aim.
        t.aim({.yaw = -40, .pull = 0.3f});
        t.release();
        EXPECT_TRUE(t.striker.aiming && t.striker.aim.loaded && !t.striker.ready);
        EXPECT_NEAR(t.striker.aim.yaw, Yaw, 0.01);
        EXPECT_NEAR(t.striker.aim.power, PowerScale / 1.5, 0.01) << "1 is the size of the striker";
        EXPECT_EQ(t.striker.aim.tint, 4) << "the colour for the hardest shots";
        EXPECT_GT(t.striker.aim.contact, 0);

        c.end(t);
        t.step(0.8);
        EXPECT_FALSE(t.striker.aiming);
    }
    Table t;
    t.shoot();
    t.firstPlayer.showAim(PowerScale, Force, Yaw);
    ASSERT_TRUE(t.waitForEndOfTurn());
    EXPECT_FALSE(t.striker.aiming) << "an aim that arrives after its shot is ignored";
}

TEST(StrikerTest, WorksAfterAnySequenceOfActions) {
    int allShots = 0;
    for (uint64_t seed = 1; seed <= 100; ++seed) {
        SCOPED_TRACE(seed);
        Table t;
        Random random(seed);
        int shots = 0;
        t.firstPlayer.onShot.connect(&t.match, [&] { ++shots; });
        for (int i = 0; i < 40; ++i) {
            // `x` is a random number from -1 to 1.
            void (*actions[])(Table&, float) = {
                [](Table& t, float x) { t.aim({.yaw = 40 * x, .pull = 1 + x}); },
                [](Table& t, float) { t.release(); },
                [](Table& t, float x) { t.shoot({.yaw = 40 * x, .pull = 1 + x}); },
                [](Table& t, float x) { t.slider.slide(x); },
                [](Table& t, float) { t.showStriker(); },
                [](Table& t, float) { t.hideStriker(); },
                [](Table& t, float) { t.pauseAndResume(); },
            };
            actions[random.range(0, int(std::size(actions)))](t, float(random.between(-1, 1)));
            if (random.range(0, 2) == 0) t.step(random.between(0, 3));
        }
        t.touch(Surface::Cancel, {});
        t.step(8);
        EXPECT_EQ(t.endedTurns, shots) << "each shot ends once";
        allShots += shots;

        // The next shot must be possible.
        t.removeAllTokens();
        t.showStriker();
        t.step(0.7);
        t.touch(Surface::Press, t.baseLineCentre);
        EXPECT_TRUE(t.isFingerAiming());
    }
    EXPECT_GT(allShots, 100) << "the test is valid only if many of the actions were shots";
}

// --- Online matches

/// Fake connection that records what the opponent's device would receive.
struct Link : Object, MatchLink {
    Link() { provide<MatchLink>(*this); }
    bool isConnected() const override { return connected; }
    bool isOwnTurn() const override { return ownTurn; }
    double elapsedTurnTime() const override { return 0; }
    void sendAim(double powerScale, double force, double yaw) override {
        aims.push_back({powerScale, force, yaw});
    }
    void sendShot(double, double force, double yaw) override { shots.push_back({force, yaw}); }
    void shotSettled() override { ++endedShots; }
    void addTokenPotted(int) override {}
    void fireXpEvent(const std::string&, int) override {}

    bool connected = true, ownTurn = true;
    struct Aim {
        double powerScale, force, yaw;
    };
    struct Shot {
        double force, yaw;
    };
    std::vector<Aim> aims;
    std::vector<Shot> shots;
    int endedShots = 0;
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
    ASSERT_EQ(t.link.aims.size(), 1u) << "the opponent sees that the striker slides";
    EXPECT_THAT(t.link.aims[0], FieldsAre(0, 0, 0)) << "there is no aim yet";

    t.aim();
    EXPECT_GT(t.link.aims.back().powerScale, 0);
    t.pauseAndResume();
    EXPECT_THAT(t.link.aims.back(), FieldsAre(0, 0, 0)) << "the opponent no longer sees the cancelled aim";

    t.shoot({.yaw = 10, .pull = 1});
    constexpr double PowerScale = 2.9, Force = 1925; // for this pull
    EXPECT_THAT(t.link.aims.back(),
                FieldsAre(DoubleNear(PowerScale, 0.01), DoubleNear(Force, 1), DoubleNear(10, 0.01)));
    ASSERT_EQ(t.link.shots.size(), 1u);
    EXPECT_THAT(t.link.shots[0], FieldsAre(DoubleNear(Force, 1), DoubleNear(10, 0.01)));
}

// An online shot is cancelled if the server has already skipped the turn. All pieces then stop, and the shot
// doesn't end the turn.
TEST(StrikerTest, CancelledShotHasNoEffect) {
    struct {
        const char* when;
        void (*wait)(PlayedMatch&, StrikerDragger&);
        float yaw = 0;
    } cases[] = {
        {"when the striker is released", [](PlayedMatch&, StrikerDragger&) {}},
        {"while all tokens move", [](PlayedMatch& t, StrikerDragger&) { t.step(0.3); }},
        {"when the tokens have nearly stopped", [](PlayedMatch& t, StrikerDragger&) { t.step(2.2); }},
        {"the striker falls",
         [](PlayedMatch& t, StrikerDragger& dragger) {
             for (int frames = 0; frames < 120 && dragger.striker.scale == 1; ++frames) t.step();
             EXPECT_LT(dragger.striker.scale, 1);
         },
         yawOf(PocketPositions[3] - BaseLineCentres[0])},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.when);
        PlayedMatch t(GameModeEnum::BW, /*fps=*/60, /*seed=*/1, GameTypeEnum::MULTIPLAYER, /*onlineSeat=*/0);
        auto& link = t.game.make<Link>();
        auto& dragger = *t.match().dragger(0);
        auto shoot = [&](float yaw) {
            t.match().startTurn(0);
            t.step(1);
            dragger.turnTo(yaw);
            dragger.thrust = thrust(1);
            ASSERT_TRUE(dragger.cpuMouseUp());
        };
        auto positions = [&] {
            std::vector<Vec2> all{dragger.striker.position()};
            for (auto& coin : t.board().coins) all.push_back(coin.position());
            return all;
        };

        shoot(c.yaw);
        c.wait(t, dragger);
        dragger.cancelShot();
        auto whenCancelled = positions();
        t.step(8);
        EXPECT_EQ(positions(), whenCancelled) << "all pieces have stopped";
        EXPECT_EQ(t.match().currentPlayerTurn(), 0);
        EXPECT_EQ(link.endedShots, 0);
        EXPECT_FALSE(dragger.striker.ready) << "the striker isn't ready where it stopped";

        shoot(5);
        t.step(8);
        EXPECT_EQ(link.endedShots, 1) << "the next shot counts";
    }
}

TEST(StrikerTest, ShootsOnlyWhileConnectedAndInTurn) {
    struct {
        const char* because;
        void (*prepare)(OnlineTable&);
    } cases[] = {
        {"no connection", [](OnlineTable& t) { t.link.connected = false; }},
        {"the other player's turn", [](OnlineTable& t) { t.link.ownTurn = false; }},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.because);
        OnlineTable t;
        t.aim();
        c.prepare(t);
        t.release();
        EXPECT_TRUE(t.link.shots.empty());
        EXPECT_FALSE(t.isShotRunning());
        t.touch(Surface::Press, t.baseLineCentre);
        EXPECT_FALSE(t.isFingerAiming());
    }
}

TEST(StrikerTest, PauseCompletesTheStrikersAnimation) {
    OnlineTable t;
    bool hasArrived = false;
    t.hideStriker();
    t.step(1);
    t.firstPlayer.Show_LiveStriker_Anim(/*delay=*/0, [&] { hasArrived = true; });
    t.step(0.1);
    t.pauseAndResume();
    EXPECT_TRUE(hasArrived) << "an online match goes on during a pause";
    EXPECT_THAT(t.striker.position(), IsAt(t.baseLineCentre));
}

// `users` is the server's record about both players of a match. It contains the ids of their strikers.
TEST(StrikerTest, UsesTheAttributesOfTheChosenStriker) {
    OnlineTable t;
    // The server's configuration: id, mass, force factor, friction, bounciness, extra length of the aim line,
    // and seconds for a turn
    Prefs::Strikers = R"([{"i":1,"m":3,"p":250,"f":0.2,"b":0.5,"a":0,"t":20},
                          {"i":7,"m":4,"p":300,"f":0.1,"b":0.8,"a":12,"t":40}])";
    constexpr int Unknown = 99, FirstWithTurnTimes = 666;
    Users_Node users;
    users.striker1_id = 7;
    users.striker2_id = Unknown;
    // The versions of both players' apps. The opponent's version gives all strikers 30 seconds.
    users.curP_vcode = 700;
    users.opp_vcode = FirstWithTurnTimes - 1;
    Set_Striker_Attributes(t.match, users);

    // Mass, force factor, bounciness, extra length of the aim line, seconds for a turn
    using Attributes = std::vector<float>;
    auto attributesOf = [](StrikerDragger& dragger) {
        auto& material = dragger.striker.body().material();
        return Attributes{material.mass, float(dragger.ApplyForceFactor), material.bounciness,
                          float(dragger.aimLineLength), float(dragger.turnTime)};
    };
    EXPECT_EQ(attributesOf(t.firstPlayer), (Attributes{4, 300, 0.8f, 12, 30}));
    // The extra length 0 stands for the default, which is 5.
    EXPECT_EQ(attributesOf(t.secondPlayer), (Attributes{3, 250, 0.5f, 5, 30}))
        << "the first striker replaces an unknown one";

    users.opp_vcode = FirstWithTurnTimes;
    Set_Striker_Attributes(t.match, users);
    EXPECT_EQ(t.firstPlayer.turnTime, 40) << "both versions know the strikers' own times";
    EXPECT_EQ(t.secondPlayer.turnTime, 20);

    users.striker1 = StrikerAttributes{.id = 7,
                                       .mass = 5,
                                       .forceFactor = 200,
                                       .friction = 0.1f,
                                       .bounciness = 0.9f,
                                       .aimLength = 3,
                                       .turnSeconds = 25};
    Set_Striker_Attributes(t.match, users);
    EXPECT_EQ(attributesOf(t.firstPlayer), (Attributes{5, 200, 0.9f, 3, 25}))
        << "the attributes stored in the match have priority";

    for (auto type : membersOf<GameTypeEnum>()) {
        matchByHand().GameType = type;
        if (chosenMatch().IsOnlineMode()) continue;
        users.striker1->mass = 9;
        Set_Striker_Attributes(t.match, users);
        Set_PlayerStriker(t.firstPlayer, *users.striker1);
        EXPECT_EQ(t.firstPlayer.striker.body().material().mass, 5)
            << nameOf(type) << ": offline modes use the default striker";
    }
}

} // namespace
