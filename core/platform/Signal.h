#pragma once

#include "platform/Object.h"

#include <functional>
#include <vector>

/// Something that happens, and any number of others who listen to it. A subscription ends with its listener.
template <class... Args> class Event {
public:
    using Handler = std::function<void(Args...)>;

    void connect(Object* listener, Handler handler) {
        // What seldom happens would keep all who are gone. Looked at before the list grows, they cost
        // nothing.
        if (telling == 0 && listeners.size() == listeners.capacity()) forgetTheGone();
        listeners.push_back({listener, std::move(handler)});
    }
    void disconnect(Object* listener) {
        for (auto& l : listeners)
            if (l.who.get() == listener) l.who = {};
    }

    /// Tells everybody, at once. Listeners may come and go meanwhile; a new one hears the next event.
    void operator()(Args... args) {
        if (listeners.empty()) return;
        ++telling;
        for (size_t i = 0, count = listeners.size(); i < count; ++i)
            if (listeners[i].who)
                if (auto call = listeners[i].call) call(args...);
        if (--telling == 0) forgetTheGone();
    }

private:
    void forgetTheGone() {
        std::erase_if(listeners, [](auto& l) { return !l.who; });
    }

    struct Listener {
        Ref<Object> who;
        Handler call;
    };
    std::vector<Listener> listeners;
    int telling = 0;
};

/// An event with one handler that says what it does, and is told before the listeners: a button's click.
template <class... Args> class Signal : public Event<Args...> {
public:
    using Handler = typename Event<Args...>::Handler;

    /// Replaces the handler before. Who only wants to know, connects.
    Signal& operator=(Handler handler) {
        own = std::move(handler);
        return *this;
    }
    void operator()(Args... args) {
        if (auto handler = own) handler(args...);
        Event<Args...>::operator()(args...);
    }

private:
    Handler own;
};
