#pragma once

#include "platform/Log.h"
#include "platform/Object.h"
#include "platform/Random.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

class PreferenceStore;
class Scenes;
class Screen;
struct Device;

/// One running copy of the app. `App` owns everything that lives as long as the process, and runs the frames.
///
/// `App` runs on one thread and never reads the system's clock: `tick` receives the time. A process can have
/// several `App`s and step them in turn.
class App {
public:
    struct Options {
        std::string data = {};   ///< folder for all stored data; if empty, nothing is stored
        std::string assets = {}; ///< folder of texts, images and sounds
        uint64_t seed = 1;       ///< seed of all random numbers
        int64_t utc = 0;         ///< wall clock at the start, in Unix milliseconds
        std::function<void(std::string_view)> log =
            {}; ///< receives log lines; if empty, they go to standard error
    };
    explicit App(Options options);
    ~App();
    App(const App&) = delete;

    /// Makes `app` this thread's current `App` while the `Enter` object exists. Needed for all code that runs
    /// outside `App::tick`.
    class Enter {
    public:
        explicit Enter(App& app);
        ~Enter();

    private:
        App* previous;
    };

    // --- Frames

    static constexpr double PhysicsStep = 0.02;

    /// Runs one frame, in this order: physics steps, functions passed to `post`, `Object::frame`, delayed
    /// calls, routines, `Object::lateFrame`. `seconds` is the frame's length, `utc` the wall clock in Unix
    /// milliseconds.
    void tick(double seconds, int64_t utc);
    /// Runs a function later, after the physics steps of a frame. Used for input, and for responses to
    /// requests.
    void post(std::function<void()> action);
    void pause(bool on);
    void focus(bool on);
    /// Passes a press of the back key to the open screens, topmost first. Returns true if a screen has
    /// handled it.
    bool back();

    // --- Time and random numbers

    /// Game time since the start, in seconds. It stops while `pauseTime` is in effect, and `timeScale`
    /// changes its speed.
    double time() const { return gameSeconds; }
    /// Like `time`, but ignores `timeScale`, and continues while the game is paused by `pauseTime`. Used for
    /// screens above a paused game.
    double screenTime() const { return screenSeconds; }
    /// Length of this frame, in seconds of game time.
    double frameTime() const { return frameSeconds; }
    /// Real seconds since the start. Pauses and `timeScale` don't change them.
    double realTime() const { return realSeconds; }
    /// Wall clock, in Unix milliseconds.
    int64_t utc() const { return wallClock; }
    /// Game seconds per real second; 1 is normal.
    double timeScale = 1;
    /// Time since the last physics step, as a part of `PhysicsStep` from 0 to 1. Used to draw smooth
    /// movement.
    double stepFraction() const { return unsimulatedSeconds / PhysicsStep; }
    /// Pauses the game time until `resumeTime` is called or `holder` is destroyed. For example, a full-screen
    /// advert pauses a match.
    void pauseTime(Object* holder);
    void resumeTime(Object* holder);
    Random& random() { return generator; }

    // --- Objects, interfaces and session state

    /// Creates an object that outlives all scenes.
    template <class T, class... Args> T& make(Args&&... args) {
        return root->make<T>(std::forward<Args>(args)...);
    }
    /// Returns this `App`'s only object of type `T`, and creates it at the first call. Used for data of the
    /// session, such as `UserPrefs`.
    template <class T> T& singleton() {
        auto& slot = singletons[typeid(T)];
        if (!slot) slot = std::make_shared<T>();
        return *static_cast<T*>(slot.get());
    }
    /// Returns the object that implements the interface `Role`, or null.
    template <class Role> Role* find() const {
        auto it = implementations.find(typeid(Role));
        return it == implementations.end() ? nullptr : static_cast<Role*>(it->second.pointer);
    }
    Scenes& scenes() { return *sceneList; }
    /// Open screens, lowest first.
    const std::vector<Screen*>& screens() const { return openScreens; }
    /// Called when a screen opens or closes.
    std::function<void()> onScreensChanged;
    Device& device() { return *deviceFacts; }
    PreferenceStore& preferences() { return *prefs; }
    const Options& options() const { return appOptions; }
    /// Folder of all stored data; empty if nothing is stored.
    const std::string& dataFolder() const { return appOptions.data; }

