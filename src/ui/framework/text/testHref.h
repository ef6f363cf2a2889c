#pragma once

#include <string>

#include "ui/framework/text/LinkImageText.h"

namespace game {

/// Answers taps on the links of the `LinkImageText` on its object: a web link opens the browser,
/// every other one goes to the scripts as `EVENT_CHAT_INFO_HREF_CLICK`.
class testHref final : public engine::Component {
public:
    engine::Handle<LinkImageText> textPic;

    void OnHrefClick(std::string hrefName);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Delegate<void(std::string)> Listener();
};

}  // namespace game
