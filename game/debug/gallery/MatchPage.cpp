// Gallery page with UI elements of matches and levels: a goal banner, the pause window, and the smileys above
// footballers.

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "engine/gallery/ButtonGrid.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/match/crew/GoalScorer.h"
#include "game/match/crew/PauseWindow.h"
#include "game/pitch/footballer/FootballerLook.h"
#include "game/training/host/LevelDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kHomeTeam = 5, kAwayTeam = 20, kScorer = 11, kAssister = 8;

struct GoalCase {
    std::string_view name;
    int goals = 1;
    bool hasAssister = false, isOwnGoal = false;
};
constexpr GoalCase kGoals[] = {
    {"goal"}, {.name = "assist", .hasAssister = true}, {"hattrick", 3}, {.name = "own_goal", .isOwnGoal = true}};

class MatchPage : public GalleryPage {
public:
    static void Describe(Type<MatchPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "The goal banner, the pause dialog, and smileys above footballers who succeed or fail.";
    }
    float DisplayTime() const override { return 12; }

    void OnCreate() override {
        AimCamera({5.4f, 4, 0}, 23, 2);
        banner = Add("match/scorer", UiArea()).Get<UI::GoalScorer>();
        pauseWindow = Add("match/pause", FullScreenArea()).Get<PauseWindow>();
        pauseWindow->SetTeams(Definition(kHomeTeam), Definition(kAwayTeam));
        pauseWindow->SetScore({2, 1});
        AddFootballer(true);
        AddFootballer(false);
        AddButtons(*GetWorld().Spawn("gallery/match", &UiArea())->Find("Buttons"));
    }
    /// In headless runs, shows all parts of this page in turn.
    void OnStart() override {
        if (!GetWorld().hasWindow) StartRoutine(ShowAll());
    }
    void OnDestroy() override {
        for (const Ref<Object>& object : spawnedObjects) {
            if (object) object->Destroy();
        }
    }

private:
    static const TeamDefinition& Definition(int id) { return *Database::Get<TeamDatabase>().GetTeamById(id); }
    static const TeamPlayerDefinition* Player(int slot) {
        return Database::Get<PlayerDatabase>().GetPlayerByTeamId(kHomeTeam, slot);
    }

    Object& Add(std::string_view address, Object& parent) {
        Object& object = *GetWorld().Spawn(address, &parent);
        spawnedObjects.emplace_back(&object);
        return object;
    }
    void AddFootballer(bool succeeds) {
        Object& object = GetWorld().Create(succeeds ? "Glad" : "Sad", &GetObject());
        object.SetPositionAndRotation({succeeds ? -3.4f : 0.6f, 0, 0}, YawRotation(succeeds ? 170.0f : 190.0f));
        Animator& animator = object.Add<Animator>();
        animator.LoadStateTable("machines/mannequin");
        animator.Play("stand");
        const TeamDefinition& team = Definition(kHomeTeam);
        DressModel(object,
                   {.team = &team, .player = Player(succeeds ? kScorer : kAssister), .jersey = &team.homeJersey},
                   false);
        footballers[size_t(succeeds)] = &object;
    }
    void AddButtons(Object& panel) {
        constexpr Vec2 kCell{226, 106};
        for (const GoalCase& goalCase : kGoals)
            AddGridButton(panel, goalCase.name, kCell, [this, &goalCase] { ShowGoal(goalCase); });
        AddGridButton(panel, "pause", kCell, [this] { Pause(); });
        AddGridButton(panel, "success", kCell, [this] { ShowSmiley(true); });
        AddGridButton(panel, "fail", kCell, [this] { ShowSmiley(false); });
    }

    void ShowGoal(const GoalCase& goal) {
        banner->SetScorer(
            TeamDisplay::BadgeOf(Definition(kHomeTeam)),
            UI::GoalBannerText::ForGoal({.scorerDefinition = Player(kScorer),
                                         .assisterDefinition = goal.hasAssister ? Player(kAssister) : nullptr,
                                         .scorerGoalCount = goal.goals,
                                         .isOwnGoal = goal.isOwnGoal}));
        banner->Show();
    }
    void Pause() {
        pauseWindow->Setup();
        pauseWindow->Show();
    }
    void ShowSmiley(bool success) {
        constexpr float kDuration = 3;
        const Object& footballer = *footballers[size_t(success)];
        footballer.Get<Animator>()->SetTrigger(success ? "wave" : "fall");
        GetWorld()
            .Spawn("training/smile", &GetObject())
            ->Get<PratciseSmile>()
            ->SetSmile(footballer.Position(), success, kDuration);
    }

    Routine ShowAll() {
        for (const GoalCase& goalCase : kGoals) {
            const double startTime = GetWorld().clock.RealTime();
            ShowGoal(goalCase);
            co_await Until([this] { return !banner->IsShowing(); });
            ReportLine(
                Format("banner goal={0} seconds={1:0.0}", goalCase.name, GetWorld().clock.RealTime() - startTime));
            co_await RealSeconds(0.6f);
            banner->Hide();
        }
        for (const bool success : {true, false}) {
            ShowSmiley(success);
            co_await RealSeconds(0.8f);
        }
        Pause();
        co_await RealSeconds(1);
        pauseWindow->Hide();
        ReportLine("pause over=yes");
    }

    Ref<UI::GoalScorer> banner;
    Ref<PauseWindow> pauseWindow;
    std::array<Ref<Object>, 2> footballers;  ///< a footballer who fails, and one who succeeds
    std::vector<Ref<Object>> spawnedObjects;
};

const GalleryPageRegistration<MatchPage> kMatchPage("match", 134);

}  // namespace

}  // namespace Corvane::KeldarFootball
