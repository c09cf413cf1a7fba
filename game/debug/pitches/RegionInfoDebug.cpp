#include "game/debug/pitches/RegionInfoDebug.h"

#include "engine/base/Format.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RegionWeightInfoDebug> kRegionWeightInfoDebug;
const ComponentRegistration<RegionFlagsInfoDebug> kRegionFlagsInfoDebug;

/// The names of the region flags, in the order of their bits.
constexpr std::string_view kFlagNames[] = {"TEAMON",
                                           "TEAMNEIGHBOUR",
                                           "ENEMYON",
                                           "ENEMYNEIGHBOUR",
                                           "TEAMFOV",
                                           "ENEMYFOV",
                                           "MOVERANGE",
                                           "ENEMYWITHBALL",
                                           "MY_FOV",
                                           "BALL_TRAJECTORY",
                                           "BALL_TARGET",
                                           "BALL_CURRENT",
                                           "GOAL",
                                           "ENEMYGOALKEEPER",
                                           "MOVESUBRANGE",
                                           "ENEMYTOGOALIE",
                                           "ENEMYTOBALL",
                                           "TEAMWITHBALLON",
                                           "TEAMNEIGHBOURWITHBALL",
                                           "TEAMONOFFENSEPOSITION"};

}  // namespace

void RegionInfoDebug::Describe(Type<RegionInfoDebug>& type) {
    type.Fields<&RegionInfoDebug::rowPrefab, &RegionInfoDebug::container>();
}

void RegionInfoDebug::AddRow(std::string_view label) {
    Object* row = GetWorld().Spawn(rowPrefab, container);
    if (!row) return;
    LayoutRect& rect = *row->GetLayoutRect();
    rect.SetPosition({0, -rect.Size().y * float(rows.size())});
    row->Find("Label")->Get<Text>()->SetContent(label);
    rows.push_back(row->Find("Value")->Get<Text>());
}

void RegionInfoDebug::SetRow(size_t index, std::string_view value, int sign) {
    constexpr Color kGreen{0, 1, 0}, kRed{1, 0, 0}, kNeutral{1, 1, 1};
    rows[index]->SetContent(value);
    rows[index]->color = sign > 0 ? kGreen : sign < 0 ? kRed : kNeutral;
}

void RegionWeightInfoDebug::OnCreate() {
    for (const char* label : {"Weight", "Offset"}) AddRow(label);
}

void RegionWeightInfoDebug::SetInfo(const Regions&, const Region& region) {
    SetRow(0, Format("{0}", region.weight), region.weight);
    SetRow(1, Format("{0}", region.offset), region.offset);
}

void RegionFlagsInfoDebug::OnCreate() {
    for (const std::string_view name : kFlagNames) AddRow(name);
}

void RegionFlagsInfoDebug::SetInfo(const Regions& grid, const Region& region) {
    for (size_t bit = 0; bit < std::size(kFlagNames); ++bit) {
        const bool isSet = grid.CheckFlag(region, 1u << bit);
        SetRow(bit, isSet ? "True" : "False", isSet ? 1 : -1);
    }
}

}  // namespace Corvane::KeldarFootball
