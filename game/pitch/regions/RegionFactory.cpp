#include "game/pitch/regions/RegionFactory.h"

#include "engine/physics/Collider.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<RegionFactory> kRegionFactory;
}

void RegionFactory::Describe(Type<RegionFactory>& type) {
    type.Field("field", &RegionFactory::fieldCollider);
    type.Field("columns", &RegionFactory::numRegionsX);
    type.Field("rows", &RegionFactory::numRegionsY);
    type.Field("homeGoal", &RegionFactory::homeGoalRegionIndexes);
    type.Field("awayGoal", &RegionFactory::awayGoalRegionIndexes);
    type.Fields<&RegionFactory::homeGoalRefPoint, &RegionFactory::awayGoalRefPoint>();
}

void RegionFactory::OnCreate() {
    if (!instance) instance = this;
}

Vec3 RegionFactory::FieldSize() const { return fieldCollider->Size(); }

Vec3 RegionFactory::FieldStart() const { return fieldCollider->GetObject().Position() - Flat(FieldSize()) / 2.0f; }

int RegionFactory::RawWorldPosToValidIndex(Vec3 position) const {
    const Vec3 from = position - FieldStart(), size = FieldSize();
    const bool isInside = from.x >= 0 && from.z >= 0 && from.x < size.x && from.z < size.z;
    if (!isInside) return -1;
    return PosToIndex(std::min(int(from.x / RegionWidth()), numRegionsX - 1),
                      std::min(int(from.z / RegionHeight()), numRegionsY - 1));
}

Vec3 RegionFactory::RegionToWorldPos(float x, float y) const {
    return FieldStart() + Vec3((x + 0.5f) * RegionWidth(), 0, (y + 0.5f) * RegionHeight());
}

}  // namespace Corvane::KeldarFootball
