#include "platform/App.h"

#include "platform/Device.h"
#include "platform/Log.h"
#include "platform/PreferenceStore.h"
#include "platform/Scenes.h"
#include "platform/Screen.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace {
// The `App` whose frame is running on this thread. No other mutable state exists outside an `App`.
thread_local App* current = nullptr;

constexpr double LongestFrame = 0.33;
constexpr double RoundingError = 1e-9; ///< seconds by which a sum of frame times may be too small
constexpr int MostInputs = 10000;
} // namespace

App* currentApp() { return current; }

App& app() {
    if (!current) throw std::logic_error("no game is running here: enter one with App::Enter");
    return *current;
}

App::Enter::Enter(App& app) : previous(std::exchange(current, &app)) {}
App::Enter::~Enter() { current = previous; }

void logLine(std::string_view line) {
    if (current)
        current->log(line);
    else
        std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}

void logFailure(std::string_view line) {
    if (current) ++current->failureCount;
    logLine(line);
}

std::string exceptionLine(std::string_view message) {
    return "EXCEPTION | Messagge: " + std::string(message) + " Stacktace: ";
}

App::App(Options options)
    : appOptions(std::move(options)), wallClock(appOptions.utc), generator(appOptions.seed),
      deviceFacts(std::make_unique<Device>()), sceneList(std::make_unique<Scenes>(*this)) {
    Enter in(*this);
    prefs = std::make_unique<PreferenceStore>(appOptions.data, [this](std::string_view line) { log(line); });
    root = std::make_unique<Object>();
    root->isCreated = root->awake = root->hasStarted = true;
}

App::~App() {
    Enter in(*this);
    root->shutDown();
    root.reset();
    postedActions.clear();
    singletons.clear();
    prefs->flush();
}

void App::log(std::string_view line) {
    if (appOptions.log)
        appOptions.log(line);
    else
        std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}

void App::tick(double seconds, int64_t utc) {
    Enter in(*this); // until the function returns, `app()` returns this `App`
    ++frameNumber;
    realSeconds += seconds;
    wallClock = utc;
    std::erase_if(pauseHolders, [](auto& holder) { return !holder; }); // those that were destroyed
    double gameStep = std::min(seconds, LongestFrame);
    screenSeconds += gameStep; // for screens, which also move while the game is paused
    frameSeconds = pauseHolders.empty() ? gameStep * timeScale : 0;
    gameSeconds += frameSeconds;

    enableNewObjects();
    startObjects();
    runPhysics();
    runPosted();
    startObjects(); // objects that the two calls above have created
    forEachAwake(Object::Frame, [](Object& o) { o.frame(); });
    runDelayedCalls();
    // Most routines continue here. Those that wait for the end of the frame continue after `lateFrame`.
    constexpr bool IsEndOfFrame = true;
    resumeRoutines(!IsEndOfFrame);
    forEachAwake(Object::LateFrame, [](Object& o) { o.lateFrame(); });
    resumeRoutines(IsEndOfFrame);
    deleteDestroyed();
    sceneList->openNext();
    prefs->tick(realSeconds);
}

template <class F> void App::forEachAwake(uint8_t neededCall, F&& action) {
    for (size_t i = 0; i < objects.size(); ++i) {
        auto* o = objects[i];
        if (o && o->awake && o->hasStarted && !o->isDying && (o->neededCalls & neededCall))
            callSafely([&] { action(*o); });
    }
}

void App::runPhysics() {
    unsimulatedSeconds += frameSeconds;
    while (unsimulatedSeconds >= PhysicsStep - RoundingError) {
        unsimulatedSeconds = std::max(0.0, unsimulatedSeconds - PhysicsStep);
        forEachAwake(Object::Physics, [](Object& o) { o.physicsStep(); });
        forEachAwake(Object::Solve, [](Object& o) { o.solve(); });
    }
}

void App::post(std::function<void()> action) { postedActions.push_back(std::move(action)); }

/// Runs the functions passed to `post`, which handle input and responses to requests. They may post further
/// functions, which also run in this frame.
void App::runPosted() {
    for (int count = 0; !postedActions.empty(); ++count) {
        if (count == MostInputs)
            return logFailure(
                "input: answers cause new answers without end; the rest is handled in the next frame");
        auto action = std::move(postedActions.front());
        postedActions.pop_front();
        callSafely(action);
    }
}

