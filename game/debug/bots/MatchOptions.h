#pragma once

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Sets up a match from options in the scene's name, such as "match/126-72/away/length-2". The default is a quick match
/// of red against blue. Matches started from the menu are set up by GameInfo instead.
///
///     126-72               ids of the home and the away team
///     away                 the player controls the away team
///     length-2             value of the match length setting
///     league               the match can end in a draw
///     knockout             a draw leads straight to penalties
///     leg-1-0              the second leg, after a 1-0 for today's home team
///     from-88-1-1          starts in minute 88 at 1-1
///     career               awards coins, like the league career
///     names                shows the footballers' names on their shirts
///     person               a bot plays for the player by touch: see MatchBot and BotStrategy
///     shown                the bot also plays in a window, instead of the player
///     max-power            a special match; also random-power, bouncy-ball, no-goalies, fast-players
class MatchOptions : public Component {
public:
    static void Describe(Type<MatchOptions>&) {}

    /// Whether the scene's name contains an option.
    bool HasOption(std::string_view option) const { return std::ranges::count(options, option) > 0; }
    /// The number in an option, or empty if the option isn't set. For example, GetIntOption("passes") returns 3 if the
    /// scene's name contains "passes-3".
    std::optional<int> GetIntOption(std::string_view name) const;

    /// True if the match was started directly, not from a menu.
    bool isStandaloneMatch = false;

    void OnCreate() override;

    /// Applies options to all matches that are started from the menu during the lifetime of this object.
    class ScopedOptionOverride {
    public:
        explicit ScopedOptionOverride(std::string_view newOptions) { optionOverride = newOptions; }
        ~ScopedOptionOverride() { optionOverride = {}; }
        ScopedOptionOverride(const ScopedOptionOverride&) = delete;
        ScopedOptionOverride& operator=(const ScopedOptionOverride&) = delete;
    };

private:
    struct CustomMatchMode : MatchMode {
        CustomMatchMode() { gameType = GameType::Unknown; }
        bool PrepareMatch(MatchConfig& config) override;
        TieBreak DecideTieBreak(const MatchScore& matchScore) override;
        void RecordResult(const MatchReport& report, PeriodSummary& summary) override;
        enum class DrawRule { ExtraTime, AllowDraw, Penalties } drawRule = DrawRule::ExtraTime;
        int startMinute = 0;
        Score startScore;
        std::optional<Score> firstLegScore;
        bool awardsCoins = false;
    };
    void ParseOptions(std::string_view sceneOptions);
    void ParseOption(const std::string& option);

    static inline std::string optionOverride;
    std::vector<std::string> options;
    /// Set only if the options require a custom mode.
    std::unique_ptr<Registration<MatchMode, CustomMatchMode>> customModeRegistration;
};

}  // namespace Corvane::KeldarFootball
