#include "localserver/Report.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <mutex>

namespace game::server {

namespace {

std::mutex mutex;
int faultCount = 0;
std::string firstFault;

/// Texts may hold what a client sent; it must not be able to fake further lines.
void Print(std::string_view mark, std::string_view text) {
    std::string line = fmt::format("localserver: {}{}", mark, text);
    std::ranges::replace_if(
        line, [](unsigned char c) { return c < ' ' || c == 127; }, ' ');
    fmt::print("{}\n", line);
    std::fflush(stdout);
}

}  // namespace

void Report::Line(std::string_view text) {
    const std::scoped_lock lock(mutex);
    Print("", text);
}

void Report::Fault(std::string_view text) {
    const std::scoped_lock lock(mutex);
    if (++faultCount == 1) firstFault = text;
    Print("WRONG: ", text);
}

int Report::FaultCount() {
    const std::scoped_lock lock(mutex);
    return faultCount;
}

std::string Report::FirstFault() {
    const std::scoped_lock lock(mutex);
    return firstFault;
}

}  // namespace game::server
