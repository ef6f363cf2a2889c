#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/events/DataPacket.h"
#include "engine/base/Delegate.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "script/lua/LuaComponent.h"
#include "ui/framework/text/UIComponents.h"
#include "ui/framework/windows/PanelLvlEnum.h"

namespace game {

enum class UIState : std::int32_t {
    Invaild = -1,  // never shown
    Show = 1,
    Init = 2,  // its script has said that it is ready
    Hide = 3
};

/// The base of all windows. Most have their logic in a `LuaComponent` that stands before this one
/// in the template; its module gets the window's events.
///
/// A window that is hidden stays active with a scale of 0. Whoever opens and closes windows goes
/// through `UIMgr`, which hands `Show` its arguments: null, or an array.
class BaseUI : public engine::Component {
public:
    // ---- for derived classes; an override calls that of its base ----

    virtual void OnAwake() { InitLua(); }
    /// Before its first frame.
    virtual void OnStart() {}
    /// Once per frame while it is shown.
    virtual void OnUpdate() {}
    virtual void OnShow(const engine::Args& param);
    virtual void OnHide();
    virtual void OnDestroy();
    /// Whether it may open with these arguments.
    virtual bool CheckToOpen(const engine::Args& /*param*/) { return true; }
    virtual void LeaveByBackKey();
    virtual void OnPressSecBtn(int /*sec_idx*/) {}
    /// Only for scripts; the layer that a window opens in stands in their tables.
    virtual PanelLvlEnum GetLvl() const { return PanelLvlEnum::FirstUI; }
    virtual engine::SceneObject* GetPanelItem(const std::string& /*item*/) { return nullptr; }
    /// A window inside of this one; null for a window without pages.
    virtual BaseUI* GetChildPanel(int /*idx*/) const { return nullptr; }

    // ---- life cycle, called by `UIMgr` ----

    /// Sets the window's id and registers it with `UIMgr`.
    void SetUIName(int uiNameIdx);
    /// Stretches the window over `parent` and leaves it inactive until it is shown.
    void PlaceIn(engine::Transform& parent);
    void Show(const engine::Args& param);
    void Hide();

    bool IsShow() const { return isShow_; }
    /// The number of the latest `Show`. Scripts may close a window while it opens or answers, and
    /// show it again: whoever goes on after calling them asks `IsStill` with the number from
    /// before.
    int Showing() const { return showing_; }
    bool IsStill(int showing) const { return isShow_ && showing == showing_; }
    int uiNameIdx() const { return uiNameIdx_; }
    /// The page that it is in the window around it; -1 for a window of its own.
    int CurPanelIdx() const { return curPanelIdx_; }
    void SetCurPanelIdx(int idx);
    int GetCurIdx() const { return curPanelIdx_; }

    // ---- its script ----

    /// The module calls it when it has all that it shows.
    void UiLoadCompelte();
    /// Takes over the module as it is now.
    void RefreshScripts();
    /// Null without a script.
    const LuaTable& LuaMoudle() const { return module_; }
    LuaComponent* LuaComp() const { return script_.get(); }

    // Kept for scripts.
    bool isKeep = false;
    engine::Value initParam;
    int mCurPanelShowMode = -1;  // a `UIWindowShowMode`
    UIState PanelState = UIState::Invaild;

    // What its template gives to the module.
    std::vector<UIComponents> LuaGetComp;
    std::vector<UIComponentsList> LuaGetCompList;
    std::vector<StaticTextComponents> LuaGetStaticTextList;
    std::vector<PreSetField> LuaPreSetField;

    void OnCreated() override { OnAwake(); }
    void OnStarted() override { OnStart(); }
    void OnFrame() override;
    void OnDestroyed() override { OnDestroy(); }

private:
    void InitLua();
    void InitHandle(bool isReload);
    void OnRefreshScripts(const DataPacket::Pointer&);
    void StopListening();
    /// The name under which it listens for the reload of scripts.
    std::string ListenerName() const;

    bool isShow_ = false;
    int showing_ = 0;
    bool reportsHiding_ = false;  // was ready once, so each hiding is reported
    int uiNameIdx_ = 0;
    int curPanelIdx_ = -1;
    engine::Handle<LuaComponent> script_;
    LuaTable module_;
    std::shared_ptr<engine::LuaFunction> onShow_, onHide_;
};

}  // namespace game
