#pragma once

#include "engine/animation/Animator.h"
#include "engine/draw/Models.h"
#include "engine/ui/Graphic.h"
#include "game/pitch/footballer/FootballerLook.h"

namespace Corvane::KeldarFootball {

/// A 3D footballer on a menu screen. He stands out of sight of other cameras; his own one renders him to a texture. He
/// breathes, blinks, and plays a special animation now and then.
class MenuFootballer : public Component {
public:
    static void Describe(Type<MenuFootballer>& type);

    /// Creates a footballer at a distance from all others.
    static MenuFootballer& Make(World& world);
    /// Destroys him and his camera.
    void Leave();

    /// DirtyAreas his outfit. He appears once that is loaded; until then the previous footballer, if any, stays.
    void SetOutfit(const Outfit& next, bool asGoalkeeper);
    bool IsDressing() const { return !pendingMaterials.empty(); }
    bool IsDressed() const { return isDressed; }
    /// Darkens him and adds a light outline, for a locked kit.
    void SetDark(bool value);

    /// Starts the pose for one side of the screen.
    void Stand(TeamSide side);
    /// Rotates him, in degrees; at 180 he faces the player.
    void SetYaw(float degrees) { GetObject().SetLocalRotation(AroundY(degrees)); }

    /// Renders him into an image, with his feet on the lower edge of its parent. `unit`: size of one world unit there.
    /// Inactive images aren't rendered.
    void RenderTo(Image& image, float unit);
    void StopRendering() { eye->SetEnabled(false); }

    void OnCreate() override;
    void Update() override;

private:
    /// Called by his idle animation.
    void RandomAnimations();
    void GetDressed();
    void Appear();
    void Blink();

    Ref<Animator> animator;
    Ref<Camera> eye;
    float aspect = 0.8f;  ///< width by height of the picture

    Outfit outfit;
    bool isGoalkeeper = false, isDressed = false, isDark = false;
    bool isAppearing = false;                ///< dressed, but not ready to be rendered
    std::vector<Material> pendingMaterials;  ///< materials whose textures are being loaded

    Ref<Object> closedEyes;
    float untilBlink = 0;
    int framesClosed = 0;
    double specialsFrom = 0;  ///< earliest clock time for special animations, in seconds
};

}  // namespace Corvane::KeldarFootball
