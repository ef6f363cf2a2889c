#include "script/queries/ScriptList.h"

#include "engine/base/Text.h"
#include "script/queries/Query.h"

namespace game {

std::set<std::string> ScriptList(const std::string& query) {
    std::set<std::string> names;
    const DataPacket::Pointer answer = Query(query);
    if (!answer) return names;
    const std::string text = answer->GetString(0).value_or("");
    for (const std::string_view piece : engine::Split(text, ';')) {
        const std::string_view name = engine::Trimmed(piece);
        if (!name.empty()) names.emplace(name);
    }
    return names;
}

}  // namespace game
