#include "game/menu/splash/Splash.h"

#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/draw/MeshBuildQueue.h"
#include "engine/draw/Renderer.h"
#include "game/catalogue/modes/CareerDatabase.h"
#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/widgets/RenderedImages.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Splash> kSplash;
constexpr int kFirstNode = 1;

void CountStart(World& world) {
    auto& preferences = world.GetService<Preferences>();
    if (preferences.GetInt(Core::SplashControlsKey) == 0) {
        preferences.SetInt(Core::SwipeToggleKey, 0);
        preferences.SetInt(Core::SplashControlsKey, 1);
    }
    GameData::SetInt(Core::SessionsStartedSinceRate, GameData::GetIntOr(Core::SessionsStartedSinceRate, 0) + 1);
    GameData::SetInt(Core::CrossPromoThisSession, 0);
}

bool HasPressed(const Input& input) {
    for (int key = 0; key < int(Key::Count); ++key) {
        if (input.WasKeyPressed(Key(key))) return true;
    }
    constexpr std::string_view kButtons[] = {"Pass", "Shoot", "Special", "Slide"};
    return std::ranges::any_of(kButtons, [&](std::string_view button) { return input.WasButtonPressed(button); }) ||
           std::ranges::count(input.Touches(), TouchPhase::Began, &Touch::phase);
}

/// Selects the first training level in GameInfo. Returns false if the player has already completed it.
bool ChooseFirstLevel() {
    const CareerDefinition* node = Database::Get<CareerDatabase>().GetLevelDataById(kFirstNode);
    const CareerProgressNode* record = CareerProgress::Instance().GetProgressById(kFirstNode);
    if (!node || !record || !record->open || record->completed) return false;
    const PratciseDefinition* level = Database::Get<PratciseDatabase>().GetPratciseById(node->pratciseId);
    if (!level || !level->data.IsSet() || level->matchId != 0) return false;
    GameInfo::Instance().ResetGame();
    GameInfo::Instance().SetPratciseGame(kFirstNode);
    return true;
}

}  // namespace

void Splash::Describe(Type<Splash>& type) {
    type.Field("loading", &Splash::loadingAnim);
    type.Field("tap", &Splash::tapCanvas);
    type.Field("notice", &Splash::noticeWindow);
    type.Field("footballer", &Splash::footballer);
    type.Fields<&Splash::camera, &Splash::frozenFrame>();
    type.Field("home", &Splash::menuImagesTemplate);
}

void Splash::OnCreate() { Core::ResetConstants(); }
void Splash::OnStart() { StartRoutine(Initialize()); }

Routine Splash::Initialize() {
    co_await NextFrame();  // the first frame shows the splash screen itself
    if (!Core::HasGDPRConsent()) {
        // The footballer is visible behind the notice, so wait until his meshes are complete.
        while (footballer && !GetWorld().GetService<MeshBuildQueue>().AreModelsComplete(*footballer))
            co_await NextFrame();
        AskForConsent();
        co_await Until([this] { return !isWaitingForConsent; });
    }
    CountStart(GetWorld());
    CareerProgress::Instance().Prepare();
    tapCanvas->SetEnabled(true);
    isLoading = false;
    if (!CareerProgress::Instance().LastTrophyIsClaimed()) co_return;
    isPreparingMenuImages = true;
    co_await RenderedImages::PrepareStageForNextScene(GetWorld(), menuImagesTemplate);
    isPreparingMenuImages = false;
    if (CanCoverMenu()) menuSceneLoad = GetWorld().scenes.Load(Core::SceneMainMenu, SceneLoadMode::Replace, true);
}

// ---- Consent ----

void Splash::AskForConsent() {
    isWaitingForConsent = true;
    noticeWindow->Show();
    noticeWindow->Setup(this, ConfirmWindowContext::GDPRConsent);
}

/// Called when the consent notice closes. Stores the consent, because the notice can only be closed by accepting it.
void Splash::DialogHideCallback(ConfirmWindowContext /*context*/) {
    Core::SetGDPRConsent(true);
    isWaitingForConsent = false;
}

// ---- Loading the next scene ----

void Splash::Update() {
    if (isCoveringMenu) GetWorld().threadPool.RequestExtraTime();
    if (isLoading || !HasPressed(GetWorld().GetService<Input>())) return;
    isLoading = true;
    StartRoutine(LoadScene());
}

Routine Splash::LoadScene() {
    tapCanvas->SetEnabled(false);
    loadingAnim->Show();
    GameData::ApplyChanges();
    while (isPreparingMenuImages) co_await NextFrame();
    if (!menuSceneLoad && ChooseFirstLevel()) {
        const auto level = GetWorld().scenes.Load(Core::ScenePratcise);
        co_await level;  // the splash screen is destroyed if this succeeds
        GameInfo::Instance().ResetGame();
    }
    if (!menuSceneLoad)
        menuSceneLoad = GetWorld().scenes.Load(Core::SceneMainMenu, SceneLoadMode::Replace, CanCoverMenu());
    if (CanCoverMenu()) {
        co_await Until([this] { return menuSceneLoad->progress >= 0.9f; });
        CoverMenu();
        menuSceneLoad->isActivationOnHold = false;
    }
    co_await menuSceneLoad;
    if (menuSceneLoad->Succeeded()) co_return;
    menuSceneLoad.reset();
    loadingAnim->Hide();
    tapCanvas->SetEnabled(true);
    isLoading = false;
}

bool Splash::CanCoverMenu() const { return !GetWorld().framesWaitForWorkers && Renderer::Current(); }

/// Covers the menu with a screenshot of the splash screen until the menu has been rendered.
void Splash::CoverMenu() {
    constexpr int kOverAllWindows = 59;  // canvas order above all windows, but below the loading indicator
    const Vec2 size = GetWorld().GetService<Screen>().size;
    frozenFrame->SetSpriteOverride(Renderer::Current()->RenderToTexture(*camera, int(size.x), int(size.y)));
    frozenFrame->GetObject().SetActive(true);
    GetObject().Get<Canvas>()->sortingOrder = kOverAllWindows;
    GetWorld().MakePersistent(GetObject());
    isCoveringMenu = true;
}

}  // namespace Corvane::KeldarFootball
