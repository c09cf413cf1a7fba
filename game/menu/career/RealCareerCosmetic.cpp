#include "game/menu/career/RealCareerCosmetic.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

using Kind = RealCareerCosmeticDefinitionType;

const Register<RealCareerCosmetic> kRealCareerCosmetic;
const Register<RealCareerBuyUI> kRealCareerBuyUI;

}  // namespace

Asset<Picture> PictureOf(const RealCareerCosmeticDefinition& item) {
    if (!item.cosmeticRefTexture.Address().empty()) return Asset<Picture>(item.cosmeticRefTexture.Address());
    if (const TeamJersey* own = RealCareerWardrobe::KitOf(item)) return Asset<Picture>(own->refRenderSprite.Address());
    return Asset<Picture>(Database::Get<TeamDatabase>().GetTeamById(RealCareer::Club())->refFlag.Address());
}

// ---- Tile ----

void RealCareerCosmetic::Describe(Type<RealCareerCosmetic>& type) {
    type.Fields<&RealCareerCosmetic::picture, &RealCareerCosmetic::lock, &RealCareerCosmetic::place,
                &RealCareerCosmetic::button, &RealCareerCosmetic::label>();
    type.Action("Touch", &RealCareerCosmetic::Touch);
    type.Action("Click", &RealCareerCosmetic::Click);
}

void RealCareerCosmetic::Setup(const RealCareerCosmeticDefinition& item, bool home) {
    constexpr Color kWon = Color::Hex(0xb4b4b4), kWhite{1, 1, 1, 1}, kQuiet = Color::Hex(0x9db6d6);
    constexpr float kLabelSize = 30;
    using Lock = RealCareerWardrobe::Lock;
    def = &item;
    const Lock why = RealCareerWardrobe::LockOf(item);
    const RealCareerProgress& progress = RealCareerProgress::Instance();
    const bool isUsed = RealCareerWardrobe::IsUsed(item);
    const bool isHere = progress.GetUsedCosmeticIdByType(item.type, home) == item.id;
    picture->SetSprite(PictureOf(item));
    picture->color = why == Lock::Quests ? kWon : kWhite;
    GetObject().Get<Panel>()->SetLook(isHere ? "cell chosen" : "cell");
    lock->SetActive(why == Lock::League || why == Lock::Quests);

    // A kit in use is labelled as home or away.
    place->SetActive(isUsed && item.type == Kind::PlayerKits);
    const bool isFirst = progress.GetUsedCosmeticIdByType(item.type, true) == item.id;
    place->GetInChildren<Text>()->SetContent(Loc::Get(isFirst ? "match_home" : "match_away"));

    const bool isForSale = why == Lock::Price;
    button->SetLook(isHere ? "button green" : isForSale ? "button gold" : why == Lock::None ? "button blue" : "chip");
    label->SetLook(isForSale ? "button ink" : "button");
    label->size = kLabelSize;
    if (why != Lock::None && !isForSale) label->color = kQuiet;
    label->SetContent(isHere                ? Loc::Get("challenge_bonus_active")
                      : why == Lock::None   ? Loc::Get("label_use")
                      : why == Lock::Quests ? Loc::Get("pratcise_locked")
                                            : Format("{0:n0}", item.price));
}

// ---- Purchase dialog ----

void RealCareerBuyUI::Describe(Type<RealCareerBuyUI>& type) {
    type.Base<RealCareerPopupUI>();
    type.Fields<&RealCareerBuyUI::picture, &RealCareerBuyUI::title, &RealCareerBuyUI::name, &RealCareerBuyUI::price,
                &RealCareerBuyUI::condition, &RealCareerBuyUI::back, &RealCareerBuyUI::buy>();
}

void RealCareerBuyUI::Fill(const RealCareerCosmeticDefinition& shown) {
    using Lock = RealCareerWardrobe::Lock;
    constexpr const char* kTitles[] = {"", "label_logo", "label_ball", "player_kit", "goalie_kit2", "", ""};
    item = &shown;
    const Lock why = RealCareerWardrobe::LockOf(shown);
    picture->SetSprite(PictureOf(shown));
    title->SetContent(Loc::Get(kTitles[size_t(shown.type)]));
    name->SetContent(Loc::Name(shown.name));
    price->SetContent(Format("{0:n0}", shown.price));
    buy->SetActive(why == Lock::Price);
    const Vec2 beside = buy->GetRect()->Position();
    back->GetRect()->SetPosition({why == Lock::Price ? -beside.x : 0, beside.y});
    condition->GetObject().SetActive(why != Lock::Price);
    const std::string where =
        why == Lock::Quests ? Loc::Get("menu_dailyquests") : Format(Loc::Get("label_league_x"), shown.leagueUnlock);
    condition->SetContent(Format("{0} {1}", Loc::Get("label_unlockin"), where));
}

}  // namespace Corvane::KeldarFootball
