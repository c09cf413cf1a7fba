// The page with the season's four objectives, each on its own card. Completed objectives have a reward to claim.

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/career/RealCareerUI.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

/// The unit in which an objective's progress is counted, such as wins or goals. `text` is a localization key.
struct Unit {
    RealCareerSeasonObjectiveType type;
    int id;
    const char* text;
};
constexpr Unit kUnits[] = {
    {RealCareerSeasonObjectiveType::Match, Core::SeasonObjectiveDontLoseMoreThanXGames, "label_l_long"},
    {RealCareerSeasonObjectiveType::Match, Core::SeasonObjectiveDontLoseXGamesInARow, "career_unbeaten"},
    {RealCareerSeasonObjectiveType::Match, Core::SeasonObjectiveWinXTimesInARow, "label_w_long"},
    {RealCareerSeasonObjectiveType::Match, Core::SeasonObjectiveWinXMatches, "label_w_long"},
    {RealCareerSeasonObjectiveType::General, Core::SeasonObjectiveDontGetMoreThanXGoals, "label_g_long"},
    {RealCareerSeasonObjectiveType::General, Core::SeasonObjectiveReachXPoints, "label_pts_long"},
    {RealCareerSeasonObjectiveType::General, Core::SeasonObjectiveScoreXGoals, "label_g_long"},
};

std::string Describe(const RealCareerSeasonObjectiveDefinition& objective, const SeasonObjectiveProgress& progress) {
    if (objective.type == RealCareerSeasonObjectiveType::Standing) {
        return PlaceToFullText(progress.value, "current_place_prefix", "current_place_suffix");
    }
    if (objective.type == RealCareerSeasonObjectiveType::PlayerStats) {
        if (!progress.footballer) return {};
        const TeamDefinition* club = Database::Get<TeamDatabase>().GetTeamById(progress.footballer->teamId);
        return Format("{0} ({1})\n{2}", TeamDisplay::NameAndNumberOf(*progress.footballer).ShortName(), progress.value,
                      club ? TeamDisplay::ShortNameOf(*club) : "");
    }
    // A target of 0 means that the club must not lose, so only show the number of defeats.
    if (objective.value == 0) return Format(Loc::GetPlural("career_defeats", progress.value), progress.value);
    const std::string numbers = Format("{0}/{1}", progress.value, objective.value);
    const auto* unit = std::ranges::find_if(
        kUnits, [&](const Unit& each) { return each.type == objective.type && each.id == objective.id; });
    return unit == std::end(kUnits) ? numbers : Format("{0} {1}", numbers, Loc::Get(unit->text));
}

class RealCareerSeasonObjective final : public Component {
public:
    static void Describe(Type<RealCareerSeasonObjective>& type) {
        type.Fields<&RealCareerSeasonObjective::icon, &RealCareerSeasonObjective::title,
                    &RealCareerSeasonObjective::description, &RealCareerSeasonObjective::reward,
                    &RealCareerSeasonObjective::coin>();
        type.Field("claim", &RealCareerSeasonObjective::claimButton);
        type.Fields<&RealCareerSeasonObjective::state>();
        type.Action("Claim", &RealCareerSeasonObjective::Claim);
    }

    void Init(int newSlot) {
        constexpr Color kRunning{1, 1, 1, 1}, kFailed = Color::FromHex(0xff7787);
        constexpr Color kReward = Color::FromHex(0xffd23c), kLostReward = Color::FromHex(0x526eff);
        slot = newSlot;
        const RealCareer::Objective& objective = *Objective();
        const RealCareerSeasonObjectiveDefinition* definition = RealCareer::DefinitionOf(objective);
        GetObject().SetActive(definition);
        if (!definition) return;
        icon->GetObject().Parent()->Get<Panel>()->SetStyleName(objective.failed ? "disc grey" : "disc gold");
        icon->SetSprite(objective.failed ? definition->failedIcon : definition->icon);
        title->SetContent(definition->LocalizedDescription());
        const auto progress = RealCareer::ProgressOf(objective);
        description->SetContent(progress ? KeldarFootball::Describe(*definition, *progress) : "");
        description->color = objective.failed ? kFailed : kRunning;
        reward->SetContent(Format("{0}", RealCareerRewards(RealCareerProgress::Instance().MyLeagueId()).objective));
        reward->color = objective.failed ? kLostReward : kReward;
        coin->desaturation = objective.failed ? 1 : 0;
        claimButton->GetObject().SetActive(objective.IsClaimable());
        state->GetObject().SetActive(!objective.completed);
        state->SetContent(Loc::Get(objective.failed ? "career_goal_failed" : "career_goal_running"));
        GetObject().Get<Animator>()->SetBool("done", objective.claimed);
    }

    void Claim() {
        const int coins = RealCareer::ClaimReward(*Objective());
        if (coins == 0) return;
        MainMenu::Instance()->AnimateCoinCounter(coins);
        AudioManager::PlayClickSound();
        claimButton->GetObject().SetActive(false);
        GetObject().Get<Animator>()->SetTrigger("claim");
        GetObject().Get<Animator>()->SetBool("done", true);
    }

private:
    RealCareer::Objective* Objective() const { return RealCareerProgress::Instance().SeasonObjectives().Find(slot); }

    Ref<Image> icon, coin;
    Ref<Text> title, description, reward, state;
    Ref<Button> claimButton;
    int slot = 0;
};

class RealCareerSeasonObjectivesUI final : public RealCareerSubsceneUI {
public:
    static void Describe(Type<RealCareerSeasonObjectivesUI>& type) {
        type.Base<RealCareerSubsceneUI>();
        type.Field("objectives", &RealCareerSeasonObjectivesUI::cards);
    }
    void Show() override {
        const auto& objectives = RealCareerProgress::Instance().SeasonObjectives();
        for (size_t i = 0; i < cards.size(); ++i) {
            objectives.Find(int(i)) ? cards[i]->Init(int(i)) : cards[i]->GetObject().SetActive(false);
        }
    }

private:
    std::vector<Ref<RealCareerSeasonObjective>> cards;
};

const ComponentRegistration<RealCareerSeasonObjective> kRealCareerSeasonObjective;
const ComponentRegistration<RealCareerSeasonObjectivesUI> kRealCareerSeasonObjectivesUI;

}  // namespace

}  // namespace Corvane::KeldarFootball
