#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>
#include <span>
#include <string_view>
#include <vector>

/// Building blocks for synthesised sounds. The output is the same on every run.
namespace Corvane::SoundMaker {

inline constexpr int kRate = 44100;
inline constexpr double kTurn = 2 * std::numbers::pi;

using Samples = std::vector<float>;

/// Creates a sound from a function of time in seconds, which is called for each sample in order.
template <class Value>
Samples Make(double seconds, Value value) {
    Samples samples(size_t(seconds * kRate));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = float(value(double(i) / kRate));
    return samples;
}

// ---- Sources ----

/// White noise. Also the source of all random choices.
class Noise {
public:
    explicit Noise(uint32_t seed) : state(seed * 2654435769u + 1) {}
    /// The next sample, from -1 to 1.
    double operator()();
    double Between(double low, double high) { return low + (high - low) * ((*this)() + 1) / 2; }

private:
    uint32_t state;
};

/// An oscillator whose pitch can change at every sample.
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

/// The frequency of a note in Hz: "A4" is 440. "F#3" works, too.
double Pitch(std::string_view note);

/// Calls `call` with the index and the text of each word.
template <class Call>
void ForEachWord(std::string_view text, Call call) {
    for (int i = 0; !text.empty(); ++i) {
        const size_t end = std::min(text.find(' '), text.size());
        call(i, text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

// ---- Envelopes ----

/// The envelope of a plucked string at time t: rises for `attack` seconds, then falls to a third in `decay` seconds.
double Pluck(double t, double attack, double decay);
/// An envelope of 1 that lasts `seconds`, including the soft edges `attack` and `release`.
double Hold(double t, double seconds, double attack, double release);
/// Glides from one value to another, most of the way within `time` seconds.
double Glide(double t, double from, double to, double time);

/// Applies an envelope, which is a function of time.
template <class Loudness>
void Shape(Samples& samples, Loudness loudness) {
    for (size_t i = 0; i < samples.size(); ++i) samples[i] *= float(loudness(double(i) / kRate));
}

// ---- Timbre ----

/// A filter that splits a sound at a frequency, which can change at every sample. At this frequency, `band` is as loud
/// as the input.
class Filter {
public:
    struct Parts {
        double low, band, high;
    };
    Parts operator()(double in, double hz, double sharpness = 0.7);

private:
    double first = 0, second = 0;
};

/// A partial of a struck object, relative to its lowest one.
struct Partial {
    double pitch, loudness, decay;
};
extern const std::span<const Partial> kBell, kWood, kSteel;
Samples Strike(std::span<const Partial> partials, double hz, double decay, double seconds);

/// Several trumpets and horns that play the same note.
Samples Brass(double hz, double seconds);

// ---- Mixing ----

/// Mixes a sound into another one, and cuts off what goes beyond its end.
void Add(Samples& into, double at, const Samples& sound, double loudness = 1);
/// Mixes a sound into a loop. What goes beyond the end continues at the beginning.
void AddAround(Samples& loop, double at, const Samples& sound, double loudness = 1);

/// Passes each sample through `step`, which may have state. A loop is processed twice, so that its end leads into its
/// beginning.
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
    double loudness = 0.08;    // of the echo; a loud echo cancels some notes and amplifies others
};
void Reverberate(Samples& samples, const Room& room, bool loops = false);

/// Amplifies a sound by `drive` with soft clipping.
void Saturate(Samples& samples, double drive);

/// The loudness of the loudest 0.4 seconds in LUFS, measured as in ITU-R BS.1770 for two speakers.
double Loudness(const Samples& samples);

/// Removes rumble, and clicks at the ends, and normalises the loudness.
void Finish(Samples& samples, double loudness, bool loops);

}  // namespace Corvane::SoundMaker
