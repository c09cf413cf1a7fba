// Part of Shootout: the drill explains itself.

#include "engine/base/Format.h"
#include "game/control/keeper/GoalKeeperController.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/Noticed.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/match/director/interruptions/Shootout.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

/// Tells the human how to shoot before his first kick, and how to save before the opponents' first one. Each text waits
/// for a tap, also on the button that it speaks of. By swipes a hand shows how to shoot until he has scored.
Routine Shootout::Explain() {
    constexpr Vec2 kBesideTaker{330, -150};
    std::vector<std::string> texts;
    if (round == 1) {
        const bool isVeryFirst = stage.setPiece.taker->ParentTeam() == &stage.HomeTeam();
        if (isVeryFirst && !stage.Plan().bubble.empty()) texts.push_back(stage.Plan().bubble);
        texts.push_back(HowTo(stage.setPiece.isHumans ? "shoot" : "save"));
    }
    stage.Controls().inputEnabled = texts.empty();
    for (const std::string& text : texts) {
        stage.Bubble().Setup(text, kBesideTaker, PratciseBubbleDirection::Center);
        stage.Bubble().Show();
        stage.isWaitingForTap = true;
        Noticed noticed;
        noticed.Begin();
        co_await Until{
            [&] { return noticed && (stage.PressedToGoOn() || stage.Controls().TouchedNow() == Touched::Controls); }};
    }
    stage.isWaitingForTap = false;
    const bool isTaught = IsPratciseShootoutTutorialDefend();
    stage.Controls().inputEnabled = !isTaught;
    if (auto* keeper = HumansKeeper()) keeper->isTaught = isTaught;
    if (!texts.empty()) {
        stage.Controls().SpendPresses(stage.setPiece.isHumans);
        stage.Bubble().ForceHide();
    }
    if (IsPratciseShootoutTutorialAttack()) SetPratciseShootoutTutorialHand(true, true);
}

std::string Shootout::HowTo(std::string_view deed) const {
    return Loc::Get(Format("shootout_{0}{1}", deed, stage.Controls().IsSwipe() ? "_swipe" : ""));
}

bool Shootout::IsPratciseShootoutTutorialAttack() const {
    return stage.IsPratciseShootout() && stage.Controls().IsSwipe() && stage.ShootsPenalty() &&
           stage.score.goals.Of(stage.TeamA().teamSide) == 0;
}

bool Shootout::IsPratciseShootoutTutorialDefend() const {
    return stage.IsPratciseShootout() && stage.Controls().IsSwipe() && stage.FacesPenalty() &&
           round == stage.score.goals.Of(stage.TeamB().teamSide) + 1;
}

Player::v3::GoalKeeperController* Shootout::HumansKeeper() const {
    return dynamic_cast<Player::v3::GoalKeeperController*>(stage.TeamA().Brankar()->Controller());
}

/// Stops time until the human has told his keeper where to dive, which he couldn't before.
Routine Shootout::StandStill() {
    const auto* keeper = HumansKeeper();
    stage.GetWorld().clock.scale = 0;
    co_await Until{[keeper] { return !keeper || keeper->HasPenaltyJumpHint(); }};
    SetPratciseShootoutTutorialHand(false, false);
    stage.GetWorld().clock.scale = 1;
}

void Shootout::SetPratciseShootoutTutorialHand(bool active, bool isAttacking) {
    constexpr float kBesideKeeper = 6;
    const BallController& ball = *BallController::Instance();
    if (!stage.IsPratciseShootout() || !stage.Controls().IsSwipe()) return;
    if (!active) return MatchCrew::ForEach([](MatchCrew& crew) { crew.HideHand(); });
    const Vec3 goal = Stadium::Instance()->GetBranka(stage.setPiece.side)->GetObject().Position();
    const auto* keeper = dynamic_cast<const IBrankarController*>(stage.TeamA().Brankar()->Controller());
    const Vec3 from = isAttacking || !keeper ? ball.Position() : keeper->FocusPointRaw();
    const Vec3 to = isAttacking ? goal + Vec3(0, 0, kBesideKeeper) : from;
    const bool isShown = MatchCrew::Any([&](MatchCrew& crew) { return crew.Hand(isAttacking, from, to); });
    if (isAttacking) return;
    stage.Controls().inputEnabled = true;
    if (isShown) stage.RunBeside(StandStill());
}

}  // namespace Corvane::KeldarFootball
