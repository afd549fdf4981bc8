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

App::Enter::Enter(App& app) : before(std::exchange(current, &app)) {}
App::Enter::~Enter() { current = before; }

void logLine(std::string_view line) {
    if (current)
        current->log(line);
    else
        std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}

void logFailure(std::string_view line) {
    if (current) ++current->failed;
    logLine(line);
}

std::string exceptionLine(std::string_view message) {
    return "EXCEPTION | Messagge: " + std::string(message) + " Stacktace: ";
}

App::App(Options options)
    : setup(std::move(options)), wall(setup.utc), generator(setup.seed), facts(std::make_unique<Device>()),
      sceneList(std::make_unique<Scenes>(*this)) {
    Enter in(*this);
    prefs = std::make_unique<PreferenceStore>(setup.data, [this](std::string_view line) { log(line); });
    root = std::make_unique<Object>();
    root->created = root->awake = root->begun = true;
}

App::~App() {
    Enter in(*this);
    root->retire();
    root.reset();
    posted.clear();
    states.clear();
    prefs->flush();
}

void App::log(std::string_view line) {
    if (setup.log)
        setup.log(line);
    else
        std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}

void App::tick(double seconds, int64_t utc) {
    Enter in(*this);
    ++frames;
    real += seconds;
    wall = utc;
    std::erase_if(holders, [](auto& h) { return !h; });
    double step = std::min(seconds, LongestFrame);
    seen += step;
    delta = holders.empty() ? step * timeScale : 0;
    now += delta;

    wake();
    start();
    steps();
    input();
    start();
    each(Object::Frame, [](Object& o) { o.frame(); });
    calls();
    routines(false);
    each(Object::LateFrame, [](Object& o) { o.lateFrame(); });
    routines(true);
    sweep();
    sceneList->change();
    prefs->tick(real);
}

template <class F> void App::each(uint8_t call, F&& what) {
    for (size_t i = 0; i < objects.size(); ++i) {
        auto* o = objects[i];
        if (o && o->awake && o->begun && !o->dying && (o->calls & call)) guard([&] { what(*o); });
    }
}

void App::steps() {
    carried += delta;
    while (carried >= PhysicsStep - 1e-9) {
        carried = std::max(0.0, carried - PhysicsStep);
        each(Object::Physics, [](Object& o) { o.physicsStep(); });
        each(Object::Solve, [](Object& o) { o.solve(); });
    }
}

void App::post(std::function<void()> what) { posted.push_back(std::move(what)); }

void App::input() {
    for (int count = 0; !posted.empty(); ++count) {
        if (count == MostInputs)
            return logFailure(
                "input: answers cause new answers without end; the rest is handled in the next frame");
        auto what = std::move(posted.front());
        posted.pop_front();
        guard(what);
    }
}

void App::pause(bool on) {
    Enter in(*this);
    for (size_t i = 0; i < objects.size(); ++i)
        if (auto* o = objects[i]; o && o->awake) guard([&] { o->paused(on); });
    if (on) prefs->flush();
}

void App::focus(bool on) {
    Enter in(*this);
    for (size_t i = 0; i < objects.size(); ++i)
        if (auto* o = objects[i]; o && o->awake) guard([&] { o->focused(on); });
}

bool App::back() {
    Enter in(*this);
    auto open = openScreens;
    for (size_t i = open.size(); i-- > 0;) {
        bool taken = false;
        if (std::find(openScreens.begin(), openScreens.end(), open[i]) != openScreens.end() &&
            open[i]->isAwake() && !open[i]->isDestroyed())
            guard([&] { taken = open[i]->back(); });
        if (taken) return true;
    }
    return false;
}

void App::hold(Object* holder) { holders.push_back(holder); }

void App::release(Object* holder) {
    std::erase_if(holders, [&](auto& h) { return h.get() == holder; });
}

void App::tellLanguageChanged() {
    Enter in(*this);
    for (size_t i = 0; i < objects.size(); ++i)
        if (auto* o = objects[i]) guard([&] { o->languageChanged(); });
}

// --- Objects

void App::cast(std::type_index role, Player player) {
    if (player.who->dying) return;
    if (players.emplace(role, player).second)
        ++player.who->roles;
    else
        logFailure(std::string("a second implementation of the interface ") + role.name() +
                   ": the first one stays");
}

void App::enlist(Object& object) {
    object.place = objects.size();
    objects.push_back(&object);
    if (root) fresh.push_back(&object);
}

