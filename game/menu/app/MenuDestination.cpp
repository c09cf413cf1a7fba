#include "game/menu/app/MenuDestination.h"

#include "engine/device/Preferences.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

/// The mode that a result belongs to, or nullptr if it has nothing left to show.
MenuMode* ModeWithTeam(int result) {
    MenuMode* mode = result > 0 ? FindModeOf(result) : nullptr;
    const bool isKnown = mode && (mode->game == GameType::Pratcise || mode->Team() > 0);
    return isKnown ? mode : nullptr;
}

}  // namespace

ReturnState ReturnState::Find() {
    const auto& preferences = World::Get().Use<Preferences>();
    const GameInfo& played = GameInfo::Instance();
    const Leveling& leveling = Leveling::Instance();
    return {.game = played.gameType,
            .finished = preferences.GetInt("finished"),
            .reward = preferences.GetInt("reward"),
            .goToShop = played.goToShop,
            .levelUp = leveling.CurrentLevel() != leveling.ClaimedLevel(),
            .basicsDone = MainMenu::Instance()->IsHomeUnlocked(),
            .isLevelsDebug = played.isLevelsDebug};
}

MenuDestination MenuDestination::For(const ReturnState& found) {
    MenuMode* basics = FindMode(GameType::Pratcise);
    if (found.levelUp) return {.to = To::Mode, .mode = basics, .keepsFinished = true};

    MenuMode* rewarded = ModeWithTeam(found.reward);
    if (rewarded && !rewarded->hasOwnEndScreen && Database::Get<TrophyDatabase>().GetTrophyByType(rewarded->game)) {
        return {.to = To::Reward, .mode = rewarded, .keepsFinished = true, .keepsReward = true};
    }
    if (MenuMode* finished = ModeWithTeam(found.finished)) {
        return {.to = finished->hasOwnEndScreen ? To::Mode : To::Finished, .mode = finished, .keepsFinished = true};
    }
    if (!found.basicsDone) return {};
    MenuMode* played = found.isLevelsDebug ? dynamic_cast<MenuMode*>(FindEntry("levels-debug")) : FindMode(found.game);
    if (found.game == GameType::Unknown || !played) return {};
    return {.to = found.goToShop ? To::Shop : To::Mode, .mode = played};
}

}  // namespace Corvane::KeldarFootball
