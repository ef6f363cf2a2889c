#pragma once

namespace game {

enum class AssetType {
    Mesh = 1,
    Material = 2,
    Texture2D = 3,
    Cubemap = 4,
    Prefab = 5,
    Terrain = 6,
    Region = 7,
    GameScene = 8,
    AssetBundle = 9,
    GameObject = 10,
    Model = 11
};

/// Chooses the loader of an asset.
enum class LoadType {
    Type_AssetDatabase = 0,  // none: never loads
    Type_Resources = 1,      // the game's bundles; over several frames once the map has loaded
    Type_AssetBundle = 2,    // a scene's own bundles, fetched by web requests
    Type_Auto = 3,           // the game's bundles, always inside the call
    Type_AppData = 4,        // a plain file
    Type_WWW = 5,            // a web request
    Type_ThirdPart = 6       // none: never loads
};

}  // namespace game
