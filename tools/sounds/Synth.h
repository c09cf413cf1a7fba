#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>
#include <span>
#include <string_view>
#include <vector>

/// Building blocks of synthesised sounds. Everything comes out the same on every run.
namespace Corvane::SoundMaker {

inline constexpr int kRate = 44100;
inline constexpr double kTurn = 2 * std::numbers::pi;

using Samples = std::vector<float>;

/// A stretch of sound from a function of time in seconds, called for each sample in turn.
template <class Value>
Samples Make(double seconds, Value value) {
    Samples samples(size_t(seconds * kRate));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = float(value(double(i) / kRate));
    return samples;
}

// ---- Sources ----

/// White noise. Its numbers also decide whatever else is left to chance.
class Noise {
public:
    explicit Noise(uint32_t seed) : state(seed * 2654435769u + 1) {}
    /// The next sample, from -1 to 1.
    double operator()();
    double Between(double low, double high) { return low + (high - low) * ((*this)() + 1) / 2; }

private:
    uint32_t state;
};

/// A wave whose pitch may change at any sample.
class Oscillator {
public:
    explicit Oscillator(double phase = 0) : phase(phase) {}
    double Sine(double hz) { return std::sin(kTurn * Advance(hz)); }
    double Saw(double hz);

private:
    double Advance(double hz) {
        phase += hz / kRate;
        return phase -= std::floor(phase);
    }
    double phase;
};

/// The frequency of a note in Hz: "A4" is 440. "F#3" works too.
double Pitch(std::string_view note);

/// Calls `call` for each word of a text that says what is played, with its number and the word.
template <class Call>
void ForEachWord(std::string_view text, Call call) {
    for (int i = 0; !text.empty(); ++i) {
        const size_t end = std::min(text.find(' '), text.size());
        call(i, text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

// ---- Shapes in time ----

/// The loudness of a plucked string at time t: rises within `attack` seconds, then falls to a third in `decay` seconds.
double Pluck(double t, double attack, double decay);
/// 1 for `seconds`; `attack` and `release`, the soft edges, count among them.
double Hold(double t, double seconds, double attack, double release);
/// Glides from one value to another, most of the way within `time` seconds.
double Glide(double t, double from, double to, double time);

/// Makes a sound louder and softer, as a function of time says.
template <class Loudness>
void Shape(Samples& samples, Loudness loudness) {
    for (size_t i = 0; i < samples.size(); ++i) samples[i] *= float(loudness(double(i) / kRate));
}

// ---- Colour ----

/// Splits a sound at a frequency, which may change at any sample. The band has the loudness of the input at its centre.
class Filter {
public:
    struct Parts {
        double low, band, high;
    };
    Parts operator()(double in, double hz, double sharpness = 0.7);

private:
    double first = 0, second = 0;
};

/// One of the tones of a thing that is struck. All values are relative to its lowest tone.
struct Partial {
    double pitch, loudness, decay;
};
extern const std::span<const Partial> kBell, kWood, kSteel;
Samples Strike(std::span<const Partial> partials, double hz, double decay, double seconds);

/// Some players of trumpets and horns on one note.
Samples Brass(double hz, double seconds);

// ---- Putting together ----

/// Mixes a sound into another one; what does not fit is cut off.
void Add(Samples& into, double at, const Samples& sound, double loudness = 1);
/// Mixes a sound into a loop; what does not fit goes on at the beginning.
void AddAround(Samples& loop, double at, const Samples& sound, double loudness = 1);

/// Sends each sample through `step`, which may remember former ones. A loop goes through it twice, so that its end
/// leads to its beginning.
template <class Step>
void Process(Samples& samples, bool loops, Step step) {
    if (loops) {
        for (const float sample : samples) step(sample);
    }
    for (float& sample : samples) sample = float(step(sample));
}

struct Room {
    double seconds = 1;        // until the echo has died away
    double brightness = 5000;  // of the echo, in Hz
    double loudness = 0.08;    // of the echo; where it is loud, it cancels some notes and lifts others
};
void Reverberate(Samples& samples, const Room& room, bool loops = false);

/// Amplifies a sound by `drive`, and rounds off what is then louder than 1.
void Saturate(Samples& samples, double drive);

/// How loud the loudest 0.4 seconds are to an ear, in LUFS, as ITU-R BS.1770 measures it from two speakers.
double Loudness(const Samples& samples);

/// Takes out rumble and clicks at the ends, and gives the sound this loudness.
void Finish(Samples& samples, double loudness, bool loops);

}  // namespace Corvane::SoundMaker
