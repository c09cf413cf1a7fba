// Attackers stand in a semicircle. The ball jumps from one to the next until one gets it and runs for the middle. The
// player has to stop him with a slide. With swipe controls, the first attempt shows how.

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
        type.Field("midCheckpoint", &ProtectTheMidCareer::middle);
        type.Field("enemyPositions", &ProtectTheMidCareer::places);
    }

    void Init(const PratciseDefinition& level) override {
        // Attackers are faster against players who swipe, because they can aim a slide. With buttons, a slide follows
        // the running direction.
        const float pace = Controls().IsSwipe() ? 0.9f : 0.75f;
        constexpr Vec2 kBubble{0, -300};
        MiniGame::Init(level);
        failureClearsStars = false;
        SoccerPlayer& man = CreateFootballer(*teamA, 1);
        teamA->SetPlayers(std::array{&man});
        players = {&man};
        std::vector<SoccerPlayer*> men;
        for (size_t i = 0; i < places.size(); ++i) {
            men.push_back(&CreateFootballer(*teamB, int(i) + 1));
            men.back()->Controller()->SetGlobalLocomotionSpeedMod(pace);
        }
        teamB->SetPlayers(men);
        attackers.assign(men.begin(), men.end());
        GivePlayerControl(man, Layout());
        Controls().LockJoystick(false);
        Host().playerSelector->ForceHide(true);
        Host().enemyPlayerSelector->ForceHide(true);
        ExplainGame(kBubble);
        StandStill();
    }

    /// Time, points and attempts are counted across the whole level.
    void Restart(bool first) override {
        isTaught = !Controls().IsSwipe() || Host().ActualObjectives() != 0;
        Controls().SetupControls(isTaught ? Layout() : ControlLayout{});
        PutBallBefore(0);
        hadOwner = false;
        Defender().StopAll();
        Defender().Controller()->ForceStop();
        Defender().PutOnGrass(Flat(zone->GetObject().Position()));
        Defender().SetAngle(zone->GetObject().Heading());
        for (size_t i = 0; i < attackers.size(); ++i) {
            attackers[i]->StopAll();
            Place(*attackers[i], *places[i]);
        }
        zone->GreenColors();
        middle->SetAlpha({.outline = 1, .fill = 0.75f});
        middle->WhiteColors();
        if (first) return ResetAndBegin(true);
        if (IsScore()) Host().UpdateScore(score);
        Play();
    }

    /// The ball starts to jump. Nothing counts until it has stopped.
    void Play() override {
        constexpr int kFewest = 8, kMost = 16;
        BeginAttempt();
        blockAll = true;
        roulette = {.fastHops = GetWorld().random.Range(kFewest, kMost + 1)};
    }

    using MiniGame::Fail;
    using MiniGame::Success;
    void Success(bool checkpoint) override { Count(true, checkpoint); }
    void Fail(bool checkpoint) override { Count(false, checkpoint); }

    void UpdateProgress(PratciseCheckpoint& entered, Object& who) override {
        constexpr int kMiddle = -1;
        const bool isAttacker = &who != &Ball().GetObject() && &who != &Defender().GetObject();
        if (!blockAll && isAttacker && entered.intData == kMiddle) Fail();
    }
    void UpdateProgressExit(PratciseCheckpoint& left, Object& who) override {
        if (!blockAll && &left == zone && &who == &Defender().GetObject()) Leave();
    }

    void Update() override {
        if (roulette) Turn();
        if (blockAll || !Controls().GameIsPlaying()) return;  // nothing may resume game time during help or a pause
        if (hadOwner && !Ball().HasOwner()) return Success();
        hadOwner |= Ball().HasOwner();
        Attack();
        RunClock();
        if (!isTaught && !blockAll) Teach();
    }

protected:
    /// Stops all footballers a moment later, so that a slide can finish.
    void OnEnded(bool) override {
        constexpr float kMoment = 0.15f;
        Defender().Controller()->StopCharacterAfter(kMoment);
        for (const SoccerPlayer* man : attackers) man->Controller()->StopCharacterAfter(kMoment);
    }

