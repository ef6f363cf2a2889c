/*
 * Unpacks a zstd stream in one call, with a context kept for each thread, into memory that the
 * result shares.
 */
#include "engine/base/Compression.h"

#include <zstd.h>

#include <memory>

#include "engine/base/ByteReader.h"

namespace engine {

SharedBytes Decompress(std::string_view stream, std::size_t size) {
    // Making one takes longer than a small stream.
    thread_local const std::unique_ptr<ZSTD_DCtx, decltype(&ZSTD_freeDCtx)> context(
        ZSTD_createDCtx(), &ZSTD_freeDCtx);
    const std::shared_ptr<char[]> memory(new char[size]);
    const std::size_t filled =
        ZSTD_decompressDCtx(context.get(), memory.get(), size, stream.data(), stream.size());
    // zstd returns errors as huge sizes, so this comparison catches them along with content that
    // is too short.
    if (filled != size) throw DataError("its compressed data is damaged");
    return {memory, {memory.get(), size}};
}

}  // namespace engine
