/*
 * Checks how the pool lends packets by handle: who may still use one, what a handle gives after
 * its packet has gone back, in which order packets are lent again, and how handles are numbered.
 * The pool is shared by all tests, so each gives back what it borrows, and counts are compared
 * with the state before.
 */
#include <gtest/gtest.h>

#include "core/events/DataPacketPool.h"
#include "engine/base/Log.h"

namespace game {

struct DataPacketPoolTest : testing::Test {
    // The next handle is counted up from this value, so a test can place it right before the
    // limit.
    static void SetLastHandle(int handle) { DataPacketPool::lastHandle_ = handle; }

    /// Error entries since the last call.
    std::size_t Reports() { return log_.Take().size(); }

    engine::LogCapture log_;
};

TEST_F(DataPacketPoolTest, EveryUserDestroysOnce) {
    const int before = DataPacketPool::Count();
    const int handle = DataPacketPool::newDataPacket();
    DataPacketPool::SetInt(handle, 7);
    // The new packet has one user and the two calls add two more. It therefore survives two
    // destroys and goes back with the third; a fourth does nothing and is not reported.
    DataPacketPool::retainDataPacket(handle);
    DataPacketPool::retainDataPacket(handle);

    DataPacketPool::destroyDataPacket(handle);
    DataPacketPool::destroyDataPacket(handle);
    EXPECT_EQ(DataPacketPool::GetInt(handle, 0), 7);
    DataPacketPool::destroyDataPacket(handle);
    EXPECT_EQ(DataPacketPool::Count(), before);
    DataPacketPool::destroyDataPacket(handle);
    EXPECT_EQ(Reports(), 0);
}

TEST_F(DataPacketPoolTest, AHandleThatIsNotLentIsReportedAndHoldsNothing) {
    const int handle = DataPacketPool::newDataPacket();
    // A lent packet without a string gives no value, whereas the returned handle below gives an
    // empty string.
    EXPECT_EQ(DataPacketPool::GetString(handle, 0), std::nullopt);
    DataPacketPool::destroyDataPacket(handle);

    DataPacketPool::SetInt(handle, 7);
    EXPECT_EQ(DataPacketPool::GetInt(handle, 0), 0);
    EXPECT_EQ(DataPacketPool::GetCount(handle), 0);
    EXPECT_EQ(DataPacketPool::GetString(handle, 0), "");
    DataPacketPool::Clear(handle);
    DataPacketPool::retainDataPacket(handle);
    const std::vector<std::string> reports = log_.Take();
    // One report each for SetInt, GetInt, GetCount, GetString, Clear and retain. Handle 0 below is
    // ignored without a report.
    ASSERT_EQ(reports.size(), 6);
    EXPECT_TRUE(reports[0].starts_with("traceback \n\ntest_core+0x")) << reports[0];

    DataPacketPool::retainDataPacket(0);
    DataPacketPool::destroyDataPacket(0);
    EXPECT_EQ(Reports(), 0);
}

TEST_F(DataPacketPoolTest, LendsThePacketThatRestedLongest) {
    static int size = 40;  // no packet was ever so large
    // Grows with each run in the same process, so the sizes stay unique: 42 and 43 first, then 44
    // and 45.
    size += 2;
    const int first = DataPacketPool::newDataPacket();
    const int second = DataPacketPool::newDataPacket();
    for (int i = 0; i < size; ++i) DataPacketPool::SetInt(first, 7);
    for (int i = 0; i < size + 1; ++i) DataPacketPool::SetInt(second, 7);
    DataPacketPool::destroyDataPacket(first);
    DataPacketPool::destroyDataPacket(second);

    std::vector<int> lent;
    std::vector<int> cells{0};
    // A returned packet keeps its number of cells, which tells the two apart from the others. The
    // loop borrows until the larger one turns up, with a bound in case it never does.
    while (cells.back() != size + 1 && cells.size() < 1000) {
        lent.push_back(DataPacketPool::newDataPacket());
        cells.push_back(DataPacketPool::GetCount(lent.back()));
        EXPECT_EQ(DataPacketPool::GetInt(lent.back(), 0), 0);
    }
    // The packet that was returned first has to come right before the second.
    EXPECT_EQ(cells[cells.size() - 2], size);
    for (const int handle : lent) DataPacketPool::destroyDataPacket(handle);
}

TEST_F(DataPacketPoolTest, HandlesStartAgainAndSkipThoseStillLent) {
    SetLastHandle(0);
    const int first = DataPacketPool::newDataPacket();
    // The next handle is the highest, 2,100,000,000. After it the numbers start again at 1, which
    // is still lent, so 2 follows.
    SetLastHandle(2'099'999'999);
    const int last = DataPacketPool::newDataPacket();
    const int next = DataPacketPool::newDataPacket();
    EXPECT_EQ(first, 1);
    EXPECT_EQ(last, 2'100'000'000);
    EXPECT_EQ(next, 2);
    for (const int handle : {first, last, next}) DataPacketPool::destroyDataPacket(handle);
}

}  // namespace game
