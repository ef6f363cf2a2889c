/*
 * Checks that a cell of a DataPacket can be read only as the kind it was written as, and that
 * other reads give defaults. AllKindsAt calls all getters at one position and returns the results
 * as a list, so a single comparison covers them all. The list for an empty packet, kDefaults, is
 * what the other tests measure against.
 */
#include <gtest/gtest.h>

#include "core/events/DataPacket.h"

namespace game {
namespace {

// What every getter gives at a position, as one comparable list.
engine::ValueList AllKindsAt(const DataPacket& packet, std::int16_t index) {
    // A missing string becomes an empty value, so the list can tell it from a string of length 0.
    const DataPacket::Text text = packet.GetString(index);
    return {packet.GetBool(index),
            packet.GetChar(index),
            packet.GetShort(index),
            packet.GetInt(index),
            packet.GetUInt(index),
            packet.GetLong(index),
            packet.GetFloat(index),
            text ? engine::Value(*text) : engine::Value(),
            engine::Value(packet.GetGo(index)),
            packet.GetPacket(index) != nullptr,
            packet.GetObject(index),
            packet.GetPacketIndex(index)};
}

const engine::ValueList kDefaults = AllKindsAt(DataPacket(), 0);

TEST(DataPacket, ThroughAnEmptyPointerAllIsDefault) {
    const DataPacket::Pointer none;
    EXPECT_FALSE(none);
    // An empty pointer can still be used like a packet: the write goes nowhere, and Count stays 0.
    none->SetInt(5);
    EXPECT_EQ(AllKindsAt(*none, 0), kDefaults);
    EXPECT_EQ(none->Count(), 0);
}

TEST(DataPacket, EachValueIsReadBackAsItsOwnKindOnly) {
    engine::SceneObject& crate = engine::SceneObject::Create("crate");
    const auto nested = std::make_shared<DataPacket>();
    // The kind is the position of the matching getter in the list of AllKindsAt, so both orders
    // have to change together. The writers capture nothing, as they are plain function pointers,
    // and get the scene object and the nested packet as arguments.
    const struct {
        const char* name;
        std::size_t kind;
        void (*write)(DataPacket&, engine::SceneObject&, const DataPacket::Pointer&);
        engine::Value expected;
    } cases[] = {
        {"bool", 0, [](auto& p, auto&, auto&) { p.SetBool(true); }, true},
        {"char", 1, [](auto& p, auto&, auto&) { p.SetChar(u'A'); }, u'A'},
        {"short", 2, [](auto& p, auto&, auto&) { p.SetShort(-2); }, std::int16_t{-2}},
        {"int", 3, [](auto& p, auto&, auto&) { p.SetInt(-7); }, -7},
        {"uint", 4, [](auto& p, auto&, auto&) { p.SetUInt(4000000000u); }, 4000000000u},
        {"long", 5, [](auto& p, auto&, auto&) { p.SetLong(-1LL << 40); }, std::int64_t{-1LL << 40}},
        {"float", 6, [](auto& p, auto&, auto&) { p.SetFloat(0.5f); }, 0.5f},
        {"string", 7, [](auto& p, auto&, auto&) { p.SetString("text"); }, "text"},
        {"empty string is not nothing", 7, [](auto& p, auto&, auto&) { p.SetString(""); }, ""},
        {"scene object", 8, [](auto& p, auto& go, auto&) { p.SetGo(&go); }, &crate},
        {"packet", 9, [](auto& p, auto&, auto& other) { p.SetPacket(other); }, true},
        {"boxed int", 10, [](auto& p, auto&, auto&) { p.SetObject(5); }, 5},
        {"pool handle", 11, [](auto& p, auto&, auto&) { p.SetPacketIndex(3); }, 3},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        DataPacket packet;
        c.write(packet, crate, nested);
        // Just one entry differs from the defaults. An int of -7 shows at position 3 and must not
        // show at 5, where GetLong is read.
        engine::ValueList expected = kDefaults;
        expected[c.kind] = c.expected;
        EXPECT_EQ(AllKindsAt(packet, 0), expected);
        packet.Clear();
        EXPECT_EQ(AllKindsAt(packet, 0), kDefaults);
    }
    engine::DestroyNow(&crate);
    engine::DeletePending();
}

TEST(DataPacket, ClearKeepsTheCellsAndNothingInThem) {
    DataPacket packet;
    const auto nested = std::make_shared<DataPacket>();
    packet.SetInt(7).SetString("text").SetPacketIndex(9).SetPacket(nested).SetLong(1);
    EXPECT_EQ(packet.nNonius(), 5);

    packet.Clear();
    // Clear has to let go of the nested packet, which leaves the test as its one owner.
    EXPECT_EQ(nested.use_count(), 1);
    packet.SetBool(true);
    // Count gives the cells, which stay after Clear, while nNonius gives those written since.
    // Writing starts again at cell 0.
    EXPECT_EQ(packet.Count(), 5);
    EXPECT_EQ(packet.nNonius(), 1);
    EXPECT_TRUE(packet.GetBool(0));
    for (std::int16_t i = 1; i < 5; ++i) EXPECT_EQ(AllKindsAt(packet, i), kDefaults);
}

TEST(DataPacket, PositionsOutsideGiveDefaults) {
    DataPacket packet;
    packet.SetInt(7);
    // Position 1 is the first after the single cell; the outer two are the limits of a 16-bit
    // index.
    for (const std::int16_t index : {-32768, -1, 1, 32767}) {
        EXPECT_EQ(AllKindsAt(packet, index), kDefaults) << index;
    }
}

}  // namespace
}  // namespace game
