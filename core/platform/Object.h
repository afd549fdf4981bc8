#pragma once

#include "platform/Routine.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class App;
class Object;

/// Shared by all `Ref`s to an object. `object` becomes null when the object is destroyed.
struct LifeToken {
    Object* object;
};

/// A weak pointer to an object. It reads as null once the object is destroyed.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(T* object) : life(object ? object->life() : nullptr), target(object) {}

    T* get() const { return life && life->object ? target : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    std::shared_ptr<LifeToken> life;
    T* target = nullptr;
};

/// Base class of everything in the running app, such as managers, screens, buttons and tokens.
///
/// Objects form a tree. If an object is a member of another one, it passes its parent to the constructor. All
/// other objects are created with `make`, and belong to the object that has made them.
///
/// The functions of an object are called in this order: `enabled`, `started`, `frame` in each frame,
/// `disabled`, `destroyed`. All objects of a scene are constructed before the first one is enabled.
///
/// Destroying an object ends its delayed calls and routines. Deactivating an object ends only its routines.
class Object {
public:
    Object();
    explicit Object(Object& parent);
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    App& app() const { return *ownerApp; }
    Object* parent() const { return parentObject; }
    const std::vector<Object*>& children() const { return childObjects; }
    std::shared_ptr<LifeToken> life();

    // --- Creation and activation

    /// Creates a child object that this object owns.
    template <class T, class... Args> T& make(Args&&... args);
    /// Destroys the object at the end of this frame. Other objects can't find it any more from now on. Only
    /// for objects created with `make`.
    void destroy();
    bool isDestroyed() const { return isDying; }

    void setActive(bool on);
    /// Returns the value that `setActive` has set, even if a parent is inactive.
    bool isActive() const { return active; }
    /// True if this object and all its parents are active.
    bool isAwake() const { return awake; }

    // --- Delayed calls and routines

    /// Calls `action` once after `delay` seconds of game time, but not before the next frame.
    void later(std::string_view name, double delay, std::function<void()> action);
    /// Cancels all delayed calls with this name.
    void cancel(std::string_view name);
    void cancelAll();
    bool isPending(std::string_view name) const;

    /// Starts a routine, and runs its first step immediately.
    void run(std::string_view name, Routine routine);
    void stop(std::string_view name);
    void stopAll();
    bool isRunning(std::string_view name) const;

    // --- Interfaces for other objects

    /// Registers an implementation of the interface `Role`, until this object is destroyed. Other objects get
    /// the implementation with `find<Role>()`. A second implementation is ignored, and logged as a failure.
    template <class Role> void provide(Role& implementation);

protected:
    virtual void enabled() {}
    /// Called once, before the object's first frame or physics step.
    virtual void started() {}
    virtual void disabled() {}
    /// Called before the object is destroyed, while all objects around it still exist. Use it for cleanup
    /// that a destructor would do too late.
    virtual void destroyed() {}

    // These functions are called regularly. If a class doesn't override one, its default turns off further
    // calls.
    virtual void frame() { neededCalls &= ~Frame; }
    virtual void lateFrame() { neededCalls &= ~LateFrame; }
    /// Called before each physics step is solved.
    virtual void physicsStep() { neededCalls &= ~Physics; }
    /// Solves one physics step, after `physicsStep` of all objects.
    virtual void solve() { neededCalls &= ~Solve; }

    virtual void paused(bool) {}
    virtual void focused(bool) {}
    virtual void languageChanged() {}
    /// Called when the result of `isActive` has changed.
    virtual void activeChanged() {}

private:
    friend class App;
    enum CallFlags : uint8_t { Frame = 1, LateFrame = 2, Physics = 4, Solve = 8 };

    void updateAwake(bool parentAwake);
    void markDestroyed();
    void shutDown();

    App* ownerApp;
    Object* parentObject;
    std::vector<Object*> childObjects;
    std::vector<std::unique_ptr<Object>> owned;
    std::shared_ptr<LifeToken> lifeToken;
    size_t appIndex = 0;
    int pendingCalls = 0;
    int runningRoutines = 0;
    int providedRoles = 0;
    uint8_t neededCalls = Frame | LateFrame | Physics | Solve;
    bool active = true, awake = false, hasStarted = false, isCreated = false, isDying = false,
         isShutDown = false;
};
