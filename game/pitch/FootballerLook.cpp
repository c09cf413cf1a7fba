#include "game/pitch/FootballerLook.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<FootballerLook> kRegistered;
}

void FootballerLook::Describe(Type<FootballerLook>& type) {
    type.Field("shape", &FootballerLook::shape);
    type.Field("colors", &FootballerLook::colors);
}

void FootballerLook::Show() {
    if (auto* model = GetObject().Get<SkinnedModel>()) ShowFigure(*model, shape, colors);
}

}  // namespace Corvane::KeldarFootball
