-- What all scripts share.

-- The modules of components and windows inherit from this table.
LuaBaseUI = {}

function LuaBaseUI.Find(self, path) return self.gameObject.transform:FindChild(path) end

-- How much the client may download in the background, and when it gives a transfer up: kilobytes
-- per second, checks in a row, and the kilobytes that each of them has to see.
GameConfig = {
    silent_limit_bytes = 512,
    timeout_check_tick = 5000,
    timeout_check_bytes = 1,
}
