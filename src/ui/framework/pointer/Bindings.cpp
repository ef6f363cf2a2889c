#include "ui/framework/pointer/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/ui/controls/ControlEventBinding.h"
#include "ui/framework/pointer/ActivityButton.h"
#include "ui/framework/pointer/ActivityMouse.h"
#include "ui/framework/pointer/ButtonClickAnim.h"
#include "ui/framework/pointer/ButtonClickPicChange.h"
#include "ui/framework/pointer/ButtonClickScaleAnim.h"
#include "ui/framework/pointer/DragItem.h"
#include "ui/framework/pointer/DrawSafeArea.h"
#include "ui/framework/pointer/EventTriggerListener.h"
#include "ui/framework/pointer/GlobalListenTouch.h"
#include "ui/framework/pointer/IgnoreRaycast.h"
#include "ui/framework/pointer/InGameUITools.h"
#include "ui/framework/pointer/ItemClickChangeScale.h"
#include "ui/framework/pointer/KeyBinding.h"
#include "ui/framework/pointer/LimitMoveRangePosition.h"
#include "ui/framework/pointer/LongPressEventTrigger.h"
#include "ui/framework/pointer/SafeAreaHelper.h"

namespace game {

using engine::Describe;

namespace {

void DescribeButtons() {
    Describe<ActivityButton>("ActivityButton")
        .Static<&ActivityButton::Get>("Get")
        .Field<&ActivityButton::mDownImage>("mDownImage")
        .Field<&ActivityButton::mText>("mText")
        .Field<&ActivityButton::rewardKey>("rewardKey")
        .Field<&ActivityButton::clickThresholdValue>("clickThresholdValue")
        .Property<&ActivityButton::text>("text")
        .Property<&ActivityButton::action>("action")
        .Property<&ActivityButton::onUpAction>("onUpAction")
        .Property<&ActivityButton::beginDragAction>("beginDragAction")
        .Property<&ActivityButton::dragAction>("dragAction")
        .Property<&ActivityButton::endDragAction>("endDragAction")
        .Property<&ActivityButton::dropAction>("dropAction")
        .Method<&ActivityButton::PointClick>("PointClick")
        .Method<&ActivityButton::ClickUp>("ClickUp")
        .Method<&ActivityButton::GetParent>("GetParent")
        .Method<&ActivityButton::OnPointerDown>("OnPointerDown")
        .Method<&ActivityButton::OnPointerUp>("OnPointerUp")
        .Method<&ActivityButton::OnPointerClick>("OnPointerClick")
        .Method<&ActivityButton::OnBeginDrag>("OnBeginDrag")
        .Method<&ActivityButton::OnDrag>("OnDrag")
        .Method<&ActivityButton::OnEndDrag>("OnEndDrag")
        .Method<&ActivityButton::OnDrop>("OnDrop");
    Describe<ActivityMouse>("ActivityMouse")
        .Static<&ActivityMouse::Get>("Get")
        .Property<&ActivityMouse::funcOffset>("funcOffset")
        .Property<&ActivityMouse::funcScrollWheel>("funcScrollWheel")
        .Property<&ActivityMouse::funcTouch>("funcTouch")
        .Property<&ActivityMouse::TouchCount, &ActivityMouse::SetTouchCount>("TouchCount");
    Describe<UIKeyCode>("UIKeyCode")
        .Open()
        .Enumerator("None", UIKeyCode::None)
        .Enumerator("Button1", UIKeyCode::Button1)
        .Enumerator("Button2", UIKeyCode::Button2)
        .Enumerator("Button3", UIKeyCode::Button3);
    Describe<KeyBinding::UIAction>("UIAction")
        .Enumerator("PressAndClick", KeyBinding::UIAction::PressAndClick)
        .Enumerator("Select", KeyBinding::UIAction::Select);
    Describe<KeyBinding>("KeyBinding")
        .Field<&KeyBinding::keyCode>("keyCode")
        .Field<&KeyBinding::action>("action")
        .Method<&KeyBinding::OnClick>("OnClick");
}

void DescribeFeedback() {
    Describe<ButtonSoundsType>("ButtonSoundsType")
        .Enumerator("Normal", ButtonSoundsType::Normal)
        .Enumerator("Nul", ButtonSoundsType::Nul)
        .Enumerator("Select", ButtonSoundsType::Select);
    Describe<ButtonClickAnim>("ButtonClickAnim")
        .Field<&ButtonClickAnim::customSoundID>("customSoundID")
        .Field<&ButtonClickAnim::stype>("stype")
        .Field<&ButtonClickAnim::PlayAnim>("PlayAnim")
        .Field<&ButtonClickAnim::otherScript>("otherScript")
        .Field<&ButtonClickAnim::unionObujects>("unionObujects")
        .Property<&ButtonClickAnim::otherScript, &ButtonClickAnim::SetOtherScript>("OtherScript")
        .Method<&ButtonClickAnim::OnDown>("OnDown")
        .Method<&ButtonClickAnim::OnUp>("OnUp");
    Describe<ButtonClickScaleAnim>("ButtonClickScaleAnim")
        .Field<&ButtonClickScaleAnim::PlayAnim>("PlayAnim")
        .Field<&ButtonClickScaleAnim::scaleRate>("scaleRate");
    Describe<ButtonClickPicChange>("ButtonClickPicChange");
    Describe<ItemClickChangeScale>("ItemClickChangeScale")
        .Field<&ItemClickChangeScale::MinScale>("MinScale")
        .Field<&ItemClickChangeScale::MaxScale>("MaxScale")
        .Field<&ItemClickChangeScale::ToMinScaleTime>("ToMinScaleTime")
        .Field<&ItemClickChangeScale::ToMaxScaleTime>("ToMaxScaleTime")
        .Field<&ItemClickChangeScale::RecoverTime>("RecoverTime")
        .Field<&ItemClickChangeScale::beginSmaller>("beginSmaller")
        .Field<&ItemClickChangeScale::isPress>("isPress");
}

void DescribeListeners() {
    Describe<EventTriggerListener>("EventTriggerListener")
        .Static<&EventTriggerListener::Get>("Get")
        .Property<&EventTriggerListener::onClick>("onClick")
        .Property<&EventTriggerListener::onDown>("onDown")
        .Property<&EventTriggerListener::onEnter>("onEnter")
        .Property<&EventTriggerListener::onExit>("onExit")
        .Property<&EventTriggerListener::onUp>("onUp")
        .Property<&EventTriggerListener::onCanceled>("onCanceled")
        .Property<&EventTriggerListener::onSelect>("onSelect")
        .Property<&EventTriggerListener::onUpdateSelect>("onUpdateSelect")
        .Property<&EventTriggerListener::onDrag>("onDrag")
        .Property<&EventTriggerListener::onDragOut>("onDragOut");
    Describe<LongPressEventTrigger> longPress("LongPressEventTrigger");
    longPress.Field<&LongPressEventTrigger::durationThreshold>("durationThreshold")
        .Field<&LongPressEventTrigger::onLongPress>("onLongPress");
    engine::Listeners<&LongPressEventTrigger::onLongPress>::Describe(longPress);
    Describe<DragItem>("DragItem").Field<&DragItem::mItem>("mItem");
    Describe<LimitMoveRangePosition>("LimitMoveRangePosition")
        .Static<&LimitMoveRangePosition::Get>("Get")
        .Field<&LimitMoveRangePosition::limitX>("limitX")
        .Field<&LimitMoveRangePosition::minX>("minX")
        .Field<&LimitMoveRangePosition::maxX>("maxX")
        .Method<&LimitMoveRangePosition::SetDataX>("SetDataX");
    Describe<IgnoreRaycast>("IgnoreRaycast").Static<&IgnoreRaycast::Get>("Get");
}

void DescribeScreen() {
    Describe<GlobalListenTouch>("GlobalListenTouch")
        .StaticProperty<&GlobalListenTouch::Instance>("Instance")
        .Property<&GlobalListenTouch::soundid>("soundid")
        .Property<&GlobalListenTouch::mBtn>("mBtn")
        .Static<&GlobalListenTouch::MousePosToCanvasPos>("MousePosToCanvasPos")
        .Method<&GlobalListenTouch::CheckPointerBtn>("CheckPointerBtn")
        .Method<&GlobalListenTouch::OnUpdate>("OnUpdate");
    Describe<SafeAreaHelper>("SafeAreaHelper")
        .StaticProperty<&SafeAreaHelper::rectInPercent>("rectInPercent");
    Describe<DrawSafeArea>("DrawSafeArea")
        .Method<&DrawSafeArea::UpdateSafeAreaRange>("UpdateSafeAreaRange");
    Describe<InGameUITools>("InGameUITools")
        .Static<&InGameUITools::GetItemPosByObj>("GetItemPosByObj");
}

}  // namespace

void DescribePointerWidgets() {
    DescribeButtons();
    DescribeFeedback();
    DescribeListeners();
    DescribeScreen();
}

}  // namespace game
