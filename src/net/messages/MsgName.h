#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

#include "core/frame/Singleton.h"

namespace game {

/// How error logs call the kinds of messages.
class MsgName : public Singleton<MsgName> {
public:
    /// The first name of a kind stays.
    void registerMsg(std::uint8_t category, std::int16_t id, std::string name) {
        names_.try_emplace(category << 16 | id, std::move(name));
    }
    /// "Msg(4:13" unless it was given another one.
    const std::string& getName(std::uint8_t category, std::int16_t id);

private:
    friend class Singleton<MsgName>;
    MsgName() = default;

    std::unordered_map<std::int32_t, std::string> names_;  // by key
};

}  // namespace game
