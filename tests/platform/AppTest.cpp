/*
 * Drives a real App frame by frame and checks the order of what its objects get to do, from
 * lifecycle and frame calls to routines, replies, signals, scenes and screens. The fixture gives
 * each test its own App, and small recorder objects append text to the shared `events`, which the
 * tests compare with the expected list. Frames come from runFrame() and run(), so a check without
 * a frame before it shows what happens at once, and one after a frame shows what was put off.
 * Exceptions and rejected registrations don't stop a test; they are counted in failures().
 */
#include "platform/App.h"
#include "platform/Reply.h"
#include "platform/Scenes.h"
#include "platform/Screen.h"
#include "platform/Steps.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Lines = std::vector<std::string>;

struct AppTest : testing::Test {
    Lines events; ///< what happened so far, as text
    // Filled by the callback that `game` gets. Both lists are declared before `game`, because
    // members are created in this order and destroyed in reverse, so they exist as long as the App
    // can write to them.
    Lines log;
    App game{{.data = "", .assets = "assets", .log = [this](auto line) { log.emplace_back(line); }}};
    // Refers to `game`, and so has to be declared after it.
    App::Enter in{game};

    // Moves the UTC time on by as many milliseconds as the frame lasts: the default of 0.01
    // seconds adds 10. The cast drops fractions of a millisecond.
    void runFrame(double seconds = 0.01) { game.tick(seconds, game.utc() + int64_t(seconds * 1000)); }
    // Runs frames of 10 ms. Adding 0.5 rounds the number of frames: 0.29 * 100 is slightly less
    // than 29 in floating point, and would otherwise become 28 frames.
    void run(double seconds) {
        for (int frames = int(seconds * 100 + 0.5); frames > 0; --frames) runFrame();
    }
};

/// Records when its functions are called, such as "child started".
struct LifecycleRecorder : Object {
    // The parameter `name` is empty after the move, but record() reads the member.
    LifecycleRecorder(Lines& events, std::string name) : events(events), name(std::move(name)) {
        record("created");
    }
    void record(const std::string& event) { events.push_back(name + " " + event); }
    void enabled() override { record("enabled"); }
    void started() override { record("started"); }
    void disabled() override { record("disabled"); }
    void destroyed() override { record("destroyed"); }
    Lines& events;
    std::string name;
};

// Makes its child while it is being constructed itself. The base class comes first, so "parent
// created" is recorded before "child created".
struct RecorderWithChild : LifecycleRecorder {
    explicit RecorderWithChild(Lines& events)
        : LifecycleRecorder(events, "parent"), child(&make<LifecycleRecorder>(events, "child")) {}
    LifecycleRecorder* child;
};

// Each phase reaches the parent before its child. The whole tree is created before the first
// enabled() call, which still happens inside make(), whereas started() waits for a frame.
TEST_F(AppTest, ObjectsAreEnabledStartedAndDestroyedInOrder) {
    auto& parent = game.make<RecorderWithChild>(events);
    EXPECT_THAT(events, ElementsAre("parent created", "child created", "parent enabled", "child enabled"));

    events.clear();
    // Runs two frames, so that a repeated started() would show up in the list.
    run(0.02);
    EXPECT_THAT(events, ElementsAre("parent started", "child started"));

    events.clear();
    parent.setActive(false);
    parent.setActive(true);
    EXPECT_THAT(events, ElementsAre("parent disabled", "child disabled", "parent enabled", "child enabled"));

    events.clear();
    Ref<LifecycleRecorder> child = parent.child;
    EXPECT_TRUE(child);
    parent.destroy();
    EXPECT_FALSE(child) << "a `Ref` to it is null at once, although it exists until the end of the frame";
    // destroy() itself calls neither disabled() nor destroyed(). Both follow in the next
    // runFrame(), first for the parent and then for the child.
    EXPECT_THAT(events, IsEmpty());
    runFrame();
    EXPECT_THAT(events,
                ElementsAre("parent disabled", "parent destroyed", "child disabled", "child destroyed"));
}

// Records each kind of call under its own text, so that a single list shows the order within a
// frame.
struct FrameRecorder : Object {
    FrameRecorder(Lines& events) : events(events) {}
    void frame() override { events.push_back("frame"); }
    void lateFrame() override { events.push_back("late frame"); }
    void physicsStep() override { events.push_back("physics step"); }
    void solve() override { events.push_back("solve"); }
    // Has no end of its own. It records once when it is started, and again each time it is resumed
    // after nextFrame().
    Routine recordEachFrame() {
        for (;;) {
            events.push_back("routine");
            co_await nextFrame();
        }
    }
    Lines& events;
};

