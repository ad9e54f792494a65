#pragma once

#include "engine/content/Asset.h"

namespace Engine {

// A scene object with all below it that stays out of every scene and is there to be copied: Clone(*found->GetRoot()).
//
// Content refers to the scene object itself: "asset:Coin".
class Template : public Asset {
    OBJECT(Template)
    ~Template() override;

    void Decode(std::string_view data) override;
    void Load(std::string_view data, Content& content) override;
    bool IsUsed() const override;

    SceneObject* GetRoot() const { return root.get(); }

private:
    Json json;
    std::unique_ptr<SceneObject> root;
};

}
