return {
    [52] = {name = "GMPopPanel", layer = 6, folder = "GM/"},
    [1070] = {name = "GMPanel", folder = "GM/"},
    [1071] = {name = "FreeCamera", folder = "GM/"},
    [1072] = {name = "ModelViewer", folder = "GM/"},
}
