#include "engine/input/Bindings.h"

#include "engine/input/TapArea.h"
#include "engine/lua/Describe.h"

namespace engine {

void DescribeInput() {
    Describe<TapArea>("TapArea").Field<&TapArea::area>("area").Property<&TapArea::onTap>("onTap");
}

}  // namespace engine
