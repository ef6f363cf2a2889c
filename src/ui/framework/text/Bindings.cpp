#include "ui/framework/text/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/ui/controls/ControlEventBinding.h"
#include "ui/framework/text/ColorCompare.h"
#include "ui/framework/text/ColorRecorder.h"
#include "ui/framework/text/ConnImageText.h"
#include "ui/framework/text/FadeOutGradually.h"
#include "ui/framework/text/LinkButton.h"
#include "ui/framework/text/MultipleLink.h"
#include "ui/framework/text/TextColorUtil.h"
#include "ui/framework/text/TextInputTips.h"
#include "ui/framework/text/TextPrefabChangeFlag.h"
#include "ui/framework/text/ThreeGradientColor.h"
#include "ui/framework/text/UIDataMgr.h"
#include "ui/framework/text/WebLinkText.h"
#include "ui/framework/text/testHref.h"

namespace game {

using engine::Describe;

namespace {

void DescribeLinks() {
    Describe<HrefInfo>("HrefInfo")
        .Field<&HrefInfo::startIndex>("startIndex")
        .Field<&HrefInfo::endIndex>("endIndex")
        .Field<&HrefInfo::name>("name")
        .Field<&HrefInfo::color>("color")
        .Field<&HrefInfo::boxes>("boxes");
    Describe<LinkText>("LinkText")
        .Extends<engine::Label>()
        .Field<&LinkText::Xoffsite>("Xoffsite")
        .Field<&LinkText::Yoffsite>("Yoffsite")
        .Property<&LinkText::m_HrefInfos>("m_HrefInfos")
        .Property<&LinkText::totalLength>("totalLength")
        .Method<&LinkText::GetPutOutText>("GetPutOutText")
        .Method<&LinkText::getTextLength>("getTextLength")
        .Method<&LinkText::UpdateQuadImage>("UpdateQuadImage");
    Describe<WebLinkText>("WebLinkText").Extends<LinkText>();
    Describe<LinkImageText> text("LinkImageText");
    text.Extends<LinkText>()
        .Field<&LinkImageText::onHrefClick>("onHrefClick")
        .Property<&LinkImageText::imageHeightNum>("imageHeightNum")
        .Property<&LinkImageText::totalCharCount>("totalCharCount")
        .StaticProperty<&LinkImageText::ImageDefaultVoiceWight>("ImageDefaultVoiceWight")
        .StaticProperty<&LinkImageText::ImageDefaultHeight>("ImageDefaultHeight")
        .StaticProperty<&LinkImageText::TextLineSpace>("TextLineSpace")
        .StaticProperty<&LinkImageText::TextSpace>("TextSpace")
        .Method<&LinkImageText::GetHerfinfo>("GetHerfinfo")
        .Static<&LinkImageText::ReplaceBlankSpace>("ReplaceBlankSpace");
    engine::Listeners<&LinkImageText::onHrefClick>::Describe(text);
    Describe<testHref>("testHref")
        .Field<&testHref::textPic>("textPic")
        .Method<&testHref::OnHrefClick>("OnHrefClick");
    Describe<TextPrefabChangeFlag>("TextPrefabChangeFlag")
        .Field<&TextPrefabChangeFlag::CanChange>("CanChange")
        .Field<&TextPrefabChangeFlag::FixedChange>("FixedChange")
        .Field<&TextPrefabChangeFlag::isOpposite>("isOpposite")
        .Field<&TextPrefabChangeFlag::MinHeight>("MinHeight")
        .Field<&TextPrefabChangeFlag::MinWidth>("MinWidth");
}

void DescribeUnderlines() {
    Describe<UnderlineProperty>("UnderlineProperty")
        .Constructor<>()
        .Field<&UnderlineProperty::_color>("_color")
        .Field<&UnderlineProperty::_position>("_position")
        .Field<&UnderlineProperty::_width>("_width")
        .Field<&UnderlineProperty::_height>("_height")
        .Field<&UnderlineProperty::_privot>("_privot");
    Describe<LinkButton>("LinkButton")
        .Method<&LinkButton::CreateUnderLines>("CreateUnderLines")
        .Method<&LinkButton::GetUnderlinePropertys>("GetUnderlinePropertys")
        .Method<&LinkButton::GetWidth>("GetWidth")
        .Method<&LinkButton::OnPointerDown>("OnPointerDown")
        .Method<&LinkButton::OnPointerUp>("OnPointerUp")
        .Static<&GetTextAnchorPivot>("GetTextAnchorPivot");
    Describe<MultipleLink>("MultipleLink")
        .Method<&MultipleLink::CreateUnderLines>("CreateUnderLines")
        .Method<&MultipleLink::GetUnderlinePropertys>("GetUnderlinePropertys")
        .Method<&MultipleLink::GetWidth>("GetWidth")
        .Static<&MultipleLink::GetTextAnchorPresets>("GetTextAnchorPresets")
        .Static<&GetTextAnchorPivot>("GetTextAnchorPivot");
}

void DescribeColors() {
    using Style = TextColorUtil::ColorStyle;
    Describe<Style>("ColorStyle")
        .Open()
        .Enumerator("None", Style::None)
        .Enumerator("Depict", Style::Depict)
        .Enumerator("Gain", Style::Gain)
        .Enumerator("Cue", Style::Cue)
        .Enumerator("Info", Style::Info)
        .Enumerator("Cut", Style::Cut)
        .Enumerator("DarkWhite", Style::DarkWhite)
        .Enumerator("Blue", Style::Blue)
        .Enumerator("BlueNpc", Style::BlueNpc)
        .Enumerator("BlueQuality", Style::BlueQuality)
        .Enumerator("Purple", Style::Purple)
        .Enumerator("Orange", Style::Orange)
        .Enumerator("Pink", Style::Pink)
        .Enumerator("Red", Style::Red)
        .Enumerator("Green", Style::Green)
        .Enumerator("Gray", Style::Gray)
        .Enumerator("Yellow", Style::Yellow)
        .Enumerator("TransparentWhite", Style::TransparentWhite)
        .Enumerator("TransparentBlue", Style::TransparentBlue)
        .Enumerator("TransparentPurple", Style::TransparentPurple)
        .Enumerator("TransparentOrange", Style::TransparentOrange)
        .Enumerator("TransparentRed", Style::TransparentRed)
        .Enumerator("TransparentPink", Style::TransparentPink)
        .Enumerator("TransparentYellow", Style::TransparentYellow);
    Describe<TextColorUtil>("TextColorUtil")
        .Field<&TextColorUtil::outline>("outline")
        .Field<&TextColorUtil::colorEnable>("colorEnable")
        .Field<&TextColorUtil::colorStyle>("colorStyle")
        .Field<&TextColorUtil::mOutLineColor>("mOutLineColor")
        .Static<&TextColorUtil::Init>("Init")
        .Static<&TextColorUtil::SetTextColor>("SetTextColor")
        .Method<&TextColorUtil::getTextColorByStyle>("getTextColorByStyle")
        .Method<&TextColorUtil::addOutline>("addOutline");
    Describe<OutlineEx>("OutlineEx").Extends<engine::Outline>();
    Describe<ThreeGradientColor>("ThreeGradientColor")
        .Field<&ThreeGradientColor::colorTop>("colorTop")
        .Field<&ThreeGradientColor::colorCenter>("colorCenter")
        .Field<&ThreeGradientColor::colorBottom>("colorBottom")
        .Field<&ThreeGradientColor::MultiplyTextColor>("MultiplyTextColor");
    Describe<ColorCompare>("ColorCompare")
        .Field<&ColorCompare::targetText>("targetText")
        .Method<&ColorCompare::getColor>("getColor")
        .Static<&ColorCompare::convertColor>("convertColor");
    Describe<ColorRecorderData>("ColorRecorderData")
        .Field<&ColorRecorderData::graphic>("graphic")
        .Field<&ColorRecorderData::color>("color");
    Describe<ColorRecorder>("ColorRecorder")
        .Field<&ColorRecorder::elements>("elements")
        .Field<&ColorRecorder::bInit>("bInit")
        .Field<&ColorRecorder::bIsGary>("bIsGary")
        .Static<&ColorRecorder::Get>("Get")
        .Method<&ColorRecorder::ShowGary>("ShowGary");
}

void DescribeFades() {
    using Fader = FadeOutGradually;
    Describe<eGraduallyState>("eGraduallyState")
        .Open()
        .Enumerator("Pause", eGraduallyState::Pause)
        .Enumerator("Show", eGraduallyState::Show)
        .Enumerator("Hide", eGraduallyState::Hide)
        .Enumerator("Stop", eGraduallyState::Stop);
    Describe<Fader>("FadeOutGradually")
        .Static<&Fader::Get>("Get")
        .Field<&Fader::bAtOncePlay>("bAtOncePlay")
        .Field<&Fader::perpercent>("perpercent")
        .Field<&Fader::fSpeed>("fSpeed")
        .Field<&Fader::pauseShowTime>("pauseShowTime")
        .Field<&Fader::pauseHideTime>("pauseHideTime")
        .Property<&Fader::eState>("eState")
        .Method<&Fader::Init>("Init")
        .Method<static_cast<void (Fader::*)(eGraduallyState)>(&Fader::Play)>("Play")
        .Method<static_cast<void (Fader::*)(float, int, eGraduallyState, float, float)>(
            &Fader::Play)>("Play")
        .Method<&Fader::StopTween>("StopTween");
}

void DescribeHelpers() {
    Describe<TextInputTips>("TextInputTips")
        .Field<&TextInputTips::maxCount>("maxCount")
        .Field<&TextInputTips::mInputField>("mInputField")
        .Field<&TextInputTips::tipText>("tipText")
        .Method<&TextInputTips::InputChange>("InputChange");
    Describe<ConnItem>("ConnItem")
        .Constructor<engine::RectTransform*, engine::RectTransform*, bool>()
        .Field<&ConnItem::mImage>("mImage")
        .Field<&ConnItem::mText>("mText")
        .Property<&ConnItem::activeSelf>("activeSelf")
        .Method<&ConnItem::SetName>("SetName")
        .Method<&ConnItem::SetActive>("SetActive")
        .Method<&ConnItem::Destroy>("Destroy")
        .Method<&ConnItem::SetParent>("SetParent")
        .Method<&ConnItem::SetPosition>("SetPosition")
        .Method<&ConnItem::readSyncPos>("readSyncPos")
        .Method<&ConnItem::Exists>("Exists");
    Describe<ConnImageText>("ConnImageText")
        .Constructor<>()
        .Method<&ConnImageText::SetScrollRect>("SetScrollRect")
        .Method<&ConnImageText::OnRectValueChanged>("OnRectValueChanged")
        .Method<&ConnImageText::AddItem>("AddItem")
        .Method<&ConnImageText::ClearItems>("ClearItems");
}

void DescribeData() {
    using Data = UIDataMgr;
    using engine::RectTransform;
    Describe<EntityPKState>("EntityPKState")
        .Open()
        .Enumerator("pks_white", EntityPKState::pks_white)
        .Enumerator("pks_yellow", EntityPKState::pks_yellow)
        .Enumerator("pks_gray", EntityPKState::pks_gray)
        .Enumerator("pks_red", EntityPKState::pks_red)
        .Enumerator("pks_clear", EntityPKState::pks_clear);
    Describe<Data>("UIDataMgr")
        .StaticProperty<&Data::Instance>("Instance")
        .StaticProperty<&Data::ItemSpritePath>("ItemSpritePath")
        .StaticProperty<&Data::SkillSpritePath>("SkillSpritePath")
        .StaticProperty<&Data::EmotionSpritePath>("EmotionSpritePath")
        .Property<&Data::ItemColorSprite>("ItemColorSprite")
        .Property<&Data::CareerNameList>("CareerNameList")
        .Property<&Data::panelIconList>("panelIconList")
        .Property<&Data::mNpcStateImg>("mNpcStateImg")
        .Property<&Data::mZS>("mZS")
        .Property<&Data::mFS>("mFS")
        .Property<&Data::mDZ>("mDZ")
        .Property<&Data::CareerIcon>("CareerIcon")
        .Property<&Data::CareenIconLogin>("CareenIconLogin")
        .Property<&Data::mUIRoot>("mUIRoot")
        .Property<&Data::mMainCam>("mMainCam")
        .Property<&Data::utc>("utc")
        .Property<&Data::dtStart>("dtStart")
        .Static<&Data::LoadSprite>("LoadSprite")
        .Static<&Data::LoadSpriteNew>("LoadSpriteNew")
        .Static<&Data::SToCNormalWordsChange>("SToCNormalWordsChange")
        .Static<&Data::CheckWordIsMaskWord>("CheckWordIsMaskWord")
        .Static<&Data::LoginNameChange>("LoginNameChange")
        .Static<&Data::GetMD5>("GetMD5")
        .Static<&Data::GetMemoryString>("GetMemoryString")
        .Static<&Data::timeToStringStr>("timeToStringStr")
        .Static<&Data::GetMilliseconds>("GetMilliseconds")
        .Static<&Data::setCareerLightParam>("setCareerLightParam")
        .Method<&Data::GetCoinNumValue>("GetCoinNumValue")
        .Method<&Data::GetNumValue>("GetNumValue")
        .Method<&Data::GetNameColor>("GetNameColor")
        .Method<&Data::GetItemPos>("GetItemPos")
        .Method<&Data::GetCoinNumValue>("GetCoinNumDataValue")
        .Static<static_cast<std::string (*)(std::int64_t, int)>(&Data::timeToString)>(
            "timeToString")
        .Static<static_cast<std::string (*)(std::int64_t, bool)>(&Data::timeToString)>(
            "timeToString")
        .Method<static_cast<std::string (Data::*)(std::int64_t) const>(&Data::GetTime)>("GetTime")
        .Method<static_cast<DateTime (Data::*)(std::int64_t, bool) const>(&Data::GetTime)>(
            "GetTime")
        .Static<static_cast<engine::Vector2 (*)(const RectTransform&)>(&Data::GetRectPos)>(
            "GetRectPos")
        .Static<static_cast<engine::Vector2 (*)(const RectTransform&, engine::Vector3)>(
            &Data::GetRectPos)>("GetRectPos");
}

}  // namespace

void DescribeTexts() {
    DescribeLinks();
    DescribeUnderlines();
    DescribeColors();
    DescribeFades();
    DescribeHelpers();
    DescribeData();
}

}  // namespace game
