/*
 * Listens to clicks on the links of a text while enabled, and opens web addresses or passes other
 * names to the scripts.
 */
#include "ui/framework/text/testHref.h"

#include <utility>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"

namespace game {

void testHref::OnCreated() { textPic = Owner().Get<LinkImageText>(); }

void testHref::OnEnabled() {
    if (textPic) textPic->onHrefClick.Add(Listener());
}

void testHref::OnDisabled() {
    if (textPic) textPic->onHrefClick.Remove(Listener());
}

// Add and Remove both get their delegate here, so they name the same method and object.
engine::Delegate<void(std::string)> testHref::Listener() {
    return engine::Delegate<void(std::string)>::To<&testHref::OnHrefClick>(this);
}

void testHref::OnHrefClick(std::string hrefName) {
    // Other players write these names, so no other scheme may reach the system's opener.
    if (hrefName.starts_with("http://") || hrefName.starts_with("https://")) {
        // Fields behind a comma are cut off; without one, find gives npos and the whole name
        // stays.
        engine::Device::OpenUrl(hrefName.substr(0, hrefName.find(',')));
        return;
    }
    EventConnLua& scripts = EventConnLua::Instance();
    // The event carries no data of its own, so the packet must be filled before it is sent.
    scripts.PopDataPacket()->SetString(std::move(hrefName));
    scripts.SendEvent(EventNameDefine::EVENT_CHAT_INFO_HREF_CLICK);
}

}  // namespace game