    /// Calls `languageChanged` of every object.
    void notifyLanguageChanged();
    void log(std::string_view line);
    /// Number of failures logged so far.
    int failures() const { return failureCount; }

private:
    friend class Object;
    friend class Scenes;
    friend class Screen;
    friend void logFailure(std::string_view);

    struct DelayedCall {
        Object* owner;
        std::string name;
        std::function<void()> action;
        int64_t createdInFrame;
    };
    struct RunningRoutine {
        Object* owner;
        std::string name;
        Routine coroutine;
        Routine::Task task;
        double resumeAt = 0;
        int64_t lastStepFrame = 0;
        bool isStepping = false, isStopped = false;
    };
    struct Player {
        void* pointer;
        Object* owner;
    };

    /// Calls `action`. If it throws an exception, the exception is logged, and the app continues.
    template <class F> void callSafely(F&& action);
    template <class F> void forEachAwake(uint8_t neededCall, F&& action);
    void addImplementation(std::type_index role, Player implementation);
    void addObject(Object& object);
    void enableNewObjects();
    void startObjects();
    void runPhysics();
    void runPosted();
    void runDelayedCalls();
    void resumeRoutines(bool isEndOfFrame);
    void resumeRoutine(RunningRoutine& running);
    void endRoutine(RunningRoutine& running);
    void deleteDestroyed();
    void addScreen(Screen& screen);
    void removeScreen(Screen& screen);

    Options appOptions;
    App* entered = nullptr;
    double gameSeconds = 0, screenSeconds = 0, frameSeconds = 0, realSeconds = 0, unsimulatedSeconds = 0;
    int64_t frameNumber = 0, wallClock = 0;
    int failureCount = 0;
    Random generator;
    std::unique_ptr<Device> deviceFacts;
    std::unique_ptr<PreferenceStore> prefs;
    std::unordered_map<std::type_index, std::shared_ptr<void>> singletons;
    std::unordered_map<std::type_index, Player> implementations;
    std::unique_ptr<Scenes> sceneList;

    std::vector<Object*>
        objects; ///< in order of creation; destroyed objects are null until the end of the frame
    size_t nullObjects = 0;
    std::vector<Ref<Object>> newObjects, unstartedObjects;
    Object* nextParent = nullptr; ///< parent of the object that is being created
    int makeDepth = 0;
    std::vector<Object*> dyingObjects;
    std::multimap<double, DelayedCall> delayedCalls;
    std::vector<std::unique_ptr<RunningRoutine>> runningRoutines;
    std::deque<std::function<void()>> postedActions;
    std::vector<Ref<Object>> pauseHolders;
    std::vector<Screen*> openScreens;
    std::unique_ptr<Object> root;
};

/// Returns the `App` whose frame is running. Throws if there is none.
App& app();
/// Returns the `App` whose frame is running, or null.
App* currentApp();

/// Returns the object that implements the interface `Role` in the current `App`, or null.
template <class Role> Role* find() { return app().find<Role>(); }

template <class F> void App::callSafely(F&& action) {
    try {
        action();
    } catch (const std::exception& e) {
        logFailure(exceptionLine(e.what()));
    }
}

template <class T, class... Args> T& Object::make(Args&&... args) {
    App::Enter in(app());
    auto& game = app();
    auto previousParent = std::exchange(game.nextParent, this);
    ++game.makeDepth;
    std::unique_ptr<T> newObject;
    try {
        newObject = std::make_unique<T>(std::forward<Args>(args)...);
    } catch (...) {
        game.nextParent = previousParent;
        --game.makeDepth;
        throw;
    }
    game.nextParent = previousParent;
    T& object = *newObject;
    owned.push_back(std::move(newObject));
    --game.makeDepth;
    // Objects are enabled together, at the end of the outermost `make`.
    if (game.makeDepth == 0) game.enableNewObjects();
    return object;
}

template <class Role> void Object::provide(Role& implementation) {
    app().addImplementation(typeid(Role), {&implementation, this});
}
