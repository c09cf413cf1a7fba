#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Collider;
}

namespace Corvane::KeldarFootball {

/// Divides the pitch into a grid of cells, which are called regions. Column 0 is at the lowest x, row 0 at the lowest
/// z. The index of a cell is column + row * number of columns, or -1 outside the grid.
class RegionFactory : public Component {
public:
    static void Describe(Type<RegionFactory>& type);
    /// The scene's grid, or nullptr.
    static RegionFactory* Instance() { return instance; }

    // The number of cells along x and z. Don't change it, because the penalty areas in Regions are hard-coded for this
    // grid size.
    int numRegionsX = 43, numRegionsY = 25;
    // Indices of the three cells in front of each goal.
    std::array<int, 3> homeGoalRegionIndexes{473, 516, 559}, awayGoalRegionIndexes{515, 558, 601};
    int homeGoalRefPoint = 516, awayGoalRefPoint = 558;

    int NumRegions() const { return numRegionsX * numRegionsY; }
    float FieldWidth() const { return FieldSize().x; }
    float FieldHeight() const { return FieldSize().z; }
    float RegionWidth() const { return numRegionsX > 0 ? FieldWidth() / float(numRegionsX) : 1; }
    float RegionHeight() const { return numRegionsY > 0 ? FieldHeight() / float(numRegionsY) : 1; }
    float TackleSafeDistance() const { return std::min(RegionWidth(), RegionHeight()); }
    /// The corner of the pitch with the lowest x and z.
    Vec3 FieldStart() const;

    int PosToIndex(int x, int y) const { return x + y * numRegionsX; }
    bool IndexIsValid(int index) const { return index >= 0 && index < NumRegions(); }
    int RawWorldPosToValidIndex(Vec3 position) const;
    /// The world position of a cell's centre. Fractional coordinates are interpolated.
    Vec3 RegionToWorldPos(float x, float y) const;

    void OnCreate() override;

private:
    Vec3 FieldSize() const;
    Ref<Collider> fieldCollider;  // a box that covers the pitch, neither rotated nor scaled
    static inline Ref<RegionFactory> instance;
};

}  // namespace Corvane::KeldarFootball
