#include <algorithm>

#include "tools/sounds/Sounds.h"

namespace Corvane::SoundMaker {

namespace {

constexpr Room kStands{1.6, 2600, 0.22};

/// What the mouth makes of a voice: the three tones that carry a vowel, in Hz.
struct Vowel {
    double tones[3];
};
constexpr Vowel kOh{{430, 820, 2500}}, kAh{{760, 1250, 2650}}, kEh{{560, 1750, 2550}};

struct Shout {
    double seconds = 1, pitch = 200, lift = 0.2;  // the voice rises by this share and comes down again
    Vowel from = kOh, to = kAh;
    double attack = 0.1, release = 0.5, breath = 0.3;
};

Samples Voice(const Shout& shout, Noise& random) {
    Oscillator cords(random.Between(0, 1)), tremble(random.Between(0, 1));
    Filter mouth[3];
    const double size = random.Between(0.88, 1.14), trembles = random.Between(4, 7);
    return Make(shout.seconds, [&](double t) {
        const double along = t / shout.seconds;
        const double pitch = shout.pitch * (1 + shout.lift * std::sin(std::numbers::pi * std::sqrt(along)) +
                                            0.015 * tremble.Sine(trembles));
        const double source = cords.Saw(pitch) + shout.breath * random();
        double sum = 0;
        for (int i = 0; i < 3; ++i) {
            const double tone = std::lerp(shout.from.tones[i], shout.to.tones[i], std::min(3 * along, 1.0));
            sum += mouth[i](source, size * tone, 5 + 2 * i).band / (1 + 0.6 * i);
        }
        return sum * Hold(t, shout.seconds, shout.attack, shout.release);
    });
}

Samples Clap(Noise& random) {
    Filter palms;
    const double tone = random.Between(900, 1900);
    return Make(0.05, [&](double t) { return palms(random(), tone, 1.6).band * Pluck(t, 0.0008, 0.009); });
}

/// A whistle with its pea: two close tones beat against each other, and the pea flutters both.
Samples Whistle(double seconds) {
    Noise noise(3);
    Oscillator high, low, pea;
    Filter uneven, air;
    return Make(seconds, [&](double t) {
        const double breath = Hold(t, seconds, 0.014, 0.04);
        const double flutter = pea.Sine(36 + 60 * uneven(noise(), 9).low);
        const double pitch = 0.93 + 0.07 * breath - 0.03 * std::exp(-t / 0.02) + 0.011 * flutter;
        const double tones = high.Sine(3080 * pitch) + 0.8 * low.Sine(2810 * pitch);
        return breath * ((0.6 + 0.4 * flutter) * std::tanh(1.1 * tones) + 0.35 * air(noise(), 3400, 1.5).band);
    });
}

}  // namespace

Samples Kick(const Boot& boot) {
    Noise noise(11);
    Oscillator ball, air;
    Filter leather, lace;
    Samples kick = Make(0.32, [&](double t) {
        const double weight =
            ball.Sine(Glide(t, 3.4 * boot.thump, 0.9 * boot.thump, 0.014)) * Pluck(t, 0.001, boot.weight);
        const double ring = air.Sine(2.9 * boot.thump) * Pluck(t, 0.001, 0.028);
        const double snap = leather(noise(), 2300, 0.9).band * Pluck(t, 0.0005, 0.006);
        const double rub = lace(noise(), 800, 0.8).band * Pluck(t, 0.002, 0.02);
        return 0.8 * weight + 0.7 * ring + boot.leather * (5 * snap + 2.5 * rub);
    });
    Saturate(kick, 1.6);
    return kick;
}

Samples GoalCheer(uint32_t seed, double pitch) {
    constexpr double kLength = 2.9;
    Noise random(seed);
    Filter roar, distance;
    Samples cheer =
        Make(kLength, [&](double t) { return 4 * roar(random(), 600, 0.6).band * Hold(t, kLength, 0.25, 2); });
    for (int i = 0; i < 170; ++i) {
        // Most jump up at once; some are late.
        const double start = i % 3 ? 0.25 * std::pow(random.Between(0, 1), 2) : random.Between(0.1, 1.4);
        const Shout shout{.seconds = random.Between(0.9, 2.4),
                          .pitch = pitch * std::exp2(random.Between(-0.8, 0.8)),
                          .lift = random.Between(0.1, 0.4),
                          .from = i % 2 ? kEh : kOh,
                          .to = kAh,
                          .attack = random.Between(0.04, 0.16),
                          .release = 0.8,
                          .breath = random.Between(0.1, 0.6)};
        Add(cheer, start, Voice(shout, random), random.Between(0.3, 1));
    }
    for (int i = 0; i < 240; ++i) Add(cheer, random.Between(0.6, 2.8), Clap(random), random.Between(0.4, 1.8));
    Process(cheer, false, [&](double in) { return 0.06 * distance(in, 5500).low; });
    Reverberate(cheer, kStands);
    // Loudest when the ball has just gone in.
    Shape(cheer, [](double t) { return Hold(t, kLength, 0.05, 1.3) * Glide(std::max(t - 0.4, 0.0), 1, 0.45, 1.2); });
    Saturate(cheer, 1.4);
    return cheer;
}

Samples WhistleShort() {
    Samples whistle(size_t(0.48 * kRate));
    Add(whistle, 0, Whistle(0.3));
    Reverberate(whistle, {0.7, 4000, 0.12});
    return whistle;
}

Samples WhistleShortLong() {
    Samples whistle(size_t(1.5 * kRate));
    Add(whistle, 0, Whistle(0.2));
    Add(whistle, 0.29, Whistle(0.95));
    Reverberate(whistle, {0.9, 4000, 0.12});
    return whistle;
}

/// Thousands who talk, and breathe with the game: now and then some call out, clap or sing a long note.
Samples Crowd() {
    constexpr double kLength = 12;
    Noise random(77);
    Filter low, middle, distance;
    Samples crowd = Make(kLength, [&](double) { return random(); });
    Process(crowd, true, [&](double in) { return 2.6 * low(in, 380).band + 1.5 * middle(in, 900, 0.9).band; });
    for (int i = 0; i < 520; ++i) {
        const bool isCall = i % 13 == 0;
        const Shout shout{.seconds = isCall ? random.Between(0.5, 1.1) : random.Between(0.25, 0.8),
                          .pitch = (isCall ? 260 : 165) * std::exp2(random.Between(-0.7, 0.7)),
                          .lift = random.Between(-0.1, 0.25),
                          .from = i % 2 ? kOh : kEh,
                          .to = i % 3 ? kAh : kOh,
                          .attack = 0.08,
                          .release = 0.25,
                          .breath = 0.5};
        AddAround(crowd, random.Between(0, kLength), Voice(shout, random), random.Between(0.1, isCall ? 0.5 : 0.4));
    }
    // Applause gathers around one moment.
    for (int i = 0; i < 160; ++i) {
        AddAround(crowd, 7.5 + 1.6 * random() * std::abs(random()), Clap(random), random.Between(0.1, 0.4));
    }
    Shape(crowd, [](double t) {
        const double turn = kTurn * t / kLength;
        return 1 + 0.25 * std::sin(turn) + 0.12 * std::sin(2 * turn + 2) + 0.08 * std::sin(5 * turn + 1);
    });
    Process(crowd, true, [&](double in) { return 0.2 * distance(in, 3200).low; });
    Reverberate(crowd, kStands, true);
    return crowd;
}

}  // namespace Corvane::SoundMaker
