#include "tests/engine/physics/PhysicsFixture.h"

namespace Corvane::Engine {
namespace {

/// Records the contacts of its object, and may react to them.
class ContactRecorder : public Component, public ContactListener {
public:
    static void Describe(Type<ContactRecorder>&) {}

    void OnTriggerEnter(const Contact& contact) override { Note("+", contact); }
    void OnTriggerStay(const Contact& contact) override { Note("=", contact); }
    void OnTriggerExit(const Contact& contact) override { Note("-", contact); }
    void OnCollisionEnter(const Contact& contact) override { Note("hit ", contact); }
    void OnCollisionStay(const Contact& contact) override { Note("on ", contact); }
    void OnCollisionExit(const Contact& contact) override { Note("off ", contact); }

    std::string Take() { return std::exchange(contacts, {}); }
    std::function<void(const Contact&)> react;

private:
    void Note(const char* what, const Contact& contact) {
        contacts += what + contact.otherCollider.GetObject().Name() + " ";
        if (react) react(contact);
    }
    std::string contacts;
};

class ContactTest : public PhysicsFixture {
protected:
    static ContactRecorder& Listen(Collider& collider) { return collider.BodyOrOwnObject().Add<ContactRecorder>(); }
    /// A small ball that the test moves.
    Collider& ball = Sphere("ball", {0, 0, 0}, 0.4f);
    Body& body = AddBody(ball, BodyKind::Kinematic);
    ContactRecorder& recorder = Listen(ball);
};

TEST_F(ContactTest, CollidersMakeContactWhenOneHasABody) {
    enum { kNone = -1 };
    const struct {
        int kind;
        bool isTrigger, ballIsTrigger;
        const char* contacts;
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
        if (test.kind != kNone) AddBody(other, BodyKind(test.kind)).SetGravityEnabled(false);
        other.SetTrigger(test.isTrigger);
        ball.SetTrigger(test.ballIsTrigger);
        ContactRecorder& otherRecorder = Listen(other);
        Run(1);
        EXPECT_EQ(recorder.Take(), test.contacts) << test.kind << test.isTrigger << test.ballIsTrigger;
        EXPECT_EQ(otherRecorder.Take(),
                  std::string(test.contacts).replace(std::string(test.contacts).find("other"), 5, "ball"));
        other.GetObject().Destroy();
        Run(1);
        EXPECT_EQ(recorder.Take(), "") << "contacts with destroyed objects end silently";
    }
    Collider& still = Sphere("still", {50, 0, 0}, 1);
    Sphere("trigger", {50, 0, 0}, 1).SetTrigger(true);
    ContactRecorder& stillRecorder = Listen(still);
    Run(1);
    EXPECT_EQ(stillRecorder.Take(), "") << "neither has a body";
}

TEST_F(ContactTest, ReportsEnterStayAndExit) {
    Sphere("zone", {5, 0, 0}, 1).SetTrigger(true);
    Run(1);
    EXPECT_EQ(recorder.Take(), "");
    ball.GetObject().SetPosition({5, 0, 0});
    Run(3);
    EXPECT_EQ(recorder.Take(), "+zone =zone =zone ");
    ball.GetObject().SetPosition({9, 0, 0});
    Run(2);
    EXPECT_EQ(recorder.Take(), "-zone ");
}

TEST_F(ContactTest, MovedBodiesMeetAllOnTheirPathButPlacedOnesDoNot) {
    Box("third", {6, 0, 0}, {0.1f, 2, 2}).SetTrigger(true);
    Box("first", {2, 0, 0}, {0.1f, 2, 2}).SetTrigger(true);
    Box("second", {4, 0, 0}, {0.1f, 2, 2}).SetTrigger(true);
    Run(1);
    ball.GetObject().SetPosition({8, 0, 0});
    Run(1);
    EXPECT_EQ(recorder.Take(), "");
    body.MoveTo({0, 0, 0});
    Run(2);
    EXPECT_EQ(recorder.Take(), "+third +second +first -third -first -second ");
    EXPECT_EQ(body.Velocity(), kZero);
    EXPECT_EQ(ball.GetObject().Position(), kZero);

    body.MoveTo({8, 0, 0});
    ball.GetObject().SetPosition({0, 5, 0});
    Run(1);
    EXPECT_EQ(recorder.Take(), "");
    EXPECT_EQ(ball.GetObject().Position(), Vec3(0, 5, 0)) << "setting the position overrides the move";
}

TEST_F(ContactTest, RollingAlongASurfaceIsOneContact) {
    Box("floor", {0, -1.4f, 0}, {100, 2, 100});
    for (int i = 0; i < 50; ++i) {
        body.MoveTo({float(i) * 0.37f, 0, float(i) * 0.11f});
        Run(1);
    }
    const std::string contacts = recorder.Take();
    EXPECT_TRUE(contacts.starts_with("hit floor on floor "));
    EXPECT_EQ(contacts.find("off"), contacts.npos);
    EXPECT_EQ(contacts.rfind("hit"), 0u);
}

TEST_F(ContactTest, DisablingEndsContactsSilently) {
    Collider& zone = Sphere("zone", {0, 0, 0}, 1);
    zone.SetTrigger(true);
    Run(1);
    EXPECT_EQ(recorder.Take(), "+zone ");
    zone.SetEnabled(false);
    Run(2);
    EXPECT_EQ(recorder.Take(), "");
    zone.SetEnabled(true);
    Run(1);
    EXPECT_EQ(recorder.Take(), "+zone ");
}

TEST_F(ContactTest, ListenersMayDisableAndDestroyAnything) {
    Collider& first = Sphere("first", {1, 0, 0}, 0.1f);
    Collider& second = Sphere("second", {2, 0, 0}, 0.1f);
    first.SetTrigger(true);
    second.SetTrigger(true);
    recorder.react = [&](const Contact& contact) { contact.otherCollider.GetObject().Destroy(); };
    body.MoveTo({3, 0, 0});
    Run(1);
    EXPECT_EQ(recorder.Take(), "+first +second ");
    EXPECT_EQ(world.FindObject("first"), nullptr);

    Collider& third = Sphere("third", {5, 0, 0}, 0.1f);
    Sphere("fourth", {6, 0, 0}, 0.1f).SetTrigger(true);
    third.SetTrigger(true);
    ContactRecorder& thirdRecorder = Listen(third);
    recorder.react = [&](const Contact&) { ball.SetEnabled(false); };
    body.MoveTo({7, 0, 0});
    Run(1);
    EXPECT_EQ(recorder.Take(), "+third ") << "a ball that was caught makes no further contacts";
    EXPECT_EQ(thirdRecorder.Take(), "");
}

TEST_F(ContactTest, CollidersOfChildrenReportToTheirBody) {
    Collider& hand = Sphere("hand", {0, 0, 3}, 0.5f, &ball.GetObject());
    ContactRecorder& handRecorder = hand.GetObject().Add<ContactRecorder>();
    EXPECT_EQ(hand.GetBody(), &body);
    Sphere("zone", {0, 0, 3}, 0.1f).SetTrigger(true);
    Collider* own = nullptr;
    recorder.react = [&](const Contact& contact) { own = &contact.ownCollider; };
    Run(1);
    EXPECT_EQ(recorder.Take(), "+zone ");
    EXPECT_EQ(own, &hand);
    EXPECT_EQ(handRecorder.Take(), "");
}

TEST_F(ContactTest, ReportsTheImpulseOfAHit) {
    Box("floor", {20, -1, 0}, {10, 2, 10});
    Collider& stone = Box("stone", {20, 3, 0}, {1, 1, 1});
    Body& falling = AddBody(stone);
    ContactRecorder& stoneRecorder = Listen(stone);
    float impulse = 0;
    Vec3 normal{0};
    stoneRecorder.react = [&](const Contact& contact) {
        if (contact.impulse > impulse) impulse = contact.impulse, normal = contact.normal;
    };
    RunUntilAsleep({&falling});
    const std::string contacts = stoneRecorder.Take();
    EXPECT_TRUE(contacts.starts_with("hit floor on floor "));
    EXPECT_EQ(contacts.find("off"), contacts.npos);
    EXPECT_NEAR(impulse, std::sqrt(2 * 9.81f * 2.5f), 1);  // its mass is 1
    EXPECT_GT(normal.y, 0.99f);
}

}  // namespace
}  // namespace Corvane::Engine
