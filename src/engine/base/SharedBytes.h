#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

/// Bytes in memory that several may hold without a copy. A part of a file stays readable as long as
/// somebody holds it, whatever becomes of the rest.
class SharedBytes {
public:
    SharedBytes() = default;
    SharedBytes(std::string text) {
        const auto kept = std::make_shared<const std::string>(std::move(text));
        view_ = *kept;
        memory_ = kept;
    }
    SharedBytes(std::shared_ptr<const void> memory, std::string_view view)
        : memory_(std::move(memory)), view_(view) {}

    std::string_view View() const { return view_; }
    std::size_t Size() const { return view_.size(); }

    /// A part of these bytes; `part` must be one.
    SharedBytes Part(std::string_view part) const { return {memory_, part}; }

private:
    std::shared_ptr<const void> memory_;
    std::string_view view_;
};

}  // namespace engine
