/*
 * Loads trees of scenes from a small bundle, at once or over several frames, and checks where each
 * part lands, whether it is active and what happens when a template or a parent is not there. Node
 * describes a tree, the fixture puts its templates into a bundle, and Finish runs frames until a
 * load is done. The last test needs no bundle: it turns such a tree into a flat list and back.
 */
#include <gtest/gtest.h>

#include "AddBundle.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "core/scenes/SceneManager.h"
#include "engine/base/Log.h"

using namespace RedoDoror;

namespace {

SceneInfo Node(std::string name, std::string parent = "", bool activate = true, std::vector<SceneInfo> children = {}) {
    SceneInfo info;
    info.bundleName = "lobby0";
    // The template is the name up to its first space, so "Cell 1" and "Cell 2" share "Cell"; a
    // name without a space is taken whole. This must come before the name is moved away below.
    info.assetName = name.substr(0, name.find(' '));
    info.uniqueName = std::move(name);
    info.parentName = std::move(parent);
    info.activate = activate;
    info.children = std::move(children);
    return info;
}

struct SceneManagerTest : testing::Test {
    SceneManagerTest() {
        AddBundle("lobby0", {{"Shop.object.json", R"({"name": "Shop", "at": [3, 4], "children": [{"name": "Area"}]})"},
                             {"Cell.object.json", R"({"name": "Cell"})"}});
    }
    // Gives null when the load has ended without a scene.
    SceneObject* Finish(const std::shared_ptr<const SceneLoad>& load) {
        EXPECT_TRUE(RunFramesUntil(world, [&] { return load->IsDone(); }));
        return load->GetScene();
    }

    // First, so that the folders exist before the constructor writes the bundle and are still
    // there when the world goes.
    TestFolders folders;
    CapturedLog log;
    World world;
    SceneObject& canvas = SceneObject::Create("Canvas");
};

}

TEST_F(SceneManagerTest, BuildsATreeAtOnce) {
    SceneObject::Create("Popups", &canvas);
    const SceneInfo info =
        Node("Shop", "Popups", true, {Node("Cell 1", "Area", false), Node("Missing"), Node("Cell 2")});
    SceneObject* const shop = SceneManager::LoadScene(&canvas, info);
    ASSERT_EQ(canvas.Find("Popups/Shop"), shop);
    EXPECT_EQ(shop->transform.position, Vector3(3, 4));
    EXPECT_FALSE(shop->Find("Area/Cell 1")->IsActive());
    EXPECT_TRUE(shop->Find("Cell 2"));
    EXPECT_EQ(SceneManager::LoadScene(nullptr, info)->GetParent(), canvas.Find("Popups"))
        << "found by its name anywhere";
    // With neither a canvas nor a parent name the scene becomes a root.
    EXPECT_EQ(SceneManager::LoadScene(nullptr, Node("Shop"))->GetParent(), nullptr);
    EXPECT_EQ(SceneManager::LoadScene(nullptr, Node("Missing")), nullptr);
}

TEST_F(SceneManagerTest, BuildsATreeOverSeveralFramesAndShowsItWhole) {
    const SceneInfo info = Node("Shop", "", false, {Node("Cell 1", "Area"), Node("Cell 2", "Nowhere"), Node("Cell 3")});
    const auto load = SceneManager::LoadSceneAsync(&canvas, info),
               held = SceneManager::LoadSceneAsync(&canvas, info, true);
    EXPECT_FALSE(load->GetScene());
    EXPECT_TRUE(RunFramesUntil(world, [&] { return load->GetScene(); }));
    // The root can be had before the load is done, but stays inactive until its children are
    // built.
    EXPECT_FALSE(load->GetScene()->IsActive() || load->IsDone());
    SceneObject* const shop = Finish(load);
    ASSERT_TRUE(shop);
    EXPECT_TRUE(shop->IsActive());
    EXPECT_TRUE(shop->Find("Area/Cell 1")->IsActiveInScene());
    EXPECT_FALSE(shop->Find("Cell 2"));
    EXPECT_TRUE(shop->Find("Cell 3"));
    // Loaded with the extra true, the root is still inactive at the end.
    EXPECT_FALSE(Finish(held)->IsActive());

    // Unlike LoadScene, the load over several frames gives nothing when it has no canvas.
    EXPECT_EQ(Finish(SceneManager::LoadSceneAsync(nullptr, info)), nullptr);
    EXPECT_EQ(Finish(SceneManager::LoadSceneAsync(&canvas, Node("Missing"))), nullptr);
    EXPECT_TRUE(log.Has("[SceneManager] lobby0 has no template Missing"));
    const auto lost = SceneManager::LoadSceneAsync(&canvas, info);
    // Destroyed while the load is under way: it must still end, with null, or Finish would wait in
    // vain.
    Destroy(canvas);
    EXPECT_EQ(Finish(lost), nullptr);
}

TEST(SceneInfoObject, KeepsItsTreeInAFlatList) {
    SceneInfoObject object;
    EXPECT_EQ(object.GetSceneInfo().uniqueName, "");
    object.SetSceneInfo(Node("Root", "", true, {Node("A", "", true, {Node("A1")}), Node("B")}));
    std::string entries;
    for (const auto& entry : object.serializableSceneInfos)
        entries += entry.uniqueName + std::to_string(entry.childCount) + std::to_string(entry.indexOfFirstChild) + " ";
    // Each entry is a name, its number of children and the index of the first. A parent comes
    // before its children, so Root at 0 has 2 from 1, and A at 1 has 1 from 2. A leaf points at
    // the entry after itself.
    EXPECT_EQ(entries, "Root21 A12 A103 B04 ");
    const SceneInfo info = object.GetSceneInfo();
    EXPECT_EQ(info.children.at(0).children.at(0).uniqueName + info.children.at(1).uniqueName, "A1B");
    // Takes B away while Root still counts two children, so reading the tree runs past the list.
    object.serializableSceneInfos.pop_back();
    EXPECT_THROW(object.GetSceneInfo(), std::out_of_range);
}
