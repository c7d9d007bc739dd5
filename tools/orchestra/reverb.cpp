// The reverberation of a hall: the samples are convolved with the hall's response to a single impulse.
#include <complex>

#include "tools/orchestra/instruments.h"

namespace {
using Spectrum = std::vector<std::complex<float>>;
constexpr std::size_t fftSize = 1 << 18;
constexpr std::size_t tailLength = 2 * sampleRate;         // of the reverberation
constexpr std::size_t blockLength = fftSize - tailLength;  // samples that are convolved at once
constexpr float twoPi = 2 * std::numbers::pi_v<float>;

// Multiplies complex numbers. The standard operator is slower, since it also handles infinities.
std::complex<float> multiply(std::complex<float> a, std::complex<float> b) {
    return {a.real() * b.real() - a.imag() * b.imag(), a.real() * b.imag() + a.imag() * b.real()};
}

// The fast Fourier transform, in place: direction -1 turns samples into their spectrum, 1 the spectrum into samples,
// which are then too large by the factor fftSize.
void transform(Spectrum& values, float direction) {
    for (std::size_t i = 1, k = 0; i < fftSize; ++i) {
        std::size_t bit = fftSize / 2;
        for (; k & bit; bit /= 2) k ^= bit;
        k ^= bit;
        if (i < k) std::swap(values[i], values[k]);
    }
    static const auto roots = [] {
        Spectrum values(fftSize / 2);
        for (std::size_t i = 0; i < fftSize / 2; ++i) values[i] = std::polar(1.f, twoPi * float(i) / fftSize);
        return values;
    }();
    for (std::size_t half = 1; half < fftSize; half *= 2)
        for (std::size_t i = 0; i < fftSize; i += 2 * half)
            for (std::size_t k = i; k < i + half; ++k) {
                const auto root = roots[(k - i) * (fftSize / 2 / half)];
                const auto other = multiply(values[k + half], {root.real(), direction * root.imag()});
                values[k + half] = values[k] - other;
                values[k] += other;
            }
}

// Returns the spectrum of the hall's response to an impulse: single echoes from the walls, and a dense reverberation
// that fades out, high frequencies first. The response is complex: its real part is the left side, its imaginary part
// the right side.
Spectrum impulseSpectrum() {
    Spectrum response(fftSize);
    std::uint32_t state = 1;
    const auto noise = [&] { return float(state = state * 1664525 + 1013904223) / 2147483648.f - 1; };
    std::array<std::array<Filter, 2>, 2> filters;
    float power = 0;
    for (std::size_t i = 0; i < tailLength; ++i) {
        const float t = float(i) / sampleRate, fadeIn = std::clamp((t - 0.02f) / 0.04f, 0.f, 1.f);
        float sides[2];
        for (int side = 0; side < 2; ++side) {
            auto& [lowPass, highPass] = filters[side];
            const float muffled = lowPass.low(noise(), 9000 * std::exp(-2 * t) + 800);
            sides[side] = fadeIn * highPass.high(muffled, 60) * std::exp(-6.9f * t / 1.9f);
        }
        response[i] = {sides[0], sides[1]};
        power += std::norm(response[i]);
    }
    for (auto& echo : response) echo /= std::sqrt(power / 2);
    constexpr std::pair<float, float> walls[] = {{0.013f, -0.6f}, {0.019f, 0.6f}, {0.027f, 0.3f},
                                                 {0.034f, -0.4f}, {0.043f, 0.5f}, {0.052f, -0.2f}};
    for (auto [secs, side] : walls)
        response[std::size_t(secs * sampleRate)] += std::complex(0.2f * (1 - side), 0.2f * (1 + side));
    transform(response, -1);
    return response;
}
}

void addReverb(Samples& samples, float level, bool isLoop) {
    static const auto response = impulseSpectrum();
    const auto dry = samples;
    if (!isLoop) samples.resize(samples.size() + tailLength);
    for (std::size_t begin = 0; begin < dry.size(); begin += blockLength) {
        Spectrum spectrum(fftSize);
        for (std::size_t i = 0; i < blockLength && begin + i < dry.size(); ++i)
            spectrum[i] = (dry[begin + i][0] + dry[begin + i][1]) / 2;
        transform(spectrum, -1);
        for (std::size_t i = 0; i < fftSize; ++i) spectrum[i] = multiply(spectrum[i], response[i]);
        transform(spectrum, 1);
        for (std::size_t i = 0; i < fftSize; ++i) {
            auto& target = samples[(begin + i) % samples.size()];
            target[0] += level / fftSize * spectrum[i].real();
            target[1] += level / fftSize * spectrum[i].imag();
        }
    }
}