void App::wake() {
    while (!fresh.empty()) {
        auto born = std::exchange(fresh, {});
        for (auto& o : born)
            if (o) o->created = true;
        for (auto& o : born)
            if (o) o->follow(!o->above || o->above->awake);
    }
}

void App::start() {
    while (!unstarted.empty()) {
        auto list = std::exchange(unstarted, {});
        for (auto& o : list)
            if (o && o->awake && !std::exchange(o->begun, true)) guard([&] { o->started(); });
    }
}

void App::sweep() {
    while (!dying.empty()) {
        auto* gone = dying.front();
        gone->retire();
        auto& siblings = gone->above->owned;
        auto it = std::find_if(siblings.begin(), siblings.end(), [&](auto& o) { return o.get() == gone; });
        if (it == siblings.end()) throw std::logic_error("destroy() is only for objects created with make()");
        auto last = std::move(*it);
        siblings.erase(it);
    }
    std::erase_if(running, [](auto& r) { return r->stopped && !r->stepping; });
    if (!holes) return;
    std::erase(objects, nullptr);
    for (size_t i = 0; i < objects.size(); ++i) objects[i]->place = i;
    holes = 0;
}

// --- Delayed calls and routines

void App::calls() {
    for (auto it = pending.begin(); it != pending.end() && it->first <= now;) {
        if (it->second.born == frames || it->second.who->dying) {
            ++it;
            continue;
        }
        auto call = std::move(it->second);
        pending.erase(it);
        --call.who->pendingCalls;
        guard(call.action);
        it = pending.begin();
    }
}

void App::routines(bool atEnd) {
    for (size_t i = 0; i < running.size(); ++i) {
        auto& r = *running[i];
        if (r.stopped || r.stepping || r.who->dying) continue;
        bool due = false;
        switch (r.task.wait.kind) {
        case Wait::EndOfFrame:
            due = atEnd;
            break;
        case Wait::Frame:
            due = !atEnd && r.since < frames;
            break;
        case Wait::Seconds:
            due = !atEnd && r.since < frames && r.until <= now;
            break;
        case Wait::Until:
            due = !atEnd && r.since < frames && r.task.wait.done();
            break;
        }
        if (due) step(r);
    }
}

void App::step(Running& r) {
    r.stepping = true;
    r.task.top.resume();
    r.stepping = false;
    if (r.task.error) {
        guard([&] { std::rethrow_exception(r.task.error); });
        end(r);
    } else if (!r.task.top || r.stopped) {
        end(r);
    } else {
        r.since = frames;
        r.until = now + r.task.wait.seconds;
    }
}

// Ends a routine. If the routine is running at this moment, `step` destroys its coroutine later.
void App::end(Running& r) {
    if (!std::exchange(r.stopped, true)) --r.who->runningRoutines;
    if (!r.stepping) r.routine = Routine();
}

// --- Scenes and screens

std::string Scenes::refusal(const std::string& wanted) const {
    if (!has(wanted)) return "no scene is called " + wanted;
    if (auto& fits = makers.at(wanted).fits; fits && !fits())
        return "scene " + wanted + " refused: it doesn't fit the choices of the player";
    return coming.empty() ? "" : "scene " + wanted + " refused: " + coming + " is about to open";
}

bool Scenes::load(const std::string& wanted) {
    auto why = refusal(wanted);
    if (why.empty())
        coming = wanted;
    else
        has(wanted) ? logLine(why) : logFailure(why);
    return why.empty();
}

void Scenes::change() {
    if (coming.empty()) return;
    if (current) {
        current->destroy();
        app.sweep();
    }
    before = std::exchange(name, std::exchange(coming, {}));
    current = &app.make<Object>();
    ++shown;
    ++app.makings;
    app.guard([&] { makers[name].make(*current); });
    --app.makings;
    app.wake();
    if (onLoaded) onLoaded();
    // Start the objects of the new scene now, because it is drawn with this frame. Otherwise the player would
    // see it half set up.
    app.start();
}

void App::place(Screen& screen) {
    auto at = std::upper_bound(openScreens.begin(), openScreens.end(), &screen,
                               [](Screen* a, Screen* b) { return a->layer < b->layer; });
    openScreens.insert(at, &screen);
    if (onScreensChanged) onScreensChanged();
}

void App::remove(Screen& screen) {
    std::erase(openScreens, &screen);
    if (onScreensChanged) onScreensChanged();
}
