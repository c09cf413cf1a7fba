#include "tests/engine/physics/PhysicsFixture.h"

namespace Corvane::Engine {
namespace {

/// Writes down whom its object touches, and may do something about it.
class Ears : public Component, public ContactListener {
public:
    static void Describe(Type<Ears>&) {}

    void OnTriggerEnter(const Contact& contact) override { Note("+", contact); }
    void OnTriggerStay(const Contact& contact) override { Note("=", contact); }
    void OnTriggerExit(const Contact& contact) override { Note("-", contact); }
    void OnCollisionEnter(const Contact& contact) override { Note("hit ", contact); }
    void OnCollisionStay(const Contact& contact) override { Note("on ", contact); }
    void OnCollisionExit(const Contact& contact) override { Note("off ", contact); }

    std::string Take() { return std::exchange(heard, {}); }
    std::function<void(const Contact&)> answer;

private:
    void Note(const char* what, const Contact& contact) {
        heard += what + contact.other.GetObject().Name() + " ";
        if (answer) answer(contact);
    }
    std::string heard;
};

class ContactTest : public PhysicsFixture {
protected:
    static Ears& Listen(Collider& collider) { return collider.Owner().Add<Ears>(); }
    /// A small ball that the test moves.
    Collider& ball = Sphere("ball", {0, 0, 0}, 0.4f);
    Body& body = AddBody(ball, BodyKind::Kinematic);
    Ears& ears = Listen(ball);
};

TEST_F(ContactTest, AnyTwoCollidersMeetWhenOneHasABody) {
    enum { kNone = -1 };
    const struct {
        int kind;
        bool isTrigger, ballIsTrigger;
        const char* heard;
    } cases[] = {
        {kNone, true, false, "+other "},
        {kNone, false, true, "+other "},
        {kNone, true, true, "+other "},
        {kNone, false, false, "hit other "},
        {int(BodyKind::Static), true, true, "+other "},
        {int(BodyKind::Kinematic), true, true, "+other "},
        {int(BodyKind::Kinematic), true, false, "+other "},
        {int(BodyKind::Kinematic), false, false, "hit other "},
        {int(BodyKind::Dynamic), true, false, "+other "},
        {int(BodyKind::Dynamic), false, true, "+other "},
        {int(BodyKind::Dynamic), false, false, "hit other "},
    };
    for (const auto& test : cases) {
        Collider& other = Box("other", {0.5f, 0, 0}, {1, 1, 1});
        if (test.kind != kNone) AddBody(other, BodyKind(test.kind)).SetUsesGravity(false);
        other.SetTrigger(test.isTrigger);
        ball.SetTrigger(test.ballIsTrigger);
        Ears& otherEars = Listen(other);
        Run(1);
        EXPECT_EQ(ears.Take(), test.heard) << test.kind << test.isTrigger << test.ballIsTrigger;
        EXPECT_EQ(otherEars.Take(), std::string(test.heard).replace(std::string(test.heard).find("other"), 5, "ball"));
        other.GetObject().Destroy();
        Run(1);
        EXPECT_EQ(ears.Take(), "") << "what is gone ends silently";
    }
    Collider& still = Sphere("still", {50, 0, 0}, 1);
    Sphere("trigger", {50, 0, 0}, 1).SetTrigger(true);
    Ears& stillEars = Listen(still);
    Run(1);
    EXPECT_EQ(stillEars.Take(), "") << "neither has a body";
}

TEST_F(ContactTest, ContactsBeginLastAndEnd) {
    Sphere("zone", {5, 0, 0}, 1).SetTrigger(true);
    Run(1);
    EXPECT_EQ(ears.Take(), "");
    ball.GetObject().SetPosition({5, 0, 0});
    Run(3);
    EXPECT_EQ(ears.Take(), "+zone =zone =zone ");
    ball.GetObject().SetPosition({9, 0, 0});
    Run(2);
    EXPECT_EQ(ears.Take(), "-zone ");
}

TEST_F(ContactTest, WhatMovesMeetsAllOnItsPathInOrderAndWhatIsPutDoesNot) {
    Box("third", {6, 0, 0}, {0.1f, 2, 2}).SetTrigger(true);
    Box("first", {2, 0, 0}, {0.1f, 2, 2}).SetTrigger(true);
    Box("second", {4, 0, 0}, {0.1f, 2, 2}).SetTrigger(true);
    Run(1);
    ball.GetObject().SetPosition({8, 0, 0});
    Run(1);
    EXPECT_EQ(ears.Take(), "");
    body.MoveTo({0, 0, 0});
    Run(2);
    EXPECT_EQ(ears.Take(), "+third +second +first -third -first -second ");
    EXPECT_EQ(body.Velocity(), kZero);
    EXPECT_EQ(ball.GetObject().Position(), kZero);

    body.MoveTo({8, 0, 0});
    ball.GetObject().SetPosition({0, 5, 0});
    Run(1);
    EXPECT_EQ(ears.Take(), "");
    EXPECT_EQ(ball.GetObject().Position(), Vec3(0, 5, 0)) << "whoever puts it somewhere has the last word";
}

TEST_F(ContactTest, ABodyThatRollsAlongAWallHearsOfItOnce) {
    Box("floor", {0, -1.4f, 0}, {100, 2, 100});
    for (int i = 0; i < 50; ++i) {
        body.MoveTo({float(i) * 0.37f, 0, float(i) * 0.11f});
        Run(1);
    }
    const std::string heard = ears.Take();
    EXPECT_TRUE(heard.starts_with("hit floor on floor "));
    EXPECT_EQ(heard.find("off"), heard.npos);
    EXPECT_EQ(heard.rfind("hit"), 0u);
}

TEST_F(ContactTest, SwitchesEndContactsSilentlyAndBeginThemAnew) {
    Collider& zone = Sphere("zone", {0, 0, 0}, 1);
    zone.SetTrigger(true);
    Run(1);
    EXPECT_EQ(ears.Take(), "+zone ");
    zone.SetEnabled(false);
    Run(2);
    EXPECT_EQ(ears.Take(), "");
    zone.SetEnabled(true);
    Run(1);
    EXPECT_EQ(ears.Take(), "+zone ");
}

TEST_F(ContactTest, CallsMayMoveSwitchOffAndDestroyAnything) {
    Collider& first = Sphere("first", {1, 0, 0}, 0.1f);
    Collider& second = Sphere("second", {2, 0, 0}, 0.1f);
    first.SetTrigger(true);
    second.SetTrigger(true);
    ears.answer = [&](const Contact& contact) { contact.other.GetObject().Destroy(); };
    body.MoveTo({3, 0, 0});
    Run(1);
    EXPECT_EQ(ears.Take(), "+first +second ");
    EXPECT_EQ(world.FindObject("first"), nullptr);

    Collider& third = Sphere("third", {5, 0, 0}, 0.1f);
    Sphere("fourth", {6, 0, 0}, 0.1f).SetTrigger(true);
    third.SetTrigger(true);
    Ears& thirdEars = Listen(third);
    ears.answer = [&](const Contact&) { ball.SetEnabled(false); };
    body.MoveTo({7, 0, 0});
    Run(1);
    EXPECT_EQ(ears.Take(), "+third ") << "a ball that was caught meets nothing more";
    EXPECT_EQ(thirdEars.Take(), "");
}

TEST_F(ContactTest, CollidersOfChildrenReportToTheirBody) {
    Collider& hand = Sphere("hand", {0, 0, 3}, 0.5f, &ball.GetObject());
    Ears& handEars = hand.GetObject().Add<Ears>();
    EXPECT_EQ(hand.GetBody(), &body);
    Sphere("zone", {0, 0, 3}, 0.1f).SetTrigger(true);
    Collider* own = nullptr;
    ears.answer = [&](const Contact& contact) { own = &contact.own; };
    Run(1);
    EXPECT_EQ(ears.Take(), "+zone ");
    EXPECT_EQ(own, &hand);
    EXPECT_EQ(handEars.Take(), "");
}

TEST_F(ContactTest, ADynamicBodyTellsHowHardItHits) {
    Box("floor", {20, -1, 0}, {10, 2, 10});
    Collider& stone = Box("stone", {20, 3, 0}, {1, 1, 1});
    Body& falling = AddBody(stone);
    Ears& stoneEars = Listen(stone);
    float impulse = 0;
    Vec3 normal{0};
    stoneEars.answer = [&](const Contact& contact) {
        if (contact.impulse > impulse) impulse = contact.impulse, normal = contact.normal;
    };
    RunUntilAsleep({&falling});
    const std::string heard = stoneEars.Take();
    EXPECT_TRUE(heard.starts_with("hit floor on floor "));
    EXPECT_EQ(heard.find("off"), heard.npos);
    EXPECT_NEAR(impulse, std::sqrt(2 * 9.81f * 2.5f), 1);  // its mass is 1
    EXPECT_GT(normal.y, 0.99f);
}

}  // namespace
}  // namespace Corvane::Engine
