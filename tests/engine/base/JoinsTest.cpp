#include <gtest/gtest.h>

#include "engine/base/Joins.h"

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

const Joins<Animal, Bird> kBird;
const Joins<Animal, Ant> kAnt;

TEST(Joins, FindsMembersInAFixedOrder) {
    ASSERT_EQ(Joined<Animal>::All().size(), 2u);
    EXPECT_EQ(Joined<Animal>::All()[0], &*kAnt);
    EXPECT_EQ(Joined<Animal>::Find([](const Animal& each) { return each.Legs() == 2; }), &*kBird);
    EXPECT_EQ(Joined<Animal>::Find([](const Animal& each) { return each.Legs() == 8; }), nullptr);
}

TEST(Joins, RemovesDestroyedMembers) {
    struct Spider : Animal {
        int Legs() const override { return 8; }
    };
    {
        const Joins<Animal, Spider> guest;
        EXPECT_EQ(Joined<Animal>::All().size(), 3u);
    }
    EXPECT_EQ(Joined<Animal>::All().size(), 2u);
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

TEST(Joins, AddsOneMemberPerRecordInOrder) {
    {
        const Joins<Animal, Each<Walker, Shoe>> walkers;
        std::vector<int> legs;
        for (const Animal* each : Joined<Animal>::All()) {
            if (dynamic_cast<const Walker*>(each)) legs.push_back(each->Legs());
        }
        EXPECT_EQ(legs, (std::vector{5, 3, 4}));
    }
    EXPECT_EQ(Joined<Animal>::All().size(), 2u);
}

}  // namespace

}  // namespace Corvane::Engine
