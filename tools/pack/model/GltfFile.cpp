/*
 * Loads a glTF file, binary or text, into a tinygltf model and hands out its accessors as plain
 * floats. The constructor either leaves a complete model or throws, so Numbers can start from one
 * that was read. Numbers checks an accessor's kind and extent before it touches the buffer, then
 * converts each component through NumberAt. Problems found here end in Fail, which throws an error
 * that carries the path.
 */
#include "pack/model/GltfFile.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <limits>
#include <utility>

#include "pack/SourceFile.h"

namespace game::pack {

namespace {

/// Keeps images as the files that they are.
bool KeepImage(tinygltf::Image* image, int, std::string*, std::string*, int, int,
               const unsigned char* bytes, int size, void*) {
    // Takes the place of tinygltf's decoder: the image's bytes are still encoded, not pixels, and
    // its width and height are not set here.
    image->image.assign(bytes, bytes + size);
    return true;
}

template <class T>
float NumberAt(const unsigned char* bytes, bool isNormalized) {
    T value;
    // Copied because the bytes need not be aligned for T.
    std::memcpy(&value, bytes, sizeof(T));
    const auto number = static_cast<float>(value);
    if (!isNormalized) return number;
    // Signed types reach one step further down than up: -128 / 127 is a little below -1 and is
    // raised to it. An unsigned 255 becomes 1.
    return std::max(number / static_cast<float>(std::numeric_limits<T>::max()), -1.0f);
}

float NumberAt(const unsigned char* bytes, const tinygltf::Accessor& accessor) {
    switch (accessor.componentType) {
        case TINYGLTF_COMPONENT_TYPE_BYTE:
            return NumberAt<std::int8_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
            return NumberAt<std::uint8_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_SHORT:
            return NumberAt<std::int16_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
            return NumberAt<std::uint16_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
            return NumberAt<std::uint32_t>(bytes, accessor.normalized);
        default:
            // Floats are taken as they stand, whatever the accessor says about normalizing.
            return NumberAt<float>(bytes, false);
    }
}

}  // namespace

GltfFile::GltfFile(std::filesystem::path path) : path_(std::move(path)) {
    const std::string bytes = ReadWhole(path_);
    tinygltf::TinyGLTF reader;
    reader.SetImageLoader(&KeepImage, nullptr);
    // Empty callbacks leave the reader no functions for opening files, so buffers have to come
    // with the bytes given to it.
    reader.SetFsCallbacks({});
    std::string error, warning;
    const auto size = static_cast<unsigned>(bytes.size());
    const bool isRead =
        bytes.starts_with("glTF")
            ? reader.LoadBinaryFromMemory(&model_, &error, &warning,
                                          reinterpret_cast<const unsigned char*>(bytes.data()),
                                          size)
            : reader.LoadASCIIFromString(&model_, &error, &warning, bytes.data(), size, "");
    // Both must hold, as a message counts as a failure even if the reader reports success.
    // Warnings are ignored.
    if (isRead && error.empty()) return;
    // Keeps the message on one line.
    std::ranges::replace(error, '\n', ' ');
    Fail("is not a complete glTF 2.0 file:", error);
}

std::vector<float> GltfFile::Numbers(int index, std::size_t parts) const {
    const tinygltf::Accessor& accessor = At(model_.accessors, index, "accessor");
    // An empty accessor has to stop here, because the check of the extent subtracts 1 from the
    // count.
    if (accessor.sparse.isSparse || accessor.count == 0) Fail("has an accessor without numbers");
    const tinygltf::BufferView& view = At(model_.bufferViews, accessor.bufferView, "buffer view");
    const std::vector<unsigned char>& buffer = At(model_.buffers, view.buffer, "buffer").data;

    const int width =
        tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(accessor.componentType));
    const int stride = accessor.ByteStride(view);
    // The library reports unknown types, or a stride that does not fit, as -1, which fails these
    // comparisons too. A stride may exceed the entry where attributes are interleaved, but a
    // smaller one would make entries overlap.
    if (tinygltf::GetNumComponentsInType(static_cast<std::uint32_t>(accessor.type)) !=
            static_cast<int>(parts) ||
        width <= 0 || width > 4 || stride < width * static_cast<int>(parts)) {
        Fail("has numbers of an unexpected kind");
    }
    const std::size_t step = static_cast<std::size_t>(stride);
    const std::size_t entry = parts * static_cast<std::size_t>(width);
    const std::size_t start = view.byteOffset + accessor.byteOffset;
    // Subtracts and divides, since count * step might overflow. With 100 bytes, a start of 4 and
    // entries of 12 in steps of 12, (100 - 4 - 12) / 12 is 7, so 8 entries fit and the last ends
    // at 100. The last one needs no full step behind it.
    if (start > buffer.size() || entry > buffer.size() - start ||
        accessor.count - 1 > (buffer.size() - start - entry) / step) {
        Fail("is cut short");
    }
    std::vector<float> numbers;
    numbers.reserve(accessor.count * parts);
    // The result is flat: with 3 parts, entry i begins at i * 3.
    for (std::size_t i = 0; i < accessor.count; ++i) {
        const unsigned char* at = buffer.data() + start + i * step;
        for (std::size_t part = 0; part < parts; ++part, at += width) {
            numbers.push_back(NumberAt(at, accessor));
            // Stored floats can be infinite or not a number; they stop here instead of spreading
            // into the caller's geometry.
            if (!std::isfinite(numbers.back())) Fail("has a number that is none");
        }
    }
    return numbers;
}

void GltfFile::Fail(std::string_view text, std::string_view name) const {
    throw SourceError(path_, 0, std::string(text) + (name.empty() ? "" : " ") + std::string(name));
}

}  // namespace game::pack