void App::pause(bool on) {
    Enter in(*this);
    for (size_t i = 0; i < objects.size(); ++i)
        if (auto* o = objects[i]; o && o->awake) callSafely([&] { o->paused(on); });
    if (on) prefs->flush();
}

void App::focus(bool on) {
    Enter in(*this);
    for (size_t i = 0; i < objects.size(); ++i)
        if (auto* o = objects[i]; o && o->awake) callSafely([&] { o->focused(on); });
}

bool App::back() {
    Enter in(*this); // until the function returns, `app()` returns this `App`
    // This must be a copy: `Screen::back` may open or close screens.
    auto screens = openScreens;
    for (size_t i = screens.size(); i-- > 0;) { // the topmost screen is the last one
        auto* screen = screens[i];
        bool exists = std::find(openScreens.begin(), openScreens.end(), screen) != openScreens.end();
        bool isHandled = false;
        if (exists && screen->isAwake() && !screen->isDestroyed())
            callSafely([&] { isHandled = screen->back(); });
        if (isHandled) return true;
    }
    return false;
}

void App::pauseTime(Object* holder) { pauseHolders.push_back(holder); }

void App::resumeTime(Object* holder) {
    std::erase_if(pauseHolders, [&](auto& each) { return each.get() == holder; });
}

void App::notifyLanguageChanged() {
    Enter in(*this);
    for (size_t i = 0; i < objects.size(); ++i)
        if (auto* o = objects[i]) callSafely([&] { o->languageChanged(); });
}

// --- Objects

/// Registers an implementation of the interface `role`, so that `find` returns it. `Player` contains a
/// pointer to the implementation, and the object that owns it.
void App::addImplementation(std::type_index role, Player implementation) {
    if (implementation.owner->isDying) return;
    bool isFirst = implementations.emplace(role, implementation).second;
    if (isFirst)
        ++implementation.owner->providedRoles; // if not 0, `destroy` unregisters the owner's interfaces
    else
        logFailure(std::string("a second implementation of the interface ") + role.name() +
                   ": the first one stays");
}

void App::addObject(Object& object) {
    object.appIndex = objects.size();
    objects.push_back(&object);
    if (root) newObjects.push_back(&object);
}

void App::enableNewObjects() {
    // Enabled objects may create further objects, so repeat this until there are none.
    while (!newObjects.empty()) {
        auto enabling = std::exchange(newObjects, {});
        for (auto& o : enabling)
            if (o) o->isCreated = true;
        for (auto& o : enabling) {
            if (!o) continue;
            bool isParentAwake = !o->parentObject || o->parentObject->awake;
            o->updateAwake(isParentAwake);
        }
    }
}

void App::startObjects() {
    while (!unstartedObjects.empty()) {
        auto starting = std::exchange(unstartedObjects, {});
        for (auto& o : starting) {
            if (!o || !o->awake || o->hasStarted) continue;
            o->hasStarted = true;
            callSafely([&] { o->started(); });
        }
    }
}

void App::deleteDestroyed() {
    while (!dyingObjects.empty()) {
        auto* destroyed = dyingObjects.front();
        destroyed->shutDown();
        auto& siblings = destroyed->parentObject->owned;
        auto it =
            std::find_if(siblings.begin(), siblings.end(), [&](auto& o) { return o.get() == destroyed; });
        if (it == siblings.end()) throw std::logic_error("destroy() is only for objects created with make()");
        // Remove the object from its parent before it is destroyed. Its destructor removes it from
        // `dyingObjects`.
        auto object = std::move(*it);
        siblings.erase(it);
    }
    std::erase_if(runningRoutines, [](auto& r) { return r->isStopped && !r->isStepping; });
    if (!nullObjects) return;
    // Destroyed objects have left null pointers in the list.
    std::erase(objects, nullptr);
    for (size_t i = 0; i < objects.size(); ++i) objects[i]->appIndex = i;
    nullObjects = 0;
}

// --- Delayed calls and routines