TEST_F(AppTest, FrameCallsEverythingInOrder) {
    auto& object = game.make<FrameRecorder>(events);
    object.run("record", object.recordEachFrame());
    object.later("record", 0, [&] { events.push_back("delayed call"); });
    game.post([&] { events.push_back("posted input"); });
    events.clear(); // the first step of the routine has run already

    // Slightly longer than two physics steps, so that rounding can't turn them into one. The rest
    // is too short for a third step.
    runFrame(2 * App::PhysicsStep + 0.001);
    EXPECT_THAT(events, ElementsAre("physics step", "solve", "physics step", "solve", "posted input", "frame",
                                    "delayed call", "routine", "late frame"));
}

// Two calls share the name "cancelled" and the same delay. The one added first runs first and
// cancels the name, which must also drop the other, although it is due in the same frame.
TEST_F(AppTest, DelayedCallsCanBeCancelledAndEndWithTheirOwner) {
    auto& object = game.make<Object>();
    auto& destroyedObject = game.make<Object>();
    int nestedCalls = 0;
    object.later("cancelled", 0.5, [&] {
        events.push_back("first call");
        object.cancel("cancelled");
    });
    object.later("cancelled", 0.5, [&] { events.push_back("cancelled call"); });
    // Adds a call while the delayed calls are being run. If it ran in the same frame, a call that
    // adds itself again with a delay of 0 would keep that frame from ending.
    object.later("outer", 0, [&] { object.later("nested", 0, [&] { ++nestedCalls; }); });
    destroyedObject.later("call", 0.2, [&] { events.push_back("call for a destroyed object"); });
    destroyedObject.destroy();

    runFrame();
    EXPECT_EQ(nestedCalls, 0) << "a delay of 0 means the next frame";
    runFrame();
    EXPECT_EQ(nestedCalls, 1);

    object.setActive(false); // doesn't affect delayed calls
    // Now 0.42 seconds have passed: more than the 0.2 of the destroyed object's call, but less
    // than the 0.5 of the two named "cancelled". The next run reaches 0.62.
    run(0.4);
    EXPECT_THAT(events, IsEmpty());
    EXPECT_TRUE(object.isPending("cancelled"));
    run(0.2);
    EXPECT_THAT(events, ElementsAre("first call"));
}

struct RoutineRecorder : Object {
    explicit RoutineRecorder(Lines& events) : events(events) {}
    // Takes the name by value, because a coroutine keeps its own copy of such a parameter. A
    // reference could outlive its string during the wait.
    Routine Inner(std::string name) {
        events.push_back(name + " begins");
        co_await seconds(0.1);
        events.push_back(name + " ends");
    }
    // Awaiting another routine continues here only after that one has ended, so the two inner ones
    // run one after the other.
    Routine Outer() {
        co_await Inner("first");
        co_await Inner("second");
        events.push_back("outer ends");
    }
    // Ends itself and its owner while it is running. The next line still runs, since a coroutine
    // is left only where it suspends, but it must not be resumed after nextFrame(), when its owner
    // is gone.
    Routine DestroyingItsOwner() {
        stopAll();
        destroy();
        events.push_back("owner destroyed");
        co_await nextFrame();
        events.push_back("continued without owner");
    }
    // Waits first, so that the exception is thrown during a frame and not inside run().
    Routine Failing() {
        co_await nextFrame();
        throw std::runtime_error("oops");
    }
    Lines& events;
};

TEST_F(AppTest, RoutinesNestAndEnd) {
    auto& object = game.make<RoutineRecorder>(events);
    object.run("Outer", object.Outer());
    EXPECT_THAT(events, ElementsAre("first begins"));
    // The two inner waits take 0.1 seconds each, so 0.3 seconds are enough for the whole routine.
    run(0.3);
    EXPECT_THAT(events,
                ElementsAre("first begins", "first ends", "second begins", "second ends", "outer ends"));
    EXPECT_FALSE(object.isRunning("Outer"));

    // The same routine can run twice at once under different names, and stop() ends only the one
    // it names.
    object.run("stopped", object.Outer());
    object.run("other", object.Outer());
    object.stop("stopped");
    EXPECT_FALSE(object.isRunning("stopped")) << "a stopped routine ends at once";
    EXPECT_TRUE(object.isRunning("other"));
    object.stopAll();

    events.clear();
    object.run("Outer", object.Outer());
    object.setActive(false);
    object.setActive(true);
    run(0.3);
    EXPECT_THAT(events, ElementsAre("first begins")) << "deactivating an object ends its routines";

    events.clear();
    object.run("Failing", object.Failing());
    run(0.02);
    EXPECT_EQ(game.failures(), 1);
    EXPECT_THAT(log, ElementsAre("EXCEPTION | Messagge: oops Stacktace: "))
        << "the format for all exceptions";

    object.run("DestroyingItsOwner", object.DestroyingItsOwner());
    run(0.02);
    // `events` was cleared before Failing ran, and Failing records nothing, so this text comes
    // from the last routine alone.
    EXPECT_THAT(events, ElementsAre("owner destroyed"));
}

