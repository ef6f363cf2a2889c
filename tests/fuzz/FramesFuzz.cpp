// Takes any bytes for what a client sends to the local server.
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>

#include "localserver/wire/Bytes.h"
#include "localserver/wire/Frame.h"
#include "localserver/wire/MessageText.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace game::server;
    const Seal seal{"key", 0x9D3AC5E1};
    std::string received(reinterpret_cast<const char*>(data), size);
    try {
        while (const std::optional<Frame> frame = TakeFrame(received, seal)) {
            if (const MessageShape* message = FindMessage(frame->kind)) {
                TextOf(*message, frame->payload);
            }
        }
    } catch (const BadBytes&) {
        // is what they are
    }
    return 0;
}
