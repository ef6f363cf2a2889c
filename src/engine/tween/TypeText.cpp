/*
 * Types a text out letter by letter as a linear tween. The constructor finds once where each
 * visible letter begins and ends, passing over rich text tags; each step then turns the position
 * into a count of letters and hands the front part of the text to the callback. With scramble
 * letters given, random ones fill the places of the letters still to come.
 */
#include <algorithm>
#include <cstddef>
#include <memory>
#include <random>
#include <utility>

#include "engine/text/Letters.h"
#include "engine/text/TextLayout.h"
#include "engine/tween/Tweens.h"

namespace engine {

namespace {

class TypingTween final : public Tween {
public:
    using Write = std::function<void(const std::u16string&)>;

    TypingTween(const Object* target, Write write, std::u16string text, float seconds,
                bool richText, std::u16string scrambled)
        : Tween(target, seconds, Ease::Linear),
          write_(std::move(write)),
          text_(std::move(text)),
          scrambled_(std::move(scrambled)) {
        // Both lists hold offsets in UTF-16 units. As rich text, `<b>Hi</b>` gives the begins 3
        // and 4 and the ends 4 and 5, so tags take no typing time; the last end then becomes 9 to
        // include the closing tag.
        for (std::size_t unit = 0; unit < text_.size();) {
            const std::size_t tag =
                richText ? TagLength(std::u16string_view(text_).substr(unit)) : 0;
            if (tag > 0) {
                unit += tag;
            } else {
                begins_.push_back(unit);
                TakeLetter(text_, unit);
                ends_.push_back(unit);
            }
        }
        if (!ends_.empty()) ends_.back() = text_.size();  // with what closes it
    }

    static Pointer Start(std::shared_ptr<TypingTween> tween) {
        Tween::Start(tween);
        return tween;
    }

private:
    void Apply(float position) override {
        const auto all = static_cast<float>(ends_.size());
        // Rounds down: halfway through five letters two are written, and the last one appears only
        // at position 1.
        const auto written = static_cast<std::size_t>(std::clamp(position, 0.0f, 1.0f) * all);
        // An unchanged count needs no new string, except while scrambling, where the random
        // letters change at each step until the text is complete.
        if (written == written_ && (scrambled_.empty() || written == ends_.size())) return;
        written_ = written;
        shown_ = text_.substr(0, written > 0 ? ends_[written - 1] : 0);
        if (!scrambled_.empty() && written < ends_.size()) Scramble(written);
        write_(shown_);
    }

    void Release() override {
        Tween::Release();
        // Lets go of whatever the callback captured. Apply must not run after this, as calling an
        // empty std::function throws.
        write_ = nullptr;
    }

    /// Any letters in place of those that are not written yet; spaces and tags stay.
    void Scramble(std::size_t written) {
        const std::size_t from = shown_.size();
        shown_ = text_;
        // Both bounds are inclusive, hence the minus one. An empty set would wrap around to a huge
        // bound, so Apply tests for it first.
        std::uniform_int_distribution<std::size_t> any(0, scrambled_.size() - 1);
        for (std::size_t i = written; i < begins_.size(); ++i) {
            if (begins_[i] < from || IsSpace(text_[begins_[i]]) || text_[begins_[i]] == u'\n') {
                continue;
            }
            // Of a pair the second half goes, too.
            for (std::size_t unit = begins_[i]; unit < begins_[i] + LengthOf(i); ++unit) {
                shown_[unit] = scrambled_[any(generator_)];
            }
        }
    }

    std::size_t LengthOf(std::size_t letter) const {
        std::size_t unit = begins_[letter];
        TakeLetter(text_, unit);
        return unit - begins_[letter];
    }

    // The largest std::size_t, which no count of letters reaches, so the first Apply writes even
    // if no letter is due.
    static constexpr std::size_t kNothingYet = -1;

    Write write_;
    std::u16string text_;
    std::u16string scrambled_;  // the letters to take
    std::u16string shown_;
    std::vector<std::size_t> begins_;  // of the letters that are seen
    std::vector<std::size_t> ends_;
    std::size_t written_ = kNothingYet;
    std::minstd_rand generator_;
};

// An empty result means plain typing without random letters, which is also what Custom gives for
// an empty set.
std::u16string LettersOf(Scramble scramble, std::u16string custom) {
    const std::u16string upper = u"ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    const std::u16string lower = u"abcdefghijklmnopqrstuvwxyz";
    const std::u16string numerals = u"0123456789";
    switch (scramble) {
        case Scramble::All:
            return upper + lower + numerals;
        case Scramble::Uppercase:
            return upper;
        case Scramble::Lowercase:
            return lower;
        case Scramble::Numerals:
            return numerals;
        case Scramble::Custom:
            return custom;
        default:
            return {};
    }
}

}  // namespace

Tween::Pointer TypeText(const Object* target, std::function<void(const std::u16string&)> write,
                        std::u16string text, float seconds, bool richText, Scramble scramble,
                        std::u16string letters) {
    return TypingTween::Start(
        std::make_shared<TypingTween>(target, std::move(write), std::move(text), seconds, richText,
                                      LettersOf(scramble, std::move(letters))));
}

}  // namespace engine
