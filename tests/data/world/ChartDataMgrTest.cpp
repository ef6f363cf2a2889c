/*
 * Feeds chart answers to the manager, first through the test server and then as a packet built by
 * hand, and reads back what it keeps. An answer replaces just the part that its posttimes names,
 * while the own rank follows the latest answer.
 */
#include "data/world/ChartDataMgr.h"
#include "net/messages/MessageFields.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

class ChartDataMgrTest : public ClientTest {
protected:
    ChartDataMgrTest() : ClientTest(Stage::InGame) {}

    void Answer(const std::string& fields) {
        ASSERT_EQ(Server(R"(send MsgGetWorldChartNotify {"charttype": 3, )" + fields + "}"), "ok");
        // Gives the client a few frames to receive the answer before a test looks at the charts.
        RunFrames(3);
    }

    ChartDataMgr& charts = ChartDataMgr::Instance();
};

TEST_F(ChartDataMgrTest, AnAnswerReplacesItsPartAndTheOwnRank) {
    using Cell = ChartDataMgr::Cell;
    EXPECT_EQ(charts.GetSelfRankData(3), -1);
    Answer(R"("posttimes": 1, "selfrank": 4, "charts": [{"id": 7}, {"id": 8}])");
    // Id 9 and idx 2 both come twice, and the later one wins: 250 over 100. The missing selfrank
    // counts as 0 and overwrites the 4.
    Answer(
        R"("posttimes": 2, "charts": [{"id": 9}, {"id": 9, )"
        R"("nums": [{"idx": 2, "data": 100}, {"idx": 2, "data": 250}], "strs": [{"idx": 4, "data": "Pip"}]}])");
    EXPECT_EQ(charts.GetSelfRankData(3), 0);
    EXPECT_EQ(charts.GetChartData(3, 1)->size(), 2u);
    EXPECT_EQ(charts.GetChartData(3, 2, 9, true, 2), Cell(250, ""));
    EXPECT_EQ(charts.GetChartData(3, 2, 9, false, 4), Cell(-1, "Pip"));
    EXPECT_EQ(charts.GetChartData(3, 2, 9, false, 2), Cell(0, std::nullopt));
    EXPECT_EQ(Eval("Core.ChartDataMgr.Instance:GetChartData(3)[2][9].strs[1].data"), "Pip");
    EXPECT_EQ(Eval("Core.ChartDataMgr.Instance:GetChartData(3, 5) == nil"), "True");

    Answer(R"("posttimes": 1)");
    EXPECT_TRUE(charts.GetChartData(3, 1)->empty());
    EXPECT_EQ(charts.GetChartData(3, 2)->size(), 1u);
}

TEST_F(ChartDataMgrTest, AnAnswerThatIsCutShortIsDropped) {
    MsgPacket packet;
    packet.PushBegin(MC_World, 134);
    packet.PushShort(3);
    // Announces 32767 entries although one number follows. Nothing may be kept of such a packet,
    // and it costs a single error.
    packet.PushShort(32767);
    packet.PushInt64(7);
    packet.msgID = 134;
    packet.BeginReadData();
    charts.HandleMessage_MC_World(packet);
    EXPECT_EQ(charts.GetChartData(3), nullptr);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

}  // namespace
}  // namespace game
