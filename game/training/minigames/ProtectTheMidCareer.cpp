// A mini-game in which attackers stand in a semicircle. The ball jumps from one to the next, until one of them gets it
// and runs towards the middle. The player has to stop him with a slide. With swipe controls, each attempt is a lesson
// until the first success.

#include "game/control/widgets/PlayerSelector.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/SlideLesson.h"
#include "game/training/minigames/MiniGame.h"

namespace Corvane::KeldarFootball {

namespace {

class ProtectTheMidCareer final : public MiniGame {
public:
    static void Describe(Type<ProtectTheMidCareer>& type) {
        type.Base<MiniGame>();
        type.Field("zoneCheckpoint", &ProtectTheMidCareer::zone);
        type.Field("midCheckpoint", &ProtectTheMidCareer::middleZone);
        type.Field("enemyPositions", &ProtectTheMidCareer::startPositions);
    }

    void Init(const PratciseDefinition& level) override {
        // With swipe controls, the attackers are faster, because the player can aim slides. With buttons, the defender
        // can only slide in the direction in which he is running.
        const float pace = Controls().IsSwipe() ? 0.9f : 0.75f;
        constexpr Vec2 kBubble{0, -300};
        MiniGame::Init(level);
        failureClearsStars = false;
        SoccerPlayer& footballer = CreateFootballer(*teamA, 1);
        teamA->SetPlayers(std::array{&footballer});
        players = {&footballer};
        std::vector<SoccerPlayer*> footballers;
        for (size_t i = 0; i < startPositions.size(); ++i) {
            footballers.push_back(&CreateFootballer(*teamB, int(i) + 1));
            footballers.back()->Controller()->SetGlobalLocomotionSpeedMod(pace);
        }
        teamB->SetPlayers(footballers);
        attackers.assign(footballers.begin(), footballers.end());
        GivePlayerControl(footballer, Layout());
        Controls().LockJoystick(false);
        Host().playerSelector->ForceHide(true);
        Host().enemyPlayerSelector->ForceHide(true);
        ShowGameInstructions(kBubble);
        FreezeCamera();
    }

    /// Prepares the next attempt. Doesn't reset the time, the score or the number of attempts, which are counted across
    /// the whole level.
    void Restart(bool isFirstAttempt) override {
        isLessonOver = !Controls().IsSwipe() || Host().ActualObjectives() != 0;
        Controls().SetupControls(isLessonOver ? Layout() : ControlLayout{});
        PlaceBallBefore(0);
        hadOwner = false;
        Defender().StopAll();
        Defender().Controller()->ForceStop();
        Defender().PlaceOnGround(Flat(zone->GetObject().Position()));
        Defender().SetAngle(zone->GetObject().Heading());
        for (size_t i = 0; i < attackers.size(); ++i) {
            attackers[i]->StopAll();
            PlaceAt(*attackers[i], *startPositions[i]);
        }
        zone->GreenColors();
        middleZone->SetAlpha({.outline = 1, .fill = 0.75f});
        middleZone->WhiteColors();
        if (isFirstAttempt) return ResetAndBeginAttempt(true);
        if (IsScoreChallenge()) Host().UpdateScore(score);
        Play();
    }

    /// Makes the ball jump from attacker to attacker, like a roulette ball. The attack begins when the ball stops.
    void Play() override {
        constexpr int kMinJumps = 8, kMaxJumps = 16;
        BeginAttempt();
        blockAll = true;
        roulette = {.fastJumps = GetWorld().random.Range(kMinJumps, kMaxJumps + 1)};
    }

    using MiniGame::Fail;
    using MiniGame::Success;
    void Success(bool isCheckpoint) override { FinishAttempt(true, isCheckpoint); }
    void Fail(bool isCheckpoint) override { FinishAttempt(false, isCheckpoint); }

    void UpdateProgress(PratciseCheckpoint& enteredZone, Object& other) override {
        constexpr int kMiddle = -1;
        const bool isAttacker = &other != &Ball().GetObject() && &other != &Defender().GetObject();
        if (!blockAll && isAttacker && enteredZone.intData == kMiddle) Fail();
    }
    void UpdateProgressExit(PratciseCheckpoint& exitedZone, Object& other) override {
        if (!blockAll && &exitedZone == zone && &other == &Defender().GetObject()) FailOutsideZone();
    }

    void Update() override {
        if (roulette) UpdateRoulette();
        if (blockAll || !Controls().IsAcceptingOrders()) return;  // the lesson must not continue during help or a pause
        if (hadOwner && !Ball().HasOwner()) return Success();
        hadOwner |= Ball().HasOwner();
        Attack();
        UpdateClock();
        if (!isLessonOver && !blockAll) Teach();
    }

protected:
    /// Stops all footballers after a short delay, so that a slide isn't cut off.
    void OnAttemptEnded(bool) override {
        constexpr float kDelay = 0.15f;
        Defender().Controller()->StopCharacterAfter(kDelay);
        for (const SoccerPlayer* footballer : attackers) footballer->Controller()->StopCharacterAfter(kDelay);
    }

private:
    /// The state of the ball while it jumps from attacker to attacker. It speeds up at first, and then slows down.
    struct Roulette {
        int fastJumps = 0;  ///< number of jumps at full speed
        bool isSpeedingUp = true;
        float interval = 1, elapsed = 0;  ///< in quarters of a second
    };

