#include "platform/App.h"
#include "platform/Reply.h"
#include "platform/Scenes.h"
#include "platform/Screen.h"
#include "platform/Steps.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

using Lines = std::vector<std::string>;

struct Game : testing::Test {
    Lines said, logged;
    App game{{.data = "", .assets = "assets", .log = [this](auto line) { logged.emplace_back(line); }}};
    App::Enter in{game};

    void run(double seconds) {
        for (int n = int(seconds * 100 + 0.5); n > 0; --n) game.tick(0.01, game.utc() + 10);
    }
};

struct Teller : Object {
    Teller(Lines& lines, std::string name) : lines(lines), name(std::move(name)) { say("created"); }
    void say(const std::string& what) { lines.push_back(name + " " + what); }
    void enabled() override { say("enabled"); }
    void started() override { say("started"); }
    void disabled() override { say("disabled"); }
    void destroyed() override { say("destroyed"); }
    Lines& lines;
    std::string name;
};

struct Pair : Teller {
    explicit Pair(Lines& lines) : Teller(lines, "pair"), inner(&make<Teller>(lines, "inner")) {}
    Teller* inner;
};

TEST_F(Game, ObjectsAreEnabledStartedAndDestroyedInOrder) {
    auto& pair = game.make<Pair>(said);
    EXPECT_THAT(said, ElementsAre("pair created", "inner created", "pair enabled", "inner enabled"));
    said.clear();
    run(0.02);
    EXPECT_THAT(said, ElementsAre("pair started", "inner started"));
    said.clear();
    pair.setActive(false);
    pair.setActive(true);
    EXPECT_THAT(said, ElementsAre("pair disabled", "inner disabled", "pair enabled", "inner enabled"));
    said.clear();

    Ref<Teller> inner = pair.inner;
    EXPECT_TRUE(inner);
    pair.destroy();
    EXPECT_FALSE(inner) << "the owner's inner objects are gone at once, too";
    EXPECT_THAT(said, ElementsAre());
    run(0.01);
    EXPECT_THAT(said, ElementsAre("pair disabled", "pair destroyed", "inner disabled", "inner destroyed"));
}

struct Clock : Object {
    Clock(Lines& lines) : lines(lines) {}
    void frame() override { say("frame"); }
    void lateFrame() override { say("late"); }
    void physicsStep() override { say("step"); }
    void solve() override { say("solve"); }
    void say(std::string what) { lines.push_back(std::move(what)); }
    Routine Count() {
        for (int i = 0;; ++i) {
            say("count " + std::to_string(i));
            co_await nextFrame();
        }
    }
    Lines& lines;
};

TEST_F(Game, FrameKeepsItsOrder) {
    auto& clock = game.make<Clock>(said);
    clock.run("Count", clock.Count());
    clock.later("call", 0, [&] { clock.say("call"); });
    game.post([&] { clock.say("input"); });
    said.clear();
    game.tick(0.041, 0);
    EXPECT_THAT(said,
                ElementsAre("step", "solve", "step", "solve", "input", "frame", "call", "count 1", "late"));
}

TEST_F(Game, DelayedCallsWaitAreCancelledAndEndWithTheirOwner) {
    auto& a = game.make<Object>();
    auto& b = game.make<Object>();
    int calls = 0;
    a.later("x", 0.5, [&] {
        said.push_back("first");
        a.cancel("x");
    });
    a.later("x", 0.5, [&] { said.push_back("never"); });
    a.later("y", 0, [&] { a.later("y", 0, [&] { ++calls; }); });
    b.later("z", 0.2, [&] { said.push_back("never"); });
    b.destroy();
    game.tick(0.01, 0);
    EXPECT_EQ(calls, 0) << "a delay of 0 means the next frame";
    game.tick(0.01, 0);
    EXPECT_EQ(calls, 1);
    a.setActive(false);
    run(0.4);
    EXPECT_TRUE(said.empty());
    EXPECT_TRUE(a.isPending("x"));
    run(0.2);
    EXPECT_THAT(said, ElementsAre("first"));
}

