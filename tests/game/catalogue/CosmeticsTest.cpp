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
    std::shared_ptr<const Picture> Draw(const LazyPicture& picture) {
        const auto make = AssetLoader<Picture>::CreateFactory(world.GetService<Content>(), picture.Address());
        return make ? make().Finish() : nullptr;
    }
    World world;
    const RealCareerDatabase::Items& items = Database::Get<RealCareerDatabase>().AllCosmeticsByType(GetParam());
};

TEST_P(ShippedCosmetics, HaveRussianNames) {
    Loc::ChangeLanguage("ru", false);
    for (const Item& item : items)
        EXPECT_TRUE(item.useDefault || Loc::TranslateName(item.name) != item.name) << item.name;
}

TEST_P(ShippedCosmetics, AreSortedByPrice) {
    ASSERT_FALSE(items.empty());
    EXPECT_TRUE(items.front().useDefault);
    for (size_t i = 0; i < items.size(); ++i) {
        const Item& item = items[i];
        SCOPED_TRACE(item.name);
        EXPECT_EQ(item.id, int(i) + 1);  // saves and the club's own items rely on it
        EXPECT_EQ(item.type, GetParam());
        EXPECT_EQ(std::ranges::count(items, item.name, &Item::name), 1);
        EXPECT_EQ(item.useDefault || item.fromDailyQuests, item.price == 0);
        const bool isFirstOfShop = i > 0 && item.fromShop && !items[i - 1].fromShop;
        EXPECT_TRUE(item.price == 0 || isFirstOfShop || item.price > items[i - 1].price);
        EXPECT_TRUE(item.leagueUnlock >= 0 && item.leagueUnlock < 10);  // the career begins in league 10
    }
}

TEST_P(ShippedCosmetics, LookDifferent) {
    const bool isKit = GetParam() == Kind::PlayerKits || GetParam() == Kind::GoalieKits;
    std::set<std::vector<uint8_t>> seen;
    for (const Item& item : items) {
        SCOPED_TRACE(item.name);
        for (const LazyPicture* picture : {&item.cosmeticRefTexture, &item.spriteRefTexture, &item.text2DRefTexture})
            EXPECT_EQ(Draw(*picture) == nullptr, picture->Address().empty()) << picture->Address();
        const auto listed = Draw(item.cosmeticRefTexture);
        // Only the club's own items, which no list shows, have no image here.
        EXPECT_TRUE(listed || item.useDefault);
        EXPECT_TRUE(!listed || seen.insert(listed->pixels).second);
        if (!isKit || !listed) continue;
        EXPECT_NE(Database::Get<KitDatabase>().GetKitById(item.kit.id), nullptr);
        EXPECT_TRUE(Draw(item.kit.refTexture));
    }
    // Other defaults may be the club's own, but every goalkeeper kit has an image.
    EXPECT_TRUE(GetParam() != Kind::GoalieKits || seen.size() == items.size());
}

INSTANTIATE_TEST_SUITE_P(, ShippedCosmetics,
                         testing::Values(Kind::Logos, Kind::Balls, Kind::PlayerKits, Kind::GoalieKits, Kind::Gloves,
                                         Kind::Boots),
                         [](const auto& info) { return std::string(EnumName(info.param)); });

TEST(Cosmetics, CareerHasACopyOfEachShopKit) {
    const World world;
    const auto& shop = Database::Get<ShopDatabase>();
    const auto& kits = Database::Get<RealCareerDatabase>().playerKits;
    const auto check = [&](const CosmeticDefinition& item, CosmeticProductType type) {
        SCOPED_TRACE(item.name);
        EXPECT_EQ(shop.GetKitById(item.id), &item) << "another item has the same id";
        EXPECT_EQ(item.type, type);
        ASSERT_EQ(std::ranges::count(kits, item.id, &Item::shopId), 1);
        const Item& copy = *std::ranges::find(kits, item.id, &Item::shopId);
        const bool isWon = type == CosmeticProductType::ExclusiveKit;
        EXPECT_TRUE(copy.fromShop && copy.fromDailyQuests == isWon && (item.price == 0) == isWon);
        EXPECT_EQ(std::tuple(copy.name, copy.price, copy.leagueUnlock, copy.kit.id, copy.kit.type),
                  std::tuple(item.name, item.price, 0, item.kit.id, item.kit.type));
    };
    for (const CosmeticDefinition& item : shop.cosmetics) check(item, CosmeticProductType::Kit);
    for (const CosmeticDefinition& item : shop.exclusives) check(item, CosmeticProductType::ExclusiveKit);
    EXPECT_EQ(size_t(std::ranges::count(kits, true, &Item::fromShop)), shop.cosmetics.size() + shop.exclusives.size());
}

TEST(Cosmetics, OwnedItemsAreListedFirst) {
    const auto itemOf = [](int id, int price) {
        Item item;
        item.id = id;
        item.price = price;
        return item;
    };
    std::vector<Item> items{itemOf(1, 900), itemOf(2, 100), itemOf(3, 500),
                            itemOf(4, 300), itemOf(5, 700), itemOf(6, 9000)};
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

TEST(Cosmetics, BallsHaveTheirOwnImages) {
    const World world;
    for (const char* address : {"balls/1", "balls/7/cover"}) EXPECT_TRUE(Asset<Picture>(address).Exists()) << address;
    for (const char* address : {"balls/0", "balls/", "balls/1/", "balls/1/covers", "balls/99/cover"})
        EXPECT_FALSE(Asset<Picture>(address).Exists()) << address;
}

}  // namespace
}  // namespace Corvane::KeldarFootball
