#include "localserver/Text.h"

#include <fcntl.h>
#include <fmt/chrono.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <ctime>
#include <system_error>

namespace game::server {

std::string ToHex(std::span<const unsigned char> bytes) {
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

std::string ToLower(std::string text) {
    for (char& letter : text) {
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    }
    return text;
}

std::string_view WithoutMark(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    return text;
}

std::string DateText(double secondsSince1970) {
    return fmt::format("{:%Y-%m-%d %H:%M:%S}",
                       fmt::gmtime(static_cast<std::time_t>(secondsSince1970)));
}

void WriteWhole(const std::string& file, std::string_view text) {
    const std::string draft = file + ".new";
    const int out = open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    ssize_t count = 0;
    while (out >= 0 && count >= 0 && !text.empty()) {
        count = write(out, text.data(), text.size());
        text.remove_prefix(static_cast<std::size_t>(std::max<ssize_t>(count, 0)));
    }
    const bool isWritten = out >= 0 && text.empty() && fdatasync(out) == 0;
    const int error = errno;
    if (out >= 0) close(out);
    if (!isWritten) {
        unlink(draft.c_str());  // a full disk needs the room
        throw std::system_error(error, std::generic_category(), "cannot write " + file);
    }
    if (std::rename(draft.c_str(), file.c_str()) != 0) {
        throw std::system_error(errno, std::generic_category(), "cannot write " + file);
    }
}

}  // namespace game::server
