-- In the HUD: the ways to the trials, to the companion and to the PK modes, and the flash of a new buff.
local function part(path) return gameObject.transform:FindChild(path).gameObject end

local function open(window)
    Hear("click")
    OpenWindow(window)
end

local function show(isNew)
    part("Companion"):SetActive(Companion.level > 0)
    if not isNew then return end
    -- Its OK button sends "Press" to the companion's button.
    News.Tell("GetItemPopPanel", LanguageMnager.Get(97141), Companion.row.name, LanguageMnager.Get(97142),
        part("Companion"), "Press")
end

function Awake()
    part("Trials/Text"):Get("Label").text = LanguageMnager.Get(97110)
    part("Companion/Text"):Get("Label").text = LanguageMnager.Get(97136)
    part("Trials"):Get("Button"):AddListener(function() open("DuplicateWindowUI") end)
    part("PkMode"):Get("Button"):AddListener(function() open("PKModePopPanel") end)
    part("Companion"):Get("Button"):AddListener(function() open("PetSysWindowUI") end)
end

local function showPkMode() part("PkMode/Text"):Get("Label").text = LanguageMnager.Get(PkModes.Current().text) end

function OnEnable()
    Companion.listeners.Hud = show
    Blessings.listeners.Hud = function(buff, isOn)
        local flash = part("Buff"):Get("BufferRootUI")
        if isOn then flash:addEffect(buff) else flash:clearEffect(buff) end
    end
    PlayerMediator.listeners.PkMode = showPkMode
    show()
    showPkMode()
end

function Update() News.Show() end

function OnDisable()
    Companion.listeners.Hud, Blessings.listeners.Hud, PlayerMediator.listeners.PkMode = nil, nil, nil
end
