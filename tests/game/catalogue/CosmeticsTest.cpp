#include <gtest/gtest.h>

#include "engine/base/EnumName.h"
#include "game/catalogue/Balls.h"
#include "game/catalogue/Kits.h"
#include "game/catalogue/modes/RealCareerCosmeticComparer.h"
#include "game/catalogue/modes/ShopDatabase.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {
namespace {

using Kind = RealCareerCosmeticDefinitionType;
using Item = RealCareerCosmeticDefinition;

class ShippedCosmetics : public testing::TestWithParam<Kind> {
protected:
    std::shared_ptr<const Picture> Draw(const PictureOnDemand& picture) {
        const auto make = AssetKind<Picture>::Gather(world.Use<Content>(), picture.Address());
        return make ? make().Finish() : nullptr;
    }
    World world;
    const RealCareerDatabase::Items& items = Database::Get<RealCareerDatabase>().AllCosmeticsByType(GetParam());
};

TEST_P(ShippedCosmetics, AreCalledSomethingInRussian) {
    Loc::ChangeLanguage("ru", false);
    for (const Item& item : items) EXPECT_TRUE(item.useDefault || Loc::Name(item.name) != item.name) << item.name;
}

TEST_P(ShippedCosmetics, AreListedFromFreeToDear) {
    ASSERT_FALSE(items.empty());
    EXPECT_TRUE(items.front().useDefault);
    for (size_t i = 0; i < items.size(); ++i) {
        const Item& item = items[i];
        SCOPED_TRACE(item.name);
        EXPECT_EQ(item.id, int(i) + 1);  // saved files and the club's own things count on it
        EXPECT_EQ(item.type, GetParam());
        EXPECT_EQ(std::ranges::count(items, item.name, &Item::name), 1);
        EXPECT_EQ(item.useDefault || item.fromDailyQuests, item.price == 0);
        const bool isFirstOfShop = i > 0 && item.fromShop && !items[i - 1].fromShop;
        EXPECT_TRUE(item.price == 0 || isFirstOfShop || item.price > items[i - 1].price);
        EXPECT_TRUE(item.leagueUnlock >= 0 && item.leagueUnlock < 10);  // the career begins in league 10
    }
}

TEST_P(ShippedCosmetics, EachLooksDifferent) {
    const bool isKit = GetParam() == Kind::PlayerKits || GetParam() == Kind::GoalieKits;
    std::set<std::vector<uint8_t>> seen;
    for (const Item& item : items) {
        SCOPED_TRACE(item.name);
        for (const PictureOnDemand* picture :
             {&item.cosmeticRefTexture, &item.spriteRefTexture, &item.text2DRefTexture})
            EXPECT_EQ(Draw(*picture) == nullptr, picture->Address().empty()) << picture->Address();
        const auto listed = Draw(item.cosmeticRefTexture);
        // Only what is the club's own, and what no list shows, has no picture here.
        EXPECT_TRUE(listed || item.useDefault);
        EXPECT_TRUE(!listed || seen.insert(listed->pixels).second);
        if (!isKit || !listed) continue;
        EXPECT_NE(Database::Get<KitDatabase>().GetKitById(item.kit.id), nullptr);
        EXPECT_TRUE(Draw(item.kit.refTexture));
    }
    // Other kits may be the club's own, but a keeper's is always worn.
    EXPECT_TRUE(GetParam() != Kind::GoalieKits || seen.size() == items.size());
}

INSTANTIATE_TEST_SUITE_P(, ShippedCosmetics,
                         testing::Values(Kind::Logos, Kind::Balls, Kind::PlayerKits, Kind::GoalieKits, Kind::Gloves,
                                         Kind::Boots),
                         [](const auto& info) { return std::string(EnumName(info.param)); });

TEST(Cosmetics, TheCareerHasATwinOfEachKitInTheShop) {
    const World world;
    const auto& shop = Database::Get<ShopDatabase>();
    const auto& kits = Database::Get<RealCareerDatabase>().playerKits;
    const auto check = [&](const CosmeticDefinition& item, CosmeticProductType type) {
        SCOPED_TRACE(item.name);
        EXPECT_EQ(shop.GetKitById(item.id), &item) << "its number is taken";
        EXPECT_EQ(item.type, type);
        ASSERT_EQ(std::ranges::count(kits, item.id, &Item::shopId), 1);
        const Item& twin = *std::ranges::find(kits, item.id, &Item::shopId);
        const bool isWon = type == CosmeticProductType::ExclusiveKit;
        EXPECT_TRUE(twin.fromShop && twin.fromDailyQuests == isWon && (item.price == 0) == isWon);
        EXPECT_EQ(std::tuple(twin.name, twin.price, twin.leagueUnlock, twin.kit.id, twin.kit.type),
                  std::tuple(item.name, item.price, 0, item.kit.id, item.kit.type));
    };
    for (const CosmeticDefinition& item : shop.cosmetics) check(item, CosmeticProductType::Kit);
    for (const CosmeticDefinition& item : shop.exclusives) check(item, CosmeticProductType::ExclusiveKit);
    EXPECT_EQ(size_t(std::ranges::count(kits, true, &Item::fromShop)), shop.cosmetics.size() + shop.exclusives.size());
}

TEST(Cosmetics, OwnedThingsAreListedBeforeThoseForSale) {
    const auto thing = [](int id, int price) {
        Item item;
        item.id = id;
        item.price = price;
        return item;
    };
    std::vector<Item> items{thing(1, 900), thing(2, 100), thing(3, 500), thing(4, 300), thing(5, 700), thing(6, 9000)};
    items[1].fromDailyQuests = true;
    items[5].useDefault = true;
    const auto order = [&](RealCareerCosmeticComparer comparer) {
        std::ranges::stable_sort(items, comparer);
        std::vector<int> ids;
        for (const Item& item : items) ids.push_back(item.id);
        return ids;
    };
    const auto owns = [](const Item& item) { return item.id == 1 || item.id == 5; };
    EXPECT_EQ(order(RealCareerCosmeticComparer(owns)), (std::vector{6, 5, 1, 4, 3, 2}));
    EXPECT_EQ(order(RealCareerCosmeticComparer()), (std::vector{6, 4, 3, 5, 1, 2}));
}

TEST(Cosmetics, BallsHavePicturesOfTheirOwn) {
    const World world;
    for (const char* address : {"balls/1", "balls/7/cover"}) EXPECT_TRUE(Asset<Picture>(address).IsValid()) << address;
    for (const char* address : {"balls/0", "balls/", "balls/1/", "balls/1/covers", "balls/99/cover"})
        EXPECT_FALSE(Asset<Picture>(address).IsValid()) << address;
}

}  // namespace
}  // namespace Corvane::KeldarFootball
