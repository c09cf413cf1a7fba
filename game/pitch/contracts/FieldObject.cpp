#include "game/pitch/contracts/FieldObject.h"

namespace Corvane::KeldarFootball {

void FieldObject::Describe(Engine::Type<FieldObject>& type) { type.Fields<&FieldObject::type>(); }

}  // namespace Corvane::KeldarFootball
