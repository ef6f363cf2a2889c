#include "engine/input/Bindings.h"

#include "engine/input/PointerHandler.h"
#include "engine/input/TapArea.h"
#include "engine/lua/Describe.h"

namespace engine {

void DescribeInput() {
    Describe<PointerEvent>("PointerEvent")
        .Constructor<>()
        .Property<&PointerEvent::pointer>("pointerId")
        .Property<&PointerEvent::position>("position")
        .Property<&PointerEvent::delta>("delta")
        .Property<&PointerEvent::pressPosition>("pressPosition");
    Describe<TapArea>("TapArea").Field<&TapArea::area>("area").Property<&TapArea::onTap>("onTap");
}

}  // namespace engine
