#pragma once

#include "platform/Object.h"

#include <functional>
#include <vector>

/// An event that others listen to. A subscription ends with its listener.
template <class... Args> class Signal {
public:
    using Handler = std::function<void(Args...)>;

    /// The handler of the signal's own class; replaces the one before.
    Signal& operator=(Handler handler) {
        own = std::move(handler);
        return *this;
    }
    void connect(Object* listener, Handler handler) { listeners.push_back({listener, std::move(handler)}); }
    void disconnect(Object* listener) {
        for (auto& l : listeners)
            if (l.who.get() == listener) l.who = {};
    }

    /// Tells everybody, at once. Listeners may come and go meanwhile; a new one hears the next event.
    void operator()(Args... args) {
        if (auto handler = own) handler(args...);
        ++telling;
        for (size_t i = 0, count = listeners.size(); i < count; ++i)
            if (listeners[i].who)
                if (auto call = listeners[i].call) call(args...);
        if (--telling == 0) std::erase_if(listeners, [](auto& l) { return !l.who; });
    }

private:
    struct Listener {
        Ref<Object> who;
        Handler call;
    };
    Handler own;
    std::vector<Listener> listeners;
    int telling = 0;
};
