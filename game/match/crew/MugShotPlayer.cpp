#include "game/match/crew/MugShotPlayer.h"

#include "engine/draw/MeshBuildQueue.h"
#include "engine/draw/Renderer.h"
#include "game/pitch/footballer/FootballerLook.h"
#include "game/pitch/footballer/KitElementMeshes.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MugShotPlayer> kMugShotPlayer;
}

void MugShotPlayer::Describe(Type<MugShotPlayer>& type) {
    type.Fields<&MugShotPlayer::model, &MugShotPlayer::camera, &MugShotPlayer::width, &MugShotPlayer::height>();
}

bool MugShotPlayer::GetMugShot(const SoccerPlayer* footballer, Image& portrait) {
    if (!footballer) return false;
    if (!Renderer::Current()) return true;
    model->SetActive(true);
    Setup(*footballer);
    StopAllRoutines();
    StartRoutine(RenderPortrait(&portrait));
    return true;
}

void MugShotPlayer::Setup(const SoccerPlayer& footballer) {
    const Team* team = footballer.ParentTeam();
    DressModel(*model,
               {.team = team ? team->teamDefinition : nullptr,
                .player = footballer.PlayerDef(),
                .side = team ? team->teamSide : TeamSide::Home},
               footballer.IsGoalkeeper());
    if (!footballer.MaterialsThirdGen().empty()) ApplyMaterials(*model, footballer.MaterialsThirdGen());
}

Routine MugShotPlayer::RenderPortrait(Ref<Image> portrait) {
    while (true) {
        co_await NextFrame();  // lets the model take its pose
        co_await Until([this] { return GetWorld().GetService<MeshBuildQueue>().AreModelsComplete(*model); });
        if (!portrait) co_return;
        const auto picture = Renderer::Current()->RenderToTexture(*camera, width, height);
        portrait->SetSpriteOverride(picture);
        portrait->SetEnabled(true);
        model->SetActive(false);
        // Some phones discard GPU memory. Wait until the portrait's texture is lost, and then render it again.
        co_await Until([&picture] { return !Renderer::Current()->HasTexture(picture); });
        model->SetActive(true);
    }
}

}  // namespace Corvane::KeldarFootball
