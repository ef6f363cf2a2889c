-- The frame of every tabbed window. The client fills it from the window table; the panels do the rest.
function OnShow() Hear("page") end
