#include "platform/App.h"
#include "platform/Log.h"

#include <cassert>
#include <stdexcept>

Object::Object() : owner(&::app()), above(std::exchange(owner->making, nullptr)) {
    if (!above && owner->root)
        throw std::logic_error("create objects with make(), or pass a parent to the constructor");
    if (above) above->below.push_back(this);
    owner->enlist(*this);
}

Object::Object(Object& parent) : owner(parent.owner), above(&parent) {
    above->below.push_back(this);
    owner->enlist(*this);
}

Object::~Object() {
    App::Enter in(*owner);
    if (token) token->object = nullptr;
    stopAll();
    cancelAll();
    if (roles) std::erase_if(owner->players, [this](auto& p) { return p.second.who == this; });
    if (dying) std::erase(owner->dying, this);
    owned.clear();
    if (above) std::erase(above->below, this);
    owner->objects[place] = nullptr;
    ++owner->holes;
}

std::shared_ptr<LifeToken> Object::life() {
    if (!token) token = std::make_shared<LifeToken>(LifeToken{dying ? nullptr : this});
    return token;
}

void Object::destroy() {
    if (dying) return;
    owner->dying.push_back(this);
    vanish();
}

// From now on, `Ref`s to the object are null, and `find` ignores it. The object itself is destroyed only at
// the end of the frame.
void Object::vanish() {
    dying = true;
    if (token) token->object = nullptr;
    if (roles) std::erase_if(owner->players, [this](auto& p) { return p.second.who == this; });
    for (auto* child : below) child->vanish();
}

void Object::retire() {
    if (retired) return;
    retired = true;
    if (std::exchange(awake, false)) {
        stopAll();
        owner->guard([&] { disabled(); });
    }
    owner->guard([&] { destroyed(); });
    for (size_t i = 0; i < below.size(); ++i) below[i]->retire();
}

void Object::setActive(bool on) {
    if (active == on) return;
    active = on;
    activeChanged();
    if (created && !dying) follow(!above || above->awake);
}

void Object::follow(bool parentAwake) {
    if (!created || dying) return;
    bool on = parentAwake && active;
    if (on != awake) {
        awake = on;
        if (on) {
            if (!begun) owner->unstarted.push_back(this);
            owner->guard([&] { enabled(); });
        } else {
            stopAll();
            owner->guard([&] { disabled(); });
        }
    }
    for (size_t i = 0; i < below.size(); ++i) below[i]->follow(awake);
}

void Object::later(std::string_view name, double delay, std::function<void()> action) {
    if (dying) return;
    owner->pending.emplace(owner->now + delay,
                           App::Call{this, std::string(name), std::move(action), owner->frames});
    ++pendingCalls;
}

void Object::cancel(std::string_view name) {
    if (!pendingCalls) return;
    pendingCalls -= int(std::erase_if(
        owner->pending, [&](auto& c) { return c.second.who == this && c.second.name == name; }));
}

void Object::cancelAll() {
    if (!pendingCalls) return;
    std::erase_if(owner->pending, [&](auto& c) { return c.second.who == this; });
    pendingCalls = 0;
}

bool Object::isPending(std::string_view name) const {
    if (pendingCalls)
        for (auto& [due, call] : owner->pending)
            if (call.who == this && call.name == name) return true;
    return false;
}

void Object::run(std::string_view name, Routine routine) {
    if (dying || (created && !awake)) return;
    auto task = std::make_unique<App::Running>(App::Running{this, std::string(name), std::move(routine), {}});
    auto& running = *task;
    running.task.top = running.routine.handle;
    running.task.top.promise().task = &running.task;
    ++runningRoutines;
    owner->running.push_back(std::move(task));
    App::Enter in(*owner);
    owner->step(running);
}

void Object::stop(std::string_view name) {
    if (runningRoutines)
        for (auto& r : owner->running)
            if (r->who == this && r->name == name) owner->end(*r);
}

void Object::stopAll() {
    if (runningRoutines)
        for (auto& r : owner->running)
            if (r->who == this) owner->end(*r);
}

bool Object::isRunning(std::string_view name) const {
    if (runningRoutines)
        for (auto& r : owner->running)
            if (r->who == this && r->name == name && !r->stopped) return true;
    return false;
}
