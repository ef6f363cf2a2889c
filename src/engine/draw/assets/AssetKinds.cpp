#include "engine/draw/assets/AssetKinds.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/asset/Bundle.h"
#include "engine/base/ByteReader.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/draw/assets/ImageFile.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/assets/RenderTexture.h"
#include "engine/draw/assets/Texture.h"
#include "engine/lua/LuaStack.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

struct ImageContent {
    SharedBytes file;
    SharedBytes pixels;  // only when it was read ahead
};

ImageContent ReadImage(const SharedBytes& file) { return {file, {}}; }

/// For the upload. Without a window few pixels are ever asked for.
ImageContent DecodeImage(const SharedBytes& file) {
    return {file, Window::IsOpen() ? ImageFile::Decode(file) : SharedBytes()};
}

Object* MakeTexture(const std::string& name, ImageContent&& image) {
    return Texture::FromImage(name, image.file, image.pixels);
}

/// Which arrays a mesh has beside its vertices.
enum Arrays : std::uint32_t {
    kNormals = 1,
    kTangents = 2,
    kUv = 4,
    kUv2 = 8,
    kUv3 = 16,
    kColors = 32,
    kBoneWeights = 64,
    kCoarseForm = 128
};

/// The arrays of a mesh, read by any thread.
struct MeshContent {
    std::vector<Vector3> vertices, normals;
    std::vector<Vector4> tangents;
    std::vector<Vector2> uv, uv2, uv3;
    std::vector<Color> colors;
    std::vector<BoneWeight> boneWeights;
    std::vector<Matrix4> bindPoses;
    std::vector<std::vector<std::uint32_t>> triangles, coarseTriangles;
    float coarseError = 0;
};

class MeshReader {
public:
    explicit MeshReader(std::string_view bytes) : reader_(bytes) {}

    MeshContent Read() {
        MeshContent mesh;
        const auto count = reader_.Read<std::uint32_t>();
        const auto arrays = reader_.Read<std::uint32_t>();
        Take(mesh.vertices, count);
        if (arrays & kNormals) Take(mesh.normals, count);
        if (arrays & kTangents) Take(mesh.tangents, count);
        if (arrays & kUv) Take(mesh.uv, count);
        if (arrays & kUv2) Take(mesh.uv2, count);
        if (arrays & kUv3) Take(mesh.uv3, count);
        if (arrays & kColors) ReadColors(mesh, count);
        if (arrays & kBoneWeights) Take(mesh.boneWeights, count);
        mesh.triangles.resize(reader_.Read<std::uint16_t>());
        for (auto& part : mesh.triangles) Take(part, reader_.Read<std::uint32_t>());
        Take(mesh.bindPoses, reader_.Read<std::uint16_t>());
        if (arrays & kCoarseForm) {
            mesh.coarseError = reader_.Read<float>();
            mesh.coarseTriangles.resize(mesh.triangles.size());
            for (auto& part : mesh.coarseTriangles) Take(part, reader_.Read<std::uint32_t>());
        }
        Check(mesh);
        return mesh;
    }

private:
    /// Values that lie in the file as they do in memory.
    template <class T>
    void Take(std::vector<T>& values, std::size_t count) {
        const std::string_view bytes = reader_.Take(count * sizeof(T));
        values.resize(count);
        std::copy_n(bytes.data(), bytes.size(), reinterpret_cast<char*>(values.data()));
    }

    void ReadColors(MeshContent& mesh, std::size_t count) {
        std::vector<std::array<std::uint8_t, 4>> colors;
        Take(colors, count);
        mesh.colors.reserve(count);
        for (const auto& [r, g, b, a] : colors) {
            const auto part = [](int byte) { return static_cast<float>(byte) / 255; };
            mesh.colors.push_back({part(r), part(g), part(b), part(a)});
        }
    }

    static void CheckTriangles(const std::vector<std::uint32_t>& part, const MeshContent& mesh) {
        if (part.size() % 3 != 0) throw DataError("the number of indices is not a multiple of 3");
        if (!part.empty() && std::ranges::max(part) >= mesh.vertices.size()) {
            throw DataError("a triangle refers to a vertex that does not exist");
        }
    }

