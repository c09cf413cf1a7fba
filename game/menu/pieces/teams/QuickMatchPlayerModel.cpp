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
    hasShopKits = true;  // the next footballer may wear one, and gets his kit before he is shown
    picture->SetEnabled(false);
    SetSwitchKitButton(false);
}

void QuickMatchPlayerModel::DefaultAnimation() {
    turning = {.yaw = DesignYaw()};
    man->Stand(teamSide);
}

// ---- Footballer ----

void QuickMatchPlayerModel::TeamChanged(const TeamDefinition& next, const TeamPlayerDefinition& who, bool captain) {
    team = &next;
    ChangeMesh(who, captain);
}

void QuickMatchPlayerModel::TeamChanged(const TeamDefinition& next) {
    constexpr int kShown = 11;
    const TeamPlayerDefinition* who = Database::Get<PlayerDatabase>().GetPlayerByTeamId(next.id, kShown);
    if (who) TeamChanged(next, *who, who->playerId == TeamSheet::CaptainOf(next));
}

void QuickMatchPlayerModel::ChangeMesh(const TeamPlayerDefinition& who, bool captain) {
    player = &who;
    isCaptain = captain;
    SetSwitchKitButton(canChangeKit);
    needsDressing = true;
}

bool QuickMatchPlayerModel::IsGoalkeeper() const {
    return team && player && player == Database::Get<PlayerDatabase>().GetPlayerByTeamId(team->id, 1);
}

// ---- Kits ----

/// Lists the kits again, because the player may have bought more.
void QuickMatchPlayerModel::FindKits() {
    const Choice worn = kits.empty() ? Choice() : kits[current];
    kits = {{KitType::Home}, {KitType::Away}};
    if (hasShopKits) {
        const CosmeticsProgress& owned = CosmeticsProgress::Instance();
        for (const CosmeticDefinition* kit : owned.GetUnlockedKits()) kits.push_back({KitType::Alternative, kit->id});
        const CosmeticDefinition* locked = goToShopButton ? owned.GetLockedExpensiveKit() : nullptr;
        if (locked) kits.push_back({KitType::Alternative, locked->id, true});
    }
    const auto isWorn = [&](const Choice& kit) { return kit.type == worn.type && kit.kitId == worn.kitId; };
    const auto found = std::ranges::find_if(kits, isWorn);
    needsDressing |= found == kits.end();
    current = found == kits.end() ? 0 : size_t(found - kits.begin());
    isNew = true;
}

void QuickMatchPlayerModel::SetCurrentKit(KitType type, int kitId) {
    FindKits();
    const auto isIt = [&](const Choice& kit) {
        return kit.type == type && !kit.isLocked && (type != KitType::Alternative || kit.kitId == kitId);
    };
    const auto found = std::ranges::find_if(kits, isIt);
    Choose(found == kits.end() ? 0 : size_t(found - kits.begin()));
}

void QuickMatchPlayerModel::CycleKitType() {
    if (!canChangeKit || isHidden || IsGoalkeeper() || KitLoading()) return;
    AudioManager::Click();
    Choose((current + 1) % kits.size());
}

void QuickMatchPlayerModel::Choose(size_t place) {
    if (place == current && !preview) return;
    current = place;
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

/// Leaves space for the number of kits next to the name, or centres the name if there is none.
void QuickMatchPlayerModel::PlaceKitText() {
    constexpr float kGap = 6;
    Rect& place = *kitText->GetObject().GetRect();
    const float edge = place.OffsetMin().x;
    const float number = canChangeKit && kitNumberText ? kitNumberText->PreferredWidth() + kGap : 0;
    kitText->align = canChangeKit ? Align::Left : Align::Center;
    place.SetOffsets(place.OffsetMin(), {-edge - number, 0});
}

/// Shows the name of the kit below him, unless he previews one, and a lock if the player doesn't own it.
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
    constexpr float kTall = 4.2f;  // includes some space above his head
    constexpr float kLargest = 150;
    if (isNew && !KitLoading()) ShowKit();
    const auto* canvas = GetObject().GetInParents<Canvas>();
    const bool isSeen = !isHidden && man->IsDressed() && canvas && canvas->IsEnabled();
    picture->SetEnabled(isSeen);
    man->SetYaw(turning.yaw);
    man->RenderTo(*picture, std::min(GetObject().GetRect()->Size().y / kTall, kLargest));
}

}  // namespace Corvane::KeldarFootball
