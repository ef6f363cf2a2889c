#pragma once

namespace engine {

/// How a tween hastens and slows down. The numbers are those that scripts and templates use.
enum class Ease {
    Unset,  // the tween's own default
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    Flash,  // there, back and there again
    InFlash,
    OutFlash,
    InOutFlash
};

/// The way that has been made when `t` of the time is over: 0 at 0 and 1 at 1, and with some beyond
/// that in between. A number that is no ease is linear.
float Evaluate(Ease ease, float t);

}  // namespace engine
