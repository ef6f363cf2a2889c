-- What all scripts share.

-- The modules of components and windows inherit from this table.
LuaBaseUI = {}

function LuaBaseUI.Find(self, path) return self.gameObject.transform:FindChild(path) end

-- Windows call it by themselves: it writes the texts that their templates list.
function LuaBaseUI.InitStaticText(self)
    for _, entry in pairs(self.l_staticTextList or {}) do
        entry.text.text = LanguageMnager.Get(entry.languageKey)
    end
end

-- The object itself and copies of it beside it, so many in all.
function LuaBaseUI.CopiesOf(first, count)
    local all = {first}
    for i = 2, count do
        all[i] = Core.SceneObject.Instantiate(first, first.transform.parent)
        all[i].name = first.name .. i
    end
    return all
end

-- Sounds of windows, by what they tell.
LuaBaseUI.sounds = {click = 90001, page = 90018, refused = 90024}
function LuaBaseUI.Hear(sound)
    Core.SoundManager.Instance:PlaySound(LuaBaseUI.sounds[sound], false, Core.eSoundType.UI)
end

-- Lets a window come towards the player.
function LuaBaseUI.PopUp(frame)
    LuaBaseUI.Hear("page")
    frame.transform.localScale = Core.Vector3(0.9, 0.9, 1)
    Core.Tween.To(frame.transform, "localScale", Core.Vector3(1, 1, 1), 0.2):SetEase(Core.Ease.OutBack)
end

-- How much the client may download in the background, and when it gives a transfer up: kilobytes
-- per second, checks in a row, and the kilobytes that each of them has to see.
GameConfig = {
    silent_limit_bytes = 512,
    timeout_check_tick = 5000,
    timeout_check_bytes = 1,
}
