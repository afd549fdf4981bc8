#pragma once

#include "platform/Object.h"

#include <functional>
#include <vector>

/// An event with any number of listeners. When a listener is destroyed, its subscription ends.
template <class... Args> class Event {
public:
    using Handler = std::function<void(Args...)>;

    void connect(Object* listener, Handler handler) {
        // Each call of the event removes destroyed listeners. Remove them here, too, because the list could
        // grow without limit if the event is rarely called.
        if (callDepth == 0 && listeners.size() == listeners.capacity()) removeDestroyed();
        listeners.push_back({listener, std::move(handler)});
    }
    void disconnect(Object* listener) {
        for (auto& l : listeners)
            if (l.owner.get() == listener) l.owner = {};
    }

    /// Calls all listeners before it returns. Listeners may be added and removed during the call. A new
    /// listener is called from the next event on.
    void operator()(Args... args) {
        if (listeners.empty()) return;
        ++callDepth;
        for (size_t i = 0, count = listeners.size(); i < count; ++i)
            if (listeners[i].owner)
                if (auto handler = listeners[i].handler) handler(args...); // a copy: `listeners` may grow
        if (--callDepth == 0) removeDestroyed();
    }

private:
    void removeDestroyed() {
        std::erase_if(listeners, [](auto& l) { return !l.owner; });
    }

    struct Listener {
        Ref<Object> owner;
        Handler handler;
    };
    std::vector<Listener> listeners;
    int callDepth = 0;
};

/// An event with one main handler, such as the action of a button. The main handler is called before the
/// listeners.
template <class... Args> class Signal : public Event<Args...> {
public:
    using Handler = typename Event<Args...>::Handler;

    /// Replaces the main handler. To add a listener, use `connect`.
    Signal& operator=(Handler handler) {
        mainHandler = std::move(handler);
        return *this;
    }
    void operator()(Args... args) {
        if (auto handler = mainHandler) handler(args...);
        Event<Args...>::operator()(args...);
    }

private:
    Handler mainHandler;
};
