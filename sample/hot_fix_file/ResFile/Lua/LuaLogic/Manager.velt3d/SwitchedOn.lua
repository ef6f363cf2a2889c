-- What the player has switched on. It lasts until he orders something else, and a lost connection only
-- interrupts it: when the map stands again, it goes on. Each login begins without any of it.
SwitchedOn = {auto = "auto"}

-- `SwitchedOn.work` is what the hero does by himself: `auto`, or the number of the line of quests that he
-- follows. `SwitchedOn.pkMode` is the mode that the player has chosen last, a row of `PkModes.list`.
function SwitchedOn.Forget() SwitchedOn.work, SwitchedOn.pkMode = nil, nil end

-- False from the end of a connection until the next one has led into the world: what ends meanwhile, the player
-- has not ended.
function SwitchedOn.IsInWorld() return Core.GhostMgr.PlayerEid ~= 0 end

local DUNGEON = 2

function SwitchedOn.GoOn()
    local mode, work = SwitchedOn.pkMode, SwitchedOn.work
    if mode and mode ~= PkModes.Current() then PkModes.Choose(mode) end
    -- Who has fallen meanwhile has ended his work, as always outside of a dungeon.
    if Core.GhostMgr.Instance.Player:isDie() and Core.GameSceneManager.Instance.SceneType ~= DUNGEON then
        SwitchedOn.work = nil
    elseif work == SwitchedOn.auto then
        AutoBattle.Switch(true)
    elseif work then
        TaskMediator.FollowLine(work)
    end
end
