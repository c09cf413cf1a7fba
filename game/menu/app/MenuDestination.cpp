#include "game/menu/app/MenuDestination.h"

#include "engine/device/Preferences.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

/// The mode that a result belongs to, or nullptr if that mode has no team any more.
MenuMode* ModeWithTeam(int result) {
    MenuMode* mode = result > 0 ? FindModeOf(result) : nullptr;
    const bool isRunning = mode && (mode->game == GameType::Pratcise || mode->Team() > 0);
    return isRunning ? mode : nullptr;
}

}  // namespace

ReturnState ReturnState::Find() {
    const auto& preferences = World::Get().Use<Preferences>();
    const GameInfo& gameInfo = GameInfo::Instance();
    const Leveling& leveling = Leveling::Instance();
    return {.game = gameInfo.gameType,
            .finished = preferences.GetInt("finished"),
            .reward = preferences.GetInt("reward"),
            .goToShop = gameInfo.goToShop,
            .levelUp = leveling.CurrentLevel() != leveling.ClaimedLevel(),
            .basicsDone = MainMenu::Instance()->IsHomeUnlocked(),
            .isLevelsDebug = gameInfo.isLevelsDebug};
}

MenuDestination MenuDestination::For(const ReturnState& state) {
    MenuMode* basics = FindMode(GameType::Pratcise);
    if (state.levelUp) return {.to = Target::Mode, .mode = basics, .keepsFinished = true};

    MenuMode* rewarded = ModeWithTeam(state.reward);
    if (rewarded && !rewarded->hasOwnEndScreen && Database::Get<TrophyDatabase>().GetTrophyByType(rewarded->game)) {
        return {.to = Target::Reward, .mode = rewarded, .keepsFinished = true, .keepsReward = true};
    }
    if (MenuMode* finished = ModeWithTeam(state.finished)) {
        return {
            .to = finished->hasOwnEndScreen ? Target::Mode : Target::Finished, .mode = finished, .keepsFinished = true};
    }
    if (!state.basicsDone) return {};
    MenuMode* played = state.isLevelsDebug ? dynamic_cast<MenuMode*>(FindEntry("levels-debug")) : FindMode(state.game);
    if (state.game == GameType::Unknown || !played) return {};
    return {.to = state.goToShop ? Target::Shop : Target::Mode, .mode = played};
}

}  // namespace Corvane::KeldarFootball
