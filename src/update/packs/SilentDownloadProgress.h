#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

/// Shows the progress of the background download in widgets that a script names. Any of them may
/// be missing.
class SilentDownloadProgress : public engine::Component {
public:
    /// `tranProgress` is scaled along x.
    void InitData(engine::Transform* tranProgress, engine::Label* txtRate, engine::Label* txtBytes,
                  engine::Label* txtFileNum);
    void ClearData();

private:
    void DataChange(int totalFileNum, int curFileNum, std::int64_t totalBytes,
                    std::int64_t curBytes);

    engine::Handle<engine::Transform> bar_;
    engine::Handle<engine::Label> rate_;
    engine::Handle<engine::Label> bytes_;
    engine::Handle<engine::Label> files_;
};

}  // namespace game
