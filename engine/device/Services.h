#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/scene/World.h"

namespace Corvane::Engine {

enum class VideoOutcome {
    Rewarded,
    Closed,        ///< closed early: no reward
    FailedToLoad,
    FailedToOpen,
    TimedOut,
};

/// A video that the player watches for a reward.
class RewardedVideos {
public:
    virtual ~RewardedVideos() = default;
    virtual void Load() = 0;
    virtual bool IsReady() const = 0;
    /// Answers in a later frame, once.
    virtual void Show(std::string_view placement, std::function<void(VideoOutcome)> done) = 0;
};

class Reachability {
public:
    virtual ~Reachability() = default;
    /// Answers in a later frame, once: connected, not connected, or nothing within the time limit.
    enum class Answer { Connected, NotConnected, TimedOut };
    virtual void Check(std::function<void(Answer)> done) = 0;
};

class StoreReview {
public:
    virtual ~StoreReview() = default;
    virtual void Ask(std::function<void(bool shown)> done) = 0;
};

class RemoteSettings {
public:
    virtual ~RemoteSettings() = default;
    virtual void Refresh(std::function<void(bool fresh)> done) = 0;
    virtual std::string Get(std::string_view key, std::string_view otherwise) const = 0;
};

/// The outside world. Each service has a stand-in that works without it: a video is a card that counts down, the others
/// answer at once. A test scripts their outcomes.
class Services {
public:
    explicit Services(World& world);
    ~Services();

    std::unique_ptr<RewardedVideos> videos;
    std::unique_ptr<Reachability> reachability;
    std::unique_ptr<StoreReview> review;
    std::unique_ptr<RemoteSettings> remote;

    /// What the stand-ins answer next, in order; after that they succeed.
    struct Script {
        std::deque<VideoOutcome> videos;
        std::deque<Reachability::Answer> reachability;
        std::deque<bool> reviews, refreshes;
        std::map<std::string, std::string, std::less<>> remote;
    } script;
};

}  // namespace Corvane::Engine
