/*
 * Lets tests write assets and scenes as JSON instead of loading them from files. StageTest hands
 * its WrittenAssets to the content reader, which asks it for assets by name through Load and for
 * assets written in place through Make. A test adds its assets first, builds objects that refer to
 * them, and then moves the world on with Frames. EventDiary collects what bound events report, to
 * be compared as one string.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "engine/content/SceneFile.h"
#include "engine/describe/FindClass.h"
#include "engine/object/World.h"

namespace RedoDoror {

// Assets as content writes them: by a name, or where they are used.
class WrittenAssets : public AssetSource {
public:
    template <class T = Asset>
    T& Add(const std::string& name, std::string_view json) {
        Content content(name, this);
        // Adding a name again replaces what it finds from now on. The older asset stays in made,
        // so references to it remain valid.
        return *Ref((named[name] = Make(T::StaticClass(), Json::Parse(json), content))->template Cast<T>());
    }

    // Finds what has been added so far. An unknown name and an asset of another class both give
    // null.
    Asset* Load(const Class& kind, std::string_view name) override {
        const auto found = named.find(std::string(name));
        return found != named.end() && found->second->GetClass().IsA(kind) ? found->second : nullptr;
    }
    // The field "type" chooses a class that fits the wanted kind; without it the kind itself is
    // made. A type that isn't found throws.
    Asset* Make(const Class& kind, const Json& json, Content& content) override {
        const Class* const type = json.Find("type") ? FindClass(json["type"].Text(), kind) : &kind;
        if (!type) throw std::runtime_error("there is no " + json["type"].Text());
        // The asset is owned before it loads, so nothing leaks if loading throws. Loading may add
        // further assets to the vector; that moves the owning pointers and not the assets, so this
        // pointer stays good.
        Asset* const asset = made.emplace_back(type->Make())->Cast<Asset>();
        asset->Load(json.Write(), content);
        return asset;
    }

private:
    std::vector<std::unique_ptr<Object>> made;
    std::map<std::string, Asset*> named;
};

// Keeps what events that content binds have told it.
class EventDiary : public Component {
    OBJECT(EventDiary)

    void Note(std::string what) { notes += what + ' '; }
    // Empties the diary, so that the next call tells only what is new.
    std::string Take() { return std::exchange(notes, {}); }

private:
    std::string notes;
};

// A world whose objects and assets are written as content.
struct StageTest : testing::Test {
    // Faults in the content fail the test but don't end it, and the object is returned all the
    // same.
    SceneObject& Build(std::string_view json, SceneObject* parent = nullptr) {
        Content content("test", &assets);
        SceneObject& object = BuildSceneObject(Json::Parse(json), parent, content);
        EXPECT_EQ(content.GetFaults(), 0);
        return object;
    }
    void Frames(int count, double seconds = 0.02) {
        while (count-- > 0) world.Frame(seconds);
    }
    // On whichever component of the object has the operation.
    static void Do(SceneObject& object, std::string_view operation, const Json& with = {}) {
        Send(object, operation, with);
    }

    // Must stay above world: members are destroyed in reverse order, so the objects go while the
    // assets that they refer to still exist.
    WrittenAssets assets;
    World world;
};

}