TEST_F(AppTest, ReplyArrivesOnceLaterAndOnlyAtALivingObject) {
    auto& asker = game.make<Object>();
    std::vector<int> answers;
    Reply<int> reply{&asker, [&](int answer) { answers.push_back(answer); }};
    reply(1);
    reply(2);
    EXPECT_THAT(answers, IsEmpty()) << "a reply never arrives inside the call";
    runFrame();
    EXPECT_THAT(answers, ElementsAre(1)) << "a second reply is ignored";

    // The asker is destroyed between the creation of the reply and its use, so the answer 3 is
    // dropped.
    Reply<int> replyToDestroyedObject{&asker, [&](int answer) { answers.push_back(answer); }};
    asker.destroy();
    replyToDestroyedObject(3);
    runFrame();
    EXPECT_THAT(answers, ElementsAre(1));
}

/// An interface, and an object that implements it.
struct Bell {
    virtual void ring() = 0;
};
struct CountingBell : Object, Bell {
    // Registers the object as the Bell that find() returns. The count lives outside the object, so
    // a test can read it after destroying the bell.
    explicit CountingBell(int& rings) : rings(rings) { provide<Bell>(*this); }
    void ring() override { ++rings; }
    int& rings;
};

TEST_F(AppTest, InterfaceEndsWithItsImplementation) {
    int rings = 0;
    EXPECT_EQ(find<Bell>(), nullptr);
    auto& bell = game.make<CountingBell>(rings);
    find<Bell>()->ring();
    EXPECT_EQ(rings, 1);
    bell.destroy();
    // No frame has run since destroy(), so the interface is gone at once and not only at the end
    // of the frame.
    EXPECT_EQ(find<Bell>(), nullptr);
}

TEST_F(AppTest, SecondImplementationOfAnInterfaceIsAFailure) {
    int firstRings = 0, secondRings = 0;
    auto& first = game.make<CountingBell>(firstRings);
    auto& second = game.make<CountingBell>(secondRings);
    EXPECT_EQ(game.failures(), 1) << "the second implementation is reported, and not used";
    find<Bell>()->ring();
    // Destroying the bell that was refused must leave the registration of the first one alone.
    second.destroy();
    find<Bell>()->ring();
    EXPECT_EQ(firstRings, 2) << "the first implementation stays";

    first.destroy(); // a new implementation can replace it immediately
    game.make<CountingBell>(secondRings);
    find<Bell>()->ring();
    EXPECT_EQ(secondRings, 1);
    EXPECT_EQ(game.failures(), 1);
}

// Leave is added first but runs last, because run() follows the order of the enumerators. Of the
// two steps for Wake, the first is kept and the second is counted as a failure.
TEST_F(AppTest, StepsRunByRankWhateverTheOrderOfAdding) {
    enum class Morning { Wake, Wash, Leave };
    steps<Morning>().add(Morning::Leave, [&] { events.push_back("leave"); });
    steps<Morning>().add(Morning::Wake, [&] { events.push_back("wake"); });
    steps<Morning>().add(Morning::Wake, [&] { events.push_back("second step of the same rank"); });
    EXPECT_EQ(game.failures(), 1) << "each rank can have only one step";
    steps<Morning>().run();
    EXPECT_THAT(events, ElementsAre("wake", "leave"));
}

TEST_F(AppTest, SubscriptionsEndWithTheirListener) {
    Signal<int> signal;
    auto& first = game.make<Object>();
    auto& second = game.make<Object>();
    // Destroys the other listener while the signal is still calling its listeners. The signal
    // therefore has to check that a listener is alive right before calling it.
    signal.connect(&first, [&](int number) {
        events.push_back("first listener got " + std::to_string(number));
        second.destroy();
    });
    signal.connect(&second, [&](int) { events.push_back("second listener was called"); });
    signal(1);
    first.destroy();
    signal(2);
    EXPECT_THAT(events, ElementsAre("first listener got 1"));
}

