#pragma once

#include "engine/ui/layout/LayoutPart.h"

namespace engine {

struct ContentFitterFields {
    bool fitWidth = false;
    bool fitHeight = true;

    friend bool operator==(const ContentFitterFields&, const ContentFitterFields&) = default;
};

/// Gives its own rectangle the size that its content prefers.
class ContentFitter final : public LayoutPart, public ContentFitterFields {
public:
    void Fit(int direction) const;

protected:
    bool TakeChanges() override;

private:
    ContentFitterFields seen_;
};

}  // namespace engine
