#include "game/menu/pieces/teams/TeamCustomizationCustomPlayer.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/texts/NameRule.h"
#include "game/menu/pieces/teams/TeamRoster.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TeamCustomizationCustomPlayer> kTeamCustomizationCustomPlayer;
}

void TeamCustomizationCustomPlayer::Describe(Type<TeamCustomizationCustomPlayer>& type) {
    type.Field("position", &TeamCustomizationCustomPlayer::posText);
    type.Field("firstName", &TeamCustomizationCustomPlayer::firstNameField);
    type.Field("surname", &TeamCustomizationCustomPlayer::surnameField);
    type.Field("number", &TeamCustomizationCustomPlayer::numberField);
    type.Fields<&TeamCustomizationCustomPlayer::background>();
}

void TeamCustomizationCustomPlayer::OnCreate() {
    NameRule::PersonName.ApplyTo(*firstNameField);
    NameRule::PersonName.ApplyTo(*surnameField);
    NameRule::ShirtNumber.ApplyTo(*numberField);
    firstNameField->editingEnded.Subscribe<&TeamCustomizationCustomPlayer::FirstNameCheck>(this);
    surnameField->editingEnded.Subscribe<&TeamCustomizationCustomPlayer::SurnameCheck>(this);
    numberField->editingEnded.Subscribe<&TeamCustomizationCustomPlayer::NumberCheck>(this);
    for (InputFieldCustom* field : Fields()) {
        field->Clicked.Subscribe<&TeamCustomizationCustomPlayer::OnFieldClicked>(this);
    }
}

void TeamCustomizationCustomPlayer::Setup(const TeamPlayerDefinition& definition, int lineupIndex) {
    player = &definition;
    enteredNameAndNumber = TeamDisplay::NameAndNumberOf(definition);
    posText->SetContent(Loc::TranslateName(TeamRoster::PositionOf(lineupIndex)));
    background->color.a = lineupIndex % 2 == 0 ? 1 : 0.5f;
    UpdateFields();
}

void TeamCustomizationCustomPlayer::RestoreDefault() {
    enteredNameAndNumber = TeamDisplay::DefaultNameAndNumberOf(*player);
    UpdateFields();
}

void TeamCustomizationCustomPlayer::UpdateFields() {
    firstNameField->SetContent(enteredNameAndNumber.firstName);
    surnameField->SetContent(enteredNameAndNumber.lastName);
    numberField->SetContent(Format("{0}", enteredNameAndNumber.number));
}

// ---- Validating input ----

void TeamCustomizationCustomPlayer::FirstNameCheck(const std::string&) {
    ApplyName(*firstNameField, &TeamDisplay::NameAndNumber::firstName);
}

void TeamCustomizationCustomPlayer::SurnameCheck(const std::string& input) {
    if (input.empty()) return surnameField->SetContent(enteredNameAndNumber.lastName);
    ApplyName(*surnameField, &TeamDisplay::NameAndNumber::lastName);
}

void TeamCustomizationCustomPlayer::NumberCheck(const std::string& input) {
    const int number = std::atoi(input.c_str());
    if (number == 0) return numberField->SetContent(Format("{0}", enteredNameAndNumber.number));
    if (number == enteredNameAndNumber.number) return;
    enteredNameAndNumber.number = number;
    Edited.Raise(*this);
}

void TeamCustomizationCustomPlayer::ApplyName(InputFieldCustom& field, NameMember member) {
    if (NameRule::IsSame(field.Content(), enteredNameAndNumber.*member)) return;
    const std::string typed = NameRule::PersonName.Sanitize(field.Content()),
                      defaultName = TeamDisplay::DefaultNameAndNumberOf(*player).*member;
    enteredNameAndNumber.*member = NameRule::IsSame(typed, defaultName) ? defaultName : typed;
    field.SetContent(enteredNameAndNumber.*member);
    Edited.Raise(*this);
}

// ---- Fields ----

void TeamCustomizationCustomPlayer::InputFieldsState(bool active, bool isCaptain) {
    for (InputFieldCustom* field : Fields()) field->SetState(active, isCaptain);
}

void TeamCustomizationCustomPlayer::SetInteractable(bool value) {
    for (InputFieldCustom* field : Fields()) field->SetInteractable(value);
}

}  // namespace Corvane::KeldarFootball
