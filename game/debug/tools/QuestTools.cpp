#include "game/debug/tools/QuestTools.h"

#include "game/foundation/sound/Audio.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/quests/DailyQuestsUI.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<QuestTools> kQuestTools;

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
    Change([&] { Progress().Complete(difficulty); });
}

void QuestTools::ResetQuests() {
    Change([] { Progress().ReplaceQuests(); });
}

void QuestTools::ResetAll() {
    Change([] {
        Progress().Create();
        Progress().SaveProgress();
    });
}

template <class Function>
void QuestTools::Change(Function&& change) {
    auto& screen = *GetObject().GetInParents<DailyQuestsUI>();
    if (screen.BlocksInput()) return;
    change();
    AudioManager::Click();
    screen.UpdateTexts();
    MainMenu::Instance()->UpdateNews();
}

}  // namespace Corvane::KeldarFootball
