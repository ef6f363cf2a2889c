#include <gtest/gtest.h>

#include <set>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Object.h"

namespace engine {
namespace {

class Thing : public Object {
public:
    explicit Thing(bool* freed = nullptr) : freed_(freed) {}
    ~Thing() override {
        if (freed_ != nullptr) *freed_ = true;
    }
    int number = 1;

private:
    bool* freed_;
};

TEST(Handle, StaysEmptyWhenItsSlotIsUsedAgain) {
    std::vector<Handle<Thing>> old;
    std::set<std::uint64_t> ids;
    std::set<int> instanceIds;
    for (int i = 0; i < 100; ++i) {
        Thing thing;
        old.emplace_back(&thing);
        EXPECT_EQ(Handle<Thing>::FromId(old.back().id()).get(), &thing);
        instanceIds.insert(thing.InstanceId());
        for (std::size_t j = 0; j + 1 < old.size(); ++j) ASSERT_FALSE(old[j]);
    }
    for (const auto& handle : old) ids.insert(handle.id());
    EXPECT_EQ(ids.size(), 100u) << "keys of maps outlive the object";
    EXPECT_EQ(instanceIds.size(), 100u);
}

TEST(Handle, DeadEqualsEmpty) {
    auto first = std::make_unique<Thing>();
    auto second = std::make_unique<Thing>();
    const Handle<Thing> a = first.get();
    const Handle<Object> b = Handle<Thing>(second.get());
    EXPECT_FALSE(a == b);
    EXPECT_EQ(a->number, 1);
    first.reset();
    EXPECT_EQ(a, nullptr);
    EXPECT_FALSE(a == b);
    EXPECT_THROW(a->number = 2, MissingObject);
    second.reset();
    EXPECT_EQ(a, b);
    EXPECT_EQ(Handle<Thing>(), a);
}

TEST(Object, HandlesAreEmptyAtOnceAndTheMemoryIsFreedLater) {
    bool freed = false;
    auto thing = std::make_unique<Thing>(&freed);
    const Handle<Thing> handle = thing.get();
    Thing& still = *thing;
    DeleteLater(std::move(thing));
    EXPECT_FALSE(handle);
    EXPECT_FALSE(Handle<Thing>(&still)) << "no new handle to the dead";
    EXPECT_EQ(still.number, 1);
    EXPECT_FALSE(freed);
    DeletePending();
    EXPECT_TRUE(freed);
}

TEST(Object, OnlyTheOwnerDestroysIt) {
    LogCapture log;
    Thing mine;
    DestroyNow(&mine);
    EXPECT_TRUE(Handle<Thing>(&mine));
    EXPECT_EQ(log.Take().size(), 1u);
    DestroyNow(nullptr);
}

}  // namespace
}  // namespace engine
