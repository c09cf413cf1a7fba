#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/base/Entity.h"

namespace Corvane::Engine {

/// An event with any number of listeners. Listeners can be added and removed while the event is being raised: new
/// listeners are first called the next time, and removed ones are skipped. Listeners that derive from Entity are
/// removed automatically when they are destroyed.
///
///     ball.ownerChanged.Subscribe<&Hud::ShowOwner>(this);
template <class... Args>
class Event {
public:
    template <auto Method, class Owner>
    void Subscribe(Owner* owner) {
        listeners.push_back({owner, OwnerTracker(owner), &Invoke<Method, Owner>, {}});
    }
    template <auto Method, class Owner>
    void Unsubscribe(Owner* owner) {
        Remove([&](const Listener& listener) {
            return listener.owner == owner && listener.invokeMethod == &Invoke<Method, Owner>;
        });
    }

    /// Subscribes a function, e.g. a lambda. The subscription ends when `owner` unsubscribes or is destroyed.
    /// Destruction is only detected if `owner` is an Entity.
    template <class Owner>
    void Subscribe(Owner* owner, std::function<void(Args...)> function) {
        listeners.push_back({owner, OwnerTracker(owner), nullptr, std::move(function)});
    }
    /// Removes all subscriptions of this owner.
    void Unsubscribe(const void* owner) {
        Remove([&](const Listener& listener) { return listener.owner == owner; });
    }

    void Raise(Args... args) {
        ++raiseDepth;
        const size_t count = listeners.size();
        for (size_t i = 0; i < count; ++i) {
            if (!listeners[i].owner) continue;
            if (listeners[i].ownerTracker.IsOwnerDestroyed()) {
                listeners[i].owner = nullptr;
            } else if (listeners[i].invokeMethod) {
                listeners[i].invokeMethod(listeners[i].owner, args...);
            } else {
                // Call a copy, because the function may subscribe another listener, which can reallocate `listeners`.
                auto function = listeners[i].function;
                function(args...);
            }
        }
        if (--raiseDepth == 0) std::erase_if(listeners, [](const Listener& listener) { return !listener.owner; });
    }

    bool HasListeners() const {
        return std::ranges::any_of(listeners,
                                   [](const Listener& l) { return l.owner && !l.ownerTracker.IsOwnerDestroyed(); });
    }

private:
    using Call = void (*)(void*, Args...);
    struct OwnerTracker {
        Ref<const Entity> entity;
        bool isEntity = false;

        template <class Owner>
        explicit OwnerTracker(Owner* owner) {
            if constexpr (std::is_convertible_v<Owner*, const Entity*>) {
                entity = static_cast<const Entity*>(owner);
                isEntity = true;
            }
        }
        bool IsOwnerDestroyed() const { return isEntity && !entity; }
    };
    struct Listener {
        void* owner;  // the listening object; nullptr after unsubscribing
        OwnerTracker ownerTracker;
        Call invokeMethod;
        std::function<void(Args...)> function;
    };

    template <auto Method, class Owner>
    static void Invoke(void* owner, Args... args) {
        (static_cast<Owner*>(owner)->*Method)(args...);
    }

    template <class Predicate>
    void Remove(Predicate shouldRemove) {
        if (raiseDepth) {
            for (Listener& listener : listeners) {
                if (shouldRemove(listener)) listener.owner = nullptr;
            }
        } else {
            std::erase_if(listeners, shouldRemove);
        }
    }

    std::vector<Listener> listeners;
    int raiseDepth = 0;
};

}  // namespace Corvane::Engine
