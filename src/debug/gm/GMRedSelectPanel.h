#pragma once

#include <memory>
#include <string>

#include "debug/gm/GMChildPanelBase.h"
#include "engine/lua/Lua.h"

namespace game {

/// The page of the GM panel that dumps the scripts' tree of red dots for one window.
class GMRedSelectPanel final : public GMChildPanelBase {
public:
    void OnAwake() override;

    /// Dumps the window of that id; nothing for a text that is no integer.
    void AddEndEidtRedSelectGM(const std::string& cmd);
    /// Writes the whole of the last dump into the data folder.
    void Save() const;
    void ClearData() const;

    /// Returns the indentation of a layer.
    static std::string GetChar(int layer);
    /// Returns the dump of a node, a table with "check", "tick" and "childs". A tree that contains
    /// itself is cut off.
    static std::string Parse(const engine::LuaTable* table, int layer);

    engine::Handle<engine::InputField> m_inputRedSelectGM;
    engine::Handle<engine::Label> m_textRedLayer;
    std::string strContent;  // the last dump
    int uiId = 0;            // and its window

private:
    void Show(const std::string& dump) const;

    std::shared_ptr<engine::LuaFunction> treeOfWindow_;
};

}  // namespace game
