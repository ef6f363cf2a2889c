#include "ui/screens/notice/Bindings.h"

#include "engine/lua/Describe.h"
#include "ui/screens/notice/FunctionNotifyMgr.h"
#include "ui/screens/notice/NoticeMapName.h"
#include "ui/screens/notice/NotificationUI.h"
#include "ui/screens/notice/RollNumber.h"

namespace game {

using engine::Describe;

void DescribeNoticeItems() {
    Describe<RollNumber>("RollNumber")
        .Field<&RollNumber::txtName>("txtName")
        .Field<&RollNumber::txtContent>("txtContent")
        .Field<&RollNumber::txtTitle>("txtTitle")
        .Field<&RollNumber::minNumSpeed>("minNumSpeed")
        .Field<&RollNumber::fShowTime>("fShowTime")
        .Method<&RollNumber::SetData>("SetData");
    Describe<ShowNotifiText>("ShowNotifiText")
        .Field<&ShowNotifiText::text>("text")
        .Method<&ShowNotifiText::SetData>("SetData");
    Describe<FunctionNotifyMgr>("FunctionNotifyMgr")
        .Static<&FunctionNotifyMgr::Get>("Get")
        .Field<&FunctionNotifyMgr::tagEndPos>("tagEndPos")
        .Field<&FunctionNotifyMgr::tagTime>("tagTime")
        .Field<&FunctionNotifyMgr::spaceTime>("spaceTime")
        .Method<&FunctionNotifyMgr::SetData>("SetData")
        .Method<&FunctionNotifyMgr::Clear>("Clear")
        .Method<&FunctionNotifyMgr::CheckCanNew>("CheckCanNew")
        .Method<&FunctionNotifyMgr::JoinNewItem>("JoinNewItem")
        .Method<&FunctionNotifyMgr::CheckShowItmeListState>("CheckShowItmeListState")
        .Method<&FunctionNotifyMgr::ResetPos>("ResetPos");
    Describe<NotificationUI>("NotificationUI")
        .StaticProperty<&NotificationUI::Instance>("Instance")
        .Field<&NotificationUI::mNotificationItem>("mNotificationItem")
        .Property<&NotificationUI::mNotificationList>("mNotificationList")
        .Method<&NotificationUI::AddNotification>("AddNotification")
        .Method<&NotificationUI::RemoveNotification>("RemoveNotification");
    Describe<NotityIconItem>("NotityIconItem").Method<&NotityIconItem::PopIconObj>("PopIconObj");
    Describe<Root>("Root");
}

}  // namespace game