// add() only stores the function that fills a scene. load() returns whether the request was
// accepted, and the function runs in a later frame.
TEST_F(AppTest, OneSceneAtATime) {
    game.scenes().add("One", [&](Object& root) { root.make<LifecycleRecorder>(events, "one"); });
    game.scenes().add("Two", [&](Object& root) { root.make<LifecycleRecorder>(events, "two"); });
    EXPECT_FALSE(game.scenes().load("None")) << "there is no such scene";
    EXPECT_TRUE(game.scenes().load("One"));
    EXPECT_FALSE(game.scenes().load("Two")) << "another scene is being loaded";
    run(0.02);
    EXPECT_EQ(game.scenes().active(), "One");

    events.clear();
    game.scenes().load("Two");
    runFrame();
    EXPECT_THAT(events,
                ElementsAre("one disabled", "one destroyed", "two created", "two enabled", "two started"))
        << "the new scene is drawn in this frame";
}

// The pause is tied to the object given to pauseTime(), and resumeTime() gets the same one. The
// delay of 0.1 seconds counts game time, so none of it passes during the pause.
TEST_F(AppTest, GameTimeStopsWhileTheGameIsPaused) {
    auto& advert = game.make<Object>();
    bool isCalled = false;
    advert.later("call", 0.1, [&] { isCalled = true; });
    game.pauseTime(&advert);
    run(1);
    EXPECT_FALSE(isCalled);
    EXPECT_DOUBLE_EQ(game.time(), 0);
    EXPECT_NEAR(game.screenTime(), 1, 1e-9) << "screens still move";

    game.resumeTime(&advert);
    run(0.2);
    EXPECT_TRUE(isCalled);
}

// --- Screens

struct PlayerRow : Row {
    // Sets the text of the member declared below, which is possible because all members exist
    // before the constructor's body runs.
    explicit PlayerRow(std::string player) { name = player; }
    Text name{*this, "name"};
    Button accept{*this, "accept"};
};
struct PlayersScreen : Screen {
    PlayersScreen() : Screen("PlayersScreen", Layer::Scene) {}
    List<PlayerRow> players{*this, "players"};
    Slider slider{*this, "slider", -1, 1};
};
struct Question : Screen {
    Question() : Screen("Question", Layer::Popup) {
        modal = true;
        // The screen destroys itself from its own button's handler. It exists until the end of the
        // frame, so the handler can return normally.
        yes.onClick = [this] { destroy(); };
    }
    Button yes{*this, "yes"};
};

TEST_F(AppTest, ButtonsHavePathsAndCanBePressedUnlessCoveredOrHidden) {
    auto& screen = game.make<PlayersScreen>();
    screen.players.add("Ann");
    auto& bob = screen.players.add("Bob");
    EXPECT_EQ(bob.accept.path(), "PlayersScreen.players[1].accept");
    EXPECT_EQ(screen.node("players")->node("[1]"), &bob);
    int clicks = 0;
    bob.accept.onClick = [&] { ++clicks; };
    EXPECT_TRUE(bob.accept.press());

    auto& question = game.make<Question>();
    EXPECT_FALSE(bob.accept.press()) << "the question covers the button";
    EXPECT_TRUE(question.yes.press());
    // No frame has run since the question was answered: a destroyed screen stops covering others
    // at once.
    EXPECT_TRUE(bob.accept.press());

    screen.players.hide();
    EXPECT_FALSE(bob.accept.press());
    screen.players.show();
    // Removing Ann moves Bob from index 1 to 0. His row stays the same object, so the reference
    // `bob` remains valid and only the path changes.
    screen.players.remove(screen.players[0]);
    EXPECT_EQ(bob.accept.path(), "PlayersScreen.players[0].accept");
    // Of the four presses of this button, the one under the question and the one in the hidden
    // list had no effect.
    EXPECT_EQ(clicks, 2);
    runFrame();
    EXPECT_THAT(game.screens(), ElementsAre(&screen));
}

TEST_F(AppTest, ValuesNotifyOnlyOfChanges) {
    auto& screen = game.make<PlayersScreen>();
    std::vector<double> values;
    int changes = 0;
    screen.slider.value.onChange.connect(&screen, [&](double value) { values.push_back(value); });
    screen.slider.value.onChange.connect(&screen, [&](double) { ++changes; });
    screen.slider.value = 0.5;
    screen.slider.value = 0.5;
    // Goes beyond the slider's range of -1 to 1, so the value becomes 1. The repeated 0.5 before
    // it is no change and reaches no listener.
    screen.slider.slide(7);
    EXPECT_THAT(values, ElementsAre(0.5, 1)) << "the slider ends at 1";
    EXPECT_EQ(changes, int(values.size())) << "each listener gets all changes";
}

} // namespace
