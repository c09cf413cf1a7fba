#include "game/menu/career/RealCareerCosmetic.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/TeamDisplay.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

using Kind = RealCareerCosmeticDefinitionType;

const ComponentRegistration<RealCareerCosmetic> kRealCareerCosmetic;
const ComponentRegistration<RealCareerBuyUI> kRealCareerBuyUI;

}  // namespace

Asset<Picture> PictureOf(const RealCareerCosmeticDefinition& item) {
    const TeamDefinition& club = *Database::Get<TeamDatabase>().GetTeamById(RealCareer::PlayerClubId());
    if (const TeamJersey* kit = RealCareerCosmetics::KitOf(item))
        return Asset<Picture>(TeamDisplay::KitAddressOf(club, kit->id) + "/dress");
    const std::string& picture = item.cosmeticRefTexture.Address();
    return Asset<Picture>(picture.empty() ? club.refFlag.Address() : picture);
}

// ---- Tile ----

void RealCareerCosmetic::Describe(Type<RealCareerCosmetic>& type) {
    type.Fields<&RealCareerCosmetic::picture, &RealCareerCosmetic::lock, &RealCareerCosmetic::homeAwayLabel,
                &RealCareerCosmetic::button, &RealCareerCosmetic::label, &RealCareerCosmetic::price>();
    type.Action("Touch", &RealCareerCosmetic::OnTileClicked);
    type.Action("Click", &RealCareerCosmetic::OnButtonClicked);
}

void RealCareerCosmetic::Setup(const RealCareerCosmeticDefinition& item, bool isInHomeKitList) {
    constexpr Color kLockedColor = Color::FromHex(0xb4b4b4), kWhite{1, 1, 1, 1}, kQuietColor = Color::FromHex(0x9db6d6);
    constexpr float kLabelSize = 30;
    using Lock = RealCareerCosmetics::LockReason;
    def = &item;
    const Lock lockReason = RealCareerCosmetics::LockReasonOf(item);
    const RealCareerProgress& progress = RealCareerProgress::Instance();
    const bool isUsed = RealCareerCosmetics::IsEquipped(item);
    const bool isSelected = progress.GetUsedCosmeticIdByType(item.type, isInHomeKitList) == item.id;
    picture->SetSprite(PictureOf(item));
    picture->color = lockReason == Lock::QuestRewardOnly ? kLockedColor : kWhite;
    GetObject().Get<Panel>()->SetStyleName(isSelected ? "cell chosen" : "cell");
    lock->SetActive(lockReason == Lock::LeagueTooLow || lockReason == Lock::QuestRewardOnly);

    // On kits that are in use, show whether they are the home or the away kit.
    homeAwayLabel->SetActive(isUsed && item.type == Kind::PlayerKits);
    const bool isHomeKit = progress.GetUsedCosmeticIdByType(item.type, true) == item.id;
    homeAwayLabel->GetInChildren<Text>()->SetContent(Loc::Get(isHomeKit ? "match_home" : "match_away"));

    const bool isForSale = lockReason == Lock::NotPurchased;
    button->SetStyleName(isSelected                 ? "button green"
                         : isForSale                ? "button gold"
                         : lockReason == Lock::None ? "button blue"
                                                    : "chip");
    const bool showsPrice = isForSale || lockReason == Lock::LeagueTooLow;
    label->GetObject().SetActive(!showsPrice);
    price->GetObject().Parent()->SetActive(showsPrice);
    Text& text = showsPrice ? *price : *label;
    text.SetStyleName(isForSale ? "button ink" : "button");
    text.size = kLabelSize;
    if (lockReason != Lock::None && !isForSale) text.color = kQuietColor;
    text.SetContent(isSelected                 ? Loc::Get("challenge_bonus_active")
                    : lockReason == Lock::None ? Loc::Get("label_use")
                    : showsPrice               ? FormatNumber(item.price)
                                               : Loc::Get("pratcise_locked"));
}

// ---- Purchase dialog ----

void RealCareerBuyUI::Describe(Type<RealCareerBuyUI>& type) {
    type.Base<RealCareerPopupUI>();
    type.Fields<&RealCareerBuyUI::picture, &RealCareerBuyUI::title, &RealCareerBuyUI::name, &RealCareerBuyUI::price,
                &RealCareerBuyUI::condition, &RealCareerBuyUI::backButton, &RealCareerBuyUI::buyButton>();
}

void RealCareerBuyUI::SetItem(const RealCareerCosmeticDefinition& newItem) {
    using Lock = RealCareerCosmetics::LockReason;
    constexpr const char* kTitles[] = {"", "label_logo", "label_ball", "player_kit", "goalie_kit2", "", ""};
    item = &newItem;
    const Lock lockReason = RealCareerCosmetics::LockReasonOf(newItem);
    picture->SetSprite(PictureOf(newItem));
    title->SetContent(Loc::Get(kTitles[size_t(newItem.type)]));
    name->SetContent(Loc::TranslateName(newItem.name));
    price->SetContent(FormatNumber(newItem.price));
    buyButton->SetActive(lockReason == Lock::NotPurchased);
    const Vec2 buyPosition = buyButton->GetLayoutRect()->Position();
    backButton->GetLayoutRect()->SetPosition({lockReason == Lock::NotPurchased ? -buyPosition.x : 0, buyPosition.y});
    condition->GetObject().SetActive(lockReason != Lock::NotPurchased);
    const std::string place = lockReason == Lock::QuestRewardOnly
                                  ? Loc::Get("menu_dailyquests")
                                  : Format(Loc::Get("label_league_x"), newItem.leagueUnlock);
    condition->SetContent(Format("{0} {1}", Loc::Get("label_unlockin"), place));
}

}  // namespace Corvane::KeldarFootball
