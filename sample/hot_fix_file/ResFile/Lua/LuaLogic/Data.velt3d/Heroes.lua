-- Who is remembered in Lanternfall, the greatest first.
return {
    {name = "Maren Reedwalker", calling = 3, level = 60, deed = "Crossed the fen by night, with no light"},
    {name = "Old Torvald", calling = 1, level = 58, deed = "Held the bridge until the tea was ready"},
    {name = "Ilva the Younger", calling = 2, level = 57, deed = "Lit all the lanterns at once"},
    {name = "Bruna Saltbeard", calling = 1, level = 52, deed = "Wrestled a boar, and apologised"},
    {name = "Quill", calling = 3, level = 51, deed = "Was never seen. Was there, though"},
    {name = "Sister Amaranth", calling = 2, level = 49, deed = "Talked the fog out of the valley"},
    {name = "Hob Tanner", calling = 1, level = 45, deed = "Carried the bell up the hill"},
    {name = "Linnea of the Gate", calling = 2, level = 44, deed = "Taught the ravens to knock"},
    {name = "Pip", calling = 3, level = 41, deed = "Won back the ferry at dice"},
    {name = "Garrick Two-Axes", calling = 1, level = 40, deed = "Lost one of them, twice"},
    {name = "Wren Ashgrove", calling = 2, level = 38, deed = "Planted the first willow"},
    {name = "Osk", calling = 3, level = 36, deed = "Knows a shorter way"},
    {name = "Hilde Kettle", calling = 1, level = 33, deed = "Fed four hundred, with one pot"},
    {name = "Tomas Nightjar", calling = 3, level = 31, deed = "Brought the news before it happened"},
    {name = "Edda Brook", calling = 2, level = 30, deed = "Read the whole library, aloud"},
}
