/*
 * Synthesizes a looping-length piece of music entirely from text tables and small instrument
 * functions. The tables give each bar its bass notes, chord and melody, and a list of parts sets
 * the order in which they are played. For each bar, the Play functions turn note names into
 * frequencies, render sounds and mix them into a buffer at the bar's start time. Chords and melody
 * go into one buffer and bass and drums into another, so that only the first gets reverb before
 * the two are joined and saturated.
 */
#include "tools/sounds/Sounds.h"

namespace Corvane::SoundMaker {

namespace {

// A step lasts about 0.114 s and a bar about 1.82 s. The ".0" matters: 60 / 132 in integers would
// be 0.
constexpr double kBeat = 60 / 132.0, kStep = kBeat / 4;  // sixteen steps per bar

/// The notes of a bar, one word per step. "." holds the last note, "-" is a rest before the first one.
struct Bar {
    // The field "fifth" is simply the second bass note and may be another interval, such as A2
    // over E2. Chord notes are struck in the order written.
    std::string_view bass, fifth, chord, melody;
};
// A word's position is its step: in the first melody, G5 falls on step 3, A5 on 6 and the second
// G5 on 10.
constexpr Bar kVerse[] = {
    {"C2", "G2", "E4 G4 B4 D5", "E5 . . G5 . . A5 . . . G5 . . . . ."},
    {"A2", "E2", "E4 G4 B4 C5", "E5 . . D5 . . C5 . . . D5 . . . E5 ."},
    {"F2", "C3", "E4 G4 A4 C5", "C5 . . A4 . . C5 . . . D5 . . . . ."},
    {"G2", "D2", "F4 A4 B4 E5", "D5 . . . . . G5 . . . . . . . . ."},
    {"E2", "B2", "D4 G4 B4 D5", "E5 . . G5 . . B5 . . . A5 . . . . ."},
    {"A2", "E2", "E4 G4 C5 E5", "G5 . . E5 . . C5 . . . E5 . . . D5 ."},
    {"D2", "A2", "F4 A4 C5 E5", "F5 . . E5 . . D5 . . . A4 . . . . ."},
    {"G2", "D2", "F4 A4 B4 E5", "B4 . . D5 . . E5 . . . . . . . . ."},
};
constexpr Bar kAnswer[] = {
    {"F2", "C3", "E4 G4 A4 C5", "A5 . . . . . G5 . A5 . . . C6 . . ."},
    {"E2", "B2", "D4 G4 B4 D5", "B5 . . . . . G5 . . . . . . . . ."},
    {"D2", "A2", "F4 A4 C5 E5", "F5 . . . . . E5 . F5 . . . A5 . . ."},
    {"C2", "G2", "E4 G4 B4 D5", "G5 . . . . . E5 . . . . . . . . ."},
    {"F2", "C3", "E4 G4 A4 C5", "A5 . . A5 . . G5 . . . E5 . . . . ."},
    {"E2", "A2", "D4 G4 B4 E5", "G5 . . G5 . . E5 . . . C5 . . . . ."},
    {"D2", "A2", "F4 A4 C5 E5", "D5 . . E5 . . F5 . . . A5 . . . . ."},
    {"G2", "D2", "F4 A4 C5 D5", "G5 . . . . . . . . . D5 . G4 . D5 ."},
};
constexpr Bar kBridge[] = {
    {"A2", "E2", "G4 B4 C5 E5", "E5 . . . . . . . D5 . . . C5 . . ."},
    {"F2", "C3", "E4 G4 A4 C5", "A4 . . . . . . . . . . . G4 . A4 ."},
    {"E2", "C3", "E4 G4 C5 D5", "C5 . . . . . . . D5 . . . E5 . . ."},
    {"G2", "D2", "D4 G4 B4 E5", "D5 . . . . . . . . . . . B4 . D5 ."},
    {"D2", "A2", "F4 A4 C5 E5", "F5 . . . . . . . E5 . . . D5 . . ."},
    {"A2", "E2", "E4 G4 C5 E5", "C5 . . . . . . . . . . . A4 . C5 ."},
    {"F2", "C3", "E4 G4 A4 C5", "A4 . . . C5 . . . E5 . . . A5 . . ."},
    {"G2", "D2", "F4 A4 C5 D5", "G5 . . . . . . . . . . . . . . ."},
};

/// The structure of the tune. In quiet parts, the drums pause and bells play the melody.
struct Part {
    std::span<const Bar> bars;
    bool isQuiet = false;
};
constexpr Part kParts[] = {{kVerse}, {kAnswer}, {kBridge, true}, {kAnswer}};
// Assumes four parts of as many bars as kVerse: 4 * 8 * 16 = 512 steps, about 58.2 s. Adding a
// part or resizing a table must change this too.
constexpr double kLength = 4 * std::size(kVerse) * 16 * kStep;

// ---- Instruments ----

/// An electric piano: a soft hammer on a tine. It is slightly sharp, because it would otherwise cancel a melody on the
/// same note.
Samples Piano(double hz, double seconds) {
    // Two sines bend the phase of a third. The one at seven times the pitch has the shorter decay
    // setting, so the bright attack gives way to a rounder tone.
    hz *= 1.002;
    return Make(seconds + 0.15, [&](double t) {
        const double tine = 0.5 * std::sin(kTurn * 7 * hz * t) * Pluck(t, 0.001, 0.04);
        const double reed = 0.9 * std::sin(kTurn * hz * t) * Pluck(t, 0.001, 0.3);
        return std::sin(kTurn * hz * t + reed + tine) * Pluck(t, 0.003, 0.7) * Hold(t, seconds + 0.15, 0.002, 0.15);
    });
}

Samples Bass(double hz, double seconds) {
    Oscillator string, body;
    Filter finger;
    return Make(seconds, [&](double t) {
        // Only the saw passes through the filter, whose cutoff glides from 1500 towards 350; the
        // sine bypasses it and keeps the low end steady.
        const double tone = finger(string.Saw(hz), Glide(t, 1500, 350, 0.08), 0.9).low + 0.7 * body.Sine(hz);
        return tone * Pluck(t, 0.004, 0.5) * Hold(t, seconds, 0.003, 0.04);
    });
}

Samples Drum() {
    Oscillator skin;
    return Make(0.3, [&](double t) { return skin.Sine(Glide(t, 150, 52, 0.025)) * Pluck(t, 0.002, 0.075); });
}

Samples Snap() {
    Noise noise(4);
    Filter fingers;
    return Make(0.25, [&](double t) {
        // A second burst starts 11 ms after the first. The test keeps negative times out of Pluck.
        const double second = t < 0.011 ? 0 : Pluck(t - 0.011, 0.0005, 0.04);
        return fingers(noise(), 1900, 1.4).band * (0.7 * Pluck(t, 0.0005, 0.004) + second);
    });
}

Samples Shaker() {
    Noise noise(6);
    Filter beads;
    return Make(0.1, [&](double t) { return beads(noise(), 7000, 0.9).high * Pluck(t, 0.012, 0.016); });
}

// ---- Parts ----

void PlayChords(Samples& tune, double start, const Bar& bar) {
    // Strokes cover steps 0-5, 6-9 and 10-15, so their nominal lengths never overlap.
    constexpr struct {
        int step, length;
        double loudness;
    } kStrokes[] = {{0, 5, 1}, {6, 3, 0.75}, {10, 5, 0.9}};
    for (const auto& [step, length, loudness] : kStrokes) {
        ForEachWord(bar.chord, [&](int i, std::string_view note) {
            const double roll = 0.006 * i;  // a chord's notes are never struck at exactly the same time
            // Piano adds a 0.15 s tail, so the last stroke outlasts its bar by up to about 0.05 s;
            // in the final bar it crosses the end of the buffer.
            AddAround(tune, start + step * kStep + roll, Piano(Pitch(note), length * kStep), 0.13 * loudness);
        });
    }
}

void PlayBass(Samples& tune, double start, const Bar& bar) {
    const double root = Pitch(bar.bass), fifth = Pitch(bar.fifth);
    AddAround(tune, start, Bass(root, 5 * kStep), 0.42);
    AddAround(tune, start + 6 * kStep, Bass(root, 2 * kStep), 0.34);
    AddAround(tune, start + 8 * kStep, Bass(fifth, 4 * kStep), 0.38);
    // Doubling the frequency raises the root an octave, leading into the next bar.
    AddAround(tune, start + 14 * kStep, Bass(2 * root, 2 * kStep), 0.24);
}

void PlayDrums(Samples& tune, double start, bool isQuiet) {
    // Rendered on the first call and reused for every later bar, as these sounds don't depend on
    // pitch.
    static const Samples drum = Drum(), snap = Snap(), shaker = Shaker();
    if (!isQuiet) {
        for (const int step : {0, 6, 8}) AddAround(tune, start + step * kStep, drum, step == 6 ? 0.28 : 0.45);
        for (const int step : {4, 12}) AddAround(tune, start + step * kStep, snap, 0.9);
    }
    // Outside the test above, so the shaker keeps the pulse going in quiet parts.
    for (const int step : {2, 6, 10, 14}) AddAround(tune, start + step * kStep, shaker, 0.24);
}

void PlayMelody(Samples& tune, double start, const Bar& bar, bool isQuiet) {
    ForEachWord(bar.melody, [&](int step, std::string_view note) {
        // The earlier strike just rings on: dots space the notes out but don't change the
        // arguments given to Strike.
        if (note == ".") return;
        const double at = start + step * kStep, hz = Pitch(note);
        if (isQuiet) {
            AddAround(tune, at, Strike(kBell, hz, 0.6, 2.4), 0.2);
        } else {
            // Notes on a beat (steps 0, 4, 8, 12) are slightly louder. A faint bell an octave
            // higher is layered on top.
            AddAround(tune, at, Strike(kWood, hz, 0.28, 1.2), step % 4 ? 0.28 : 0.33);
            AddAround(tune, at, Strike(kBell, 2 * hz, 0.15, 0.6), 0.06);
        }
    });
}

}  // namespace

Samples Tune() {
    // The copy is made before anything is mixed in, so both buffers have the same length, as the
    // final mix expects.
    Samples tune(size_t(kLength * kRate)), dry = tune;
    double start = 0;
    for (const auto& [bars, isQuiet] : kParts) {
        for (const Bar& bar : bars) {
            PlayChords(tune, start, bar);
            PlayMelody(tune, start, bar, isQuiet);
            PlayBass(dry, start, bar);
            PlayDrums(dry, start, isQuiet);
            start += 16 * kStep;
        }
    }
    // Must come before dry is added, or bass and drums would be reverberated too. Saturation comes
    // last so that it acts on the whole mix.
    Reverberate(tune, {1.3, 4500, 0.06}, true);
    Add(tune, 0, dry);
    Saturate(tune, 0.8);
    return tune;
}

}  // namespace Corvane::SoundMaker
