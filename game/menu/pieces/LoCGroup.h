#pragma once

#include "game/menu/pieces/StandingsTable.h"

namespace Corvane::KeldarFootball {

/// A group of a cup: its letter above its table. A short one shows games and points and asks for more when it is
/// tapped; a detailed one shows all figures. It knows no cup.
class LoCGroup : public Component {
public:
    static void Describe(Type<LoCGroup>& type);

    /// 1 is group A.
    void SetGroupNum(int number);
    void LanguageChanged();
    /// `through`: the clubs that go on; `mine` is highlighted.
    void Show(const SeasonTable& rows, std::span<const int> through, int mine);
    void SetGlow(bool active) { glow->SetActive(active); }

    void ExpandClicked() { Expanded.Raise(groupNum); }
    void CollapseClicked() { Collapsed.Raise(); }
    Event<int> Expanded;  ///< its number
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
