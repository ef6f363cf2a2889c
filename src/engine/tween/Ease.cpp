/*
 * Turns the share of time that has passed into the share of the way that has been made. Evaluate
 * settles the ends and the unknown numbers, sends the flashes to their own formula, and derives
 * the rest from one accelerating curve for each family. It relies on the order of the enum: In,
 * Out and InOut of a family stand together.
 */
#include "engine/tween/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

/// One of each group of three; the others follow from it.
float In(int group, float t) {
    switch (group) {
        case 0:
            return 1 - std::cos(t * kPi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            return t * t * t * t * t;
        case 5:
            // At 0 this would still give 1/1024 instead of 0, which is why Evaluate answers for
            // both ends itself.
            return std::exp2(10 * (t - 1));
        case 6:
            return 1 - std::sqrt(1 - t * t);
        case 7:  // three swings
            // The shift of 1.075 puts a crest at the end: at t = 1 the sine is that of -pi/2, so
            // the result is exactly 1.
            return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * kPi / 0.3f);
        case 8: {
            constexpr float kBeyond = 1.70158f;  // a tenth of the way
            // Below 0 until t is about 0.63, so the value first backs away from its goal.
            return t * t * ((kBeyond + 1) * t - kBeyond);
        }
        default: {  // it falls upwards
            float fall = 1 - t;
            constexpr float kStrength = 7.5625f;
            // The arcs meet without a jump: at a fall of 1/2.75 this one gives 1 - 1 = 0, and the
            // next gives 1 - (0.25 + 0.75) = 0.
            if (fall < 1 / 2.75f) return 1 - kStrength * fall * fall;
            if (fall < 2 / 2.75f) {
                fall -= 1.5f / 2.75f;
                return 1 - (kStrength * fall * fall + 0.75f);
            }
            if (fall < 2.5f / 2.75f) {
                fall -= 2.25f / 2.75f;
                return 1 - (kStrength * fall * fall + 0.9375f);
            }
            fall -= 2.625f / 2.75f;
            return 1 - (kStrength * fall * fall + 0.984375f);
        }
    }
}

float FlashOf(Ease ease, float t) {
    // Three legs of equal length. At t = 0.5 the wave is 0.5, in is 0.25, out is 0.75, and
    // InOutFlash gives 0.5.
    const float leg = t * 3;
    const float wave = leg < 1 ? leg : leg < 2 ? 2 - leg : leg - 2;
    const float in = wave * t;
    const float out = 1 - (1 - wave) * (1 - t);
    switch (ease) {
        case Ease::InFlash:
            return in;
        case Ease::OutFlash:
            return out;
        case Ease::InOutFlash:
            return in + (out - in) * t;
        default:
            return wave;
    }
}

}  // namespace

float Evaluate(Ease ease, float t) {
    // Written as a negation so that a NaN also ends up here.
    if (!(t > 0)) return 0;
    if (t >= 1) return 1;
    if (ease >= Ease::Flash && ease <= Ease::InOutFlash) return FlashOf(ease, t);
    if (ease < Ease::InSine || ease > Ease::InOutFlash) return t;
    // OutQuad is 6 and InSine 2, so the number is 4: family 1, second member. At t = 0.25 that
    // gives 1 - 0.75 * 0.75 = 0.4375. The flashes had to leave earlier, as they would fall into
    // family 10.
    const int number = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const int group = number / 3;
    switch (number % 3) {
        case 0:
            return In(group, t);
        case 1:
            return 1 - In(group, 1 - t);
        default:
            return t < 0.5f ? In(group, t * 2) / 2 : 1 - In(group, 2 - t * 2) / 2;
    }
}

}  // namespace engine
