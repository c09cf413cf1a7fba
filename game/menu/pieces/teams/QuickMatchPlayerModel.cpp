#include "game/menu/pieces/teams/QuickMatchPlayerModel.h"

#include "engine/base/Format.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/teams/MenuFootballer.h"
#include "game/modes/CosmeticsProgress.h"
#include "game/modes/TeamDisplay.h"
#include "game/modes/Wardrobe.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<QuickMatchPlayerModel> kQuickMatchPlayerModel;
}

void QuickMatchPlayerModel::Describe(Type<QuickMatchPlayerModel>& type) {
    type.Fields<&QuickMatchPlayerModel::teamSide, &QuickMatchPlayerModel::picture>();
    type.Field("kitText", &QuickMatchPlayerModel::kitText).MarkOptional();
    type.Field("kitNumberText", &QuickMatchPlayerModel::kitNumberText).MarkOptional();
    type.Field("switchKitButton", &QuickMatchPlayerModel::switchKitButton).MarkOptional();
    type.Field("goToShopButton", &QuickMatchPlayerModel::goToShopButton).MarkOptional();
    type.Field("lock", &QuickMatchPlayerModel::lockShaker).MarkOptional();
    type.Action("CycleKitType", &QuickMatchPlayerModel::CycleKitType);
    type.Action("GoToShop", &QuickMatchPlayerModel::GoToShop);
}

void QuickMatchPlayerModel::OnCreate() {
    footballer = &MenuFootballer::Create(GetWorld());
    ListKits();
    currentKitIndex = teamSide == TeamSide::Away ? 1 : 0;
    rotation.yaw = DefaultYaw();
    Hide();
}

void QuickMatchPlayerModel::OnDisable() {
    if (footballer) footballer->StopRendering();
}

void QuickMatchPlayerModel::OnDestroy() {
    if (footballer) footballer->DestroyWithCamera();
}

void QuickMatchPlayerModel::Show(bool withShopKits) {
    isHidden = false;
    hasShopKits = withShopKits;
    ListKits();
    SetSwitchKitButton(true);
    DefaultAnimation();
    areTextsOutdated = true;
}

void QuickMatchPlayerModel::Hide() {
    isHidden = true;
    hasShopKits = true;  // a hidden footballer may get a kit from the shop before he is shown
    picture->SetEnabled(false);
    SetSwitchKitButton(false);
}

void QuickMatchPlayerModel::DefaultAnimation() {
    rotation = {.yaw = DefaultYaw()};
    footballer->PlayIdleAnimation(teamSide);
}

// ---- Footballer ----

void QuickMatchPlayerModel::TeamChanged(const TeamDefinition& newTeam, const TeamPlayerDefinition& newPlayer,
                                        bool asCaptain) {
    team = &newTeam;
    ChangeMesh(newPlayer, asCaptain);
}

void QuickMatchPlayerModel::TeamChanged(const TeamDefinition& newTeam) {
    constexpr int kRepresentative = 11;
    const TeamPlayerDefinition* newPlayer =
        Database::Get<PlayerDatabase>().GetPlayerByTeamId(newTeam.id, kRepresentative);
    if (newPlayer) TeamChanged(newTeam, *newPlayer, newPlayer->playerId == TeamDisplay::CaptainIdOf(newTeam));
}

void QuickMatchPlayerModel::ChangeMesh(const TeamPlayerDefinition& newPlayer, bool asCaptain) {
    player = &newPlayer;
    isCaptain = asCaptain;
    SetSwitchKitButton(canChangeKit);
    isOutfitOutdated = true;
}

bool QuickMatchPlayerModel::IsGoalkeeper() const {
    return team && player && player == Database::Get<PlayerDatabase>().GetPlayerByTeamId(team->id, 1);
}

// ---- Kits ----

/// Updates the list of available kits, because the player may have bought a new one.
void QuickMatchPlayerModel::ListKits() {
    const KitChoice lastChoice = kitChoices.empty() ? KitChoice() : kitChoices[currentKitIndex];
    kitChoices = {{KitType::Home}, {KitType::Away}};
    if (hasShopKits) {
        const CosmeticsProgress& owned = CosmeticsProgress::Instance();
        for (const CosmeticDefinition* kit : owned.GetUnlockedKits())
            kitChoices.push_back({KitType::Alternative, kit->id});
        const CosmeticDefinition* locked = goToShopButton ? owned.GetLockedExpensiveKit() : nullptr;
        if (locked) kitChoices.push_back({KitType::Alternative, locked->id, true});
    }
    const auto isLastChoice = [&](const KitChoice& kit) {
        return kit.type == lastChoice.type && kit.kitId == lastChoice.kitId;
    };
    const auto found = std::ranges::find_if(kitChoices, isLastChoice);
    isOutfitOutdated |= found == kitChoices.end();
    currentKitIndex = found == kitChoices.end() ? 0 : size_t(found - kitChoices.begin());
    areTextsOutdated = true;
}

void QuickMatchPlayerModel::SetCurrentKit(KitType type, int kitId) {
    ListKits();
    const auto isWanted = [&](const KitChoice& kit) {
        return kit.type == type && !kit.isLocked && (type != KitType::Alternative || kit.kitId == kitId);
    };
    const auto found = std::ranges::find_if(kitChoices, isWanted);
    ChooseKit(found == kitChoices.end() ? 0 : size_t(found - kitChoices.begin()));
}

