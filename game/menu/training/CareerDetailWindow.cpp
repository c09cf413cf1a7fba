#include "game/menu/training/CareerDetailWindow.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<CareerDetailWindow> kCareerDetailWindow;
constexpr int kButtonSize = 50;
constexpr int kFullTime = 90;  // from this minute on, the time isn't shown
}  // namespace

void CareerDetailWindow::Describe(Type<CareerDetailWindow>& type) {
    type.Field("label", &CareerDetailWindow::labelTxt);
    type.Field("title", &CareerDetailWindow::titleTxt);
    type.Field("text", &CareerDetailWindow::descTxt);
    type.Field("button", &CareerDetailWindow::coinsButton);
    type.Field("level", &CareerDetailWindow::pratciseObj);
    type.Field("levelPicture", &CareerDetailWindow::pratciseImg);
    type.Field("trophy", &CareerDetailWindow::rewardObj);
    type.Field("trophyPicture", &CareerDetailWindow::rewardImg);
    type.Field("club", &CareerDetailWindow::clubObj);
    type.Field("clubFlag", &CareerDetailWindow::clubImg);
    type.Field("match", &CareerDetailWindow::matchObj);
    type.Field("homeFlag", &CareerDetailWindow::homeFlagImg);
    type.Field("awayFlag", &CareerDetailWindow::awayFlagImg);
    type.Fields<&CareerDetailWindow::fallbackFlag>();
    type.Field("score", &CareerDetailWindow::scoreTxt);
    type.Field("time", &CareerDetailWindow::timeTxt);
}

void CareerDetailWindow::SetType(CareerNodeType type) {
    using enum CareerNodeType;
    pratciseObj->SetActive(type == Pratcise || type == Special);
    rewardObj->SetActive(type == Reward);
    clubObj->SetActive(type == Interactive);
    matchObj->SetActive(false);
}

void CareerDetailWindow::SetMatch(int minute, int homeScore, int awayScore, const LazyPicture::PicturePtr& homeFlag,
                                  const LazyPicture::PicturePtr& awayFlag) {
    SetType(CareerNodeType::Unknown);
    matchObj->SetActive(true);
    timeTxt->GetObject().SetActive(minute < kFullTime);
    timeTxt->SetContent(Format("{0}'", minute));
    scoreTxt->SetContent(Format("{0} : {1}", homeScore, awayScore));
    SetFlag(*homeFlagImg, homeFlag);
    SetFlag(*awayFlagImg, awayFlag);
}

void CareerDetailWindow::SetFlag(Image& image, const LazyPicture::PicturePtr& flag) const {
    flag ? image.SetSpriteOverride(flag) : image.SetSprite(fallbackFlag);
}

void CareerDetailWindow::SetDesc(std::string_view label, std::string_view title, std::string_view description) {
    labelTxt->SetContent(label);
    titleTxt->SetContent(title);
    descTxt->SetContent(description);
}

void CareerDetailWindow::SetButton(CareerNodeType type, bool isOpen) {
    const std::string_view key = type == CareerNodeType::Interactive ? "season_choose"
                                 : type == CareerNodeType::Reward    ? "mainmenu_reward_claim"
                                                                     : "pratcise_play";
    coinsButton->SetState(isOpen, Loc::Get(key), kButtonSize);
}

}  // namespace Corvane::KeldarFootball
