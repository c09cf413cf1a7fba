#include "game/menu/shop/CosmeticProduct.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<CosmeticProduct> kCosmeticProduct;
}

Asset<Picture> PictureOf(const CosmeticDefinition& item) {
    return item.shopSprite.IsSet() ? item.shopSprite : Asset<Picture>(item.kit.refRenderSprite.Address());
}

std::string TitleOf(const CosmeticDefinition& item) {
    if (item.IsKit()) return Loc::TranslateName(item.Name());
    return Format("<color=white>{0}</color> {1}", item.amount, Loc::Get("label_energy"));
}

void CosmeticProduct::Describe(Type<CosmeticProduct>& type) {
    type.Fields<&CosmeticProduct::title>();
    type.Field("kind", &CosmeticProduct::descText);
    type.Field("earnedIn", &CosmeticProduct::exclusiveText);
    type.Field("price", &CosmeticProduct::buttonText);
    type.Field("newText", &CosmeticProduct::flairText);
    type.Field("background", &CosmeticProduct::productBg);
    type.Field("picture", &CosmeticProduct::productLogo);
    type.Fields<&CosmeticProduct::button>();
    type.Field("owned", &CosmeticProduct::purchasedPanel);
    type.Field("new", &CosmeticProduct::flair);
    type.Action("Click", &CosmeticProduct::Click);
}

void CosmeticProduct::Init(const CosmeticDefinition& item, bool isPurchased) {
    def = &item;
    title->SetContent(TitleOf(item));
    descText->SetContent(item.IsKit() ? Loc::Get("alternative_kit") : "");
    exclusiveText->SetContent(Format(Loc::Get("earned_in"), Loc::Get("menu_dailyquests")));
    buttonText->SetContent(FormatNumber(item.price));
    flairText->SetContent(Loc::Get("label_new"));
    productBg->SetSprite(item.bgSprite);
    productLogo->SetSprite(PictureOf(item));
    SetState(isPurchased);
}

void CosmeticProduct::SetState(bool isPurchased) {
    const bool isWon = def->type == CosmeticProductType::ExclusiveKit;
    button->SetActive(!isPurchased && !isWon);
    exclusiveText->GetObject().SetActive(!isPurchased && isWon);
    purchasedPanel->SetActive(isPurchased);
    flair->SetActive(def->isNew && !isPurchased);
}

}  // namespace Corvane::KeldarFootball
