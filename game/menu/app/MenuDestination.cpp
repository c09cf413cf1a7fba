#include "game/menu/app/MenuDestination.h"

#include "engine/device/Preferences.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

/// The mode that a result belongs to, or nullptr if the mode requires a team and the player has none.
MenuMode* ModeWithTeam(int result) {
    MenuMode* mode = result > 0 ? FindModeOfResult(result) : nullptr;
    const bool isRunning = mode && (mode->gameType == GameType::Pratcise || mode->TeamId() > 0);
    return isRunning ? mode : nullptr;
}

}  // namespace

ReturnState ReturnState::Collect() {
    const auto& preferences = World::Get().GetService<Preferences>();
    const GameInfo& gameInfo = GameInfo::Instance();
    const Leveling& leveling = Leveling::Instance();
    return {.gameType = gameInfo.gameType,
            .finishedResultType = preferences.GetInt("finished"),
            .rewardResultType = preferences.GetInt("reward"),
            .goToShop = gameInfo.goToShop,
            .hasLevelUp = leveling.CurrentLevel() != leveling.ClaimedLevel(),
            .isTrainingComplete = MainMenu::Instance()->IsHomeUnlocked(),
            .isLevelsDebug = gameInfo.isLevelsDebug};
}

MenuDestination MenuDestination::Choose(const ReturnState& state) {
    MenuMode* basics = FindMode(GameType::Pratcise);
    if (state.hasLevelUp) return {.target = Target::Mode, .mode = basics, .shouldKeepFinishedResult = true};

    MenuMode* rewarded = ModeWithTeam(state.rewardResultType);
    if (rewarded && !rewarded->hasOwnEndScreen && Database::Get<TrophyDatabase>().GetTrophyByType(rewarded->gameType)) {
        return {.target = Target::Reward,
                .mode = rewarded,
                .shouldKeepFinishedResult = true,
                .shouldKeepRewardResult = true};
    }
    if (MenuMode* finished = ModeWithTeam(state.finishedResultType)) {
        return {.target = finished->hasOwnEndScreen ? Target::Mode : Target::Finished,
                .mode = finished,
                .shouldKeepFinishedResult = true};
    }
    if (!state.isTrainingComplete) return {};
    MenuMode* played =
        state.isLevelsDebug ? dynamic_cast<MenuMode*>(FindEntry("levels-debug")) : FindMode(state.gameType);
    if (state.gameType == GameType::Unknown || !played) return {};
    return {.target = state.goToShop ? Target::Shop : Target::Mode, .mode = played};
}

}  // namespace Corvane::KeldarFootball