private:
    /// The ball jumps faster and faster, then slower again.
    struct Roulette {
        int fastHops = 0;  ///< number of jumps at full speed
        bool isSpeedingUp = true;
        float pause = 1, waited = 0;  ///< in quarters of a second
    };

    SoccerPlayer& Defender() const { return *players[0]; }
    SoccerPlayer& Attacker() const { return *attackers[chosen]; }

    ControlLayout Layout() const {
        const bool isButtons = !Controls().IsSwipe(), hasSlide = Controls().HasSlideButton();
        return {
            .special = isButtons && !hasSlide, .slide = isButtons && hasSlide, .move = true, .forceSwipeSlide = true};
    }

    /// Points the camera at the middle of the pitch for the whole level.
    void StandStill() {
        PutBall(kZero);
        FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
        FollowCamera().SetTarget(nullptr);
        FollowCamera().ForceUpdate();
        FollowCamera().Freeze();
    }

    void PutBallBefore(size_t attacker) {
        constexpr float kAhead = 5;
        chosen = attacker;
        PutBall(Flat(places[attacker]->Position() + places[attacker]->Forward() * kAhead));
    }

    void Turn() {
        constexpr float kSpeed = 4, kLeast = 0.2f, kMost = 0.3f, kFastest = 0.2f, kSlowest = 1;
        roulette->waited += kSpeed * Delta();
        if (roulette->waited <= roulette->pause) return;
        PutBallBefore((chosen + 1) % attackers.size());
        roulette->waited = 0;
        const float change = GetWorld().random.Range(kLeast, kMost);
        if (roulette->isSpeedingUp) {
            roulette->pause -= change;
            if (roulette->pause >= kFastest) return;
            roulette->pause = kFastest;
            if (--roulette->fastHops <= 0) roulette->isSpeedingUp = false;
        } else {
            roulette->pause += change;
            if (roulette->pause > kSlowest) BeginAttack();
        }
    }

    void BeginAttack() {
        roulette.reset();
        blockAll = false;
        enemyPlayers = {&Attacker()};  // only he will show emotions
        if (!IsInZone()) Leave();
    }

    void Attack() {
        SoccerPlayer& man = Attacker();
        const Vec3 goal = Flat(middle->GetObject().Position());
        const auto distance = [&](Vec3 point) { return glm::distance(Flat(point), goal); };
        if (!hadOwner && distance(man.Position()) < distance(Ball().Position())) man.GiveBall(&Ball());
        if (!man.Controller()->IsMoving()) man.MoveAndChangeState(goal);
    }

    bool IsInZone() const {
        const Vec3 beside = glm::abs(Defender().Position() - zone->GetObject().Position());
        return beside.x <= zone->Size().x / 2 && beside.z <= zone->Size().z / 2;
    }
    void Leave() {
        zone->RedColors();
        Fail();
    }

    /// The lesson: the defender runs towards the attacker by himself. When a slide would win the ball, game time stops
    /// until the player starts one.
    void Teach() {
        const SlideLesson lesson{Defender(), Attacker()};
        if (!IsFrozen()) {
            constexpr float kSetsOff = 32;  // any earlier, he would slide out of his zone
            const Vec3 place = Attacker().Position();
            if (glm::distance(place, Defender().Position()) > kSetsOff) return Defender().Controller()->TurnTo(place);
            Defender().MoveAndChangeState(place);
            if (!lesson.WouldWin() || !Defender().Controller()->CanTackle()) return;
            Freeze();
            Controls().SetupControls({.forceSwipeSlide = true});
            ShowHand(lesson.Swipe());
        } else if (Defender().Controller()->IsSlideFull()) {
            isTaught = true;
            ResumeTime();
            HideHand();
        }
    }

    /// Every attempt counts, won or lost.
    void Count(bool isSuccess, bool checkpoint) {
        if (blockAll) return;
        ++objectives;
        isSuccess ? middle->GreenColors() : middle->RedColors();
        isSuccess ? MiniGame::Success(checkpoint) : MiniGame::Fail(checkpoint);
    }

    Ref<PratciseCheckpoint> zone, middle;  // the defender's, and the one he guards
    std::vector<Ref<Object>> places;       // of the attackers
    std::vector<Ref<SoccerPlayer>> attackers;
    size_t chosen = 0;  // the attacker who has the ball in front of him
    std::optional<Roulette> roulette;
    bool hadOwner = false;
    bool isTaught = true;  // no lesson in this attempt, or it is over
};

const Register<ProtectTheMidCareer> kProtectTheMidCareer;

}  // namespace

}  // namespace Corvane::KeldarFootball
