#include "game/pitch/FootballerLook.h"

#include "engine/base/Format.h"
#include "game/catalogue/Faces.h"
#include "game/catalogue/Kits.h"
#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<FootballerLook> kRegistered;
}

void FootballerLook::Describe(Type<FootballerLook>& type) {
    type.Field("shape", &FootballerLook::shape);
    type.Field("colors", &FootballerLook::colors);
}

void FootballerLook::Dress(const TeamJersey& jersey, const TeamPlayerDefinition& player) {
    shape.hair = player.playerId % FigureShape::kHairCuts + 1;
    if (const Kit* kit = Database::Get<KitDatabase>().GetKitById(jersey.id)) {
        colors.shorts = kit->shorts;
        colors.socks = kit->socks;
        shirt = Asset<Picture>(Format("kits/{0}/shirt/{1}", kit->id, player.jerseyNumber));
    }
    if (const FaceDefinition* face = Database::Get<FaceDatabase>().GetLevelDataById(player.FaceId())) {
        skin = face->skinTexture;
        hair = face->hairTexture;
    }
}

void FootballerLook::Show() {
    auto* model = GetObject().Get<SkinnedModel>();
    if (!model) return;
    ShowFigure(*model, shape, colors);
    const std::pair<FigurePart, const Asset<Picture>*> pictures[] = {
        {FigurePart::Shirt, &shirt}, {FigurePart::Skin, &skin}, {FigurePart::Hair, &hair}};
    for (const auto& [part, picture] : pictures) {
        if (!picture->IsSet()) continue;
        Material& material = model->materials[size_t(part)];
        material.color = Color();
        material.picture = *picture;
        material.picture.Begin();
    }
}

}  // namespace Corvane::KeldarFootball
