#include "update/Bindings.h"

#include "core/config/AnnounceItem.h"
#include "core/config/AppConst.h"
#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/controls/Button.h"
#include "update/chain/StartupMsgBox.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/download/ThreadDownEventHelper.h"
#include "update/download/WWWDownFile.h"
#include "update/packs/CheckDownExResManager.h"
#include "update/packs/DownExResPanel.h"
#include "update/packs/SilentDownloadManager.h"
#include "update/packs/SilentDownloadPanel.h"
#include "update/packs/SilentDownloadProgress.h"
#include "update/version/AllVerCheck.h"
#include "update/version/ConnectAMS.h"

namespace game {

using engine::Describe;

namespace {

using Downloader = ThreadDownEventHelper;

/// A member of a job that a worker may be changing.
template <auto Member>
std::int64_t Locked(DownloadData& job) {
    const std::lock_guard lock(Downloader::Instance().lockObject);
    return static_cast<std::int64_t>(job.*Member);
}

void DescribeDownloads() {
    Describe<DownloadData>("DownloadData")
        .Constructor<std::string, std::string, std::int64_t, std::int32_t>()
        .Property<&DownloadData::url>("url")
        .Property<&DownloadData::localfile>("localfile")
        .Property<&DownloadData::timeout>("timeout")
        .Property<&Locked<&DownloadData::totalbytes>>("totalbytes")
        .Property<&Locked<&DownloadData::downBytes>>("downBytes")
        .Property<&Locked<&DownloadData::errorCode>>("errorCode")
        .Property<&Locked<&DownloadData::failNum>>("failNum");
    Describe<Downloader>("ThreadDownEventHelper")
        .StaticProperty<&Downloader::Instance>("Instance")
        .Method<&Downloader::Register>("Register")
        .Method<&Downloader::Remove>("Remove")
        .Method<&Downloader::SetEventNum>("SetEventNum")
        .Method<&Downloader::Clear>("Clear")
        .Method<&Downloader::SetCallBack>("SetCallBack")
        .Method<&Downloader::AddEvent>("AddEvent")
        .Method<&Downloader::GetEvent>("GetEvent")
        .Method<&Downloader::AddCompDownList>("AddCompDownList")
        .Method<&Downloader::SetProgressData>("SetProgressData")
        .Method<&Downloader::CheckIsLoading>("CheckIsLoading")
        .Method<&Downloader::RemoveLoading>("RemoveLoading")
        .Method<&Downloader::CheckHasDir>("CheckHasDir")
        .Method<&Downloader::AddCreateDir>("AddCreateDir")
        .Method<&Downloader::CreatDir>("CreatDir")
        .Method<&Downloader::ClearCompDownList>("ClearCompDownList")
        .Method<&Downloader::GetEventCount>("GetEventCount")
        .Method<&Downloader::GetDownloadingCount>("GetDownloadingCount")
        .Method<&Downloader::GetCompNum>("GetCompNum")
        .Method<&Downloader::OnUpdateCheck>("OnUpdateCheck")
        .Property<&Downloader::Pause, &Downloader::SetPause>("Pause")
        .Property<&Downloader::LimitBytes, &Downloader::SetLimitBytes>("LimitBytes")
        .Property<&Downloader::IsUpdateBytes>("IsUpdateBytes")
        .Property<&Downloader::IsNeedCompareBytes>("IsNeedCompareBytes");

    Describe<DownloadInfo>("DownloadInfo")
        .Constructor<std::string, std::string, std::int32_t>()
        .Constructor<std::string, std::string, std::int32_t, bool>()
        .Property<&DownloadInfo::url>("url")
        .Property<&DownloadInfo::file>("file")
        .Property<&DownloadInfo::timeout>("timeout")
        .Property<&DownloadInfo::isStreamDir>("isStreamDir");
    Describe<WWWDownFile>("WWWDownFile")
        .StaticProperty<&WWWDownFile::Instance>("Instance")
        .Method<&WWWDownFile::AddEvent>("AddEvent")
        .Method<&WWWDownFile::Init>("Init")
        .Method<&WWWDownFile::Close>("Close");
}

void DescribePacks() {
    Describe<SilentDownloadManager>("SilentDownloadManager")
        .StaticProperty<&SilentDownloadManager::Instance>("Instance")
        .Property<&SilentDownloadManager::IsFunOpen>("IsFunOpen")
        .Method<&SilentDownloadManager::BeginDownload>("BeginDownload")
        .Method<&SilentDownloadManager::Execute>("Execute")
        .Method<&SilentDownloadManager::IsNeedSilent>("IsNeedSilent")
        .Method<&SilentDownloadManager::AddCompFileChange>("AddCompFileChange")
        .Method<&SilentDownloadManager::RmvCompFileChange>("RmvCompFileChange")
        .Method<&SilentDownloadManager::AddZipIDChange>("AddZipIDChange")
        .Method<&SilentDownloadManager::RmvZipIDChange>("RmvZipIDChange");
    Describe<CheckDownExResManager>("CheckDownExResManager")
        .StaticProperty<&CheckDownExResManager::Instance>("Instance")
        .Method<&CheckDownExResManager::Check>("Check");
    Describe<SilentDownloadProgress>("SilentDownloadProgress")
        .Method<&SilentDownloadProgress::InitData>("InitData")
        .Method<&SilentDownloadProgress::ClearData>("ClearData");
    Describe<SilentDownloadPanel>("SilentDownloadPanel")
        .Extends<BaseUI>()
        .Field<&SilentDownloadPanel::m_imageProgress>("m_imageProgress")
        .Field<&SilentDownloadPanel::m_txtRate>("m_txtRate")
        .Field<&SilentDownloadPanel::m_goBG>("m_goBG")
        .Field<&SilentDownloadPanel::m_goFontDownloading>("m_goFontDownloading")
        .Field<&SilentDownloadPanel::m_goFontCompDownload>("m_goFontCompDownload");
    Describe<DownExResPanel>("DownExResPanel")
        .Extends<BaseUI>()
        .Field<&DownExResPanel::m_rawBg>("m_rawBg")
        .Field<&DownExResPanel::m_txtRate>("m_txtRate")
        .Field<&DownExResPanel::m_rectProgress>("m_rectProgress");
}

}  // namespace

void DescribeUpdate() {
    DescribeDownloads();
    DescribePacks();
    Describe<AllVerCheck>("AllVerCheck")
        .Type<AnnounceItem>("AnnounceItem")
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
