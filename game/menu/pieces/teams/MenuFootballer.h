#pragma once

#include "engine/animation/Animator.h"
#include "engine/draw/Models.h"
#include "engine/ui/Graphic.h"
#include "game/pitch/footballer/FootballerLook.h"

namespace Corvane::KeldarFootball {

/// A 3D footballer on a menu screen, who plays idle animations. His own camera renders him to a texture, out of sight
/// of all other cameras.
class MenuFootballer : public Component {
public:
    static void Describe(Type<MenuFootballer>& type);

    /// Creates a footballer and his camera, out of sight of all other footballers.
    static MenuFootballer& Create(World& world);
    /// Destroys the footballer and his camera.
    void DestroyWithCamera();

    /// Changes the footballer's outfit once its textures have loaded. Until then, the previous outfit, if any, stays
    /// visible.
    void SetOutfit(const Outfit& newOutfit, bool asGoalkeeper);
    bool IsLoadingOutfit() const { return !pendingMaterials.empty(); }
    bool HasOutfit() const { return hasOutfit; }
    /// Darkens the footballer and adds a light outline, to show that a kit is locked.
    void SetDarkened(bool value);

    /// Starts the idle animation for the home or away team.
    void PlayIdleAnimation(TeamSide side);
    /// Sets the footballer's rotation in degrees. At 180, he faces the player.
    void SetYaw(float degrees) { GetObject().SetLocalRotation(YawRotation(degrees)); }

    /// Renders the footballer to a texture and shows it in `image`, with his feet at the lower edge of the parent.
    void RenderTo(Image& image, float layoutUnitsPerWorldUnit);
    void StopRendering() { camera->SetEnabled(false); }

    void OnCreate() override;
    void Update() override;

private:
    /// Plays one of the special idle animations at random. Called by an event in the normal idle animation.
    void RandomAnimations();
    void ApplyOutfit();
    void PrepareRendering();
    void UpdateBlinking();

    Ref<Animator> animator;
    Ref<Camera> camera;
    float aspectRatio = 0.8f;  ///< aspect ratio of the image (width / height)

    Outfit outfit;
    bool isGoalkeeper = false, hasOutfit = false, isDarkened = false;
    bool isPreparingToRender = false;        ///< dressed, but not ready to be rendered yet
    std::vector<Material> pendingMaterials;  ///< materials whose textures are still loading

    Ref<Object> closedEyes;
    float timeUntilBlink = 0;
    int blinkFramesLeft = 0;
    double earliestSpecialAnimationTime = 0;  ///< earliest clock time for special animations, in seconds
};

}  // namespace Corvane::KeldarFootball
