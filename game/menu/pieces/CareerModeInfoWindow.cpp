#include "game/menu/pieces/CareerModeInfoWindow.h"

#include "engine/base/Format.h"
#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void CareerModeInfoWindow::Describe(Type<CareerModeInfoWindow>& type) {
    type.Fields<&CareerModeInfoWindow::title>();
    type.Field("mode", &CareerModeInfoWindow::gameMode);
    type.Field("picture", &CareerModeInfoWindow::image);
    type.Field("button", &CareerModeInfoWindow::coinsButton);
    type.Fields<&CareerModeInfoWindow::ranks>();
}

void CareerModeInfoWindow::ShowLevel(const BaseChallengeDefinition& level, bool doublesPoints) {
    static constexpr std::string_view kKinds[] = {"", "challenge_type_time", "challenge_type_score",
                                                  "challenge_type_attempts"};
    const bool countsGoals = level.HasType(LevelChallengeTypeFlag::Goals);
    const LevelChallengeType kind = countsGoals ? LevelChallengeType::Attempts : level.type;
    const PratciseDefinition* drill = Database::Get<PratciseDatabase>().GetPratciseById(level.pratciseId);
    title->SetContent(level.LocalizedTitle());
    const std::string counted = Utils::WhiteBold(Loc::Get(kKinds[size_t(kind)]));
    gameMode->SetContent(Format(Loc::Get("challenge_type_label"), counted));
    image->Show(drill && drill->data.IsValid() ? drill->data.Address() : std::string());
    for (int i = 0; i < int(ranks.size()); ++i) {
        const LevelChallengeRank* rank = level.GetRank(i);
        ranks[size_t(i)]->GetObject().SetActive(rank);
        if (!rank) continue;
        ranks[size_t(i)]->Label().SetContent(CareerModeInfoRank::TextOf(level, *rank));
        ranks[size_t(i)]->Reward().SetContent(std::to_string(level.GetRankScore(i) * (doublesPoints ? 2 : 1)));
    }
}

void CareerModeInfoWindow::SetButton(std::string_view key, bool isOpen) {
    constexpr int kSize = 50;
    coinsButton->SetState(isOpen, Loc::Get(key), kSize);
}

}  // namespace Corvane::KeldarFootball
