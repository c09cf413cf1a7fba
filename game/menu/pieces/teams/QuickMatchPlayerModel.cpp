#include "game/menu/pieces/teams/QuickMatchPlayerModel.h"

#include "engine/base/Format.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/teams/MenuFootballer.h"
#include "game/modes/CosmeticsProgress.h"
#include "game/modes/TeamSheet.h"
#include "game/modes/Wardrobe.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<QuickMatchPlayerModel> kQuickMatchPlayerModel;
}

void QuickMatchPlayerModel::Describe(Type<QuickMatchPlayerModel>& type) {
    type.Fields<&QuickMatchPlayerModel::teamSide, &QuickMatchPlayerModel::picture>();
    type.Field("kitText", &QuickMatchPlayerModel::kitText).Optional();
    type.Field("kitNumberText", &QuickMatchPlayerModel::kitNumberText).Optional();
    type.Field("switchKitButton", &QuickMatchPlayerModel::switchKitButton).Optional();
    type.Field("goToShopButton", &QuickMatchPlayerModel::goToShopButton).Optional();
    type.Field("lock", &QuickMatchPlayerModel::lock).Optional();
    type.Action("CycleKitType", &QuickMatchPlayerModel::CycleKitType);
    type.Action("GoToShop", &QuickMatchPlayerModel::GoToShop);
}

void QuickMatchPlayerModel::OnCreate() {
    man = &MenuFootballer::Make(GetWorld());
    FindKits();
    current = teamSide == TeamSide::Away ? 1 : 0;
    turning.yaw = DesignYaw();
    Hide();
}

void QuickMatchPlayerModel::OnDisable() {
    if (man) man->StopRendering();
}

void QuickMatchPlayerModel::OnDestroy() {
    if (man) man->Leave();
}

void QuickMatchPlayerModel::Show(bool offersKits) {
    isHidden = false;
    hasShopKits = offersKits;
    FindKits();
    SetSwitchKitButton(true);
    DefaultAnimation();
    isNew = true;
}

void QuickMatchPlayerModel::Hide() {
    isHidden = true;
    hasShopKits = true;  // a hidden footballer may get a kit from the shop before he is shown
    picture->SetEnabled(false);
    SetSwitchKitButton(false);
}

void QuickMatchPlayerModel::DefaultAnimation() {
    turning = {.yaw = DesignYaw()};
    man->Stand(teamSide);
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
    if (newPlayer) TeamChanged(newTeam, *newPlayer, newPlayer->playerId == TeamSheet::CaptainOf(newTeam));
}

void QuickMatchPlayerModel::ChangeMesh(const TeamPlayerDefinition& newPlayer, bool asCaptain) {
    player = &newPlayer;
    isCaptain = asCaptain;
    SetSwitchKitButton(canChangeKit);
    needsDressing = true;
}

bool QuickMatchPlayerModel::IsGoalkeeper() const {
    return team && player && player == Database::Get<PlayerDatabase>().GetPlayerByTeamId(team->id, 1);
}

// ---- Kits ----

/// Updates the list of kits, because the player may have bought another one.
void QuickMatchPlayerModel::FindKits() {
    const KitChoice lastChoice = kits.empty() ? KitChoice() : kits[current];
    kits = {{KitType::Home}, {KitType::Away}};
    if (hasShopKits) {
        const CosmeticsProgress& owned = CosmeticsProgress::Instance();
        for (const CosmeticDefinition* kit : owned.GetUnlockedKits()) kits.push_back({KitType::Alternative, kit->id});
        const CosmeticDefinition* locked = goToShopButton ? owned.GetLockedExpensiveKit() : nullptr;
        if (locked) kits.push_back({KitType::Alternative, locked->id, true});
    }
    const auto isLastChoice = [&](const KitChoice& kit) {
        return kit.type == lastChoice.type && kit.kitId == lastChoice.kitId;
    };
    const auto found = std::ranges::find_if(kits, isLastChoice);
    needsDressing |= found == kits.end();
    current = found == kits.end() ? 0 : size_t(found - kits.begin());
    isNew = true;
}

void QuickMatchPlayerModel::SetCurrentKit(KitType type, int kitId) {
    FindKits();
    const auto isWanted = [&](const KitChoice& kit) {
        return kit.type == type && !kit.isLocked && (type != KitType::Alternative || kit.kitId == kitId);
    };
    const auto found = std::ranges::find_if(kits, isWanted);
    Choose(found == kits.end() ? 0 : size_t(found - kits.begin()));
}

void QuickMatchPlayerModel::CycleKitType() {
    if (!canChangeKit || isHidden || IsGoalkeeper() || KitLoading()) return;
    AudioManager::Click();
    Choose((current + 1) % kits.size());
}

