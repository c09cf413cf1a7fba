#include "game/pitch/contracts/FieldObject.h"

namespace Corvane::KeldarFootball {

void FieldObject::Describe(Engine::Type<FieldObject>& type) { type.Field("type", &FieldObject::type); }

}  // namespace Corvane::KeldarFootball
