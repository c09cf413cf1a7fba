#pragma once

#include "game/catalogue/PlayerDefinition.h"
#include "game/menu/pieces/InputFieldCustom.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

/// A footballer's row in a team editor. Shows his position, and text fields for his names and number. The editor saves
/// the changes.
class TeamCustomizationCustomPlayer : public Component {
public:
    static void Describe(Type<TeamCustomizationCustomPlayer>& type);

    /// Sets the footballer to edit. `lineupIndex` is his position in the line-up, where 0 is the goalkeeper.
    void Setup(const TeamPlayerDefinition& definition, int lineupIndex);
    const TeamPlayerDefinition& Player() const { return *player; }
    /// The names and number that the fields show.
    const TeamDisplay::NameAndNumber& EnteredNameAndNumber() const { return enteredNameAndNumber; }
    bool IsDefault() const { return enteredNameAndNumber == TeamDisplay::DefaultNameAndNumberOf(*player); }
    void RestoreDefault();

    Event<TeamCustomizationCustomPlayer&> Edited;   ///< raised when a value has changed
    Event<TeamCustomizationCustomPlayer&> Clicked;  ///< raised when the player taps a field to edit it

    void InputFieldsState(bool active, bool isCaptain);
    void SetInteractable(bool value);

    void OnCreate() override;

private:
    using NameMember = std::string TeamDisplay::NameAndNumber::*;
    void FirstNameCheck(const std::string& input);
    void SurnameCheck(const std::string& input);
    void NumberCheck(const std::string& input);
    void ApplyName(InputFieldCustom& field, NameMember member);
    void OnFieldClicked() { Clicked.Raise(*this); }
    void UpdateFields();
    std::array<InputFieldCustom*, 3> Fields() const { return {firstNameField, surnameField, numberField}; }

    Ref<Text> posText;
    Ref<InputFieldCustom> firstNameField, surnameField, numberField;
    Ref<Graphic> background;
    const TeamPlayerDefinition* player = nullptr;
    TeamDisplay::NameAndNumber enteredNameAndNumber;
};

}  // namespace Corvane::KeldarFootball
