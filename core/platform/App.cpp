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
    root->created = root->awake = root->hasStarted = true;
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
    Enter in(*this);
    ++frameNumber;
    realSeconds += seconds;
    wallClock = utc;
    std::erase_if(pauseHolders, [](auto& h) { return !h; });
    double gameStep = std::min(seconds, LongestFrame);
    screenSeconds += gameStep;
    frameSeconds = pauseHolders.empty() ? gameStep * timeScale : 0;
    gameSeconds += frameSeconds;

    enableNewObjects();
    startObjects();
    runPhysics();
    runPosted();
    startObjects();
    forEachAwake(Object::Frame, [](Object& o) { o.frame(); });
    runDelayedCalls();
    resumeRoutines(false);
    forEachAwake(Object::LateFrame, [](Object& o) { o.lateFrame(); });
    resumeRoutines(true);
    deleteDestroyed();
    sceneList->openNext();
    prefs->tick(realSeconds);
}

template <class F> void App::forEachAwake(uint8_t neededCall, F&& action) {
    for (size_t i = 0; i < objects.size(); ++i) {
        auto* o = objects[i];
        if (o && o->awake && o->hasStarted && !o->dying && (o->neededCalls & neededCall))
            callSafely([&] { action(*o); });
    }
}

void App::runPhysics() {
    unsimulatedSeconds += frameSeconds;
    while (unsimulatedSeconds >= PhysicsStep - 1e-9) {
        unsimulatedSeconds = std::max(0.0, unsimulatedSeconds - PhysicsStep);
        forEachAwake(Object::Physics, [](Object& o) { o.physicsStep(); });
        forEachAwake(Object::Solve, [](Object& o) { o.solve(); });
    }
}

void App::post(std::function<void()> action) { postedActions.push_back(std::move(action)); }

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
    Enter in(*this);
    auto open = openScreens;
    for (size_t i = open.size(); i-- > 0;) {
        bool isHandled = false;
        if (std::find(openScreens.begin(), openScreens.end(), open[i]) != openScreens.end() &&
            open[i]->isAwake() && !open[i]->isDestroyed())
            callSafely([&] { isHandled = open[i]->back(); });
        if (isHandled) return true;
    }
    return false;
}

void App::pauseTime(Object* holder) { pauseHolders.push_back(holder); }

void App::resumeTime(Object* holder) {
    std::erase_if(pauseHolders, [&](auto& h) { return h.get() == holder; });
}

void App::notifyLanguageChanged() {
    Enter in(*this);
    for (size_t i = 0; i < objects.size(); ++i)
        if (auto* o = objects[i]) callSafely([&] { o->languageChanged(); });
}

// --- Objects

void App::addImplementation(std::type_index role, Player player) {
    if (player.owner->dying) return;
    if (implementations.emplace(role, player).second)
        ++player.owner->providedRoles;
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
    while (!newObjects.empty()) {
        auto activated = std::exchange(newObjects, {});
        for (auto& o : activated)
            if (o) o->created = true;
        for (auto& o : activated)
            if (o) o->updateAwake(!o->parentObject || o->parentObject->awake);
    }
}

void App::startObjects() {
    while (!unstarted.empty()) {
        auto starting = std::exchange(unstarted, {});
        for (auto& o : starting)
            if (o && o->awake && !std::exchange(o->hasStarted, true)) callSafely([&] { o->started(); });
    }
}

void App::deleteDestroyed() {
    while (!dying.empty()) {
        auto* destroyed = dying.front();
        destroyed->shutDown();
        auto& siblings = destroyed->parentObject->owned;
        auto it =
            std::find_if(siblings.begin(), siblings.end(), [&](auto& o) { return o.get() == destroyed; });
        if (it == siblings.end()) throw std::logic_error("destroy() is only for objects created with make()");
        auto last = std::move(*it);
        siblings.erase(it);
    }
    std::erase_if(runningRoutines, [](auto& r) { return r->isStopped && !r->isStepping; });
    if (!nullObjects) return;
    std::erase(objects, nullptr);
    for (size_t i = 0; i < objects.size(); ++i) objects[i]->appIndex = i;
    nullObjects = 0;
}

// --- Delayed calls and routines

void App::runDelayedCalls() {
    for (auto it = delayedCalls.begin(); it != delayedCalls.end() && it->first <= gameSeconds;) {
        if (it->second.createdInFrame == frameNumber || it->second.owner->dying) {
            ++it;
            continue;
        }
        auto call = std::move(it->second);
        delayedCalls.erase(it);
        --call.owner->pendingCalls;
        callSafely(call.action);
        it = delayedCalls.begin();
    }
}

void App::resumeRoutines(bool isEndOfFrame) {
    for (size_t i = 0; i < runningRoutines.size(); ++i) {
        auto& routine = *runningRoutines[i];
        if (routine.isStopped || routine.isStepping || routine.owner->dying) continue;
        bool isDue = false;
        switch (routine.task.wait.kind) {
        case Wait::EndOfFrame:
            isDue = isEndOfFrame;
            break;
        case Wait::Frame:
            isDue = !isEndOfFrame && routine.lastStepFrame < frameNumber;
            break;
        case Wait::Seconds:
            isDue = !isEndOfFrame && routine.lastStepFrame < frameNumber && routine.resumeAt <= gameSeconds;
            break;
        case Wait::Until:
            isDue = !isEndOfFrame && routine.lastStepFrame < frameNumber && routine.task.wait.isDone();
            break;
        }
        if (isDue) resumeRoutine(routine);
    }
}

void App::resumeRoutine(RunningRoutine& routine) {
    routine.isStepping = true;
    routine.task.innermost.resume();
    routine.isStepping = false;
    if (routine.task.error) {
        callSafely([&] { std::rethrow_exception(routine.task.error); });
        endRoutine(routine);
    } else if (!routine.task.innermost || routine.isStopped) {
        endRoutine(routine);
    } else {
        routine.lastStepFrame = frameNumber;
        routine.resumeAt = gameSeconds + routine.task.wait.seconds;
    }
}

// Ends a routine. If the routine is running at this moment, `step` destroys its coroutine later.
void App::endRoutine(RunningRoutine& routine) {
    if (!std::exchange(routine.isStopped, true)) --routine.owner->runningRoutines;
    if (!routine.isStepping) routine.coroutine = Routine();
}

// --- Scenes and screens

std::string Scenes::refusal(const std::string& wanted) const {
    if (!has(wanted)) return "no scene is called " + wanted;
    if (auto& fits = entries.at(wanted).canOpen; fits && !fits())
        return "scene " + wanted + " refused: it doesn't fit the choices of the player";
    return nextName.empty() ? "" : "scene " + wanted + " refused: " + nextName + " is about to open";
}

bool Scenes::load(const std::string& wanted) {
    auto reason = refusal(wanted);
    if (reason.empty())
        nextName = wanted;
    else
        has(wanted) ? logLine(reason) : logFailure(reason);
    return reason.empty();
}

void Scenes::openNext() {
    if (nextName.empty()) return;
    if (currentRoot) {
        currentRoot->destroy();
        app.deleteDestroyed();
    }
    previousName = std::exchange(currentName, std::exchange(nextName, {}));
    currentRoot = &app.make<Object>();
    ++openedCount;
    ++app.makeDepth;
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
