/*
 * Drives two identical arms of bones through the same random changes, one made of plain transforms
 * and one handed bone by bone to a skeleton, and checks that they keep matching. Each step may add
 * a bone to the skeleton, then applies one change to both arms, then compares a single random
 * part. The parts left unread may still hold older placements, so a later step also tests whether
 * those get brought up to date.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <random>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

/// A chain of four bones with a side branch, and a sword in the last hand.
std::vector<Handle<Transform>> MakeArm() {
    // Indices matter to the caller: 0 to 4 are the chain, 5 branches off bone 2, and 6 hangs on
    // bone 4.
    std::vector<Handle<Transform>> all;
    const auto add = [&](Transform* parent) {
        SceneObject& made = SceneObject::Create("part", parent);
        made.GetTransform().SetLocalPosition({1, 0.5f, 0});
        all.emplace_back(&made.GetTransform());
    };
    add(nullptr);
    for (int i = 0; i < 4; ++i) add(all.back().get());
    add(all[2].get());
    add(all[4].get());
    return all;
}

/// Whatever happens to a figure, and whoever looks at which part of it in between, its joints and
/// what they carry stand where they would stand without a skeleton.
TEST(Skeleton, JointsStandWhereOtherTransformsWould) {
    constexpr std::size_t kSword = 6;
    // The fixed seed repeats the same run each time, so the round and step in a failure message
    // can be reached again.
    std::mt19937 dice(7);
    const auto below = [&](std::size_t limit) { return dice() % limit; };
    const auto number = [&] { return static_cast<float>(below(200)) / 100 - 1; };
    for (int round = 0; round < 200; ++round) {
        const auto plain = MakeArm();
        const auto posed = MakeArm();
        Skeleton skeleton(*posed[0]);
        for (int step = 0; step < 40; ++step) {
            const std::size_t part = below(plain.size());
            const std::size_t other = below(plain.size());
            const Vector3 vector(number(), number(), number());
            // Actions 7 to 13 all turn the part locally, so half of the steps do what an animation
            // does most.
            const std::size_t action = below(14);
            if (action == 0) {
                // The sword stays outside the skeleton, as an ordinary transform carried by a
                // joint.
                if (posed[part] && part != kSword) skeleton.Add(*posed[part]);
            }
            for (const auto& arm : {plain, posed}) {
                Transform* at = arm[part].get();
                Transform* parent = arm[other].get();
                if (at == nullptr) continue;
                // Destruction waits until step 31, so the arms are whole for most of the round.
                if (action == 1 && step > 30) DestroyNow(&at->Owner());
                if (action == 2) at->SetParent(parent, step % 2 == 0);
                if (action == 3) at->SetPosition(vector);
                if (action == 4) at->SetRotation(LookRotation(vector));
                // Vector parts run from -1 to 0.99, so this scale stays between 0.75 and about
                // 1.25 and cannot collapse to zero.
                if (action == 5) at->SetLocalScale(Vector3(1) + vector / 4.0f);
                if (action == 6) at->Translate(vector);
                if (action > 6) at->SetLocalRotation(LookRotation(vector));
            }
            const std::size_t seen = below(plain.size());
            ASSERT_EQ(plain[seen].get() == nullptr, posed[seen].get() == nullptr);
            if (!plain[seen]) continue;
            ASSERT_LT(glm::distance(plain[seen]->Position(), posed[seen]->Position()), 1e-2f)
                << "round " << round << ", step " << step << ", part " << seen;
            // A point off the centre also shows errors in rotation and scale, which the position
            // alone would hide.
            ASSERT_LT(
                glm::distance(plain[seen]->ToWorld({1, 2, 3}), posed[seen]->ToWorld({1, 2, 3})),
                1e-2f);
        }
        for (const auto& arm : {plain, posed}) {
            if (arm[0]) DestroyNow(&arm[0]->Owner());
        }
    }
    World::Quit();
}

}  // namespace
}  // namespace engine
