-- For windows whose logic is the client's, and which only need their texts.
function OnShow() UiLoadCompelte() end