/// Runs the calls of `Object::later` whose delay is over.
void App::runDelayedCalls() {
    for (auto it = delayedCalls.begin(); it != delayedCalls.end() && it->first <= gameSeconds;) {
        // A call never runs in the frame in which it was created.
        if (it->second.createdInFrame == frameNumber || it->second.owner->isDying) {
            ++it;
            continue;
        }
        auto call = std::move(it->second);
        delayedCalls.erase(it);
        --call.owner->pendingCalls;
        callSafely(call.action);
        it = delayedCalls.begin(); // the action may have added or cancelled calls
    }
}

/// Continues the coroutines whose wait is over.
void App::resumeRoutines(bool isEndOfFrame) {
    for (size_t i = 0; i < runningRoutines.size(); ++i) {
        auto& routine = *runningRoutines[i];
        if (routine.isStopped || routine.isStepping || routine.owner->isDying) continue;
        // All waits except `EndOfFrame` end in a later frame than the one in which they began.
        bool isLaterFrame = !isEndOfFrame && routine.lastStepFrame < frameNumber;
        bool isDue = false;
        switch (routine.task.wait.kind) {
        case Wait::EndOfFrame:
            isDue = isEndOfFrame;
            break;
        case Wait::Frame:
            isDue = isLaterFrame;
            break;
        case Wait::Seconds:
            isDue = isLaterFrame && routine.resumeAt <= gameSeconds;
            break;
        case Wait::Until:
            isDue = isLaterFrame && routine.task.wait.isDone();
            break;
        }
        if (isDue) resumeRoutine(routine);
    }
}

void App::resumeRoutine(RunningRoutine& routine) {
    routine.isStepping = true;
    // A routine can wait for another one. `innermost` is the one that runs now, or null after the end.
    routine.task.innermost.resume();
    routine.isStepping = false;
    bool isFinished = !routine.task.innermost;
    if (routine.task.error) {
        callSafely([&] { std::rethrow_exception(routine.task.error); }); // logs the error
        endRoutine(routine);
    } else if (isFinished || routine.isStopped) {
        endRoutine(routine);
    } else {
        routine.lastStepFrame = frameNumber;
        routine.resumeAt = gameSeconds + routine.task.wait.seconds;
    }
}

// Ends a routine. If the routine is running at this moment, `resumeRoutine` destroys its coroutine later.
void App::endRoutine(RunningRoutine& routine) {
    if (!routine.isStopped) --routine.owner->runningRoutines;
    routine.isStopped = true;
    if (!routine.isStepping) routine.coroutine = Routine();
}

// --- Scenes and screens

std::string Scenes::refusal(const std::string& wanted) const {
    if (!has(wanted)) return "no scene is called " + wanted;
    auto& canOpen = entries.at(wanted).canOpen;
    if (canOpen && !canOpen())
        return "scene " + wanted + " refused: it doesn't fit the choices of the player";
    if (!nextName.empty()) return "scene " + wanted + " refused: " + nextName + " is about to open";
    return "";
}

bool Scenes::load(const std::string& wanted) {
    auto reason = refusal(wanted);
    if (reason.empty()) {
        nextName = wanted; // `openNext` opens the scene at the end of the frame
        return true;
    }
    if (has(wanted))
        logLine(reason);
    else
        logFailure(reason); // an unknown name is a mistake; the other refusals are normal
    return false;
}

/// Replaces the current scene with the one that `load` has chosen.
void Scenes::openNext() {
    if (nextName.empty()) return;
    if (currentRoot) {
        currentRoot->destroy();
        app.deleteDestroyed();
    }
    previousName = currentName;
    currentName = nextName;
    nextName.clear();
    currentRoot = &app.make<Object>();
    ++openedCount;
    ++app.makeDepth; // so that no object is enabled before the whole scene exists
    app.callSafely([&] { entries[currentName].make(*currentRoot); });
    --app.makeDepth;
    app.enableNewObjects();
    if (onLoaded) onLoaded();
    // Start the objects of the new scene now, because it is drawn with this frame. Otherwise the player would
    // see it half set up.
    app.startObjects();
}

void App::addScreen(Screen& screen) {
    auto at = std::upper_bound(openScreens.begin(), openScreens.end(), &screen,
                               [](Screen* a, Screen* b) { return a->layer < b->layer; });
    openScreens.insert(at, &screen);
    if (onScreensChanged) onScreensChanged();
}

void App::removeScreen(Screen& screen) {
    std::erase(openScreens, &screen);
    if (onScreensChanged) onScreensChanged();
}
