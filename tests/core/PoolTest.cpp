/*
 * Takes copies of a coin from a pool of two and gives them back by hand, by timer, through a
 * delegator and by losing an anchor. The fixture builds the pool and its template from JSON, and
 * each test follows a copy by its parent, its active state and its identity. Returns that wait for
 * time or for an anchor take effect in world.Frame.
 */
#include <gtest/gtest.h>

#include "BuildScene.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "spare/core/PooledObjectDelegator.h"

using namespace RedoDoror;

namespace {

struct PoolTest : testing::Test {
    // Members are built in this order: the scene needs the world, and the pool is looked up in the
    // finished scene.
    World world;
    CapturedLog log;
    SceneObject& root = Build(R"({"name": "Root", "children": [
        {"name": "Coin", "components": [{"type": "RedoDoror.PooledObject"}, {"type": "RedoDoror.ReturnToPool", "delay": 0.5}]},
        {"name": "Pool", "components": [{"type": "RedoDoror.ObjectPool", "template": "../Coin", "poolSize": 2}]}]})");
    ObjectPool& pool = *root.Find("Pool")->Get<ObjectPool>();
};

}

TEST_F(PoolTest, HandsOutWhatCameBackLast) {
    ASSERT_EQ(pool.sceneObject->GetChildren().size(), 2u);
    EXPECT_FALSE(pool.sceneObject->GetChildren()[0]->IsActive());
    PooledObject* const first = pool.GetObject(true);
    PooledObject* const second = pool.GetObject(false);
    // Both prepared copies are out by now, so the pool has to make a third.
    PooledObject* const third = pool.GetObject(true);
    EXPECT_TRUE(first->sceneObject->IsActive() && third->sceneObject->IsActive());
    EXPECT_FALSE(second->sceneObject->IsActive());
    EXPECT_EQ(third->sceneObject->name, "Coin");
    first->sceneObject->SetParent(&root);
    first->ReturnToPool();
    first->ReturnToPool();
    EXPECT_EQ(first->sceneObject->GetParent(), pool.sceneObject);
    EXPECT_EQ(pool.GetObject(true), first);
    // Had the second return been stored too, the same copy would be handed out again here.
    EXPECT_NE(pool.GetObject(true), first) << "it was given back twice, and belongs to one user all the same";

    pool.AddObject(*second);
    pool.ClearPool();
    // Moved out from under the pool, so that it outlives the pool's object.
    first->sceneObject->SetParent(&root);
    Destroy(*pool.sceneObject);
    world.Frame(0.01);
    const Ref<PooledObject> orphan = first;
    orphan->ReturnToPool();
    EXPECT_TRUE(log.Has("PooledObject has not pool."));
    // A copy without a pool is destroyed when it is returned; the Ref turns false after the frame.
    world.Frame(0.01);
    EXPECT_FALSE(orphan);
}

TEST_F(PoolTest, CopiesComeBackByThemselves) {
    for (int round = 0; round < 2; ++round) {
        SceneObject& coin = *pool.GetObject(true)->sceneObject;
        // 0.4 seconds are less than the delay of 0.5; the three frames after them make 0.7. The
        // second round shows that the delay starts anew for a reused copy.
        for (int i = 0; i < 4; ++i) world.Frame(0.1);
        EXPECT_TRUE(coin.IsActive());
        for (int i = 0; i < 3; ++i) world.Frame(0.1);
        EXPECT_FALSE(coin.IsActive()) << "round " << round;
    }
}

TEST_F(PoolTest, ADelegatorHoldsOne) {
    auto& delegator = root.Add<PooledObjectDelegator>();
    delegator.GetObject(&pool, &root);
    SceneObject* const first = root.GetChildren().back().get();
    EXPECT_EQ(first->name, "Coin");
    // The held copy goes back before another is taken, and what came back last is handed out
    // first.
    delegator.GetObject(&pool, &root);
    EXPECT_EQ(root.GetChildren().back().get(), first) << "the same one, back and out again";
    delegator.ReturnToPool();
    delegator.ReturnToPool();
    EXPECT_EQ(first->GetParent(), pool.sceneObject);
}

TEST_F(PoolTest, AnAnchoredCopyFollowsAndGoesWithItsAnchor) {
    SceneObject& anchored = Build(R"({"name": "Anchored", "at": [0, 7], "components": [
        {"type": "RedoDoror.AnchoredPooledObject", "distance": 2}]})");
    auto& pooled = *anchored.Get<PooledObject>();
    // Set by hand, since this object was not made by the pool.
    pooled.pool = &pool;
    SceneObject& anchor = SceneObject::Create("Anchor");
    anchor.transform.position = {10, 20};
    const Value target{Ref(&anchor)};
    Call(pooled, "SetAnchor", {&target, 1});
    world.Frame(0.01);
    // Only x follows the anchor, 10 - 2 = 8; y keeps its own 7.
    EXPECT_EQ(anchored.transform.position, Vector3(8, 7));
    anchor.SetActive(false);
    world.Frame(0.01);
    EXPECT_EQ(anchored.GetParent(), pool.sceneObject);
}
