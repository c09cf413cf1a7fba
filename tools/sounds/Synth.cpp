/*
 * Generates and processes sound sample by sample. Noise, Oscillator and Filter carry state and
 * move on by one sample per call, so each use needs its own object, called once per sample in
 * order. The envelopes depend on time alone. Strike and Brass combine both kinds into notes, the
 * mixing functions then change whole buffers in place, and Finish comes last because it sets the
 * final loudness.
 */
#include "tools/sounds/Synth.h"

#include <algorithm>
#include <array>
#include <utility>

namespace Corvane::SoundMaker {

// An xorshift generator. A state of 0 would stay 0 for good, so the constructor adds 1, which
// makes seed 0 start at 1.
double Noise::operator()() {
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    // A nonzero state gives values strictly between -1 and 1, so Between stays below its upper
    // limit apart from rounding.
    return state / 2147483648.0 - 1;
}

double Oscillator::Saw(double hz) {
    // A saw tooth jumps once per period. The jump is rounded over two samples (PolyBLEP) to avoid aliasing.
    const double at = Advance(hz), step = hz / kRate;
    // Distances to the next and from the last jump, in samples. `hz` must be above 0, as both are
    // divided by the step.
    const double before = (at - 1) / step, after = at / step;
    double rounding = 0;
    if (after < 1) {
        // At 441 Hz the step is 0.01. For `at` = 0.005, `after` is 0.5 and the rounding -0.25,
        // which lifts -0.99 to -0.74.
        rounding = 2 * after - after * after - 1;
    } else if (before > -1) {
        // The mirror image: `at` = 0.995 gives 0.25 and lowers 0.99 to 0.74.
        rounding = before * before + 2 * before + 1;
    }
    return 2 * at - 1 - rounding;
}

// Expects a capital letter from A to G, an optional # and one digit for the octave. Nothing is
// checked, and shorter text would be read beyond its end.
double Pitch(std::string_view note) {
    constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // semitones above C, for A to G
    const int sharp = note[1] == '#';
    const int octave = note[size_t(1 + sharp)] - '0';
    // "F#3" gives (5 + 1 - 9) / 12 + 3 - 4 = -1.25 octaves from A4, which is 185 Hz.
    return 440 * std::exp2((kSteps[note[0] - 'A'] + sharp - 9) / 12.0 + octave - 4);
}

double Pluck(double t, double attack, double decay) { return t < attack ? t / attack : std::exp((attack - t) / decay); }

// The nearer edge decides. If both edges together are longer than the sound, it doesn't reach 1.
// The cubic curve has no corners: a quarter of the way up gives 0.16, half gives 0.5.
double Hold(double t, double seconds, double attack, double release) {
    const double edge = std::clamp(std::min(t / attack, (seconds - t) / release), 0.0, 1.0);
    return edge * edge * (3 - 2 * edge);
}

double Glide(double t, double from, double to, double time) { return to + (from - to) * std::exp(-t / time); }

Filter::Parts Filter::operator()(double in, double hz, double sharpness) {
    // The limit of 19845 Hz keeps the tangent away from half the sample rate, where it would go to
    // infinity.
    const double g = std::tan(std::numbers::pi * std::min(hz, 0.45 * kRate) / kRate), damping = 1 / sharpness;
    // Solves for the output of the current sample directly instead of using the previous one,
    // which keeps the filter stable while `hz` changes.
    const double high = (in - (g + damping) * first - second) / (1 + g * (g + damping));
    const double band = first + g * high, low = second + g * band;
    first = band + g * high;
    second = low + g * band;
    // Scaling by the damping gives `band` its gain of 1 at `hz`. The three parts add up to the
    // input.
    return {low, band * damping, high};
}

// ---- Instruments ----

namespace {
// The first partial is the reference for the others. As the loudnesses add up to 2.22, a note can
// peak above 1.
constexpr Partial kBellPartials[] = {{1, 1, 1},         {2, 0.5, 0.7},     {3.01, 0.3, 0.45},
                                     {4.17, 0.22, 0.3}, {5.43, 0.14, 0.2}, {8.2, 0.06, 0.08}};
constexpr Partial kWoodPartials[] = {{1, 1, 1}, {3.98, 0.25, 0.25}, {9.6, 0.08, 0.08}};
constexpr Partial kSteelPartials[] = {{1, 1, 1},          {1.49, 0.7, 0.8},   {2.13, 0.6, 0.75}, {2.96, 0.5, 0.5},
                                      {4.31, 0.35, 0.35}, {5.87, 0.25, 0.25}, {7.9, 0.18, 0.15}};
}  // namespace
const std::span<const Partial> kBell = kBellPartials, kWood = kWoodPartials, kSteel = kSteelPartials;

Samples Strike(std::span<const Partial> partials, double hz, double decay, double seconds) {
    return Make(seconds, [&](double t) {
        double sum = 0;
        for (const Partial& partial : partials) {
            // Higher partials have shorter decays, so a note starts bright and mellows. The phase
            // can come straight from t because the pitch is constant.
            sum += partial.loudness * std::sin(kTurn * hz * partial.pitch * t) * Pluck(t, 0.001, decay * partial.decay);
        }
        return sum;
    });
}

Samples Brass(double hz, double seconds) {
    // The oscillators start almost in phase and drift apart slowly. Far apart, their fundamentals would cancel each
    // other.
    Oscillator players[] = {Oscillator(0), Oscillator(0.06), Oscillator(0.1)}, vibrato;
    Filter bell;
    return Make(seconds, [&](double t) {
        // Each note starts 3% flat and slides up within a few hundredths of a second, while the
        // vibrato takes a third of a second to reach its full 0.4%.
        const double sway = 1 + 0.004 * vibrato.Sine(5.3) * std::min(t * 3, 1.0) - 0.03 * std::exp(-t / 0.02);
        const double sum =
            players[0].Saw(hz * sway) + players[1].Saw(hz * sway * 1.0012) + players[2].Saw(hz * sway * 0.9993);
        // Short notes get a shorter release: 0.04 s for a note of 0.1 s.
        const double breath = Hold(t, seconds, 0.02, std::min(0.12, 0.4 * seconds));
        // The harder the breath, the brighter the tone: the cutoff opens from 1.5 times the pitch
        // towards 6 times, then settles at 4.2 times in a held note.
        return bell(sum * breath, hz * (1.5 + 4.5 * breath * Glide(t, 1, 0.6, 0.15)), 0.8).low / 3;
    });
}

// ---- Putting together ----

void Add(Samples& into, double at, const Samples& sound, double loudness) {
    // `at` must not be negative. A start beyond the end adds nothing.
    const size_t start = size_t(at * kRate);
    for (size_t i = 0; i < sound.size() && start + i < into.size(); ++i) into[start + i] += float(loudness * sound[i]);
}

void AddAround(Samples& loop, double at, const Samples& sound, double loudness) {
    const size_t start = size_t(at * kRate);
    // A sound longer than the loop wraps around several times. The loop must not be empty.
    for (size_t i = 0; i < sound.size(); ++i) loop[(start + i) % loop.size()] += float(loudness * sound[i]);
}

void Reverberate(Samples& samples, const Room& room, bool loops) {
    // A feedback delay network: eight delay lines of different lengths, which are mixed at every step.
    constexpr size_t kPaths = 8, kLengths[kPaths] = {1123, 1361, 1597, 1847, 2111, 2393, 2677, 2971};
    std::array<std::vector<double>, kPaths> paths;
    std::array<double, kPaths> damped{}, keeps{};
    for (size_t i = 0; i < kPaths; ++i) {
        paths[i].resize(kLengths[i]);
        // The gain per pass that leaves a thousandth (-60 dB) after `room.seconds`. For 1.1 s the
        // shortest line keeps 0.85 and the longest 0.65, so they fade at the same rate.
        keeps[i] = std::pow(0.001, double(kLengths[i]) / kRate / room.seconds);
    }
    const double soft = std::exp(-kTurn * room.brightness / kRate);
    size_t now = 0;
    Process(samples, loops, [&](double in) {
        double sum = 0, echo = 0;
        for (size_t i = 0; i < kPaths; ++i) {
            // The slot is read before it is overwritten below, so it holds the value from one line
            // length ago. The low-pass makes high frequencies die sooner.
            damped[i] = paths[i][now % kLengths[i]] * (1 - soft) + damped[i] * soft;
            sum += damped[i];
            echo += i % 2 ? damped[i] : -damped[i];
        }
        for (size_t i = 0; i < kPaths; ++i) {
            // This mixing keeps the total energy, so only `keeps` and the damping make the echo
            // fade. It needs the sum over all paths, hence the second loop.
            paths[i][now % kLengths[i]] = in + keeps[i] * (damped[i] - sum * 2 / kPaths);
        }
        ++now;
        return in + room.loudness * echo;
    });
}

void Saturate(Samples& samples, double drive) {
    for (float& sample : samples) sample = float(std::tanh(drive * sample));
}

double Loudness(const Samples& samples) {
    constexpr size_t kMoment = size_t(0.4 * kRate);
    std::vector<double> moment(kMoment);
    Filter head, deaf;  // K-weighting: the head amplifies high frequencies, and the ear hardly hears the lowest ones
    double sum = 0, loudest = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const Filter::Parts parts = head(samples[i], 1682);
        const double heard = deaf(parts.low + 1.26 * parts.band + 1.585 * parts.high, 38, 0.5).high;
        // `moment` is a ring of the last 0.4 s. The square that drops out is subtracted, so the
        // sum needn't be recomputed.
        sum += heard * heard - std::exchange(moment[i % kMoment], heard * heard);
        loudest = std::max(loudest, sum);
    }
    // The factor 2 stands for two speakers with the same signal. A sound shorter than 0.4 s is
    // still divided by the full window and measures quieter. Silence gives minus infinity.
    return 10 * std::log10(2 * loudest / kMoment) - 0.691;
}

void Finish(Samples& samples, double loudness, bool loops) {
    Filter rumble;
    Process(samples, loops, [&](double in) { return rumble(in, 35).high; });
    if (!loops) {
        // Needs at least one sample, since the size is unsigned. A sound of 0.1 s fades for about
        // 0.025 s, and long ones for 0.3 s.
        const double length = double(samples.size() - 1) / kRate, fade = std::min(0.25 * length, 0.3);
        Shape(samples, [&](double t) { return Hold(t, length, 0.0008, fade); });
    }
    // Measured after the filter and the fades, because both change the loudness. A sound 6 dB
    // below the target is multiplied by about 2.
    const double gain = std::pow(10, (loudness - Loudness(samples)) / 20);
    for (float& sample : samples) sample *= float(gain);
}

}  // namespace Corvane::SoundMaker
