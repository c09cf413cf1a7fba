#include "game/menu/pieces/teams/TeamCustomizationCustomPlayer.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/texts/NameRule.h"
#include "game/menu/pieces/teams/TeamRoster.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<TeamCustomizationCustomPlayer> kTeamCustomizationCustomPlayer;
}

void TeamCustomizationCustomPlayer::Describe(Type<TeamCustomizationCustomPlayer>& type) {
    type.Field("position", &TeamCustomizationCustomPlayer::posText);
    type.Field("firstName", &TeamCustomizationCustomPlayer::firstNameField);
    type.Field("surname", &TeamCustomizationCustomPlayer::surnameField);
    type.Field("number", &TeamCustomizationCustomPlayer::numberField);
    type.Fields<&TeamCustomizationCustomPlayer::background>();
}

void TeamCustomizationCustomPlayer::OnCreate() {
    NameRule::Person.SetUp(*firstNameField);
    NameRule::Person.SetUp(*surnameField);
    NameRule::ShirtNumber.SetUp(*numberField);
    firstNameField->ended.Subscribe<&TeamCustomizationCustomPlayer::FirstNameCheck>(this);
    surnameField->ended.Subscribe<&TeamCustomizationCustomPlayer::SurnameCheck>(this);
    numberField->ended.Subscribe<&TeamCustomizationCustomPlayer::NumberCheck>(this);
    for (InputFieldCustom* field : Fields()) {
        field->clicked.Subscribe<&TeamCustomizationCustomPlayer::FieldClicked>(this);
    }
}

void TeamCustomizationCustomPlayer::Setup(const TeamPlayerDefinition& definition, int lineupIndex) {
    player = &definition;
    man = TeamSheet::Of(definition);
    posText->SetContent(Loc::Name(TeamRoster::PositionOf(lineupIndex)));
    background->color.a = lineupIndex % 2 == 0 ? 1 : 0.5f;
    ShowMan();
}

void TeamCustomizationCustomPlayer::RestoreDefault() {
    man = TeamSheet::AsShipped(*player);
    ShowMan();
}

void TeamCustomizationCustomPlayer::ShowMan() {
    firstNameField->SetContent(man.firstName);
    surnameField->SetContent(man.lastName);
    numberField->SetContent(Format("{0}", man.number));
}

// ---- After typing ----

void TeamCustomizationCustomPlayer::FirstNameCheck(const std::string&) {
    TakeName(*firstNameField, &TeamSheet::FootballerLabel::firstName);
}

void TeamCustomizationCustomPlayer::SurnameCheck(const std::string& typed) {
    if (typed.empty()) return surnameField->SetContent(man.lastName);
    TakeName(*surnameField, &TeamSheet::FootballerLabel::lastName);
}

void TeamCustomizationCustomPlayer::NumberCheck(const std::string& typed) {
    const int number = std::atoi(typed.c_str());
    if (number == 0) return numberField->SetContent(Format("{0}", man.number));
    if (number == man.number) return;
    man.number = number;
    edited.Raise(*this);
}

void TeamCustomizationCustomPlayer::TakeName(InputFieldCustom& field, Name name) {
    if (NameRule::IsSame(field.Content(), man.*name)) return;
    const std::string typed = NameRule::Person.Clean(field.Content()),
                      defaultName = TeamSheet::AsShipped(*player).*name;
    man.*name = NameRule::IsSame(typed, defaultName) ? defaultName : typed;
    field.SetContent(man.*name);
    edited.Raise(*this);
}

// ---- Fields ----

void TeamCustomizationCustomPlayer::InputFieldsState(bool active, bool isCaptain) {
    for (InputFieldCustom* field : Fields()) field->SetState(active, isCaptain);
}

void TeamCustomizationCustomPlayer::SetInteractable(bool value) {
    for (InputFieldCustom* field : Fields()) field->SetInteractable(value);
}

}  // namespace Corvane::KeldarFootball
