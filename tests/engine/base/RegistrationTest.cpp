#include <gtest/gtest.h>

#include "engine/base/Registration.h"

namespace Corvane::Engine {

namespace {

struct Animal {
    virtual ~Animal() = default;
    virtual int Legs() const = 0;
};
struct Ant : Animal {
    int Legs() const override { return 6; }
};
struct Bird : Animal {
    int Legs() const override { return 2; }
};

const Registration<Animal, Bird> kBird;
const Registration<Animal, Ant> kAnt;

TEST(RegistrationTest, FindsMembersInAFixedOrder) {
    ASSERT_EQ(Registry<Animal>::All().size(), 2u);
    EXPECT_EQ(Registry<Animal>::All()[0], &*kAnt);
    EXPECT_EQ(Registry<Animal>::Find([](const Animal& each) { return each.Legs() == 2; }), &*kBird);
    EXPECT_EQ(Registry<Animal>::Find([](const Animal& each) { return each.Legs() == 8; }), nullptr);
}

TEST(RegistrationTest, RemovesDestroyedMembers) {
    struct Spider : Animal {
        int Legs() const override { return 8; }
    };
    {
        const Registration<Animal, Spider> guest;
        EXPECT_EQ(Registry<Animal>::All().size(), 3u);
    }
    EXPECT_EQ(Registry<Animal>::All().size(), 2u);
}

struct Shoe {
    int left;
    static std::span<const Shoe> All() {
        static constexpr Shoe kAll[] = {{5}, {3}, {4}};
        return kAll;
    }
};
struct Walker : Animal {
    explicit Walker(const Shoe& shoe) : shoe(shoe) {}
    int Legs() const override { return shoe.left; }
    const Shoe& shoe;
};

TEST(RegistrationTest, AddsOneMemberPerRecordInOrder) {
    {
        const Registration<Animal, Each<Walker, Shoe>> walkers;
        std::vector<int> legs;
        for (const Animal* each : Registry<Animal>::All()) {
            if (dynamic_cast<const Walker*>(each)) legs.push_back(each->Legs());
        }
        EXPECT_EQ(legs, (std::vector{5, 3, 4}));
    }
    EXPECT_EQ(Registry<Animal>::All().size(), 2u);
}

}  // namespace

}  // namespace Corvane::Engine