void QuickMatchPlayerModel::Choose(size_t index) {
    if (index == current && !preview) return;
    current = index;
    preview = nullptr;
    needsDressing = true;
    if (MenuWindow* window = Window()) window->KitChanged();
}

void QuickMatchPlayerModel::PreviewKit(const TeamJersey* jersey) {
    preview = jersey;
    needsDressing = true;
}

KitType QuickMatchPlayerModel::CurrentKitType() const { return kits[current].type; }
int QuickMatchPlayerModel::GetAlternativeKitId() const { return IsOnLockedKit() ? 0 : kits[current].kitId; }
bool QuickMatchPlayerModel::IsOnLockedKit() const { return kits[current].isLocked; }
const TeamJersey& QuickMatchPlayerModel::GetCurrentKit() const {
    static const TeamJersey kNone;
    return team ? JerseyOf(*team, kits[current].type, kits[current].kitId) : kNone;
}
const TeamJersey* QuickMatchPlayerModel::ChosenJersey() const {
    return IsGoalkeeper() ? KeeperJerseyOf(*team) : &GetCurrentKit();
}

void QuickMatchPlayerModel::SetSwitchKitButton(bool canChange) {
    canChangeKit = canChange;
    if (switchKitButton) switchKitButton->SetInteractable(canChange && !IsGoalkeeper());
}

void QuickMatchPlayerModel::PlayLockedAnim() {
    if (lock) lock->Shake();
}

void QuickMatchPlayerModel::GoToShop() {
    if (MenuWindow* window = Window()) window->GoToShop();
}

bool QuickMatchPlayerModel::KitLoading() const { return needsDressing || man->IsDressing(); }

void QuickMatchPlayerModel::Dress() {
    needsDressing = false;
    isNew = true;
    if (!team || !player) return;
    man->SetOutfit({.team = team,
                    .player = player,
                    .jersey = preview ? preview : ChosenJersey(),
                    .side = teamSide,
                    .isCaptain = isCaptain},
                   IsGoalkeeper());
}

/// Leaves space for the kit counter next to the kit's name. Without a counter, the name is centred.
void QuickMatchPlayerModel::PlaceKitText() {
    constexpr float kGap = 6;
    Rect& rect = *kitText->GetObject().GetRect();
    const float edge = rect.OffsetMin().x;
    const float numberWidth = canChangeKit && kitNumberText ? kitNumberText->PreferredWidth() + kGap : 0;
    kitText->align = canChangeKit ? Align::Left : Align::Center;
    rect.SetOffsets(rect.OffsetMin(), {-edge - numberWidth, 0});
}

/// Shows the name of the selected kit, except during a preview, and a lock if the player doesn't own it.
void QuickMatchPlayerModel::ShowKit() {
    isNew = false;
    if (switchKitButton) switchKitButton->GetObject().SetActive(!preview || preview == ChosenJersey());
    constexpr std::string_view kNames[] = {"home_kit", "away_kit", "other_kit"};
    const bool isKeeper = IsGoalkeeper(), isLocked = IsOnLockedKit() && !isKeeper && !preview;
    if (kitNumberText) {
        kitNumberText->SetContent(!canChangeKit ? ""
                                  : isKeeper    ? "1/1"
                                                : Format("{0}/{1}", int(current) + 1, int(kits.size())));
    }
    if (kitText) {
        kitText->SetContent(Loc::Get(isKeeper ? "goalie_kit" : kNames[size_t(CurrentKitType())]));
        PlaceKitText();
    }
    if (lock) lock->GetObject().SetActive(isLocked);
    if (goToShopButton) goToShopButton->GetObject().SetActive(isLocked);
    man->SetDark(isLocked);
}

void QuickMatchPlayerModel::Update() {
    if (needsDressing) Dress();
    if (!turning.isDragged && turning.timer > 0) TurnBack();
}

void QuickMatchPlayerModel::LateStep() {
    constexpr float kModelHeight = 4.2f;  // in world units, with some space above his head
    constexpr float kMaxUnitSize = 150;
    if (isNew && !KitLoading()) ShowKit();
    const auto* canvas = GetObject().GetInParents<Canvas>();
    const bool isSeen = !isHidden && man->IsDressed() && canvas && canvas->IsEnabled();
    picture->SetEnabled(isSeen);
    man->SetYaw(turning.yaw);
    man->RenderTo(*picture, std::min(GetObject().GetRect()->Size().y / kModelHeight, kMaxUnitSize));
}

}  // namespace Corvane::KeldarFootball