    void Check(const MeshContent& mesh) const {
        for (const auto& part : mesh.triangles) CheckTriangles(part, mesh);
        for (const auto& part : mesh.coarseTriangles) CheckTriangles(part, mesh);
        for (const BoneWeight& weight : mesh.boneWeights) {
            if (std::ranges::max(weight.bones) >= mesh.bindPoses.size()) {
                throw DataError("a vertex refers to a bone that does not exist");
            }
        }
        if (reader_.Left() != 0) throw DataError("there is data after the mesh");
    }

    ByteReader reader_;
};

MeshContent ReadMesh(const SharedBytes& bytes) { return MeshReader(bytes.View()).Read(); }

Object* MakeMesh(const std::string& name, MeshContent&& data) {
    Mesh& mesh = Asset::Make<Mesh>(name);
    mesh.vertices = std::move(data.vertices);
    mesh.normals = std::move(data.normals);
    mesh.tangents = std::move(data.tangents);
    mesh.uv = std::move(data.uv);
    mesh.uv2 = std::move(data.uv2);
    mesh.uv3 = std::move(data.uv3);
    mesh.colors = std::move(data.colors);
    mesh.boneWeights = std::move(data.boneWeights);
    mesh.bindPoses = std::move(data.bindPoses);
    mesh.triangles = std::move(data.triangles);
    mesh.coarseTriangles = std::move(data.coarseTriangles);
    mesh.coarseError = data.coarseError;
    mesh.Apply();
    return &mesh;
}

const ValueMap& MapOf(const Value& value) {
    static const ValueMap kNone;
    const auto* map = value.If<std::shared_ptr<const ValueMap>>();
    return map != nullptr ? **map : kNone;
}

void SetTexture(Material& material, ShaderName property, const std::string& path) {
    auto* texture = dynamic_cast<Texture*>(Bundle::Find(path));
    if (texture != nullptr) {
        material.SetTexture(property, texture);
        return;
    }
    Log::ErrorOnce(fmt::format("there is no texture {}", path));
    // The material draws nothing, as after the loss of a texture that it had.
    Texture& gone = Asset::Make<Texture>(path, 1, 1);
    material.SetTexture(property, &gone);
    DestroyNow(&gone);
}

void ReadKey(Material& material, std::string_view key, const Value& value) {
    if (key == "shader") {
        material.SetShader(Shader::Find(Bind<std::string>::From(value)));
    } else if (key == "queue") {
        material.SetQueue(value.Number<std::int32_t>());
    } else if (key == "keywords") {
        for (const auto& keyword : Bind<std::vector<std::string>>::From(value)) {
            material.SetKeyword(keyword, true);
        }
    } else if (key == "values") {
        for (const auto& [property, each] : MapOf(value)) {
            if (each.Is<ScriptNumber>()) {
                material.SetFloat(property, each.Number<float>());
            } else {
                material.SetVector(property, Bind<Vector4>::From(each));
            }
        }
    } else if (key == "textures") {
        for (const auto& [property, each] : MapOf(value)) {
            SetTexture(material, property, Bind<std::string>::From(each));
        }
    } else {
        throw BadValue("unknown key");
    }
}

Object* MakeMaterial(const std::string& name, Value&& json) {
    Material& material = Asset::Make<Material>(name, nullptr);
    const LogPlace place("material " + name, {.asset = name});
    for (const auto& [key, value] : MapOf(json)) {
        try {
            ReadKey(material, key, value);
        } catch (const BadValue& e) {
            Log::Error(fmt::format("{}: {}", key, e.what()));
        }
    }
    return &material;
}

Object* MakeRenderTexture(const std::string& name, Value&& json) {
    constexpr int kLargest = 4096;
    const auto side = [&](std::string_view key) {
        for (const auto& [each, value] : MapOf(json)) {
            const int pixels = each == key ? value.Number<std::int32_t>() : 0;
            if (pixels > 0 && pixels <= kLargest) return pixels;
        }
        throw DataError(fmt::format("its {} is not between 1 and {}", key, kLargest));
    };
    return &Asset::Make<RenderTexture>(name, side("width"), side("height"));
}

}  // namespace

void RegisterDrawKinds() {
    Bundle::RegisterKind("texture", &ReadImage, &MakeTexture, &DecodeImage);
    Bundle::RegisterKind<Value>("render texture", &ReadJson, &MakeRenderTexture);
    Bundle::RegisterKind("mesh", &ReadMesh, &MakeMesh);
    Bundle::RegisterKind<Value>("material", &ReadJson, &MakeMaterial);
}

}  // namespace engine
