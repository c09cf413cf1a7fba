#include "game/menu/app/MenuEntry.h"

#include "engine/device/Preferences.h"
#include "game/foundation/saves/GameData.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

Routine MenuEntry::OnMenuStart() { co_return; }

void MenuEntry::Open(bool /*skipOverview*/) { MainMenu::Instance()->ShowScreen(*this); }

HeaderButtons MenuEntry::VisibleHeaderButtons() const {
    return {.hasHome = !MainMenu::Instance()->ReplacementForLockedHome()};
}

MenuScreen* MenuEntry::Screen() const {
    const MainMenu* menu = MainMenu::Instance();
    return menu ? menu->FindScreen(name) : nullptr;
}

void MenuMode::Open(bool skipOverview) {
    MainMenu& menu = *MainMenu::Instance();
    const bool wasSelectingTeam = !skipOverview && menu.PreviousSelectedContext.isTeamSelection;
    wasSelectingTeam ? menu.SelectTeam(*this) : MenuEntry::Open(skipOverview);
}

GameMode* MenuMode::ModeScreen() const { return dynamic_cast<GameMode*>(Screen()); }

void MenuMode::OnRewardClosed() {
    MainMenu& menu = *MainMenu::Instance();
    const int finished = World::Get().GetService<Preferences>().GetInt("finished");
    if (std::ranges::find(resultTypes, finished) != resultTypes.end()) return menu.CupFinished(finished);
    GameMode* window = ModeScreen();
    if (!window) return menu.OpenEntry(this);
    menu.ShowScreen(*this);
    window->BackFromRewardScreen();
}

TeamChoice MenuMode::CurrentTeamChoice() {
    TeamChoice current{.teamId = TeamId()};
    if (IGameModeProgress* progress = Progress()) progress->GetCurrentKit(current.kitType, current.kitId);
    return current;
}

void MenuMode::SetKit(KitType kitType, int kitId) {
    if (IGameModeProgress* progress = Progress()) progress->SetCurrentKit(kitType, kitId, true);
}

void MenuMode::OnTeamChosen(int teamId, KitType kitType, int kitId) {
    SetTeamId(teamId);
    SetKit(kitType, kitId);
    MainMenu::Instance()->OpenEntry(this);
}

void MenuMode::OnTeamSelectionCancelled(KitType /*kitType*/, int /*kitId*/) {
    MainMenu& menu = *MainMenu::Instance();
    backScreenName.empty() || menu.ReplacementForLockedHome() ? menu.BackClicked(false)
                                                              : menu.GoTo(std::string(backScreenName));
}

int MenuMode::TeamId() const { return teamIdSaveKey.empty() ? 0 : GameData::GetIntOr(teamIdSaveKey, 0); }

void MenuMode::SetTeamId(int id) {
    if (!teamIdSaveKey.empty() && id != TeamId()) GameData::SetInt(teamIdSaveKey, id);
}

std::vector<MenuEntry*> MenuEntries() {
    const auto screens = Registry<MenuEntry>::All();
    std::vector<MenuEntry*> entries(screens.begin(), screens.end());
    entries.insert(entries.end(), Registry<MenuMode>::All().begin(), Registry<MenuMode>::All().end());
    return entries;
}

MenuEntry* FindEntry(std::string_view name) {
    for (MenuEntry* entry : MenuEntries()) {
        if (entry->name == name) return entry;
    }
    return nullptr;
}

MenuMode* FindMode(GameType game) {
    return Registry<MenuMode>::Find([&](const MenuMode& mode) { return mode.gameType == game; });
}
MenuMode* FindModeOfResult(int result) {
    return Registry<MenuMode>::Find(
        [&](const MenuMode& mode) { return std::ranges::find(mode.resultTypes, result) != mode.resultTypes.end(); });
}

}  // namespace Corvane::KeldarFootball
