#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

#include "localserver/wire/Bytes.h"

namespace game::server {

// The fields of generated records and messages to bytes and back.

template <std::integral T>
void Write(ByteWriter& out, const T& value) {
    out.Number(value);
}
inline void Write(ByteWriter& out, const std::string& value) { out.Text(value); }
template <class T>
void Write(ByteWriter& out, const std::pair<T, std::string>& value);
template <class T>
void Write(ByteWriter& out, const std::vector<T>& values);

template <class T>
    requires requires(const T& record) { T::Fields(record); }
void Write(ByteWriter& out, const T& record) {
    std::apply([&](const auto&... fields) { (Write(out, fields), ...); }, T::Fields(record));
}

template <class T>
void Write(ByteWriter& out, const std::pair<T, std::string>& value) {
    Write(out, value.first);
    Write(out, value.second);
}

template <class T>
void Write(ByteWriter& out, const std::vector<T>& values) {
    out.Count(values.size());
    for (const T& value : values) Write(out, value);
}

template <std::integral T>
void Read(ByteReader& in, T& value) {
    value = in.Number<T>();
}
inline void Read(ByteReader& in, std::string& value) { value = in.Text(); }
template <class T>
void Read(ByteReader& in, std::vector<T>& values);

template <class T>
    requires requires(T& record) { T::Fields(record); }
void Read(ByteReader& in, T& record) {
    std::apply([&](auto&... fields) { (Read(in, fields), ...); }, T::Fields(record));
}

template <class T>
void Read(ByteReader& in, std::vector<T>& values) {
    const int count = in.Number<std::int16_t>();
    for (int i = 0; i < count; ++i) Read(in, values.emplace_back());
}

template <class Message>
std::string PayloadOf(const Message& message) {
    ByteWriter out;
    Write(out, message);
    return std::move(out.bytes);
}

}  // namespace game::server