void QuickMatchPlayerModel::CycleKitType() {
    if (!canChangeKit || isHidden || IsGoalkeeper() || KitLoading()) return;
    AudioManager::PlayClickSound();
    ChooseKit((currentKitIndex + 1) % kitChoices.size());
}

void QuickMatchPlayerModel::ChooseKit(size_t index) {
    if (index == currentKitIndex && !previewedKit) return;
    currentKitIndex = index;
    previewedKit = nullptr;
    isOutfitOutdated = true;
    if (MenuWindow* window = ParentWindow()) window->KitChanged();
}

void QuickMatchPlayerModel::PreviewKit(const TeamJersey* kit) {
    previewedKit = kit;
    isOutfitOutdated = true;
}

KitType QuickMatchPlayerModel::CurrentKitType() const { return kitChoices[currentKitIndex].type; }
int QuickMatchPlayerModel::GetAlternativeKitId() const {
    return IsOnLockedKit() ? 0 : kitChoices[currentKitIndex].kitId;
}
bool QuickMatchPlayerModel::IsOnLockedKit() const { return kitChoices[currentKitIndex].isLocked; }
const TeamJersey& QuickMatchPlayerModel::GetCurrentKit() const {
    static const TeamJersey kNone;
    return team ? JerseyOf(*team, kitChoices[currentKitIndex].type, kitChoices[currentKitIndex].kitId) : kNone;
}
const TeamJersey* QuickMatchPlayerModel::ChosenJersey() const {
    return IsGoalkeeper() ? KeeperJerseyOf(*team) : &GetCurrentKit();
}

void QuickMatchPlayerModel::SetSwitchKitButton(bool canChange) {
    canChangeKit = canChange;
    if (switchKitButton) switchKitButton->SetInteractable(canChange && !IsGoalkeeper());
}

void QuickMatchPlayerModel::PlayLockedAnim() {
    if (lockShaker) lockShaker->Shake();
}

void QuickMatchPlayerModel::GoToShop() {
    if (MenuWindow* window = ParentWindow()) window->GoToShop();
}

bool QuickMatchPlayerModel::KitLoading() const { return isOutfitOutdated || footballer->IsLoadingOutfit(); }

void QuickMatchPlayerModel::ApplyOutfit() {
    isOutfitOutdated = false;
    areTextsOutdated = true;
    if (!team || !player) return;
    footballer->SetOutfit({.team = team,
                           .player = player,
                           .jersey = previewedKit ? previewedKit : ChosenJersey(),
                           .side = teamSide,
                           .isCaptain = isCaptain},
                          IsGoalkeeper());
}

/// Aligns the name of the kit. Leaves space for the counter (such as "2/5") if there is one.
void QuickMatchPlayerModel::AlignKitText() {
    constexpr float kGap = 6;
    LayoutRect& rect = *kitText->GetObject().GetLayoutRect();
    const float edge = rect.OffsetMin().x;
    const float numberWidth = canChangeKit && kitNumberText ? kitNumberText->PreferredWidth() + kGap : 0;
    kitText->align = canChangeKit ? Align::Left : Align::Center;
    rect.SetOffsets(rect.OffsetMin(), {-edge - numberWidth, 0});
}

/// Updates the name of the kit and the counter (such as "2/5"). Shows a lock if the player doesn't own the kit.
void QuickMatchPlayerModel::UpdateKitTexts() {
    areTextsOutdated = false;
    if (switchKitButton) switchKitButton->GetObject().SetActive(!previewedKit || previewedKit == ChosenJersey());
    constexpr std::string_view kNames[] = {"home_kit", "away_kit", "other_kit"};
    const bool isKeeper = IsGoalkeeper(), isLocked = IsOnLockedKit() && !isKeeper && !previewedKit;
    if (kitNumberText) {
        kitNumberText->SetContent(!canChangeKit ? ""
                                  : isKeeper    ? "1/1"
                                                : Format("{0}/{1}", int(currentKitIndex) + 1, int(kitChoices.size())));
    }
    if (kitText) {
        kitText->SetContent(Loc::Get(isKeeper ? "goalie_kit" : kNames[size_t(CurrentKitType())]));
        AlignKitText();
    }
    if (lockShaker) lockShaker->GetObject().SetActive(isLocked);
    if (goToShopButton) goToShopButton->GetObject().SetActive(isLocked);
    footballer->SetDarkened(isLocked);
}

void QuickMatchPlayerModel::Update() {
    if (isOutfitOutdated) ApplyOutfit();
    if (!rotation.isDragged && rotation.timer > 0) UpdateRotation();
}

void QuickMatchPlayerModel::LateUpdate() {
    constexpr float kModelHeight = 4.2f;  // in world units, with some space above his head
    constexpr float kMaxUnitSize = 150;
    if (areTextsOutdated && !KitLoading()) UpdateKitTexts();
    const auto* canvas = GetObject().GetInParents<Canvas>();
    const bool isSeen = !isHidden && footballer->HasOutfit() && canvas && canvas->IsEnabled();
    picture->SetEnabled(isSeen);
    footballer->SetYaw(rotation.yaw);
    footballer->RenderTo(*picture, std::min(GetObject().GetLayoutRect()->Size().y / kModelHeight, kMaxUnitSize));
}

}  // namespace Corvane::KeldarFootball
