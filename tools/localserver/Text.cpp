#include "localserver/Text.h"

#include <fcntl.h>
#include <fmt/chrono.h>
#include <fmt/format.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <ctime>
#include <system_error>

namespace game::server {

std::string ToHex(std::span<const unsigned char> bytes) {
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

std::string DateText(double secondsSince1970) {
    return fmt::format("{:%Y-%m-%d %H:%M:%S}",
                       fmt::gmtime(static_cast<std::time_t>(secondsSince1970)));
}

void WriteWhole(const std::string& file, std::string_view text) {
    const std::string draft = file + ".new";
    const int out = open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    const bool isWritten =
        out >= 0 && write(out, text.data(), text.size()) == static_cast<ssize_t>(text.size()) &&
        fdatasync(out) == 0;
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
