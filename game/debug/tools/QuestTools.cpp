#include "game/debug/tools/QuestTools.h"

#include "game/foundation/sound/Audio.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/quests/DailyQuestsUI.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<QuestTools> kQuestTools;

DailyQuestsProgress& Progress() { return DailyQuestsProgress::Instance(); }

}  // namespace

void QuestTools::Describe(Type<QuestTools>& type) {
    type.Action("CompleteQuest", &QuestTools::CompleteQuest);
    type.Action("ResetQuests", &QuestTools::ResetQuests);
    type.Action("ResetAll", &QuestTools::ResetAll);
}

Object* QuestTools::AddTo(const World& world) {
    const auto* screen = world.FindFirst<DailyQuestsUI>();
    return screen ? screen->GetWorld().Spawn("debug/quest_tools", screen->GetObject().Find("Safe/Page")) : nullptr;
}

void QuestTools::CompleteQuest(int difficulty) {
    ChangeAndRefresh([&] { Progress().CompleteQuest(difficulty); });
}

void QuestTools::ResetQuests() {
    ChangeAndRefresh([] { Progress().ReplaceQuests(); });
}

void QuestTools::ResetAll() {
    ChangeAndRefresh([] {
        Progress().Create();
        Progress().SaveProgress();
    });
}

template <class Function>
void QuestTools::ChangeAndRefresh(Function&& change) {
    auto& screen = *GetObject().GetInParents<DailyQuestsUI>();
    if (screen.BlocksInput()) return;
    change();
    AudioManager::PlayClickSound();
    screen.UpdateTexts();
    MainMenu::Instance()->UpdateBadges();
}

}  // namespace Corvane::KeldarFootball
