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

/// One running game: everything that lives as long as the process, and the frame that drives it.
///
/// It runs on one thread and asks the machine for nothing: `tick` is told the time. Several can live side by
/// side and are stepped in turn.
class App {
public:
    struct Options {
        std::string data = {};   ///< folder for all that is stored; empty stores nothing
        std::string assets = {}; ///< folder of texts, pictures and sounds
        uint64_t seed = 1;       ///< of all chance
        int64_t utc = 0;         ///< wall clock at the start, Unix milliseconds
        std::function<void(std::string_view)> log = {}; ///< standard error when empty
    };
    explicit App(Options options);
    ~App();
    App(const App&) = delete;

    /// Makes a game the current one: needed around all that happens outside its `tick`.
    class Enter {
    public:
        explicit Enter(App& app);
        ~Enter();

    private:
        App* before;
    };

    // --- The frame

    static constexpr double PhysicsStep = 0.02;

    /// One frame: physics steps, input and answers, frame code, delayed calls and routines, after-frame code.
    /// `seconds` is the frame's length, `utc` the wall clock in Unix milliseconds.
    void tick(double seconds, int64_t utc);
    /// Hands in something from outside: it runs with the next input, never inside this call.
    void post(std::function<void()> what);
    void pause(bool on);
    void focus(bool on);
    /// Offers the back key to the open screens, topmost first.
    bool back();

    // --- Time and chance

    /// Seconds of game time since the start.
    double time() const { return now; }
    /// As game time, but it runs on while the game is held: for what lies over it.
    double screenTime() const { return seen; }
    /// Length of this frame in game time.
    double frameTime() const { return delta; }
    /// Seconds since the start, whatever the game time does.
    double realTime() const { return real; }
    /// Wall clock, Unix milliseconds.
    int64_t utc() const { return wall; }
    /// Game seconds in a real second; 1 is normal.
    double timeScale = 1;
    /// How far the drawn moment lies between the last two physics steps, 0 to 1.
    double blend() const { return carried / PhysicsStep; }
    /// Game time stands still until `release` or the holder's end (a full-screen advert, the store, a
    /// question in a match).
    void hold(Object* holder);
    void release(Object* holder);
    Random& random() { return chance; }

    // --- What lives in it

    /// Makes an object that outlives all scenes.
    template <class T, class... Args> T& make(Args&&... args) {
        return root->make<T>(std::forward<Args>(args)...);
    }
    /// The one `T` of this game, made at the first use: session state, not behaviour.
    template <class T> T& the() {
        auto& slot = states[typeid(T)];
        if (!slot) slot = std::make_shared<T>();
        return *static_cast<T*>(slot.get());
    }
    /// Whoever plays that role, or nobody.
    template <class Role> Role* find() const {
        auto it = players.find(typeid(Role));
        return it == players.end() ? nullptr : static_cast<Role*>(it->second.player);
    }
    Scenes& scenes() { return *sceneList; }
    /// Open screens, lowest first.
    const std::vector<Screen*>& screens() const { return openScreens; }
    /// Told when a screen opens or closes.
    std::function<void()> onScreensChanged;
    Device& device() { return *facts; }
    PreferenceStore& preferences() { return *prefs; }
    const Options& options() const { return setup; }
    /// Folder of everything stored; empty when nothing is.
    const std::string& dataFolder() const { return setup.data; }

    /// Tells every object that texts now read differently.
    void tellLanguageChanged();
    void log(std::string_view line);
    /// How many failures were caught and logged so far.
    int failures() const { return failed; }

private:
    friend class Object;
    friend class Scenes;
    friend class Screen;
    friend void logFailure(std::string_view);

    struct Call {
        Object* who;
        std::string name;
        std::function<void()> action;
        int64_t born;
    };
    struct Running {
        Object* who;
        std::string name;
        Routine routine;
        Routine::Task task;
        double until = 0;
        int64_t since = 0;
        bool stepping = false, stopped = false;
    };
    struct Player {
        void* player;
        Object* who;
    };

    /// Runs foreign code; what it throws is logged and survived.
    template <class F> void guard(F&& what);
    template <class F> void each(uint8_t call, F&& what);
    void cast(std::type_index role, Player player);
    void enlist(Object& object);
    void wake();
    void start();
    void steps();
    void input();
    void calls();
    void routines(bool atEnd);
    void step(Running& running);
    void end(Running& running);
    void sweep();
    void place(Screen& screen);
    void remove(Screen& screen);

    Options setup;
    App* entered = nullptr;
    double now = 0, seen = 0, delta = 0, real = 0, carried = 0;
    int64_t frames = 0, wall = 0;
    int failed = 0;
    Random chance;
    std::unique_ptr<Device> facts;
    std::unique_ptr<PreferenceStore> prefs;
    std::unordered_map<std::type_index, std::shared_ptr<void>> states;
    std::unordered_map<std::type_index, Player> players;
    std::unique_ptr<Scenes> sceneList;

    std::vector<Object*> objects; ///< in order of creation, with holes until the frame's end
    size_t holes = 0;
    std::vector<Ref<Object>> fresh, unstarted;
    Object* making = nullptr; ///< who the next object belongs to
    int makings = 0;
    std::vector<Object*> dying;
    std::multimap<double, Call> pending;
    std::vector<std::unique_ptr<Running>> running;
    std::deque<std::function<void()>> posted;
    std::vector<Ref<Object>> holders;
    std::vector<Screen*> openScreens;
    std::unique_ptr<Object> root;
};

/// The game whose frame is running; fails loudly outside one.
App& app();
/// The same, or nothing.
App* currentApp();

/// Whoever plays that role in the running game, or nobody.
template <class Role> Role* find() { return app().find<Role>(); }

template <class F> void App::guard(F&& what) {
    try {
        what();
    } catch (const std::exception& e) {
        logFailure(exceptionLine(e.what()));
    }
}

template <class T, class... Args> T& Object::make(Args&&... args) {
    App::Enter in(app());
    auto& game = app();
    auto before = std::exchange(game.making, this);
    ++game.makings;
    std::unique_ptr<T> made;
    try {
        made = std::make_unique<T>(std::forward<Args>(args)...);
    } catch (...) {
        game.making = before;
        --game.makings;
        throw;
    }
    game.making = before;
    T& object = *made;
    owned.push_back(std::move(made));
    if (--game.makings == 0) game.wake();
    return object;
}

template <class Role> void Object::provide(Role& player) { app().cast(typeid(Role), {&player, this}); }
