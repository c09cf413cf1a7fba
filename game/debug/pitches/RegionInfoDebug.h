#pragma once

#include "engine/ui/Graphic.h"
#include "game/pitch/regions/Regions.h"

namespace Corvane::KeldarFootball {

/// Developer panel that shows the values of a cell of the AI's grid, one per row.
class RegionInfoDebug : public Component {
public:
    static void Describe(Type<RegionInfoDebug>& type);

    virtual void SetInfo(const Regions& grid, const Region& region) = 0;
    const std::string& Value(size_t index) const { return rows.at(index)->Content(); }

protected:
    void AddRow(std::string_view label);
    /// Sets the value of a row. The text is green if `sign` is positive, red if it is negative, and white if it is 0.
    void SetRow(size_t index, std::string_view value, int sign);

private:
    std::string rowPrefab;
    Ref<Object> container;
    std::vector<Ref<Text>> rows;
};

/// Shows the weight of a grid cell, and its offset (the initial value of the weight).
class RegionWeightInfoDebug : public RegionInfoDebug {
public:
    static void Describe(Type<RegionWeightInfoDebug>& type) { type.Base<RegionInfoDebug>(); }
    void SetInfo(const Regions& grid, const Region& region) override;
    void OnCreate() override;
};

/// Shows which flags of a grid cell are set.
class RegionFlagsInfoDebug : public RegionInfoDebug {
public:
    static void Describe(Type<RegionFlagsInfoDebug>& type) { type.Base<RegionInfoDebug>(); }
    void SetInfo(const Regions& grid, const Region& region) override;
    void OnCreate() override;
};

}  // namespace Corvane::KeldarFootball
