-- The story of the character's calling.
function OnShow()
    story:Get("Label").text = LanguageMnager.Get(95510 + PlayerMediator.state.calling)
    UiLoadCompelte()
end
