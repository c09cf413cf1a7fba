#include "game/menu/app/MenuDestination.h"

#include "engine/device/Preferences.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

/// The mode that a result belongs to, or nullptr. Ignores modes without a chosen team, except the training, which needs
/// none.
MenuMode* ModeWithTeam(int result) {
    MenuMode* mode = result > 0 ? FindModeOf(result) : nullptr;
    const bool isRunning = mode && (mode->game == GameType::Pratcise || mode->TeamId() > 0);
    return isRunning ? mode : nullptr;
}

}  // namespace

ReturnState ReturnState::Collect() {
    const auto& preferences = World::Get().GetService<Preferences>();
    const GameInfo& gameInfo = GameInfo::Instance();
    const Leveling& leveling = Leveling::Instance();
    return {.gameType = gameInfo.gameType,
            .finished = preferences.GetInt("finished"),
            .reward = preferences.GetInt("reward"),
            .goToShop = gameInfo.goToShop,
            .hasLevelUp = leveling.CurrentLevel() != leveling.ClaimedLevel(),
            .areBasicsComplete = MainMenu::Instance()->IsHomeUnlocked(),
            .isLevelsDebug = gameInfo.isLevelsDebug};
}

MenuDestination MenuDestination::Choose(const ReturnState& state) {
    MenuMode* basics = FindMode(GameType::Pratcise);
    if (state.hasLevelUp) return {.target = Target::Mode, .mode = basics, .keepFinished = true};

    MenuMode* rewarded = ModeWithTeam(state.reward);
    if (rewarded && !rewarded->hasOwnEndScreen && Database::Get<TrophyDatabase>().GetTrophyByType(rewarded->game)) {
        return {.target = Target::Reward, .mode = rewarded, .keepFinished = true, .keepReward = true};
    }
    if (MenuMode* finished = ModeWithTeam(state.finished)) {
        return {.target = finished->hasOwnEndScreen ? Target::Mode : Target::Finished,
                .mode = finished,
                .keepFinished = true};
    }
    if (!state.areBasicsComplete) return {};
    MenuMode* played =
        state.isLevelsDebug ? dynamic_cast<MenuMode*>(FindEntry("levels-debug")) : FindMode(state.gameType);
    if (state.gameType == GameType::Unknown || !played) return {};
    return {.target = state.goToShop ? Target::Shop : Target::Mode, .mode = played};
}

}  // namespace Corvane::KeldarFootball
