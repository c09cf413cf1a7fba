#pragma once

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

class Game;
class SoccerPlayer;
struct TeamPlayerDefinition;

/// What an official is asked to show.
struct Signal {
    GameState state = GameState::Unknown;  ///< ThrowIn and Corner are an assistant's; all else is a whistle
    FieldSide side = FieldSide::Left;      ///< the half that it concerns
    Vec3 position{0};                      ///< of a throw-in
    StadiumCornerSide corner = StadiumCornerSide::Top;
    bool isLong = false;  ///< the whistle ends a period
};

/// A goal, as it is announced.
struct GoalNotice {
    SoccerPlayer* scorer = nullptr;                ///< may be none
    const TeamPlayerDefinition* player = nullptr;  ///< the same; none when nobody knows him
    const TeamPlayerDefinition* assister = nullptr;
    int goals = 0;                   ///< of the scorer in this match, this one included; own goals apart
    TeamSide side = TeamSide::Home;  ///< that has one more now
    bool isOwnGoal = false;
    bool isShootout = false;
};

/// Whatever accompanies a match and decides nothing in it: line-ups, officials, cameras, banners, stands. The director
/// calls every crew member there is, the oldest first. By default they do nothing, and a match can be played without
/// any.
class MatchCrew {
public:
    MatchCrew() { crew.push_back(this); }
    virtual ~MatchCrew() { Forget(this); }
    MatchCrew(const MatchCrew&) = delete;
    MatchCrew& operator=(const MatchCrew&) = delete;

    /// Both teams are complete.
    virtual void SetUp(Game&) {}
    /// The loading picture stays until all answer false.
    virtual bool IsLoading() { return false; }
    /// The scene `match_day` is loaded. True: this member shows the line-ups, and calls Game::MatchPreviewFinished
    /// after them.
    virtual bool Preview() { return false; }
    /// A tap during the line-ups. True: that was the last one.
    virtual bool PreviewTap() { return false; }
    /// The match has changed to a new state.
    virtual void Enter(GameState) {}
    /// True: an official shows it. Then Game plays no whistle itself, and waits a moment before the wipe.
    virtual bool Signal(const KeldarFootball::Signal&) { return false; }
    /// Everybody has been put for a restart, behind the wipe.
    virtual void Place(GameState) {}
    /// Films through a camera of Core::VirtualCamera…. False: CameraFollowTarget films.
    virtual bool Film(int /*camera*/) { return false; }
    /// In the frame of the goal, also in a shoot-out.
    virtual void Goal(const GoalNotice&) {}
    virtual void FilmGoal(SoccerPlayer& /*scorer*/, bool /*isOwn*/) {}
    /// Where the cameras of FilmGoal stand, so that nobody is put in front of them.
    virtual std::vector<Vec3> GoalCameras() { return {}; }
    /// After the last whistle `man` dances or hides his face. The camera for it stands `distance` ahead of him.
    virtual void FilmFeelings(SoccerPlayer& /*man*/, float /*distance*/) {}
    virtual void ShowGoal(const GoalNotice&) {}
    virtual void HideGoal() {}
    /// Game::score has changed.
    virtual void ScoreChanged() {}
    /// Shows or hides what belongs on the screen in play.
    virtual void ShowPlay(bool) {}
    /// The human's goalkeeper has the ball in his hands, and how long he may keep it.
    virtual void KeeperHolds(bool) {}
    virtual void KeeperTime(int /*seconds*/) {}
    /// Shows a gesture on the pitch while time stands still. False: it can't, and time runs on.
    virtual bool Hand(bool /*isSwipe*/, Vec3 /*from*/, Vec3 /*to*/) { return false; }
    virtual void HideHand() {}
    /// True: it shows a window, and calls Game::GoOn when that has gone.
    virtual bool Break(const MatchBreak&) { return false; }
    /// True: it shows a window for it.
    virtual bool Pause(bool) { return false; }
    /// At set-up and in every new half: whether stands and boards are turned.
    virtual void TurnSides(bool /*opposite*/) {}
    virtual void Leave() {}
    /// It shows something that a viewer wants to see to its end.
    virtual bool IsShowing() { return false; }

    /// Calls everybody. Somebody may come or go meanwhile.
    template <class Call>
    static void ForEach(Call&& call) {
        ++calling;
        for (size_t i = 0; i < crew.size(); ++i) {
            if (crew[i]) call(*crew[i]);
        }
        if (--calling == 0) std::erase(crew, nullptr);
    }
    /// Asks everybody; true when one of them says so.
    template <class Question>
    static bool Any(Question&& question) {
        bool any = false;
        ForEach([&](MatchCrew& each) { any |= question(each); });
        return any;
    }

private:
    static void Forget(MatchCrew* who) {
        std::ranges::replace(crew, who, nullptr);
        if (calling == 0) std::erase(crew, nullptr);
    }
    static inline std::vector<MatchCrew*> crew;
    static inline int calling = 0;
};

}  // namespace Corvane::KeldarFootball
