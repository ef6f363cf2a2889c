#pragma once

namespace game {

/// The numbers of a frame: a header, then the fields of the message, lowest byte first. Lengths
/// count the whole frame and are signed 16-bit numbers.
///
///     plain:  47, category, id (2 bytes), length (2)
///     sealed: 27, 20, check value (4), length (2), category, id (2), length again (2), 0;
///             what follows is masked with the connection's key
struct MsgDef {
    enum : int {
        c_msg_header_flag = 47,
        c_msg_new_header_flag1 = 27,
        c_msg_new_header_flag2 = 20,
        s_msg_head_len = 6,
        s_new_msg_head_len = 14,
        MAX = 65535,    // the receive buffer of a connection
        Default = 1024  // the packet that every sender asks for
    };
};

}  // namespace game
