#include "platform/App.h"
#include "platform/Log.h"

#include <cassert>
#include <stdexcept>

// `make` passes the parent in `nextParent`.
Object::Object() : ownerApp(&::app()), parentObject(std::exchange(ownerApp->nextParent, nullptr)) {
    if (!parentObject && ownerApp->root)
        throw std::logic_error("create objects with make(), or pass a parent to the constructor");
    if (parentObject) parentObject->childObjects.push_back(this);
    ownerApp->addObject(*this);
}

Object::Object(Object& parent) : ownerApp(parent.ownerApp), parentObject(&parent) {
    parentObject->childObjects.push_back(this);
    ownerApp->addObject(*this);
}

Object::~Object() {
    // Until the function returns, `::app()` returns `ownerApp`.
    App::Enter in(*ownerApp);
    if (lifeToken) lifeToken->object = nullptr; // all `Ref`s to this object are null now
    stopAll();
    cancelAll();
    if (providedRoles)
        std::erase_if(ownerApp->implementations, [this](auto& p) { return p.second.owner == this; });
    if (isDying) std::erase(ownerApp->dyingObjects, this);
    owned.clear();
    if (parentObject) std::erase(parentObject->childObjects, this);
    ownerApp->objects[appIndex] = nullptr; // the `App` may be going through the list
    ++ownerApp->nullObjects;
}

std::shared_ptr<LifeToken> Object::life() {
    if (!lifeToken) lifeToken = std::make_shared<LifeToken>(LifeToken{isDying ? nullptr : this});
    return lifeToken;
}

void Object::destroy() {
    if (isDying) return;
    ownerApp->dyingObjects.push_back(this);
    markDestroyed();
}

// From now on, `Ref`s to the object are null, and `find` ignores it. The object itself is destroyed only at
// the end of the frame.
void Object::markDestroyed() {
    isDying = true;
    if (lifeToken) lifeToken->object = nullptr;
    if (providedRoles)
        std::erase_if(ownerApp->implementations, [this](auto& p) { return p.second.owner == this; });
    for (auto* child : childObjects) child->markDestroyed();
}

/// Disables the object and its children before they are deleted.
void Object::shutDown() {
    if (isShutDown) return;
    isShutDown = true;
    if (awake) {
        awake = false;
        stopAll();
        ownerApp->callSafely([&] { disabled(); });
    }
    ownerApp->callSafely([&] { destroyed(); });
    for (size_t i = 0; i < childObjects.size(); ++i) childObjects[i]->shutDown();
}

void Object::setActive(bool on) {
    if (active == on) return;
    active = on;
    activeChanged();
    if (isCreated && !isDying) updateAwake(!parentObject || parentObject->awake);
}

/// Updates whether this object and its children are awake. An object is awake if it and all its parents are
/// active.
void Object::updateAwake(bool parentAwake) {
    if (!isCreated || isDying) return;
    bool on = parentAwake && active;
    if (on != awake) {
        awake = on;
        if (on) {
            if (!hasStarted) ownerApp->unstartedObjects.push_back(this);
            ownerApp->callSafely([&] { enabled(); });
        } else {
            stopAll();
            ownerApp->callSafely([&] { disabled(); });
        }
    }
    for (size_t i = 0; i < childObjects.size(); ++i) childObjects[i]->updateAwake(awake);
}

void Object::later(std::string_view name, double delay, std::function<void()> action) {
    if (isDying) return;
    ownerApp->delayedCalls.emplace(
        ownerApp->gameSeconds + delay,
        App::DelayedCall{this, std::string(name), std::move(action), ownerApp->frameNumber});
    ++pendingCalls;
}

void Object::cancel(std::string_view name) {
    if (!pendingCalls) return;
    pendingCalls -= int(std::erase_if(
        ownerApp->delayedCalls, [&](auto& c) { return c.second.owner == this && c.second.name == name; }));
}

void Object::cancelAll() {
    if (!pendingCalls) return;
    std::erase_if(ownerApp->delayedCalls, [&](auto& c) { return c.second.owner == this; });
    pendingCalls = 0;
}

bool Object::isPending(std::string_view name) const {
    if (pendingCalls)
        for (auto& [due, call] : ownerApp->delayedCalls)
            if (call.owner == this && call.name == name) return true;
    return false;
}

void Object::run(std::string_view name, Routine routine) {
    bool isInactive = isCreated && !awake; // a constructor may already start routines
    if (isDying || isInactive) return;
    auto newRoutine = std::make_unique<App::RunningRoutine>(
        App::RunningRoutine{this, std::string(name), std::move(routine), /*task=*/{}});
    auto& running = *newRoutine;
    auto coroutine = running.coroutine.handle;
    running.task.innermost = coroutine;
    coroutine.promise().task = &running.task; // the coroutine stores its current wait and its error in `task`
    ++runningRoutines; // number of this object's routines; the `App` has the list of all routines
    ownerApp->runningRoutines.push_back(std::move(newRoutine));
    App::Enter in(*ownerApp); // until the function returns, `::app()` returns `ownerApp`
    ownerApp->resumeRoutine(running);
}

void Object::stop(std::string_view name) {
    if (runningRoutines)
        for (auto& r : ownerApp->runningRoutines)
            if (r->owner == this && r->name == name) ownerApp->endRoutine(*r);
}

void Object::stopAll() {
    if (runningRoutines)
        for (auto& r : ownerApp->runningRoutines)
            if (r->owner == this) ownerApp->endRoutine(*r);
}

bool Object::isRunning(std::string_view name) const {
    if (runningRoutines)
        for (auto& r : ownerApp->runningRoutines)
            if (r->owner == this && r->name == name && !r->isStopped) return true;
    return false;
}
