return {
    -- Times and amounts.
    [89521] = "s",
    [89646] = "d ",
    [89820] = "{0}d {1}h {2}m",
    [89821] = "m",
    [89822] = "h",
    [89880] = "{0} h {1} min",
    [89881] = "{0} min",
    [89882] = "} x100M",  -- these two also close the amount's own placeholder
    [89883] = "} x10k",
    [90004] = "m",
    [90020] = "0k",
    [90378] = "h",

    -- What developers read.
    [89824] = "ClearLog",
    [89825] = "{0}/{1} {2}:{3}:{4} {5}\n",
    [89826] = "first scene ",
    [89827] = "from scene ",
    [89828] = " to scene ",
    [89829] = "memory: {0} KB, scripts: {1}\n",
    [89830] = "bundles:\n",
    [89831] = "assets:\n",
    [89849] = "the file ",
    [89850] = " cannot be written",
    [89854] = " is not a folder",
    [89855] = "the folder does not exist",
    [89856] = "the path ",
    [89923] = "skill {0}, forced: {1}",
    [89924] = "memory: {0} KB before, {1} KB now, {2} KB freed",
}
