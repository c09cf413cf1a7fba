#include "game/menu/app/MenuEntry.h"

#include "engine/device/Preferences.h"
#include "game/foundation/saves/GameData.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

Routine MenuEntry::OnMenuStart() { co_return; }

void MenuEntry::Open(bool /*skipOverview*/) { MainMenu::Instance()->Enter(*this); }

HeaderButtons MenuEntry::Buttons() const { return {.home = !MainMenu::Instance()->HomeReplacement()}; }

MenuScreen* MenuEntry::Screen() const {
    const MainMenu* menu = MainMenu::Instance();
    return menu ? menu->Window(name) : nullptr;
}

void MenuMode::Open(bool skipOverview) {
    MainMenu& menu = *MainMenu::Instance();
    const bool wasSelectingTeam = !skipOverview && menu.PreviousSelectedContext.isTeamSelection;
    wasSelectingTeam ? menu.SelectTeam(*this) : MenuEntry::Open(skipOverview);
}

GameMode* MenuMode::Window() const { return dynamic_cast<GameMode*>(Screen()); }

void MenuMode::OnRewardClosed() {
    MainMenu& menu = *MainMenu::Instance();
    const int finished = World::Get().Use<Preferences>().GetInt("finished");
    if (std::ranges::find(results, finished) != results.end()) return menu.CupFinished(finished);
    GameMode* window = Window();
    if (!window) return menu.OpenEntry(this);
    menu.Enter(*this);
    window->BackFromRewardScreen();
}

TeamChoice MenuMode::CurrentKit() {
    TeamChoice current{.id = Team()};
    if (IGameModeProgress* progress = Progress()) progress->GetCurrentKit(current.kit, current.kitId);
    return current;
}

void MenuMode::SetKit(KitType kit, int kitId) {
    if (IGameModeProgress* progress = Progress()) progress->SetCurrentKit(kit, kitId, true);
}

void MenuMode::OnTeamChosen(int id, KitType kit, int kitId) {
    SetTeam(id);
    SetKit(kit, kitId);
    MainMenu::Instance()->OpenEntry(this);
}

void MenuMode::OnTeamSelectionCancelled(KitType /*kit*/, int /*kitId*/) {
    MainMenu& menu = *MainMenu::Instance();
    backTarget.empty() || menu.HomeReplacement() ? menu.BackClicked(false) : menu.GoTo(std::string(backTarget));
}

int MenuMode::Team() const { return team.empty() ? 0 : GameData::IntOr(team, 0); }

void MenuMode::SetTeam(int id) {
    if (!team.empty() && id != Team()) GameData::SetInt(team, id);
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
    return Registry<MenuMode>::Find([&](const MenuMode& mode) { return mode.game == game; });
}
MenuMode* FindModeOf(int result) {
    return Registry<MenuMode>::Find(
        [&](const MenuMode& mode) { return std::ranges::find(mode.results, result) != mode.results.end(); });
}

}  // namespace Corvane::KeldarFootball
