-- Skills by their ids: the calling, and the place on the bar. Distances are cells, times are
-- milliseconds. What a line leaves out, it takes from `usual`.
local usual = {
    search = SkillProp.Skill_Single,  -- how targets are found
    distance = 12,
    clip = "attack01",
    canMove = 0,
    mana = 0,
    protect = 300,
    hits = {1},                       -- the parts of the damage, one per hit
    timeout = 1500,
    isActive = 1,
    warnShape = -1,                   -- none
    steps = {0, 1, 2, 3, 4, 5, 6, 8}, -- of the cast, in their order
}

local skills = {
    [1101] = {name = "Chop", place = SkillProp.skillPositionType_base1},
    [1102] = {
        name = "Log Splitter", place = SkillProp.skillPositionType_role1, clip = "attack02",
        mana = 12, hits = {0.4, 0.6},
    },
    [1201] = {name = "Spark", place = SkillProp.skillPositionType_base1, distance = 32},
    [1202] = {
        name = "Ring of Rain", place = SkillProp.skillPositionType_role1, clip = "attack02",
        search = SkillProp.Skill_Area, distance = 32, mana = 18, width = 12, length = 12,
    },
    [1301] = {name = "Nick", place = SkillProp.skillPositionType_base1, distance = 10},
    [1302] = {
        name = "Cold Fish", place = SkillProp.skillPositionType_role1, clip = "attack02",
        distance = 10, mana = 10, hits = {0.3, 0.3, 0.4},
    },
}
for _, skill in pairs(skills) do setmetatable(skill, {__index = usual}) end
return skills
