-- The evening before the gate, which stands behind all windows of the login, and the three who wait
-- there. One of them can step into the light and be turned.

LoginScene = {}

local bodies = {"Warrior", "Mage", "Assassin"}  -- by calling
local far = Core.Vector3(0.25, 1.45, -7.6)
local seconds = 0.7

local shown          -- the calling that stands in the light, or nil
local angles = {}    -- how everybody stands by himself
local held = false   -- a finger turns the figure
local last, touched = 0, 0  -- seconds: the last frame, and the last turn by the player

local function part(path)
    local object = Core.SceneObject.Find("Camera_DLBJ")
    return object and object.transform:FindChild(path and "DLBJ/" .. path or "DLBJ")
end

-- The scene's camera sees one layer only.
local function bringIntoSight(object) object:EX_SetLayer("Water", true, true) end

local function decorate(name, path, place)
    local scene = part()
    if not scene or scene:FindChild(name) then return end
    local template = Core.ResourceManager.Instance:LoadBundle(path, true, false)
    if not template then return end
    local object = Core.SceneObject.Instantiate(template, scene)
    object.name = name
    object.transform.localPosition = place
    bringIntoSight(object)
end

-- Blue dusk. Shadows and lanterns are chosen round `focus`. Without the camera's image effects, which
-- deepen the dark, there has to be less light.
local function setDusk(sky, focus, hasEffects)
    local settings = Core.RenderSettings.Current()
    settings.sky, settings.focus = sky, focus
    settings.ambientLight = Core.Color(0.25, 0.31, 0.60, 1)
    settings.ambientEquator = Core.Color(0.24, 0.24, 0.46, 1)
    settings.ambientGround = Core.Color(0.13, 0.12, 0.24, 1)
    settings.ambientIntensity = hasEffects and 1 or 0.66
    settings.fog = true
    settings.fogMode = Core.FogMode.Linear
    settings.fogStart, settings.fogEnd = 8, 170
    settings.fogColor = hasEffects and Core.Color(0.31, 0.22, 0.45, 1) or Core.Color(0.2, 0.14, 0.34, 1)
end

-- A blow, with a trail behind the weapon.
local function strike(hero)
    hero.gameObject:Get("StateMachine"):CrossFade("attack1", 0.2)
    local hand = Core.SyntaxParser.FindBone_old(hero, "RightHandNode", false, true)
    Core.EffectMgr.Instance:PlayEffect("Player/WeaponTrail#true#250", hand.gameObject, false, 0, bringIntoSight)
end

-- The scene goes when the game begins, so whoever comes back makes it anew.
function LoginScene.Open()
    World.Hide()
    Core.LoginUIMgr.InitDLBJ()
    decorate("Fireflies", "ResFile/Effect/Scene/Fireflies", Core.Vector3(0, 0, 4))
    decorate("Lanterns", "ResFile/Effect/Scene/Lanterns", Core.Vector3(0, 0, 0))
    decorate("Campfire", "ResFile/Model/Scene/Campfire", Core.Vector3(3.3, 0, 3.6))
    SystemSettingsManager.ApplyPerformance()
    local hasEffects = Core.SystemSetting.GetConfigInt(1, false) == 2
    setDusk(Core.Bundle.Find("InternalRes/Effect/DLBJ/Evening"), part("Mage"), hasEffects)
    local camera = part("camera")
    if camera then camera.gameObject:Get("PostProcessing").enabled = hasEffects end
end

-- Looks at one of them, or with nil at all three; `aside` moves them to the left, for windows on the right.
function LoginScene.Show(calling, aside)
    LoginScene.Open()
    local camera = part("camera")
    if not camera then return end
    -- The windows also serve without the scene, whose bundles may be damaged.
    for _, body in ipairs(bodies) do
        if not part(body) then return end
    end
    if shown and shown ~= calling then
        Core.Tween.To(part(bodies[shown]), "localEuler", Core.Vector3(0, angles[shown], 0), seconds)
    end
    local isNew = calling ~= shown
    for other, body in ipairs(bodies) do
        part(body).gameObject:SetActive(not calling or other == calling)
    end
    shown, touched = calling, os.clock()
    local place = far + Core.Vector3(aside or 0, 0, 0)
    if calling then
        local hero = part(bodies[calling])
        angles[calling] = angles[calling] or hero.localEuler.y
        place = hero.localPosition + Core.Vector3(aside or 0, 0.99, -5.6)
        if isNew then strike(hero) end
    end
    Core.Tween.To(camera, "localPosition", place, seconds):SetEase(Core.Ease.InOutQuad)
end

-- The logo of the edition, if it has one, in the upper left corner of the picture.
function LoginScene.ShowLogo(isShown)
    Core.LoginUIMgr.SetLogoActive(isShown)
    local logo, camera = part("logo"), part("camera")
    if not isShown or not logo or not camera then return end
    local away = 6
    local top = away * math.tan(math.rad(camera.gameObject:Get("Camera").fieldOfView / 2))
    local left = -top * Core.Window.Width() / Core.Window.Height()
    logo.localPosition = far + Core.Vector3(left + 0.6, top - 0.5, away)
end

-- Once per frame while somebody is looked at: a drag beside the widgets turns him, and after a while he
-- turns back to the player and looks about.
function LoginScene.Turn()
    local now = os.clock()
    local frameSeconds = math.min(now - last, 0.1)
    last = now
    local hero = shown and part(bodies[shown])
    if not hero then return end
    local place = Core.Input.MousePosition()
    local inside = place.x > Core.Window.Width() * 0.3 and place.x < Core.Window.Width() * 0.7
        and place.y > Core.Window.Height() * 0.35
    if Core.Input.MouseDown(0) then held = inside end
    if not Core.Input.MouseHeld(0) then held = false end
    if held then touched = now end
    local way = held and -Core.Input.MouseDelta().x * 360 / Core.Window.Width() or 0
    local rested = now - touched - 3
    if rested > 0 then
        local goal = 180 + 28 * math.sin(rested * 0.5)
        way = ((goal - hero.localEuler.y + 180) % 360 - 180) * math.min(2 * frameSeconds, 1)
    end
    if way ~= 0 then hero.localEuler = hero.localEuler + Core.Vector3(0, way, 0) end
end
