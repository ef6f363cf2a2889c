/*
 * Registers the input classes for Lua. The strings are the names registered for scripts, so a
 * renamed C++ member can keep its script name, while a changed string breaks scripts that use the
 * old one.
 */
#include "control/input/Bindings.h"

#include "control/input/FInput.h"
#include "control/input/FullScreenOption.h"
#include "control/input/InputExtension.h"
#include "control/input/joystackPanelControl.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

void DescribeControlInput() {
    // Extends names the base class, whose own description is not repeated here. Members left out,
    // such as DragDistance, are not registered by this chain.
    Describe<joystackPanelControl>("joystackPanelControl")
        .Extends<BaseUI>()
        .Field<&joystackPanelControl::joystackBack>("joystackBack")
        .Field<&joystackPanelControl::joystackCenter>("joystackCenter")
        .Field<&joystackPanelControl::joyStackPanel>("joyStackPanel")
        .Field<&joystackPanelControl::MoveMaxDistance>("MoveMaxDistance")
        .Field<&joystackPanelControl::targetScale>("targetScale")
        .Field<&joystackPanelControl::bgShowTime>("bgShowTime")
        .Field<&joystackPanelControl::bgHideTime>("bgHideTime")
        .Field<&joystackPanelControl::mOriAlpha>("mOriAlpha")
        .Static<&joystackPanelControl::SetJoyStackState>("SetJoyStackState")
        .Method<&joystackPanelControl::ResetJoy>("ResetJoy")
        .Method<&joystackPanelControl::DragStartInRange>("DragStartInRange");
    // These are static, so a script needs no instance to call them.
    Describe<InputExtension>("InputExtension")
        .Static<&InputExtension::OnDown>("OnDown")
        .Static<&InputExtension::OnUp>("OnUp")
        .Static<&InputExtension::DisableFog>("DisableFog");
    // The methods need an object, which scripts can get through `ins`; it is set in OnCreated.
    Describe<FInput>("FInput")
        .StaticProperty<&FInput::ins>("ins")
        .Method<&FInput::OnKeyBinding>("OnKeyBinding")
        .Method<&FInput::OnKeyRemove>("OnKeyRemove")
        .Method<&FInput::OnKeyDown>("OnKeyDown")
        .Method<&FInput::GetKeyDown>("GetKeyDown")
        .Method<&FInput::Reset>("Reset");
    // Registers the type alone, with no members.
    Describe<FullScreenOption>("FullScreenOption");
}

}  // namespace game
