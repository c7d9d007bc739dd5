// The reverberation of a hall: the samples are convolved with the hall's response to a single impulse.
#include <complex>

#include "tools/orchestra/instruments.h"

namespace {
using Spectrum = std::vector<std::complex<float>>;
constexpr std::size_t size = 1 << 18, echoes = 2 * sampleRate, block = size - echoes;
constexpr float turn = 2 * std::numbers::pi_v<float>;

// Multiplies complex numbers. The standard operator is slower, since it also handles infinities.
std::complex<float> times(std::complex<float> a, std::complex<float> b) {
    return {a.real() * b.real() - a.imag() * b.imag(), a.real() * b.imag() + a.imag() * b.real()};
}

// The fast Fourier transform, in place: way -1 turns samples into their spectrum, 1 the spectrum into samples, which
// are then too large by the factor `size`.
void transform(Spectrum& all, float way) {
    for (std::size_t i = 1, k = 0; i < size; ++i) {
        std::size_t bit = size / 2;
        for (; k & bit; bit /= 2) k ^= bit;
        k ^= bit;
        if (i < k) std::swap(all[i], all[k]);
    }
    static const auto turns = [] {
        Spectrum all(size / 2);
        for (std::size_t i = 0; i < size / 2; ++i) all[i] = std::polar(1.f, turn * float(i) / size);
        return all;
    }();
    for (std::size_t half = 1; half < size; half *= 2)
        for (std::size_t i = 0; i < size; i += 2 * half)
            for (std::size_t k = i; k < i + half; ++k) {
                const auto by = turns[(k - i) * (size / 2 / half)];
                const auto other = times(all[k + half], {by.real(), way * by.imag()});
                all[k + half] = all[k] - other;
                all[k] += other;
            }
}

// Returns the spectrum of the hall's response to an impulse: single echoes from the walls, and a dense reverberation
// that fades out, high frequencies first.
Spectrum clap() {
    Spectrum all(size);
    std::uint32_t noise = 1;
    const auto chance = [&] { return float(noise = noise * 1664525 + 1013904223) / 2147483648.f - 1; };
    std::array<std::array<Filter, 2>, 2> filters;
    float power = 0;
    for (std::size_t i = 0; i < echoes; ++i) {
        const float t = float(i) / sampleRate, grown = std::clamp((t - 0.02f) / 0.04f, 0.f, 1.f);
        float sides[2];
        for (int side = 0; side < 2; ++side) {
            auto& [dark, low] = filters[side];
            const float dull = dark.low(chance(), 9000 * std::exp(-2 * t) + 800);
            sides[side] = grown * low.high(dull, 60) * std::exp(-6.9f * t / 1.9f);
        }
        all[i] = {sides[0], sides[1]};
        power += std::norm(all[i]);
    }
    for (auto& echo : all) echo /= std::sqrt(power / 2);
    constexpr std::pair<float, float> walls[] = {{0.013f, -0.6f}, {0.019f, 0.6f}, {0.027f, 0.3f},
                                                 {0.034f, -0.4f}, {0.043f, 0.5f}, {0.052f, -0.2f}};
    for (auto [secs, side] : walls)
        all[std::size_t(secs * sampleRate)] += std::complex(0.2f * (1 - side), 0.2f * (1 + side));
    transform(all, -1);
    return all;
}
}

void hall(Samples& all, float much, bool round) {
    static const auto room = clap();
    const auto dry = all;
    if (!round) all.resize(all.size() + echoes);
    for (std::size_t begin = 0; begin < dry.size(); begin += block) {
        Spectrum part(size);
        for (std::size_t i = 0; i < block && begin + i < dry.size(); ++i)
            part[i] = (dry[begin + i][0] + dry[begin + i][1]) / 2;
        transform(part, -1);
        for (std::size_t i = 0; i < size; ++i) part[i] = times(part[i], room[i]);
        transform(part, 1);
        for (std::size_t i = 0; i < size; ++i) {
            auto& here = all[(begin + i) % all.size()];
            here[0] += much / size * part[i].real();
            here[1] += much / size * part[i].imag();
        }
    }
}