struct Walker : Object {
    explicit Walker(Lines& lines) : lines(lines) {}
    Routine Inner(std::string name) {
        lines.push_back(name + " in");
        co_await seconds(0.1);
        lines.push_back(name + " out");
    }
    Routine Outer() {
        co_await Inner("a");
        co_await Inner("b");
        lines.push_back("done");
    }
    Routine Suicide() {
        stopAll();
        destroy();
        lines.push_back("last words");
        co_await nextFrame();
        lines.push_back("never");
    }
    Routine Failing() {
        co_await nextFrame();
        throw std::runtime_error("oops");
    }
    Lines& lines;
};

TEST_F(Game, RoutinesNestAndEnd) {
    auto& walker = game.make<Walker>(said);
    walker.run("Outer", walker.Outer());
    EXPECT_THAT(said, ElementsAre("a in"));
    run(0.3);
    EXPECT_THAT(said, ElementsAre("a in", "a out", "b in", "b out", "done"));
    EXPECT_FALSE(walker.isRunning("Outer"));

    walker.run("one", walker.Outer());
    walker.run("other", walker.Outer());
    walker.stop("one");
    EXPECT_FALSE(walker.isRunning("one")) << "a stopped routine ends at once";
    EXPECT_TRUE(walker.isRunning("other"));
    walker.stopAll();

    said.clear();
    walker.run("Outer", walker.Outer());
    walker.setActive(false);
    walker.setActive(true);
    run(0.3);
    EXPECT_THAT(said, ElementsAre("a in")) << "a routine of a disabled object never continues";

    said.clear();
    walker.run("Failing", walker.Failing());
    run(0.02);
    EXPECT_EQ(game.failures(), 1);
    EXPECT_THAT(logged, ElementsAre("EXCEPTION | Messagge: oops Stacktace: "));

    walker.run("Suicide", walker.Suicide());
    run(0.02);
    EXPECT_THAT(said, ElementsAre("last words"));
}

TEST_F(Game, ReplyArrivesOnceLaterAndOnlyAtALivingObject) {
    auto& asker = game.make<Object>();
    std::vector<int> got;
    Reply<int> reply{&asker, [&](int n) { got.push_back(n); }};
    reply(1);
    reply(2);
    EXPECT_TRUE(got.empty()) << "a reply never arrives inside the call";
    game.tick(0.01, 0);
    EXPECT_THAT(got, ElementsAre(1));

    Reply<int> late{&asker, [&](int n) { got.push_back(n); }};
    asker.destroy();
    late(3);
    game.tick(0.01, 0);
    EXPECT_THAT(got, ElementsAre(1));
}

struct Bell {
    virtual void ring() = 0;
};
struct Ringer : Object, Bell {
    explicit Ringer(int& rings) : rings(rings) { provide<Bell>(*this); }
    void ring() override { ++rings; }
    int& rings;
};

TEST_F(Game, InterfaceEndsWithItsImplementation) {
    int rings = 0;
    EXPECT_EQ(find<Bell>(), nullptr);
    auto& ringer = game.make<Ringer>(rings);
    find<Bell>()->ring();
    EXPECT_EQ(rings, 1);
    ringer.destroy();
    EXPECT_EQ(find<Bell>(), nullptr);
}

TEST_F(Game, SecondImplementationOfAnInterfaceIsAFailure) {
    int first = 0, second = 0;
    auto& ringer = game.make<Ringer>(first);
    auto& intruder = game.make<Ringer>(second);
    EXPECT_EQ(game.failures(), 1);
    find<Bell>()->ring();
    intruder.destroy();
    find<Bell>()->ring();
    EXPECT_EQ(first, 2);

    ringer.destroy(); // a new implementation can replace it immediately
    game.make<Ringer>(second);
    find<Bell>()->ring();
    EXPECT_EQ(second, 1);
    EXPECT_EQ(game.failures(), 1);
}

TEST_F(Game, StepsRunByRankWhateverTheOrderOfTheirFeatures) {
    enum class Morning { Wake, Wash, Leave };
    steps<Morning>().add(Morning::Leave, [&] { said.push_back("leave"); });
    steps<Morning>().add(Morning::Wake, [&] { said.push_back("wake"); });
    steps<Morning>().add(Morning::Wake, [&] { said.push_back("sleep on"); });
    EXPECT_EQ(game.failures(), 1);
    steps<Morning>().run();
    EXPECT_THAT(said, ElementsAre("wake", "leave"));
}

