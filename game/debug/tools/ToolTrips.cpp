// What developers do in the menu instead of playing, by touch: they press the buttons among the quests.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/tools/DeveloperTools.h"
#include "game/debug/walks/MenuTrip.h"
#include "game/modes/daily/DailyQuestsProgress.h"

namespace Corvane::KeldarFootball {

namespace {

class QuestToolsWalk final : public MenuTrip {
public:
    QuestToolsWalk() { name = "quests/tools"; }

    void Prepare() override {
        DeveloperTools::SwitchOn();
        DailyQuestsProgress::Instance().Create();
        DailyQuestsProgress::Instance().SaveProgress();
    }

    Routine Go(MenuGuide& walker, std::string) override {
        static constexpr std::pair<std::string_view, const char*> kTools[] = {
            {"complete", "Quests/Tools/Easy"}, {"new", "Quests/Tools/New"}, {"reset", "Quests/Tools/Reset"}};
        co_await walker.GoHome(MenuGuide::Back::Header);
        co_await walker.GoTo("quests");
        for (const auto& [tool, button] : kTools) {
            co_await walker.Hands().Tap(button);
            co_await walker.Settle();
            const auto& quests = DailyQuestsProgress::Instance().Quests();
            const auto claimable =
                std::ranges::count_if(quests, [](const auto& entry) { return entry.second.IsClaimable(); });
            Report(Format("tool name={0} claimable={1}", tool, claimable));
        }
    }
};

const Joins<MenuTrip, QuestToolsWalk> kQuestToolsWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
