#pragma once

#include <string>

#include "core/frame/Singleton.h"
#include "engine/base/Object.h"

namespace game {

/// Maps resource paths to the source files of an editor's asset store. The client has no such
/// store.
class ResEditorLoadManager : public Singleton<ResEditorLoadManager> {
public:
    /// Returns the file extension, with its dot, that the source of a resource has.
    std::string SuffixName(const std::string& path) const;

    /// Always null in the client.
    engine::Object* EditorLoad(const std::string& path) const {
        return ExecuteEditorLoad("Assets/" + path + SuffixName(path));
    }
    engine::Object* ExecuteEditorLoad(const std::string& /*file*/) const { return nullptr; }

private:
    friend class Singleton<ResEditorLoadManager>;
    ResEditorLoadManager() = default;
};

}  // namespace game
