#pragma once

#include "game/menu/pieces/StandingsTable.h"

namespace Corvane::KeldarFootball {

/// The table of a group in a cup. The compact version shows only matches and points. Tapping it opens the detailed
/// version.
class LoCGroup : public Component {
public:
    static void Describe(Type<LoCGroup>& type);

    /// Sets the number of the group. 1 stands for group A.
    void SetGroupNum(int number);
    void LanguageChanged();
    /// Shows the group's table. Marks the teams in `qualifiedClubIds`, and highlights the team `playerClubId`.
    void Show(const SeasonTable& standings, std::span<const int> qualifiedClubIds, int playerClubId);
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
