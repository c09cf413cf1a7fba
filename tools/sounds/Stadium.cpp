#include <algorithm>

#include "tools/sounds/Sounds.h"

namespace Corvane::SoundMaker {

namespace {

constexpr Room kStands{1.6, 2600, 0.22};

/// A vowel: the three frequencies that make it out of a voice, in Hz.
struct Vowel {
    double tones[3];
};
constexpr Vowel kOh{{430, 820, 2500}}, kAh{{760, 1250, 2650}}, kEh{{560, 1750, 2550}};

struct Shout {
    double seconds = 1, pitch = 200, lift = 0.2;  // the voice rises by this share and comes down again
    Vowel from = kOh, to = kAh;
    double attack = 0.1, release = 0.5, breath = 0.3;
    double syllables = 0;  // a second; 0: one long cry
};

Samples Voice(const Shout& shout, Noise& random) {
    Oscillator cords(random.Between(0, 1)), tremble(random.Between(0, 1)), tongue(random.Between(0, 1));
    Filter mouth[3];
    const double size = random.Between(0.88, 1.14), trembles = random.Between(4, 7);
    return Make(shout.seconds, [&](double t) {
        const double along = t / shout.seconds;
        const double pitch = shout.pitch * (1 + shout.lift * std::sin(std::numbers::pi * std::sqrt(along)) +
                                            0.015 * tremble.Sine(trembles));
        const double source = cords.Saw(pitch) + shout.breath * random();
        const double open = shout.syllables > 0 ? 0.5 + 0.5 * tongue.Sine(shout.syllables) : 1;
        double sum = 0;
        for (int i = 0; i < 3; ++i) {
            const double tone = std::lerp(shout.from.tones[i], shout.to.tones[i], std::min(3 * along, 1.0));
            sum += mouth[i](source, size * tone, 5 + 2 * i).band / (1 + 0.2 * i);
        }
        return sum * open * open * Hold(t, shout.seconds, shout.attack, shout.release);
    });
}

Samples Clap(Noise& random) {
    Filter palms;
    const double tone = random.Between(900, 1900);
    return Make(0.05, [&](double t) { return palms(random(), tone, 1.6).band * Pluck(t, 0.0008, 0.009); });
}

/// A referee's whistle. Two close tones beat against each other, and the pea inside covers the hole at every turn, at a
/// speed that changes a little all the time.
Samples Whistle(double seconds) {
    Noise noise(3);
    Oscillator high, low, pea;
    Filter uneven, unsteady, air;
    return Make(seconds, [&](double t) {
        const double breath = Hold(t, seconds, 0.012, 0.035) * (1 + 4 * unsteady(noise(), 6).low);
        const double turn = 0.5 + 0.5 * pea.Sine(Glide(t, 24, 39, 0.06) + 260 * uneven(noise(), 8).low);
        const double covered = turn * turn;
        const double pitch = 0.94 + 0.06 * breath - 0.05 * std::exp(-t / 0.015) - 0.022 * covered;
        const double tones = high.Sine(3080 * pitch) + 0.75 * low.Sine(2790 * pitch);
        return breath * ((1 - 0.88 * covered) * std::tanh(1.3 * tones) + 0.4 * air(noise(), 3600, 1.2).band);
    });
}

}  // namespace

Samples Kick(const Boot& boot) {
    Noise noise(11);
    Oscillator ball, air;
    Filter leather, lace;
    // The boot slaps the leather, the ball gives way with a thump, and the air inside rings after it.
    Samples kick = Make(0.22, [&](double t) {
        const double thump = ball.Sine(Glide(t, 2.6 * boot.thump, boot.thump, 0.012)) * Pluck(t, 0.0015, boot.weight);
        const double ring = air.Sine(Glide(t, 4.6 * boot.thump, 3.7 * boot.thump, 0.02)) * Pluck(t, 0.001, 0.016);
        const double slap = leather(noise(), 2600, 0.7).band * Pluck(t, 0.0004, 0.005);
        const double rub = lace(noise(), 950, 0.7).band * Pluck(t, 0.0015, 0.014);
        return 0.75 * thump + 0.65 * ring + boot.leather * (4.5 * slap + 3 * rub);
    });
    Saturate(kick, 1.5);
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
    Reverberate(whistle, {0.8, 4000, 0.05});
    return whistle;
}

Samples WhistleShortLong() {
    Samples whistle(size_t(1.5 * kRate));
    Add(whistle, 0, Whistle(0.2));
    Add(whistle, 0.29, Whistle(0.95));
    Reverberate(whistle, {0.9, 4000, 0.05});
    return whistle;
}

namespace {

/// Adds a song of the crowd. Each singer is a little late and a little out of tune.
void Sing(Samples& crowd, double start, Noise& random) {
    constexpr struct {
        double at, seconds;
        std::string_view pitch;
    } kSong[] = {{0, 0.5, "G3"},    {0.55, 0.5, "G3"}, {1.1, 0.95, "A3"}, {2.2, 0.5, "C4"},
                 {2.75, 0.5, "A3"}, {3.3, 0.95, "G3"}, {4.4, 0.5, "E3"},  {4.95, 1.7, "G3"}};
    for (int singer = 0; singer < 44; ++singer) {
        const double late = random.Between(0, 0.13), tune = random.Between(0.985, 1.015) * (singer % 4 ? 1 : 2);
        const double loudness = random.Between(0.06, 0.2);
        for (const auto& [at, seconds, pitch] : kSong) {
            const Shout note{.seconds = seconds + 0.1,
                             .pitch = Pitch(pitch) * tune,
                             .lift = 0.01,
                             .from = kOh,
                             .to = singer % 2 ? kOh : kAh,
                             .attack = 0.06,
                             .release = 0.12,
                             .breath = 0.25};
            AddAround(crowd, start + at + late, Voice(note, random), loudness);
        }
    }
}

}  // namespace

/// The noise of a full stadium, as a loop: everybody talks, and now and then some call out, clap or sing.
Samples Crowd(uint32_t seed) {
    constexpr double kLength = 16;
    Noise random(seed);
    Filter low, middle, distance;
    Samples crowd = Make(kLength, [&](double) { return random(); });
    Process(crowd, true, [&](double in) { return 0.6 * low(in, 380).band + 0.45 * middle(in, 1100, 0.7).band; });
    for (int i = 0; i < 420; ++i) {
        const Shout talk{.seconds = random.Between(0.7, 2.2),
                         .pitch = 150 * std::exp2(random.Between(-0.5, 0.9)),
                         .lift = random.Between(-0.1, 0.2),
                         .from = i % 2 ? kOh : kEh,
                         .to = i % 3 ? kAh : kEh,
                         .attack = 0.08,
                         .release = 0.25,
                         .breath = 0.4,
                         .syllables = random.Between(2.5, 5)};
        const double near = random.Between(0, 1);
        AddAround(crowd, random.Between(0, kLength), Voice(talk, random), 0.08 + 0.8 * near * near * near);
    }
    for (int i = 0; i < 46; ++i) {
        const Shout call{.seconds = random.Between(0.35, 1),
                         .pitch = 270 * std::exp2(random.Between(-0.4, 0.6)),
                         .lift = random.Between(0.05, 0.35),
                         .from = i % 2 ? kEh : kOh,
                         .to = i % 3 ? kAh : kEh,
                         .attack = 0.04,
                         .release = 0.3,
                         .breath = 0.3};
        AddAround(crowd, random.Between(0, kLength), Voice(call, random), random.Between(0.3, 0.9));
    }
    Sing(crowd, 2.5, random);
    // Applause gathers around one moment.
    for (int i = 0; i < 260; ++i) {
        AddAround(crowd, 12 + 1.8 * random() * std::abs(random()), Clap(random), random.Between(0.8, 3));
    }
    Shape(crowd, [](double t) {
        const double turn = kTurn * t / kLength;
        return 1 + 0.2 * std::sin(turn) + 0.14 * std::sin(2 * turn + 2) + 0.1 * std::sin(5 * turn + 1);
    });
    Process(crowd, true, [&](double in) { return 0.2 * distance(in, 3800).low; });
    Reverberate(crowd, {1.2, 3500, 0.1}, true);
    return crowd;
}

}  // namespace Corvane::SoundMaker
