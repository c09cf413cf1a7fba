// Makes footballers err regularly in headless runs, to test what follows. With "outs" in the scene's name, they kick
// the ball out. With "gifts", opponents give the player chances: alternately a corner, and a footballer alone with
// their goalkeeper or, for a bot that swipes, a throw-in beside their penalty area.

#include "game/debug/bots/TrialMatch.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class ForcedMistakes : public Component {
public:
    static void Describe(Type<ForcedMistakes>& type) {
        type.UpdateOrder(-101);  // before the match
        type.Fields<&ForcedMistakes::game, &ForcedMistakes::trial>();
    }
    void OnEnable() override {
        gives = trial->HasOption("gifts");
        if (GetWorld().hasWindow || !(gives || trial->HasOption("outs"))) SetEnabled(false);
    }
    void Update() override;

private:
    enum class Out { SideLine, OwnLine, TheirLine };
    void KickOut(SoccerPlayer& kicker, Out where);
    void Give(SoccerPlayer& owner);
    void SetUpOneOnOne();

    Ref<Game> game;
    Ref<TrialMatch> trial;
    bool gives = false;
    float played = 0;  // seconds of play since the last break or mistake
    int turns = 0;
};

const Register<ForcedMistakes> kBlunders;

void ForcedMistakes::Update() {
    constexpr float kPause = 8, kBetweenGifts = 6;
    if (!game->IsSetUp() || game->IsLoading()) return;
    played = game->IsPlaying() && game->gameState == GameState::Match ? played + Delta() : 0;
    BallController& ball = *BallController::Instance();
    auto* owner = dynamic_cast<SoccerPlayer*>(ball.Owner());
    if (played < (gives ? kBetweenGifts : kPause) || !owner || owner->IsGoalkeeper() || owner->IsLocked()) return;
    played = 0;
    ++turns;
    gives ? Give(*owner) : KickOut(*owner, Out((turns - 1) % 3));
}

void ForcedMistakes::Give(SoccerPlayer& owner) {
    BallController& ball = *BallController::Instance();
    const bool isCorner = turns % 2 == 1;
    owner.GiveBall(nullptr);
    if (!isCorner && !trial->HasOption("swipes")) return SetUpOneOnOne();
    SoccerPlayer& theirs = *game->TeamB().GetClosestPlayer(ball.Position());
    theirs.GiveBall(&ball);
    KickOut(theirs, isCorner ? Out::OwnLine : Out::SideLine);
}

void ForcedMistakes::KickOut(SoccerPlayer& kicker, Out where) {
    BallController& ball = *BallController::Instance();
    Random& random = GetWorld().random;
    const float own = Outward(kicker.ParentTeam()->fieldSide);
    const float z = random.Range(0, 2) == 0 ? -1.0f : 1.0f;
    const float along = gives ? random.Range(65.0f, 90.0f) * own : random.Range(-90.0f, 90.0f);
    struct Way {
        Vec3 from, to;
    };
    const Way ways[] = {{{along, 0, 54 * z}, {0, 0, 20 * z}},
                        {{94 * own, 0, random.Range(16.0f, 40.0f) * z}, {20 * own, 0, 0}},
                        {{-94 * own, 0, random.Range(16.0f, 40.0f) * z}, {-20 * own, 0, 0}}};
    const Way& way = ways[size_t(where)];
    kicker.PutOnGrass(way.from);
    kicker.GiveBall(nullptr);
    ball.PutOnGrass(way.from);
    ball.PassTo(way.from + way.to, 1);
}

/// Leaves the player's foremost footballer alone with the goalkeeper, and all other opponents behind him.
void ForcedMistakes::SetUpOneOnOne() {
    constexpr float kFromMiddle = 58, kHalfWidth = 20, kBehind = 15;
    const float ahead = Outward(game->TeamB().fieldSide), line = (kFromMiddle - kBehind) * ahead;
    for (SoccerPlayer* opponent : FieldPlayers(game->TeamB().Players())) {
        const Vec3 at = opponent->Position();
        if ((at.x - line) * ahead > 0) opponent->PutOnGrass({2 * line - at.x, 0, at.z});
    }
    SoccerPlayer& man = *game->TeamA().GetClosestPlayer({100 * ahead, 0, 0});
    man.PutOnGrass({kFromMiddle * ahead, 0, GetWorld().random.Range(-kHalfWidth, kHalfWidth)});
    man.SetAngle(90 * ahead);
    man.GiveBall(BallController::Instance());
}

}  // namespace

}  // namespace Corvane::KeldarFootball
