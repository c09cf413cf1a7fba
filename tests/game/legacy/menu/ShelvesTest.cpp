// The shelves highlight the trophies that were won.

#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class ShelvesTest : public MenuFixture {};

TEST_F(ShelvesTest, HighlightWonTrophies) {
    constexpr int kSeasonNode = 1000;
    ASSERT_TRUE(CareerProgress::Instance().AddAndCompleteNode(kSeasonNode));
    const std::pair<const char*, std::vector<std::string>> shelves[] = {{"legacy/shelf", {"Victoria", "Annalis"}},
                                                                        {"legacy/shelf-3d", {"Annalis"}}};
    for (const auto& [name, expected] : shelves) {
        std::vector<std::string> lit;
        Open(name).ForEach<Text>([&](const Text& text) {
            const Object* light = text.GetObject().Parent()->Find("Light");
            if (light && light->IsActive()) lit.push_back(text.Content());
        });
        EXPECT_EQ(lit, expected) << name;
    }
}

}  // namespace
