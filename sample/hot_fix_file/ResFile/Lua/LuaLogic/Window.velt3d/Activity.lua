-- The details of a hunt. The client fills the window, and does not call OnShow.
function Awake()
    WriteTexts(gameObject, {
        ["Frame/KindName"] = 97120, ["Frame/LevelName"] = 97121,
        ["Frame/TimeName"] = 97122, ["Frame/RewardsName"] = 97123,
    })
end
