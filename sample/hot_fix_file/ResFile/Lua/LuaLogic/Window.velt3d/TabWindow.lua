-- The frame of every tabbed window. The client fills it from the window table; the panels do the rest.
function OnShow() Hear("page") end
OnHide = UncoverWorld  -- the client stops it unless the quality is high
