#pragma once

#include "game/menu/pieces/StandingsTable.h"

namespace Corvane::KeldarFootball {

/// A group of a cup, with its letter above its table. The compact version shows only matches and points, and requests
/// the detailed version when tapped. Works for any cup.
class LoCGroup : public Component {
public:
    static void Describe(Type<LoCGroup>& type);

    /// Group numbers start at 1, which is group A.
    void SetGroupNum(int number);
    void LanguageChanged();
    /// `qualifiedIds`: the teams that qualify. `playerClubId`: the team to highlight.
    void Show(const SeasonTable& rows, std::span<const int> qualifiedIds, int playerClubId);
    void SetGlow(bool active) { glow->SetActive(active); }

    void ExpandClicked() { Expanded.Raise(groupNum); }
    void CollapseClicked() { Collapsed.Raise(); }
    Event<int> Expanded;  ///< raised with the group's number
    Event<> Collapsed;

    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<Text> groupName;
    Ref<Object> glow;
    Ref<StandingsTable> table;
    bool isDetailed = false;
    int groupNum = 1;
};

}  // namespace Corvane::KeldarFootball
