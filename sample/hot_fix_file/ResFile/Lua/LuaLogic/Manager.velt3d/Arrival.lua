-- The clearing before the gate, where everybody arrives. The gate is still shut: this is all that one sees
-- of the world.
local bodies = {"Warrior", "Mage", "Assassin"}  -- by calling

Arrival = {}
local place

-- Blue dusk, for the title too. Shadows and lanterns are chosen round `focus`.
function SetDusk(sky, focus)
    local settings = Core.RenderSettings.Current()
    settings.sky, settings.focus = sky, focus
    settings.ambientLight = Core.Color(0.33, 0.41, 0.69, 1)
    settings.ambientEquator = Core.Color(0.30, 0.32, 0.53, 1)
    settings.ambientGround = Core.Color(0.20, 0.19, 0.30, 1)
    settings.fog = true
    settings.fogMode = Core.FogMode.Linear
    settings.fogStart, settings.fogEnd = 14, 210
    settings.fogColor = Core.Color(0.29, 0.33, 0.59, 1)
end

-- An actor with a bone for hits, so that effects can be played on it.
local function makeHero(figure)
    figure.name = "Hero"
    figure:SetActive(true)
    local body = figure:Add("SwitchBodyMaterial")
    body:SetBoundNode("hitpos", figure.transform:FindChild("Hips/Spine/Chest/hitpos"))
    figure:Add("Ghost"):SetSwitchBodyMaterial(body)
end

function Arrival.Open(calling)
    if place then return end
    local template = Core.ResourceManager.Instance:LoadBundle("ResFile/Model/Scene/Arrival", true, false)
    if not template then return end
    place = Core.SceneObject.Instantiate(template)
    makeHero(place.transform:FindChild(bodies[calling] or bodies[1]).gameObject)

    local roots = Core.Global.Instance
    local rig = roots.Camera_Game_Root.transform
    rig.position, rig.euler = Core.Vector3(0, 3.1, -8.6), Core.Vector3(13, 0, 0)
    roots:SetWorldCameraState(true)
    roots.Camera_Game:Get("PostProcessing").profile =
        Core.ResourceManager.Instance:LoadBundle("ResFile/Scenes/Dusk_PostProcessing", true, false)

    local light = roots.Camera_Game:Get("PlayerLightControl") or roots.Camera_Game:Add("PlayerLightControl")
    light.sunLight = place.transform:FindChild("Sun").gameObject:Get("Light")
    light.intensity, light.mIsUpdate = 0.4, true

    SetDusk(Core.ResourceManager.Instance:LoadBundle("ResFile/Model/Scene/Evening", true, false),
        place.transform:FindChild("Hero"))
end

function Arrival.Leave()
    if not place then return end
    Core.SceneObject.Destroy(place)
    Core.Global.Instance:SetWorldCameraState(true)  -- or a window leaves its still image of the world behind
    Core.Global.Instance.Camera_Game:SetActive(false)
    place = nil
end

-- It is built behind the loading window, which has its shaders compiled before it goes.
local EVENT_BEGIN_CHANGE_SCENE = 2
Core.EventManager.Instance:RegistEvent(EVENT_BEGIN_CHANGE_SCENE, "Arrival", function()
    Arrival.Open(PlayerMediator.state.calling)
end)
