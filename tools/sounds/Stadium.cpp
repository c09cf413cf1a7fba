#include <algorithm>

#include "tools/sounds/Sounds.h"

namespace Corvane::SoundMaker {

namespace {

constexpr Room kStands{1.6, 2600, 0.05};

/// A vowel, given by its first three formants in Hz. Shouting opens the mouth wide, which raises the first one.
struct Vowel {
    double tones[3];
};
constexpr Vowel kOh{{600, 820, 2500}}, kAh{{850, 1250, 2650}}, kEh{{700, 1750, 2550}};

struct Shout {
    double seconds = 1, pitch = 200, lift = 0.2;  // the pitch rises by `lift` (a share) and falls again
    Vowel from = kOh, to = kAh;
    double attack = 0.1, release = 0.5, breath = 0.3;
    double syllables = 0;  // per second; 0 for one long cry
};

Samples Voice(const Shout& shout, Noise& random) {
    Oscillator cords(random.Between(0, 1)), tongue(random.Between(0, 1));
    Filter unsteady, mouth[3];
    const double size = random.Between(0.8, 1.3);
    return Make(shout.seconds, [&](double t) {
        const double along = t / shout.seconds;
        const double pitch = shout.pitch * (1 + shout.lift * std::sin(std::numbers::pi * std::sqrt(along)) +
                                            1.5 * unsteady(random(), 12).low);
        const double source = cords.Saw(pitch) + shout.breath * random();
        const double open = shout.syllables > 0 ? 0.5 + 0.5 * tongue.Sine(shout.syllables) : 1;
        double sum = 0;
        for (int i = 0; i < 3; ++i) {
            const double tone = std::lerp(shout.from.tones[i], shout.to.tones[i], std::min(3 * along, 1.0));
            sum += mouth[i](source, size * tone, 8 + 4 * i).band / (1 + 0.2 * i);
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
/// slightly varying speed.
Samples Whistle(double seconds) {
    Noise noise(3);
    Oscillator high, low, pea;
    Filter uneven, unsteady, air;
    return Make(seconds, [&](double t) {
        const double breath = Hold(t, seconds, 0.012, 0.035) * (1 + 4 * unsteady(noise(), 6).low);
        const double turn = 0.5 + 0.5 * pea.Sine(Glide(t, 24, 39, 0.06) + 260 * uneven(noise(), 8).low);
        const double covered = turn * turn;
        const double pitch = 0.94 + 0.06 * breath - 0.05 * std::exp(-t / 0.015) - 0.022 * covered;
        const double tones = high.Sine(2950 * pitch) + 0.75 * low.Sine(2790 * pitch);
        return breath * ((1 - 0.7 * covered) * tones + 0.1 * air(noise(), 3600, 1.2).band);
    });
}

}  // namespace

Samples Kick(const Boot& boot) {
    Noise noise(uint32_t(boot.thump));
    Oscillator ball, air;
    Filter leather, lace;
    // The boot slaps the leather, the ball gives way with a thump, and the air inside rings on. The contact lasts less
    // than 0.01 s, because a longer noise sounds like a gunshot.
    Samples kick = Make(0.22, [&](double t) {
        const double thump = ball.Sine(Glide(t, 2.6 * boot.thump, boot.thump, 0.012)) * Pluck(t, 0.0015, boot.weight);
        const double ring = air.Sine(Glide(t, 4.6 * boot.thump, 3.7 * boot.thump, 0.02)) * Pluck(t, 0.001, 0.016);
        const double slap = leather(noise(), 2600, 0.7).band * Pluck(t, 0.0004, 0.005);
        const double rub = lace(noise(), 950, 0.7).band * Pluck(t, 0.0015, 0.007);
        return 0.6 * thump + 0.85 * ring + 4 * boot.leather * (slap + rub);
    });
    Saturate(kick, 1.5);
    return kick;
}

namespace {

/// The loudness of a random person in the stands. It falls with the distance, and there are more seats further away.
/// Without a few loud voices nearby, the crowd would sound like running water.
double Nearness(Noise& random) { return 1 / std::sqrt(random.Between(0.005, 1)); }

/// Fills the stands with voices. `begin` returns the start time of each.
template <class Speak, class Begin>
void Seat(Samples& stands, int voices, Noise& random, Speak speak, Begin begin) {
    for (int i = 0; i < voices; ++i) {
        const Samples voice = Voice(speak(i), random);
        const double loudness = Nearness(random);
        AddAround(stands, begin(), voice, loudness);
    }
}

/// Adds people who cheer.
template <class Begin>
void Cheer(Samples& stands, int voices, double pitch, Noise& random, Begin begin) {
    const auto shout = [&](int i) {
        return Shout{.seconds = random.Between(0.5, 2),
                     .pitch = pitch * std::exp2(random.Between(-0.6, 0.6)),
                     .lift = random.Between(0.05, 0.3),
                     .from = i % 2 ? kEh : kOh,
                     .to = i % 3 ? kAh : kEh,
                     .attack = random.Between(0.04, 0.16),
                     .release = 0.5,
                     .breath = random.Between(0.05, 0.3),
                     .syllables = random.Between(1.5, 4)};
    };
    Seat(stands, voices, random, shout, begin);
}

/// Makes the crowd sound distant, with echoes from the other stands. Shouting has more high frequencies than talking.
void Spread(Samples& stands, double sharpness, bool loops) {
    Filter voices, air;
    Process(stands, loops, [&](double in) {
        const Filter::Parts parts = voices(in, 500);
        return 0.02 * air(parts.band + sharpness * parts.high, 4000).low;
    });
    Reverberate(stands, kStands, loops);
}

}  // namespace

Samples GoalCheer(uint32_t seed, double pitch) {
    constexpr double kLength = 5.5, kBreath = 2.4;
    Noise random(seed);
    Samples cheer(size_t(kLength * kRate));
    // Most people jump up early; others continue when those run out of breath.
    Cheer(cheer, 180, pitch, random, [&] {
        const double late = random.Between(0, 1);
        return late * late * (kLength - kBreath);
    });
    for (int i = 0; i < 1500; ++i) Add(cheer, random.Between(0.8, kLength), Clap(random), 0.7 * Nearness(random));
    Spread(cheer, 2.5, false);
    Shape(cheer, [](double t) { return Hold(t, kLength, 0.4, 3.5); });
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

/// Everybody talks. Nothing in this loop is recognisable when it repeats.
Samples Crowd(uint32_t seed) {
    constexpr double kLength = 13;
    Noise random(seed);
    Samples crowd(size_t(kLength * kRate));
    const auto talk = [&](int i) {
        return Shout{.seconds = random.Between(0.7, 2.2),
                     .pitch = 210 * std::exp2(random.Between(-0.6, 0.8)),
                     .lift = random.Between(-0.2, 0.3),
                     .from = i % 2 ? kOh : kEh,
                     .to = i % 3 ? kAh : kEh,
                     .attack = 0.08,
                     .release = 0.25,
                     .breath = 0.5,
                     .syllables = random.Between(2.5, 5)};
    };
    Seat(crowd, 720, random, talk, [&] { return random.Between(0, kLength); });
    Shape(crowd, [](double t) {
        const double turn = kTurn * t / kLength;
        return 1 + 0.12 * std::sin(turn) + 0.1 * std::sin(2 * turn + 2) + 0.1 * std::sin(5 * turn + 1);
    });
    Spread(crowd, 1, true);
    return crowd;
}

/// The crowd while a shot flies, and for as long as everybody jumps. Also a loop.
Samples Roar(uint32_t seed) {
    constexpr double kLength = 7;
    Noise random(seed);
    Samples roar(size_t(kLength * kRate));
    Cheer(roar, 360, 310, random, [&] { return random.Between(0, kLength); });
    Spread(roar, 2.5, true);
    return roar;
}

namespace {

/// What the stands sing and clap, one word per beat: a note, "." to hold it, "x" to clap, "-" for a rest. A pause
/// follows.
struct Song {
    double beat, silence;  // in seconds
    std::string_view words;
};
constexpr Song kSongs[] = {
    {0.55, 5, "G3 G3 A3 . C4 A3 G3 . E3 G3 . ."},
    {0.45, 7, "C4 B3 A3 . A3 G3 E3 . F3 A3 G3 . ."},
    {0.17, 4, "x - x - x x x - x x x x - C4 . - - - - x - x - x x x - x x x x - C4 ."},
    {0.4, 8, "E3 . F3 G3 . . A3 . G3 C4 . . . ."},
    {0.3, 6, "C4 C4 C4 . G3 . - x x - A3 A3 A3 . E3 . - x x - F3 F3 A3 . G3 . - x x"},
    {0.38, 8, "D4 C4 A3 . C4 A3 G3 . A3 G3 E3 . C3 . . ."},
    {0.3, 9, "C3 . . G3 . . . A3 . G3 . E3 . . . F3 . . A3 . . . G3 . . . . ."},
};

/// Each singer is slightly late and slightly out of tune.
void Sing(Samples& stands, double start, double seconds, std::string_view pitch, Noise& random) {
    for (int singer = 0; singer < 90; ++singer) {
        const Shout word{.seconds = seconds + 0.05,
                         .pitch = Pitch(pitch) * random.Between(0.98, 1.02) * (singer % 4 ? 1 : 2),
                         .lift = 0.01,
                         .from = kOh,
                         .to = singer % 2 ? kOh : kAh,
                         .attack = 0.05,
                         .release = 0.12,
                         .breath = 0.2};
        Add(stands, start + random.Between(0, 0.1), Voice(word, random), random.Between(0.2, 1));
    }
}

}  // namespace

Samples SongOfStands(int number) {
    const auto& [beat, silence, words] = kSongs[number - 1];
    std::vector<std::pair<std::string_view, int>> notes;  // with their length in beats
    ForEachWord(words, [&](int, std::string_view word) {
        word == "." ? void(++notes.back().second) : void(notes.emplace_back(word, 1));
    });
    Noise random(uint32_t(8 + number));
    double at = 0.3;
    Samples song;
    for (const auto& [note, beats] : notes) {
        const double end = at + beats * beat;
        song.resize(size_t((end + silence) * kRate));
        for (int i = 0; note == "x" && i < 150; ++i) {
            Add(song, at + 0.07 * random.Between(0, 1), Clap(random), random.Between(2, 9));
        }
        if (note != "x" && note != "-") Sing(song, at, end - at, note, random);
        at = end;
    }
    Spread(song, 1, false);
    return song;
}

}  // namespace Corvane::SoundMaker
