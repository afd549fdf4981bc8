#pragma once

#include "platform/Routine.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class App;
class Object;

/// Says for an object whether it still is; outlives it.
struct Life {
    Object* object;
};

/// A pointer that reads as absent once its object is destroyed.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(T* object) : life(object ? object->life() : nullptr), target(object) {}

    T* get() const { return life && life->object ? target : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    std::shared_ptr<Life> life;
    T* target = nullptr;
};

/// Whatever lives in a running game: a manager, a screen, a button, a token.
///
/// Objects form a tree. Those that are members of another name it in their constructor; those made while the
/// game runs come from `make` and belong to their maker. An object is created (its constructor), enabled,
/// started before its first frame, gets its calls each frame, and is disabled and destroyed. All objects that
/// are made together are created before any of them is enabled.
///
/// Delayed calls and routines belong to the object, have a name, and end with it. Switching it off ends its
/// routines, not its delayed calls.
class Object {
public:
    Object();
    explicit Object(Object& parent);
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    App& app() const { return *owner; }
    Object* parent() const { return above; }
    const std::vector<Object*>& children() const { return below; }
    std::shared_ptr<Life> life();

    // --- Being there

    /// Makes a child that this object owns.
    template <class T, class... Args> T& make(Args&&... args);
    /// Goes at the end of this frame; counts as absent from now on. Only for what `make` made.
    void destroy();
    bool isDestroyed() const { return dying; }

    void setActive(bool on);
    /// The object's own switch.
    bool isActive() const { return active; }
    /// On, as are all above it.
    bool isAwake() const { return awake; }

    // --- Waiting

    /// Calls `action` once after `delay` seconds of game time, at the earliest in the next frame.
    void later(std::string_view name, double delay, std::function<void()> action);
    /// Drops all pending calls of that name.
    void cancel(std::string_view name);
    void cancelAll();
    bool isPending(std::string_view name) const;

    /// Starts a routine; its first step runs at once.
    void run(std::string_view name, Routine routine);
    void stop(std::string_view name);
    void stopAll();
    bool isRunning(std::string_view name) const;

    // --- Serving others

    /// Plays a role, which others then reach by `find<Role>()`, until this object ends. A role has one
    /// player: a second one is a failure, and the first plays on.
    template <class Role> void provide(Role& player);

protected:
    virtual void enabled() {}
    /// Once, before the object's first frame or physics step.
    virtual void started() {}
    virtual void disabled() {}
    /// Everything around it is still whole; use it for what a destructor would do too late.
    virtual void destroyed() {}

    // What a class doesn't override is asked for once and then never again.
    virtual void frame() { calls &= ~Frame; }
    virtual void lateFrame() { calls &= ~LateFrame; }
    /// Before each physics step is solved.
    virtual void physicsStep() { calls &= ~Physics; }
    /// Solves one physics step, after everybody's `physicsStep`.
    virtual void solve() { calls &= ~Solve; }

    virtual void paused(bool) {}
    virtual void focused(bool) {}
    virtual void languageChanged() {}
    /// The object's own switch has changed.
    virtual void activeChanged() {}

private:
    friend class App;
    enum Calls : uint8_t { Frame = 1, LateFrame = 2, Physics = 4, Solve = 8 };

    void follow(bool parentAwake);
    void vanish();
    void retire();

    App* owner;
    Object* above;
    std::vector<Object*> below;
    std::vector<std::unique_ptr<Object>> owned;
    std::shared_ptr<Life> token;
    size_t place = 0;
    int pendingCalls = 0;
    int runningRoutines = 0;
    int roles = 0;
    uint8_t calls = Frame | LateFrame | Physics | Solve;
    bool active = true, awake = false, begun = false, created = false, dying = false, retired = false;
};
