#pragma once

#include "engine/ui/Widgets.h"
#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/menu/pieces/Shaker.h"

namespace Corvane::KeldarFootball {

class MenuFootballer;

/// The footballer who shows a team's kit on a screen. A tap changes the kit; a drag rotates him, and he turns back. He
/// offers the team's home and away kits, those that the player has bought, and a locked one. DirtyAreas are reported to
/// his window through MenuWindow::KitChanged; the button on the locked kit calls its GoToShop. He stands on the lower
/// edge of his rectangle and fills its height. His template is "menu/pieces/man".
class QuickMatchPlayerModel : public Component, public ClickHandler, public DragHandler {
public:
    static void Describe(Type<QuickMatchPlayerModel>& type);

    /// `offersKits`: includes the kits from the shop, not only home and away.
    void Show(bool offersKits = true);
    void Hide();

    /// Shows a footballer of a team once his textures are loaded. Until then the previous one, if any, stays.
    void TeamChanged(const TeamDefinition& team, const TeamPlayerDefinition& player, bool isCaptain);
    /// Shows the eleventh of a team's squad, who also represents it in tiles and lists.
    void TeamChanged(const TeamDefinition& team);
    /// Shows another footballer of the team with his current names and number, such as one being edited.
    void ChangeMesh(const TeamPlayerDefinition& player, bool isCaptain);

    // ---- Kit ----

    /// Uses the home kit if the player doesn't own the alternative kit.
    void SetCurrentKit(KitType type, int kitId = 0);
    KitType CurrentKitType() const;
    /// The ID of an alternative kit; 0 for all others, and for the locked one.
    int GetAlternativeKitId() const;
    const TeamJersey& GetCurrentKit() const;
    void CycleKitType();
    void SetSwitchKitButton(bool canChange);
    bool IsOnLockedKit() const;
    void PlayLockedAnim();
    void GoToShop();
    /// Shows a kit without choosing it. nullptr shows the chosen one again.
    void PreviewKit(const TeamJersey* jersey);
    /// True while the textures of his outfit are being loaded.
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
    void LateStep() override;

private:
    struct Choice {
        KitType type = KitType::Home;
        int kitId = 0;
        bool isLocked = false;
    };
    void FindKits();
    void Choose(size_t place);
    void Dress();
    void PlaceKitText();
    void ShowKit();
    void TurnBack();
    bool IsGoalkeeper() const;
    const TeamJersey* ChosenJersey() const;
    float DesignYaw() const;
    MenuWindow* Window() const { return GetObject().GetInParents<MenuWindow>(); }

    TeamSide teamSide = TeamSide::Home;  ///< if the screen has two footballers
    Ref<Image> picture;
    Ref<Text> kitText, kitNumberText;
    Ref<Button> switchKitButton, goToShopButton;
    Ref<Shaker> lock;

    Ref<MenuFootballer> man;
    const TeamDefinition* team = nullptr;
    const TeamPlayerDefinition* player = nullptr;
    const TeamJersey* preview = nullptr;
    bool isCaptain = false;
    bool isHidden = true, canChangeKit = false;
    bool needsDressing = false;  ///< all changes of a frame are applied together
    bool isNew = false;          ///< the texts below him are out of date

    bool hasShopKits = true;
    std::vector<Choice> kits;
    size_t current = 0;

    /// Rotation in degrees. After a drag he spins on for a while, then turns back.
    struct Turning {
        bool isDragged = false, isSpinning = false;
        float yaw = 0, speed = 0;
        float timer = 0;
        float fingerX = 0;  ///< in layout units
    } turning;
};

}  // namespace Corvane::KeldarFootball