TEST_F(Game, SubscriptionsEndWithTheirListener) {
    Signal<int> signal;
    auto& a = game.make<Object>();
    auto& b = game.make<Object>();
    signal.connect(&a, [&](int n) {
        said.push_back("a" + std::to_string(n));
        b.destroy();
    });
    signal.connect(&b, [&](int n) { said.push_back("b" + std::to_string(n)); });
    signal(1);
    a.destroy();
    signal(2);
    EXPECT_THAT(said, ElementsAre("a1"));
}

TEST_F(Game, OneSceneAtATime) {
    game.scenes().add("One", [&](Object& root) { root.make<Teller>(said, "one"); });
    game.scenes().add("Two", [&](Object& root) { root.make<Teller>(said, "two"); });
    EXPECT_FALSE(game.scenes().load("None"));
    EXPECT_TRUE(game.scenes().load("One"));
    EXPECT_FALSE(game.scenes().load("Two")) << "another scene is being loaded";
    run(0.02);
    EXPECT_EQ(game.scenes().active(), "One");
    said.clear();
    game.scenes().load("Two");
    run(0.01);
    EXPECT_THAT(said,
                ElementsAre("one disabled", "one destroyed", "two created", "two enabled", "two started"))
        << "the new scene is drawn in this frame";
}

TEST_F(Game, GameTimeStopsWhileTheGameIsPaused) {
    auto& advert = game.make<Object>();
    bool called = false;
    advert.later("x", 0.1, [&] { called = true; });
    game.pauseTime(&advert);
    run(1);
    EXPECT_FALSE(called);
    EXPECT_DOUBLE_EQ(game.time(), 0);
    EXPECT_NEAR(game.screenTime(), 1, 1e-9);
    game.resumeTime(&advert);
    run(0.2);
    EXPECT_TRUE(called);
}

// --- Screens

struct Line : Row {
    explicit Line(std::string who) { name = who; }
    Text name{*this, "name"};
    Button accept{*this, "accept"};
};
struct Panel : Group {
    using Group::Group;
    Text title{*this, "title"};
};
struct Board : Screen {
    Board() : Screen("Board", Layer::Scene) {}
    Panel left{*this, "left"};
    List<Line> lines{*this, "lines"};
    Slider base{*this, "base", -1, 1};
};
struct Question : Screen {
    Question() : Screen("Question", Layer::Popup) {
        modal = true;
        yes.onClick = [this] { destroy(); };
    }
    Button yes{*this, "yes"};
};

TEST_F(Game, ControlsAreFoundAndTouched) {
    auto& board = game.make<Board>();
    board.lines.add("Ann");
    auto& bob = board.lines.add("Bob");
    EXPECT_EQ(bob.accept.path(), "Board.lines[1].accept");
    EXPECT_EQ(board.node("lines")->node("[1]"), &bob);
    int clicks = 0;
    bob.accept.onClick = [&] { ++clicks; };
    EXPECT_TRUE(bob.accept.press());

    auto& question = game.make<Question>();
    EXPECT_FALSE(bob.accept.press()) << "the question covers the button";
    EXPECT_TRUE(question.yes.press());
    EXPECT_TRUE(bob.accept.press());
    board.lines.hide();
    EXPECT_FALSE(bob.accept.press());
    board.lines.show();
    board.lines.remove(board.lines[0]);
    EXPECT_EQ(bob.accept.path(), "Board.lines[0].accept");
    EXPECT_EQ(clicks, 2);
    game.tick(0.01, 0);
    EXPECT_THAT(game.screens(), ElementsAre(&board));
}

TEST_F(Game, ValuesNotifyOnlyOfChanges) {
    auto& board = game.make<Board>();
    std::vector<double> seen;
    int changes = 0;
    board.base.value.onChange.connect(&board, [&](double v) { seen.push_back(v); });
    board.base.value.onChange.connect(&board, [&](double) { ++changes; });
    board.base.value = 0.5;
    board.base.value = 0.5;
    board.base.slide(7);
    EXPECT_THAT(seen, ElementsAre(0.5, 1));
    EXPECT_EQ(changes, int(seen.size())) << "each listener gets all changes";
}

} // namespace
