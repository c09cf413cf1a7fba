#pragma once

#include "engine/animation/Animator.h"
#include "engine/draw/Models.h"
#include "engine/ui/Graphic.h"
#include "game/pitch/footballer/FootballerLook.h"

namespace Corvane::KeldarFootball {

/// A 3D footballer on a menu screen. His own camera renders him to a texture; he stands out of sight of all other
/// cameras. He breathes, blinks, and plays a special animation every now and then.
class MenuFootballer : public Component {
public:
    static void Describe(Type<MenuFootballer>& type);

    /// Creates a footballer at a distance from all others.
    static MenuFootballer& Create(World& world);
    /// Destroys him and his camera.
    void DestroyStage();

    /// Changes his outfit as soon as it is loaded. Until then, the previous outfit stays visible, if there was one.
    void SetOutfit(const Outfit& newOutfit, bool asGoalkeeper);
    bool IsLoadingOutfit() const { return !pendingMaterials.empty(); }
    bool HasOutfit() const { return isDressed; }
    /// Darkens him and adds a light outline, to show that a kit is locked.
    void SetDarkened(bool value);

    /// Starts the idle pose for one side of the screen.
    void StartPose(TeamSide side);
    /// Rotates him, in degrees; at 180 he faces the player.
    void SetYaw(float degrees) { GetObject().SetLocalRotation(YawRotation(degrees)); }

    /// Renders him into an image, with his feet on the lower edge of the image's parent. `unitSize`: size of a world
    /// unit there. Inactive images aren't rendered.
    void RenderTo(Image& image, float unitSize);
    void StopRendering() { eye->SetEnabled(false); }

    void OnCreate() override;
    void Update() override;

private:
    /// Called by the idle animation.
    void RandomAnimations();
    void ApplyOutfit();
    void PrepareRendering();
    void UpdateBlinking();

    Ref<Animator> animator;
    Ref<Camera> eye;
    float aspect = 0.8f;  ///< width by height of the picture

    Outfit outfit;
    bool isGoalkeeper = false, isDressed = false, isDark = false;
    bool isAppearing = false;                ///< dressed, but not ready to be rendered
    std::vector<Material> pendingMaterials;  ///< materials whose textures are being loaded

    Ref<Object> closedEyes;
    float timeUntilBlink = 0;
    int closedFramesLeft = 0;
    double specialsStartTime = 0;  ///< earliest clock time for special animations, in seconds
};

}  // namespace Corvane::KeldarFootball
