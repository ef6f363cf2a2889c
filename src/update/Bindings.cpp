#include "update/Bindings.h"

#include "core/config/AppConst.h"
#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "update/chain/StartupMsgBox.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/version/AllVerCheck.h"
#include "update/version/ConnectAMS.h"

namespace game {

using engine::Describe;

void DescribeUpdate() {
    Describe<AllVerCheck>("AllVerCheck")
        .StaticProperty<&AllVerCheck::Instance>("Instance")
        .StaticProperty<&AppConst::ishttps>("ishttps")
        .StaticProperty<&AppConst::isshstate>("isshstate")
        .StaticProperty<&AppConst::isshurl>("isshurl")
        .Property<&AllVerCheck::downsuccess>("downsuccess")
        .Property<&AllVerCheck::ForceGameVer>("ForceGameVer")
        .Property<&AllVerCheck::strAnnouncement>("strAnnouncement")
        .Property<&AllVerCheck::CurVerInfo>("CurVerInfo")
        .Method<&AllVerCheck::CurDataVerInfo>("CurDataVerInfo")
        .Method<&AllVerCheck::CurGameVersion>("CurGameVersion")
        .Method<&AllVerCheck::InitLocalVer>("InitLocalVer")
        .Method<&AllVerCheck::SaveLocalVer>("SaveLocalVer")
        .Method<&AllVerCheck::SaveSvrVer>("SaveSvrVer")
        .Method<&AllVerCheck::InitSvrVer>("InitSvrVer");

    // Windows of the start.
    Describe<StartupProgressPanel>("StartupProgressPanel")
        .Field<&StartupProgressPanel::tranProgressParent>("tranProgressParent")
        .Field<&StartupProgressPanel::rectProgress>("rectProgress")
        .Field<&StartupProgressPanel::txtProgress>("txtProgress")
        .Field<&StartupProgressPanel::goChildPanel>("goChildPanel")
        .Method<&StartupProgressPanel::OnClick>("OnClick");
    Describe<StartupMsgBox>("StartupMsgBox")
        .Field<&StartupMsgBox::m_txtCancel>("m_txtCancel")
        .Field<&StartupMsgBox::m_btnCancel>("m_btnCancel")
        .Field<&StartupMsgBox::m_txtOK>("m_txtOK")
        .Field<&StartupMsgBox::m_btnOK>("m_btnOK")
        .Field<&StartupMsgBox::m_txtContent>("m_txtContent")
        .Field<&StartupMsgBox::m_txtTitle>("m_txtTitle");
    Describe<ConnectAMS>("ConnectAMS")
        .Field<&ConnectAMS::objLoading>("objLoading")
        .Field<&ConnectAMS::objMsgBox>("objMsgBox")
        .Field<&ConnectAMS::objBtnGoOn>("objBtnGoOn")
        .Field<&ConnectAMS::objBtnQuit>("objBtnQuit");
}

}  // namespace game
