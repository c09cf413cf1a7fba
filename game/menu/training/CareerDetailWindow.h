#pragma once

#include "game/catalogue/LazyPicture.h"
#include "game/catalogue/modes/CareerDatabase.h"
#include "game/foundation/widgets/SmallWidgets.h"
#include "game/menu/pieces/LevelPicture.h"

namespace Corvane::KeldarFootball {

/// The panel next to the training map, which describes the selected node.
class CareerDetailWindow : public Component {
public:
    static void Describe(Type<CareerDetailWindow>& type);

    /// Shows the elements for this type of node, and hides all others.
    void SetType(CareerNodeType type);
    /// Shows the flags of both teams, and the minute and score at which the match begins. If the away team's flag is
    /// still loading, call SetAwayTeamFlag later.
    void SetMatch(int minute, int homeScore, int awayScore, const LazyPicture::PicturePtr& homeFlag,
                  const LazyPicture::PicturePtr& awayFlag);
    void SetAwayTeamFlag(const LazyPicture::PicturePtr& flag) { SetFlag(*awayFlagImg, flag); }

    void SetDesc(std::string_view label, std::string_view title, std::string_view description);
    void SetLevelPicture(std::string_view levelTemplateName) { pratciseImg->ShowLevel(levelTemplateName); }
    void SetRewardPicture(const Asset<Picture>& picture) { rewardImg->SetSprite(picture); }
    void SetClubFlag(const LazyPicture::PicturePtr& flag) { SetFlag(*clubImg, flag); }
    void SetButton(CareerNodeType type, bool isOpen);

private:
    void SetFlag(Image& image, const LazyPicture::PicturePtr& flag) const;

    Ref<Text> labelTxt, titleTxt, descTxt;
    Ref<CoinsButton> coinsButton;
    Ref<Object> pratciseObj, rewardObj, clubObj, matchObj;
    Ref<LevelPicture> pratciseImg;
    Ref<Image> rewardImg, clubImg, homeFlagImg, awayFlagImg;
    Ref<Text> scoreTxt, timeTxt;
    Asset<Picture> fallbackFlag;
};

}  // namespace Corvane::KeldarFootball
