// The kit selection for the player's team, as a panel on top of the mode's window.

#include "game/catalogue/TeamDatabase.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/teams/QuickMatchPlayerModel.h"

namespace Corvane::KeldarFootball {

namespace {

class ChooseKitWindow final : public KitChooser {
public:
    static void Describe(Type<ChooseKitWindow>& type) {
        type.Base<MenuScreen>();
        type.Fields<&ChooseKitWindow::teamName, &ChooseKitWindow::man>();
    }

    void Setup(MenuMode& chosenFor) override {
        mode = &chosenFor;
        chosen = mode->CurrentTeamChoice();
        const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(chosen.teamId);
        if (!team) return;
        teamName->SetContent(team->ShortName());
        man->TeamChanged(*team);
    }

    void Show() override {
        KitChooser::Show();
        man->Show();
        man->SetCurrentKit(chosen.kitType, chosen.kitId);
    }
    void Close() override {
        if (Closed() || IsAnimating() || isClosing) return;
        isClosing = true;
        ApplyKit();
        animator->SetTrigger("hide");
    }
    void BackClicked() override { Close(); }
    void Hide() override {
        if (!IsHidden() && !isClosing) ApplyKit();
        isClosing = false;
        man->Hide();
        KitChooser::Hide();
    }
    void AnimationFinished(MenuWindowAnimationType type) override {
        KitChooser::AnimationFinished(type);
        if (type == MenuWindowAnimationType::Close) Hide();
    }
    void GoToShop() override { Menu().ShopClicked(kKitsTab); }

private:
    static constexpr int kKitsTab = 2;  // tab of the shop

    /// Applies the selected kit to the mode, unless the kit is locked.
    void ApplyKit() {
        if (!man->IsOnLockedKit()) mode->SetKit(man->CurrentKitType(), man->GetAlternativeKitId());
    }

    MenuMode* mode = nullptr;
    TeamChoice chosen;
    Ref<Text> teamName;
    Ref<QuickMatchPlayerModel> man;
    bool isClosing = false;
};

const ComponentRegistration<ChooseKitWindow> kChooseKitWindow;

}  // namespace

}  // namespace Corvane::KeldarFootball
