#pragma once

#include <memory>

#include "core/Namespaces.h"
#include "engine/object/Ref.h"

namespace RedoDoror {

// A load that the frames carry on, of a bundle or of the manifest. It goes on when nobody keeps it.
class AssetBundleLoadOperation {
public:
    bool IsDone() const { return isDone; }
    // From 0 to 1.
    float Progress() const { return progress; }
    // Why it failed; empty while it is under way and after a success.
    const std::string& GetError() const { return error; }

protected:
    friend class AssetBundleManager;
    void Finish(std::string failure = {}) {
        isDone = true;
        error = std::move(failure);
        if (error.empty()) progress = 1;
    }

    bool isDone = false;
    float progress = 0;
    std::string error;
};

class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
public:
    // The asset if it is there and a T, else null.
    template <class T>
    T* GetAsset() const {
        return asset ? asset->Cast<T>() : nullptr;
    }

private:
    friend class AssetBundleManager;
    std::string bundleName, assetName;
    const Class* kind = nullptr;
    Ref<Object> asset;
};

}