    SoccerPlayer& Defender() const { return *players[0]; }
    SoccerPlayer& Attacker() const { return *attackers[attackerIndex]; }

    ControlLayout Layout() const {
        const bool isButtons = !Controls().IsSwipe(), hasSlide = Controls().HasSlideButton();
        return {
            .special = isButtons && !hasSlide, .slide = isButtons && hasSlide, .move = true, .forceSwipeSlide = true};
    }

    /// Points the camera at the middle of the pitch for the whole level.
    void FreezeCamera() {
        PlaceBall(kZero);
        FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
        FollowCamera().SetTarget(nullptr);
        FollowCamera().ForceUpdate();
        FollowCamera().Freeze();
    }

    void PlaceBallBefore(size_t attacker) {
        constexpr float kAhead = 5;
        attackerIndex = attacker;
        PlaceBall(Flat(startPositions[attacker]->Position() + startPositions[attacker]->Forward() * kAhead));
    }

    void UpdateRoulette() {
        constexpr float kSpeed = 4, kMinChange = 0.2f, kMaxChange = 0.3f, kMinInterval = 0.2f, kMaxInterval = 1;
        roulette->elapsed += kSpeed * DeltaTime();
        if (roulette->elapsed <= roulette->interval) return;
        PlaceBallBefore((attackerIndex + 1) % attackers.size());
        roulette->elapsed = 0;
        const float change = GetWorld().random.Range(kMinChange, kMaxChange);
        if (roulette->isSpeedingUp) {
            roulette->interval -= change;
            if (roulette->interval >= kMinInterval) return;
            roulette->interval = kMinInterval;
            if (--roulette->fastJumps <= 0) roulette->isSpeedingUp = false;
        } else {
            roulette->interval += change;
            if (roulette->interval > kMaxInterval) BeginAttack();
        }
    }

    void BeginAttack() {
        roulette.reset();
        blockAll = false;
        enemyPlayers = {&Attacker()};  // only this attacker will show emotions
        if (!IsInZone()) FailOutsideZone();
    }

    void Attack() {
        SoccerPlayer& footballer = Attacker();
        const Vec3 goal = Flat(middleZone->GetObject().Position());
        const auto distance = [&](Vec3 point) { return glm::distance(Flat(point), goal); };
        if (!hadOwner && distance(footballer.Position()) < distance(Ball().Position())) footballer.GiveBall(&Ball());
        if (!footballer.Controller()->IsMoving()) footballer.MoveAndChangeState(goal);
    }

    bool IsInZone() const {
        const Vec3 offset = glm::abs(Defender().Position() - zone->GetObject().Position());
        return offset.x <= zone->Size().x / 2 && offset.z <= zone->Size().z / 2;
    }
    void FailOutsideZone() {
        zone->RedColors();
        Fail();
    }

    /// Teaches the player to slide. The defender runs towards the attacker automatically, and game time pauses at the
    /// right moment for a slide.
    void Teach() {
        const SlideLesson lesson{Defender(), Attacker()};
        if (!IsTimePaused()) {
            constexpr float kStartDistance = 32;  // any earlier, he would slide out of his zone
            const Vec3 attackerPosition = Attacker().Position();
            if (glm::distance(attackerPosition, Defender().Position()) > kStartDistance)
                return Defender().Controller()->TurnGraduallyTowards(attackerPosition);
            Defender().MoveAndChangeState(attackerPosition);
            if (!lesson.WouldWinBall() || !Defender().Controller()->CanTackle()) return;
            PauseTime();
            Controls().SetupControls({.forceSwipeSlide = true});
            ShowHand(lesson.SwipeGesture());
        } else if (Defender().Controller()->IsSlideFull()) {
            isLessonOver = true;
            ResumeTime();
            HideHand();
        }
    }

    /// Ends an attempt and counts it, whether or not it succeeded.
    void FinishAttempt(bool isSuccess, bool checkpoint) {
        if (blockAll) return;
        ++objectives;
        isSuccess ? middleZone->GreenColors() : middleZone->RedColors();
        isSuccess ? MiniGame::Success(checkpoint) : MiniGame::Fail(checkpoint);
    }

    Ref<PratciseCheckpoint> zone, middleZone;  // the defender's zone, and the zone that he guards
    std::vector<Ref<Object>> startPositions;   // of the attackers
    std::vector<Ref<SoccerPlayer>> attackers;
    size_t attackerIndex = 0;  // the attacker who has the ball in front of him
    std::optional<Roulette> roulette;
    bool hadOwner = false;
    bool isLessonOver = true;  // also true if this attempt has no lesson
};

const ComponentRegistration<ProtectTheMidCareer> kProtectTheMidCareer;

}  // namespace

}  // namespace Corvane::KeldarFootball
