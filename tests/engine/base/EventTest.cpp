#include <memory>

#include <gtest/gtest.h>

#include "engine/base/Event.h"

using namespace Corvane::Engine;

namespace {

struct Listener : Entity {
    void Add(int value) { sum += value; }
    int sum = 0;
};

TEST(Event, DestroyedListenersAreNotNotified) {
    Event<int> event;
    Listener first, second;
    auto gone = std::make_unique<Listener>();
    event.Subscribe<&Listener::Add>(&first);
    event.Subscribe<&Listener::Add>(&second);
    event.Subscribe(gone.get(), [](int) { FAIL() << "its owner was destroyed"; });
    gone.reset();
    event.Raise(1);
    event.Unsubscribe<&Listener::Add>(&first);
    event.Raise(2);
    EXPECT_EQ(first.sum, 1);
    EXPECT_EQ(second.sum, 3);
    event.Unsubscribe(&second);
    EXPECT_FALSE(event.HasListeners());
}

TEST(Event, ListenersCanChangeDuringARaise) {
    Event<int> event;
    Listener leaver, late;
    auto mortal = std::make_unique<Listener>();
    event.Subscribe(&late, [&](int) {
        event.Unsubscribe(&leaver);
        mortal.reset();
        for (int i = 0; i < 20; ++i) event.Subscribe<&Listener::Add>(&late);  // reallocates the list of listeners
    });
    event.Subscribe<&Listener::Add>(&leaver);
    event.Subscribe<&Listener::Add>(mortal.get());
    event.Raise(1);
    EXPECT_EQ(leaver.sum, 0);
    EXPECT_EQ(late.sum, 0) << "a new listener is notified from the next event on";
    event.Raise(1);
    EXPECT_EQ(late.sum, 20);
}

TEST(Event, NestedRaisesReachAllListeners) {
    Event<int> event;
    Listener once, always;
    event.Subscribe(&once, [&](int value) {
        event.Unsubscribe(&once);
        event.Raise(value * 10);
    });
    event.Subscribe<&Listener::Add>(&always);
    event.Raise(1);
    EXPECT_EQ(always.sum, 11);
}

}  // namespace
