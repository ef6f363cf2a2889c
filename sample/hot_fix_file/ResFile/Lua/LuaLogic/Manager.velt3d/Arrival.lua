-- The clearing before the gate, where everybody arrives. The gate is still shut: this is all that one sees
-- of the world.
local bodies = {"Warrior", "Mage", "Assassin"}  -- by calling

Arrival = {}
local place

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
        Core.ResourceManager.Instance:LoadBundle("ResFile/Scenes/Noon_PostProcessing", true, false)

    local settings = Core.RenderSettings.Current()
    settings.sky = Core.ResourceManager.Instance:LoadBundle("ResFile/Model/Scene/Sky", true, false)
    settings.ambientLight = Core.Color(0.62, 0.70, 0.84, 1)
    settings.ambientEquator = Core.Color(0.60, 0.59, 0.64, 1)
    settings.ambientGround = Core.Color(0.50, 0.45, 0.42, 1)
    settings.fog = false
end

function Arrival.Leave()
    if not place then return end
    Core.SceneObject.Destroy(place)
    Core.Global.Instance.Camera_Game:SetActive(false)
    place = nil
end
