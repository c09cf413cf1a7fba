// Tests how a match continues after mistakes. In headless runs, forces footballers to make one at regular intervals,
// selected by an option in the scene's name:
//
//     outs     footballers kick the ball out
//     gifts    opponents give the player chances, alternating between a corner and a one-on-one with their goalkeeper
//
// A bot that swipes gets a throw-in beside the penalty area instead of the one-on-one.

#include "game/debug/bots/MatchOptions.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class ForcedMistakes : public Component {
public:
    static void Describe(Type<ForcedMistakes>& type) {
        type.SetUpdateOrder(UpdateOrder::kGame - 1);
        type.Fields<&ForcedMistakes::game, &ForcedMistakes::matchOptions>();
    }
    void OnEnable() override {
        givesChances = matchOptions->HasOption("gifts");
        if (GetWorld().hasWindow || !(givesChances || matchOptions->HasOption("outs"))) SetEnabled(false);
    }
    void Update() override;

private:
    enum class ExitLine { SideLine, OwnGoalLine, OpponentGoalLine };
    void KickOut(SoccerPlayer& kicker, ExitLine line);
    void GiveChance(SoccerPlayer& owner);
    void SetUpOneOnOne();

    Ref<Game> game;
    Ref<MatchOptions> matchOptions;
    bool givesChances = false;
    float playTime = 0;  // seconds of play since the last break or mistake
    int mistakeCount = 0;
};

const ComponentRegistration<ForcedMistakes> kForcedMistakes;

void ForcedMistakes::Update() {
    constexpr float kPause = 8, kBetweenGifts = 6;
    if (!game->IsReady() || game->IsLoading()) return;
    playTime = game->IsPlaying() && game->gameState == GameState::Match ? playTime + DeltaTime() : 0;
    BallController& ball = *BallController::Instance();
    auto* owner = dynamic_cast<SoccerPlayer*>(ball.Owner());
    if (playTime < (givesChances ? kBetweenGifts : kPause) || !owner || owner->IsGoalkeeper() || owner->IsLocked())
        return;
    playTime = 0;
    ++mistakeCount;
    givesChances ? GiveChance(*owner) : KickOut(*owner, ExitLine((mistakeCount - 1) % 3));
}

void ForcedMistakes::GiveChance(SoccerPlayer& owner) {
    BallController& ball = *BallController::Instance();
    const bool isCorner = mistakeCount % 2 == 1;
    owner.GiveBall(nullptr);
    if (!isCorner && !matchOptions->HasOption("swipes")) return SetUpOneOnOne();
    SoccerPlayer& opponent = *game->TeamB().GetClosestPlayer(ball.Position());
    opponent.GiveBall(&ball);
    KickOut(opponent, isCorner ? ExitLine::OwnGoalLine : ExitLine::SideLine);
}

void ForcedMistakes::KickOut(SoccerPlayer& kicker, ExitLine line) {
    BallController& ball = *BallController::Instance();
    Random& random = GetWorld().random;
    const float own = OutwardSign(kicker.ParentTeam()->fieldSide);
    const float z = random.Range(0, 2) == 0 ? -1.0f : 1.0f;
    const float along = givesChances ? random.Range(65.0f, 90.0f) * own : random.Range(-90.0f, 90.0f);
    struct KickPath {
        Vec3 from, to;
    };
    const KickPath kicks[] = {{{along, 0, 54 * z}, {0, 0, 20 * z}},
                              {{94 * own, 0, random.Range(16.0f, 40.0f) * z}, {20 * own, 0, 0}},
                              {{-94 * own, 0, random.Range(16.0f, 40.0f) * z}, {-20 * own, 0, 0}}};
    const KickPath& kick = kicks[size_t(line)];
    kicker.PlaceOnGround(kick.from);
    kicker.GiveBall(nullptr);
    ball.PlaceOnGround(kick.from);
    ball.PassTo(kick.from + kick.to, 1);
}

/// Sets up a one-on-one: gives the ball to the player's most advanced footballer, and moves all opponents except the
/// goalkeeper behind him.
void ForcedMistakes::SetUpOneOnOne() {
    constexpr float kFromMiddle = 58, kHalfWidth = 20, kBehind = 15;
    const float ahead = OutwardSign(game->TeamB().fieldSide), line = (kFromMiddle - kBehind) * ahead;
    for (SoccerPlayer* opponent : FieldPlayers(game->TeamB().Players())) {
        const Vec3 position = opponent->Position();
        if ((position.x - line) * ahead > 0) opponent->PlaceOnGround({2 * line - position.x, 0, position.z});
    }
    SoccerPlayer& footballer = *game->TeamA().GetClosestPlayer({100 * ahead, 0, 0});
    footballer.PlaceOnGround({kFromMiddle * ahead, 0, GetWorld().random.Range(-kHalfWidth, kHalfWidth)});
    footballer.SetAngle(90 * ahead);
    footballer.GiveBall(BallController::Instance());
}

}  // namespace

}  // namespace Corvane::KeldarFootball
