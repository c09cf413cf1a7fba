// The kit selection for the player's team: a panel on top of the mode's window.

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
        chosen = mode->CurrentKit();
        const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(chosen.id);
        if (!team) return;
        teamName->SetContent(team->ShortName());
        man->TeamChanged(*team);
    }

    void Show() override {
        KitChooser::Show();
        man->Show();
        man->SetCurrentKit(chosen.kit, chosen.kitId);
    }
    void Close() override {
        if (Closed() || IsAnimating() || isLeaving) return;
        isLeaving = true;
        Tell();
        animator->SetTrigger("hide");
    }
    void BackClicked() override { Close(); }
    void Hide() override {
        if (!IsHidden() && !isLeaving) Tell();
        isLeaving = false;
        man->Hide();
        KitChooser::Hide();
    }
    void AnimationFinished(MenuWindowAnimationType type) override {
        KitChooser::AnimationFinished(type);
        if (type == MenuWindowAnimationType::Close) Hide();
    }
    void GoToShop() override { Menu().ShopClicked(kKits); }

private:
    static constexpr int kKits = 2;  // tab of the shop

    /// Reports the chosen kit to the mode. If a locked kit was selected, the old one is kept.
    void Tell() {
        if (!man->IsOnLockedKit()) mode->SetKit(man->CurrentKitType(), man->GetAlternativeKitId());
    }

    MenuMode* mode = nullptr;
    TeamChoice chosen;
    Ref<Text> teamName;
    Ref<QuickMatchPlayerModel> man;
    bool isLeaving = false;
};

const Register<ChooseKitWindow> kChooseKitWindow;

}  // namespace

}  // namespace Corvane::KeldarFootball
