#include "game/menu/teameditor/TeamCustomization.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/app/RewardedVideoPresenter.h"
#include "game/menu/teameditor/TeamIds.h"
#include "game/modes/RealCareerClub.h"
#include "game/modes/TeamCustomizationProgress.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<TeamCustomization> kTeamCustomization;

class TeamEditorMenu final : public MenuEntry {
public:
    TeamEditorMenu() {
        name = "team-editor", title = "label_teamcustomization";
        context = MenuContext::Customization;
    }
    void Open(bool level) override {
        dynamic_cast<TeamCustomization&>(*Screen()).Setup(level);
        MenuEntry::Open(level);
    }
};
const Registration<MenuEntry, TeamEditorMenu> kTeamEditorMenu;

}  // namespace

void TeamCustomization::Describe(Type<TeamCustomization>& type) {
    type.Base<MenuScreen>();
    type.Fields<&TeamCustomization::selection, &TeamCustomization::editing, &TeamCustomization::teams,
                &TeamCustomization::roster, &TeamCustomization::headers>();
    type.Field("clubs", &TeamCustomization::clubsButton);
    type.Field("nations", &TeamCustomization::nationsButton);
    type.Field("edit", &TeamCustomization::editButtonText);
    type.Field("unlock", &TeamCustomization::editButtonCoinsObj);
    type.Field("price", &TeamCustomization::editButtonCoinsText);
    type.Field("video", &TeamCustomization::videoButton);
    type.Fields<&TeamCustomization::players, &TeamCustomization::model, &TeamCustomization::toast>();
    type.Action("SwitchType", &TeamCustomization::SwitchType);
    type.Action("AcceptClicked", &TeamCustomization::AcceptClicked);
    type.Action("VideoClicked", &TeamCustomization::VideoClicked);
}

// ---- Team selection ----

void TeamCustomization::SetupMode() {
    teams->isEdited = [](int id) { return TeamCustomizationProgress::Instance().IsTeamEdited(id); };
    teams->isBusy = [this] { return model->KitLoading(); };
    teams->Chosen.Subscribe<&TeamCustomization::TeamChosen>(this);
}

void TeamCustomization::Setup(bool goesOn) {
    const int wanted = Menu().PreviousSelectedContext.id;
    const bool wasEditing = goesOn && editing->IsEnabled();
    ShowView(false);
    teams->skipped = RealCareerClub::Instance().Id();  // it has its own editor in the career
    teams->Team() ? teams->Refresh() : teams->ShowRegion(TeamType::Club, TeamTypeFlag::Europe);
    if (wanted > 0) teams->ShowTeam(wanted);
    if (wasEditing) ShowView(true);
}

void TeamCustomization::SwitchType(bool nations) {
    AudioManager::Click();
    teams->SwitchType(nations ? TeamType::Nation : TeamType::Club);
}

void TeamCustomization::TeamChosen(const TeamDefinition& team) {
    if (!IsHidden()) Menu().PreviousSelectedContext.id = team.id;
    clubsButton->SetLook(team.type == TeamType::Club ? "button green" : "button blue");
    nationsButton->SetLook(team.type == TeamType::Nation ? "button green" : "button blue");
    for (const auto& header : headers) header->Setup(team);
    roster->Show(team);
    model->TeamChanged(team);
    SetupEditButton();
}

void TeamCustomization::UpdateTexts() {
    if (teams->Team()) teams->Refresh();
}

// ---- Editing ----

void TeamCustomization::SetupEditButton() {
    const bool isUnlocked = TeamIds::Unlocked.Has(teams->Team()->id);
    editButtonText->SetActive(isUnlocked);
    editButtonCoinsObj->SetActive(!isUnlocked);
    videoButton->SetActive(!isUnlocked);
    editButtonCoinsText->SetContent(Format("{0:n0}", Core::TeamEditCoinsCost));
}

void TeamCustomization::AcceptClicked() {
    AudioManager::Click();
    if (!TeamIds::Unlocked.Has(teams->Team()->id)) EditTeam();
    if (TeamIds::Unlocked.Has(teams->Team()->id)) ShowView(true);
}

/// Unlocks the team for coins. If there are too few, the menu shows a dialog.
void TeamCustomization::EditTeam() {
    constexpr bool kOnlyChecks = true;
    if (!Menu().UseCoins(Core::TeamEditCoinsCost, kOnlyChecks)) return;
    SaveTransaction together;
    Menu().UseCoins(Core::TeamEditCoinsCost);
    Unlock();
}

void TeamCustomization::VideoClicked() {
    if (Menu().BlockButtons()) return;
    AudioManager::Click();
    toast->HideBublinka(false);
    StartRoutine(EditTeamForVideo());
}

/// Unlocks the team after a video, or if no video is available, because that isn't the player's fault.
Routine TeamCustomization::EditTeamForVideo() {
    VideoResult end;
    {
        const MenuGuard guard(Menu(), LoadingType::Overlay);
        co_await GetWorld().Use<RewardedVideoPresenter>().Offer(end);
    }
    if (end == VideoResult::Offline) toast->ShowBublinka(5, PratciseBubbleDirection::BottomRight);
    if (end != VideoResult::Seen && end != VideoResult::Unavailable) co_return;
    Unlock();
    ShowView(true);
}

void TeamCustomization::Unlock() {
    const SaveTransaction together;
    TeamIds::Unlocked.Add(teams->Team()->id);
    SetupEditButton();
}

void TeamCustomization::ShowView(bool edits) {
    toast->HideBublinka(true);
    if (edits) players->SetTeam(*teams->Team());
    selection->SetEnabled(!edits);
    editing->SetEnabled(edits);
}

bool TeamCustomization::CloseLayer() {
    if (!editing->IsEnabled()) return false;
    ShowView(false);
    teams->Refresh();
    return true;
}

// ---- Footballer ----

void TeamCustomization::Show() {
    MenuScreen::Show();
    model->Show();
}
void TeamCustomization::Hide() {
    MenuScreen::Hide();
    model->Hide();
}

void TeamCustomization::Update() {
    toast->UpdateBublinka();
    constexpr float kPerSecond = 4, kFromEdge = 328;
    const float wanted = editing->IsEnabled() ? 1 : 0;
    if (aside == wanted) return;
    aside = MoveTowards(aside, wanted, GetWorld().clock.RealDelta() * kPerSecond);
    const float share = SmoothStep(aside), anchor = 0.5f + share / 2;
    Rect& rect = *model->GetObject().GetRect();
    rect.SetAnchors({anchor, 0}, {anchor, 1});
    rect.SetPosition({-kFromEdge * share, rect.Position().y});
}

void TeamCustomization::GoToShop() { Menu().ShopClicked(2); }

}  // namespace Corvane::KeldarFootball
