/*
 * Builds short sound effects by layering synthesised notes, taps and sweeps of air. In each sound
 * the first layer, or an empty buffer, fixes the length; Add then mixes further layers in at times
 * in seconds and drops what sticks out at the end. Where there is an echo it comes last, so that
 * it covers the whole mix, and it rings only within the existing length. Loudness values are
 * relative, since sums are neither clipped nor normalised here. Random choices come from fixed
 * seeds local to a call, so a sound is the same each time.
 */
#include <initializer_list>

#include "tools/sounds/Sounds.h"

namespace Corvane::SoundMaker {

namespace {

constexpr Room kHall{1.1, 6000, 0.07};

// `at` is in seconds from the start of the sound, and `pitch` must be in the form that Pitch
// reads.
struct Note {
    double at;
    std::string_view pitch;
    double loudness = 1;
};

/// Plays notes on one instrument.
Samples Play(double seconds, std::span<const Partial> instrument, double decay, std::initializer_list<Note> notes) {
    Samples sound(size_t(seconds * kRate));
    for (const Note& note : notes) {
        // The note rings until the buffer ends: at 0.12 in a sound of 0.45 s it gets 0.33 s. A
        // note must not start after `seconds`, because a negative length can't become a sample
        // count.
        Add(sound, note.at, Strike(instrument, Pitch(note.pitch), decay, seconds - note.at), note.loudness);
    }
    return sound;
}

// Each note is paired with its own length, because a horn is held and released, whereas a struck
// note just fades.
Samples Fanfare(double seconds, std::initializer_list<std::pair<Note, double>> notes) {
    Samples sound(size_t(seconds * kRate));
    for (const auto& [note, length] : notes) Add(sound, note.at, Brass(Pitch(note.pitch), length), note.loudness);
    return sound;
}

/// A rush of air that glides from one frequency to another.
Samples Swoosh(double seconds, double from, double to) {
    Noise noise(21);
    Filter air;
    return Make(seconds, [&](double t) {
        const double along = t / seconds;
        // The frequency moves by equal ratios in equal times, so from 700 to 5000 Hz it passes
        // 1871 Hz halfway, not 2850. Both ends must be above 0. The squared sine is 0 at both
        // ends, so the air comes and goes without a click.
        return air(noise(), from * std::pow(to / from, along), 1.8).band *
               std::pow(std::sin(std::numbers::pi * along), 2);
    });
}

/// A finger that taps a soft button.
Samples Tap(double hz, double seconds) {
    Noise noise(8);
    Oscillator tone;
    Filter skin;
    return Make(seconds, [&](double t) {
        // The tone drops from a fifth above: for G5 from 1176 Hz towards 784 Hz, with 928 Hz
        // reached after 6 ms. The noise dies away first and leaves the tone.
        return tone.Sine(Glide(t, 1.5 * hz, hz, 0.006)) * Pluck(t, 0.0015, 0.018) +
               0.7 * skin(noise(), 3.5 * hz, 1).band * Pluck(t, 0.0006, 0.005);
    });
}

/// A sparkle: small bells that ring at random moments.
Samples Sparkle(double seconds, int count) {
    // Without F and B no two of these notes are a semitone apart, so overlapping bells don't
    // clash.
    constexpr std::string_view kNotes[] = {"C7", "D7", "E7", "G7", "A7", "C8"};
    Noise random(5);
    Samples sound(size_t(seconds * kRate));
    for (int i = 0; i < count; ++i) {
        // The starts are evenly spaced over the first three quarters, which leaves the last bells
        // time to fade.
        const double at = 0.75 * seconds * i / count;
        // Between(0, 5.99) cut to a whole number gives 0 to 5, so the index stays inside the
        // array.
        const auto note = kNotes[size_t(random.Between(0, std::size(kNotes) - 0.01))];
        Add(sound, at, Strike(kBell, Pitch(note), 0.07, 0.35), random.Between(0.15, 0.4) * (1 - 0.6 * at / seconds));
    }
    return sound;
}

}  // namespace

// ---- Buttons ----

Samples ButtonClick() { return Tap(Pitch("G5"), 0.09); }

Samples BackButton() {
    // The first tap is made longer than it needs to be, so that the buffer has room for the
    // second: 0.05 + 0.1 = 0.15 s.
    Samples sound = Tap(Pitch("G5"), 0.15);
    Add(sound, 0.05, Tap(Pitch("C5"), 0.1));
    return sound;
}

Samples PlayClick() {
    Samples sound = Play(0.45, kBell, 0.1, {{0, "C5", 0.8}, {0.06, "G5", 0.8}, {0.12, "C6"}});
    Add(sound, 0, Tap(Pitch("C5"), 0.1), 0.8);
    Add(sound, 0, Swoosh(0.35, 700, 5000), 0.35);
    return sound;
}

Samples OpenTopLeftMenu() {
    Samples sound = Swoosh(0.24, 500, 3200);
    // The tap falls just before the middle of the sweep, where the air is loudest (0.12 s).
    Add(sound, 0.1, Tap(Pitch("E5"), 0.12), 0.6);
    return sound;
}

Samples CloseTopLeftMenu() {
    Samples sound = Swoosh(0.22, 3000, 450);
    Add(sound, 0.09, Tap(Pitch("C5"), 0.12), 0.6);
    return sound;
}

// ---- Trophies and cups ----

Samples TrophyRoom() {
    // The lamps of the shelves light up one after another.
    Samples sound =
        Play(1.3, kBell, 0.3, {{0, "C4"}, {0.12, "G4", 0.8}, {0.24, "E5", 0.7}, {0.36, "B5", 0.5}, {0.48, "D6", 0.4}});
    Add(sound, 0, Swoosh(0.8, 300, 4500), 0.4);
    Reverberate(sound, kHall);
    return sound;
}

Samples TrophyComplete() {
    Samples sound =
        Fanfare(1.2, {{{0, "G4"}, 0.12}, {{0.13, "C5"}, 0.8}, {{0.13, "E5", 0.8}, 0.8}, {{0.13, "G5", 0.7}, 0.8}});
    // The sparkle starts with the chord and ends at 1.13 s, inside the 1.2 s of the fanfare.
    Add(sound, 0.13, Sparkle(1, 14), 0.5);
    Reverberate(sound, kHall);
    return sound;
}

Samples CupFinished() {
    // The last chord ends at 2.04 s, and the remaining 0.16 s are left for the echo.
    Samples sound = Fanfare(2.2, {{{0, "C4"}, 0.2},
                                  {{0, "G4"}, 0.2},
                                  {{0.22, "G4"}, 0.1},
                                  {{0.33, "G4"}, 0.1},
                                  {{0.44, "C5"}, 0.3},
                                  {{0.44, "E4", 0.8}, 0.3},
                                  {{0.77, "D5"}, 0.2},
                                  {{0.77, "F4", 0.8}, 0.2},
                                  {{0.99, "E5"}, 1.05},
                                  {{0.99, "C5", 0.8}, 1.05},
                                  {{0.99, "G4", 0.8}, 1.05},
                                  {{0.99, "C4"}, 1.05}});
    Add(sound, 0.99, Sparkle(1.2, 18), 0.4);
    // A longer, darker and slightly louder echo than that of kHall.
    Reverberate(sound, {1.5, 4500, 0.08});
    return sound;
}

Samples AchievementClaim() {
    // A handful of coins.
    Samples sound = Play(0.75, kBell, 0.12, {{0, "E6", 0.8}, {0.07, "B6"}});
    Noise random(31);
    for (int i = 0; i < 7; ++i) {
        // Drawn in a statement of its own, because C++ doesn't fix the order in which arguments
        // are evaluated. Two draws within one call could swap places and change the sound.
        const double hz = random.Between(3300, 5200);
        // Coins follow each other after 30 to 70 ms and get quieter, from 0.35 to 0.14. The last
        // one ends by 0.62 s at the latest.
        Add(sound, 0.1 + 0.05 * i + random.Between(0, 0.02), Strike(kSteel, hz, 0.035, 0.2), 0.35 - 0.035 * i);
    }
    return sound;
}

Samples CareerOpenNode() {
    Samples sound = Play(0.45, kWood, 0.11, {{0, "G5"}, {0.07, "D6", 0.9}});
    Add(sound, 0, Tap(Pitch("G4"), 0.1), 0.8);
    return sound;
}

// ---- Rewards: a gift appears, opens in two steps, is tapped and put away ----

Samples RewardStart() {
    Samples sound = Play(0.9, kWood, 0.16, {{0, "C5"}, {0.1, "E5"}, {0.2, "G5"}, {0.3, "C6"}});
    Add(sound, 0, Swoosh(0.5, 300, 2500), 0.5);
    Reverberate(sound, kHall);
    return sound;
}

// The gaps between notes shrink from 0.11 to 0.06 s, while the loudness doubles from 0.5 to 1.
Samples RewardStart2() {
    // Something moves inside the box, getting higher and faster.
    Samples sound = Play(0.8, kWood, 0.07,
                         {{0, "E5", 0.5},
                          {0.11, "E5", 0.6},
                          {0.2, "G5", 0.7},
                          {0.28, "G5", 0.8},
                          {0.35, "A5", 0.9},
                          {0.41, "B5"},
                          {0.47, "B5"},
                          {0.53, "D6"}});
    Add(sound, 0, Swoosh(0.8, 400, 6000), 0.6);
    return sound;
}

Samples RewardStart3() {
    // The upper notes enter 20 ms apart, so the chord sounds strummed.
    Samples sound =
        Play(1.4, kBell, 0.32, {{0, "C4"}, {0, "C5"}, {0.02, "E5"}, {0.04, "G5"}, {0.06, "C6"}, {0.08, "E6", 0.7}});
    // The bells of a sparkle have a loudness of 0.4 at most, so they are raised to be heard above
    // the chord.
    Add(sound, 0.05, Sparkle(1.3, 22), 1.5);
    Add(sound, 0, Tap(Pitch("C3"), 0.12), 1.3);
    Reverberate(sound, kHall);
    return sound;
}

Samples RewardTap() {
    Samples sound = Play(0.4, kBell, 0.08, {{0, "G5"}, {0.05, "C6"}, {0.1, "E6"}});
    Add(sound, 0, Tap(Pitch("C5"), 0.1));
    return sound;
}

Samples RewardEnd() {
    Samples sound = Play(0.6, kBell, 0.14, {{0, "E6", 0.7}, {0.08, "G5", 0.8}, {0.16, "C5"}});
    Add(sound, 0, Swoosh(0.4, 3500, 500), 0.4);
    return sound;
}

Samples LevelUpArrows() {
    Samples sound =
        Play(0.7, kWood, 0.1,
             {{0, "C5"}, {0.06, "D5"}, {0.12, "E5"}, {0.18, "G5"}, {0.24, "A5"}, {0.3, "C6"}, {0.36, "E6"}});
    Add(sound, 0, Swoosh(0.6, 500, 6500), 0.8);
    return sound;
}

Samples LevelUpShield() {
    // The steel plate comes first because it is the longest layer: the bells end at 0.92 s, within
    // its 1 s.
    Samples sound = Strike(kSteel, Pitch("C5"), 0.2, 1);
    Add(sound, 0, Tap(Pitch("C3"), 0.12), 1.6);
    Add(sound, 0.02, Play(0.9, kBell, 0.25, {{0, "C5"}, {0, "G5"}, {0.03, "E6", 0.7}}), 0.9);
    Reverberate(sound, kHall);
    return sound;
}

Samples CareerXpProgress() {
    // The progress bar fills: drops that climb two octaves.
    constexpr std::string_view kSteps[] = {"C5", "D5", "E5", "G5", "A5", "C6", "D6", "E6", "G6", "A6"};
    Samples sound(size_t(0.95 * kRate));
    double at = 0;
    for (const auto step : kSteps) {
        // The loudness grows with the time, from 0.6 to about 0.85 at the tenth note. That one
        // starts at 0.63 s and ends at 0.88 s, before the buffer does.
        Add(sound, at, Strike(kWood, Pitch(step), 0.05, 0.25), 0.6 + 0.4 * at);
        at += 0.07;
    }
    return sound;
}

// ---- Levels ----

Samples PratciseCheckpoint() { return Play(0.5, kBell, 0.12, {{0, "G5", 0.8}, {0.08, "C6"}}); }

Samples PratciseCheckpointFail() {
    Samples sound = Fanfare(0.5, {{{0, "D#4"}, 0.15}, {{0.16, "C4"}, 0.32}});
    Filter hand;  // muffles the horn like a hand in front of it
    // The filter is captured by reference and keeps its state from sample to sample. Only what
    // lies below about 750 Hz passes.
    Process(sound, false, [&](double in) { return hand(in, 750).low; });
    return sound;
}

Samples PratciseSuccess() {
    Samples sound =
        Play(1.1, kBell, 0.2, {{0, "C5"}, {0.09, "E5"}, {0.18, "G5"}, {0.3, "C6"}, {0.3, "E6", 0.7}, {0.3, "G4"}});
    // The horns join the last three bells at 0.3 s. Their buffer ends with that of the bells at
    // 1.1 s, but they fall silent after 0.5 s.
    Add(sound, 0.3, Fanfare(0.8, {{{0, "C4"}, 0.5}, {{0, "G4"}, 0.5}, {{0, "E5"}, 0.5}}), 1.2);
    Reverberate(sound, kHall);
    return sound;
}

}  // namespace Corvane::SoundMaker
