#pragma once

#include "engine/ui/Widgets.h"
#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/menu/pieces/Shaker.h"

namespace Corvane::KeldarFootball {

class MenuFootballer;

/// A 3D footballer who shows a team's kits on a menu screen. Tapping him switches the kit, and dragging rotates him.
/// The player can choose between the team's own kits and those bought in the shop. Changes are reported through
/// MenuWindow::KitChanged.
class QuickMatchPlayerModel : public Component, public ClickHandler, public DragHandler {
public:
    static void Describe(Type<QuickMatchPlayerModel>& type);

    /// Shows the footballer. If `withShopKits` is true, the player can also select kits from the shop.
    void Show(bool withShopKits = true);
    void Hide();

    /// Shows a footballer of another team once his textures have loaded. Until then, the previous footballer, if any,
    /// stays visible.
    void TeamChanged(const TeamDefinition& newTeam, const TeamPlayerDefinition& newPlayer, bool asCaptain);
    /// Shows the eleventh footballer of a team's squad, who represents the team by default.
    void TeamChanged(const TeamDefinition& newTeam);
    /// Shows another footballer of the same team, with his current name and number.
    void ChangeMesh(const TeamPlayerDefinition& newPlayer, bool asCaptain);

    // ---- Kit ----

    /// Selects a kit. If the player doesn't own it, selects the home kit instead.
    void SetCurrentKit(KitType type, int kitId = 0);
    KitType CurrentKitType() const;
    /// The ID of the selected alternative kit, or 0 if the home kit, the away kit or a locked kit is selected.
    int GetAlternativeKitId() const;
    const TeamJersey& GetCurrentKit() const;
    void CycleKitType();
    void SetSwitchKitButton(bool canChange);
    bool IsOnLockedKit() const;
    void PlayLockedAnim();
    void GoToShop();
    /// Shows a kit without selecting it. Pass nullptr to end the preview.
    void PreviewKit(const TeamJersey* kit);
    bool KitLoading() const;

    void DefaultAnimation();

    void OnPointerClick(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;

    void OnCreate() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override;
    void LateUpdate() override;

private:
    struct KitChoice {
        KitType type = KitType::Home;
        int kitId = 0;
        bool isLocked = false;
    };
    void ListKits();
    void ChooseKit(size_t index);
    void ApplyOutfit();
    void AlignKitText();
    void UpdateKitTexts();
    void UpdateRotation();
    bool IsGoalkeeper() const;
    const TeamJersey* ChosenJersey() const;
    float DefaultYaw() const;
    MenuWindow* ParentWindow() const { return GetObject().GetInParents<MenuWindow>(); }

    TeamSide teamSide = TeamSide::Home;  ///< for screens with two footballers
    Ref<Image> picture;
    Ref<Text> kitText, kitNumberText;
    Ref<Button> switchKitButton, goToShopButton;
    Ref<Shaker> lockShaker;

    Ref<MenuFootballer> footballer;
    const TeamDefinition* team = nullptr;
    const TeamPlayerDefinition* player = nullptr;
    const TeamJersey* previewedKit = nullptr;
    bool isCaptain = false;
    bool isHidden = true, canChangeKit = false;
    bool isOutfitOutdated = false;  ///< the outfit has to be updated, which happens once per frame, after all changes
    bool areTextsOutdated = false;  ///< the texts below the footballer have to be updated

    bool hasShopKits = true;
    std::vector<KitChoice> kitChoices;
    size_t currentKitIndex = 0;

    /// The footballer's rotation in degrees. After a drag, he keeps spinning for a moment, and then turns back to the
    /// player.
    struct RotationState {
        bool isDragged = false, isSpinning = false;
        float yaw = 0, speed = 0;
        float timer = 0;
        float fingerX = 0;        ///< in layout units
        double lastMoveTime = 0;  ///< time of the finger's last movement
    } rotation;
};

}  // namespace Corvane::KeldarFootball
