/*
 * These tasks prepare the app while it starts: they install its own parts into the shared systems,
 * settle addresses and bundle timeouts, fill the main blackboard, and copy versions, a bundle hash
 * and the platform's name into graph variables. Most of them build on one small base that runs its
 * work and ends at once, so their order comes from the graph alone. What they settle lives in
 * singletons and on the blackboard, where later tasks find it. The timeout task reads values under
 * /values/misc, so these have to be there before it runs.
 */
#include "analytics/V3Analytics.h"
#include "app/slot_host/V3MetaSystem.h"
#include "app/text/KorvaneFormatProvider.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/json/BlackboardJson.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/host/MetaSystem.h"
#include "core/scenes/SceneManager.h"
#include "core/settings/ApplicationSettings.h"
#include "core/settings/ProductSettings.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "device/PurchaseManager.h"
#include "engine/content/BundleManifest.h"
#include "engine/content/RawFile.h"
#include "graph/tasks/InstantTask.h"
#include "net/KorvaneHTTP.h"
#include "state/Screens.h"
#include "state/social/Chat.h"

namespace Korvane::Tasks::Actions {

namespace {

// A task that is done as soon as it has begun.
class StartUpTask : public InstantTask {
protected:
    virtual void Run() = 0;
    // Derived tasks override Run and leave Perform alone. That also lets one task use another's
    // work as a plain step, as ClearMainBB does with InitMainBB::Run.
    void Perform() override { Run(); }
};

// Installs the app around the slot machines. It comes before the first machine, text and answer of the server.
class InitializeRedoDoror : public StartUpTask {
    OBJECT(InitializeRedoDoror)

protected:
    void Run() override {
        // Ownership of the new object passes to MetaSystem, and in the next line that of the other
        // to Analytics; the task itself keeps nothing.
        MetaSystem::InitializeMetaSystem(std::make_unique<V3MetaSystem>());
        Analytics::InitializeAnalytics(std::make_unique<V3Analytics>());
        StringTableUtils::customProvider = KorvaneFormatProvider::Format;
        // One strategy object is shared by the blackboard's own naming and by its serializer. If
        // the two differed, a key written through one could have another name when it is looked up
        // through the other.
        const auto naming = std::make_shared<SnakeToCamelCaseNamingStrategy>();
        BlackboardJson::SetCurrentNamingStrategy(naming);
        BlackboardJson::SetCurrentJsonSerializerStrategy({naming});
        // The asset is used right where it is loaded, so the "models" bundle has to be loadable by
        // the time this task runs.
        BlackboardJson::LoadSchema(AssetBundleManager::LoadAsset<RawFile>("models", "ContentsModels")->data, false);
    }
};
DESCRIBE(InitializeRedoDoror, ActionTask)

// Settles where the servers are. It comes before the first call to them.
class InitBaseURL : public StartUpTask {
    OBJECT(InitBaseURL)

    std::string info() const override { return "Init Base URL"; }

protected:
    void Run() override {
        auto& settings = *ApplicationSettings::Instance();
        AssetBundleManager::Instance()->baseFilePath = ApplicationSettings::GetStreamingBundlePath();
        // An address from the device replaces the one in the settings only where it isn't empty.
        // The two are settled apart: a device that gives only a chat address changes
        // chattingApiUrl and leaves apiUrl as configured.
        if (const std::string url = NativeHelper::GetServerBaseUrl(); !url.empty()) settings.apiUrl = url;
        if (const std::string url = NativeHelper::GetChattingUrl(); !url.empty()) settings.chattingApiUrl = url;
        // This comes last, so that whatever it reads of the settings already holds the final
        // addresses.
        KorvaneHTTP::Initialize();
    }
};
DESCRIBE(InitBaseURL, ActionTask)

class GetBaseURL : public StartUpTask {
    OBJECT(GetBaseURL)

    Parameter<std::string> url;

    std::string info() const override { return "Get Base URL"; }

protected:
    // This is the device's own value and not settings.apiUrl. It is empty where the device names
    // no server, even though InitBaseURL then keeps the configured address in use.
    void Run() override { url = NativeHelper::GetServerBaseUrl(); }
};
DESCRIBE(GetBaseURL, ActionTask, FIELDS(url))

// What a session begins with.
class InitMainBB : public StartUpTask {
    OBJECT(InitMainBB)

protected:
    void Run() override {
        Blackboard* const main = MainBlackboard::Get();
        // Keys that are missing are created and those that exist are overwritten. Running the task
        // again therefore resets just these flags and the three keys below; other keys keep their
        // values, which is why ClearMainBB exists.
        const std::pair<const char*, bool> flags[] = {
            {"isPossibleUpdateNavi", true}, {"inGame", false},       {"isEarlyAccess", false},
            {"isSimpleMenuButtons", false}, {"sessionAlive", false}, {"facebookLikeEnabled", true},
            {"rateUsEnabled", true},        {"isSpin", false},
        };
        for (const auto& [name, value] : flags) BlackboardUtils::SetOrCreateValue(main, name, value);
        BlackboardUtils::SetOrCreateValue(main, "chatType", ChattingType::Normal);
        // The previous state gets a value too, so that whoever compares the two before the first
        // change of scene finds both present and equal.
        for (const char* const name : {"currentSceneState", "prevSceneState"})
            BlackboardUtils::SetOrCreateValue(main, name, SceneState::LOGIN);
    }
};
DESCRIBE(InitMainBB, ActionTask)

// The same when a session has left something behind.
class ClearMainBB : public InitMainBB {
    OBJECT(ClearMainBB)

protected:
    void Run() override {
        // Clearing has to come first. The other way round it would take away the defaults that
        // InitMainBB::Run has just set.
        BlackboardUtils::ClearBlackboard(MainBlackboard::Get());
        InitMainBB::Run();
    }
};
DESCRIBE(ClearMainBB, InitMainBB)

// How long the server lets bundles take.
class InitApplicationSettings : public StartUpTask {
    OBJECT(InitApplicationSettings)

protected:
    void Run() override {
        auto& settings = *ApplicationSettings::Instance();
        // Each branch changes one setting. With the flag on, a value of 30 makes the timeout 30.0
        // seconds and asyncLoadBundleTimeoutEnabled keeps what it had; with the flag off, the
        // timeout is disabled and its number stays as it was.
        if (BlackboardUtils::FindValue<bool>("/values/misc/CLIENT_ASSET_DOWNLOAD_RETRY_ENABLED"))
            settings.asyncLoadBundleTimeout = static_cast<float>(
                BlackboardUtils::FindValue<int>("/values/misc/CLIENT_ASSET_DOWNLOAD_RETRY_TIMEOUT_SEC"));
        else settings.asyncLoadBundleTimeoutEnabled = false;
    }
};
DESCRIBE(InitApplicationSettings, ActionTask)

// Makes an object that lasts as long as the agent, once.
class InitBundlePrefab : public InstantOn<SceneObject> {
    OBJECT(InitBundlePrefab)

    Parameter<std::string> bundleName, assetName, parentName;
    Parameter<bool> combineApplicationType;

    std::string info() const override {
        return "Initialize Bundle Prefab " + assetName.Text() + " on " + parentName.Text();
    }

protected:
    void Perform() override {
        // The exchange returns the old flag and sets it in the same step: the first run gets false
        // and loads, later runs get true and do nothing. It is set before the load begins, so a
        // load that fails isn't tried again. The flag belongs to this task object, so a second
        // task with the same names loads for itself.
        if (!std::exchange(isInit, true)) {
            SceneInfo info;
            info.bundleName = ApplicationSettings::MakeApplicationBundleName(bundleName.Get(), combineApplicationType);
            // The asset's name also serves as the unique name, so two tasks that name the same
            // asset ask for the same unique name, whatever their bundles or parents are.
            info.assetName = info.uniqueName = assetName;
            info.parentName = parentName;
            info.activate = true;
            SceneManager::LoadScene(agent.Get(), info);
        }
    }

private:
    bool isInit = false;
};
DESCRIBE(InitBundlePrefab, InstantTask, FIELDS(bundleName, assetName, parentName, combineApplicationType))

class ClearPlayerPrefs : public StartUpTask {
    OBJECT(ClearPlayerPrefs)

    std::string info() const override { return "Clear Player Preferences"; }

protected:
    void Run() override { PurchaseManager::ClearPreferences(); }
};
DESCRIBE(ClearPlayerPrefs, ActionTask)

class GetAssetBundleHash : public StartUpTask {
    OBJECT(GetAssetBundleHash)

    Parameter<std::string> bundleName, saveAs;

    std::string info() const override { return "Save Asset Bundle Hash " + bundleName.Text() + " as " + saveAs.Text(); }

protected:
    // 128 bits of it, as much as a server expects.
    void Run() override { saveAs = AssetBundleManager::Instance()->manifest->GetHash(bundleName.Get()).substr(0, 32); }
};
DESCRIBE(GetAssetBundleHash, ActionTask, FIELDS(bundleName, saveAs))

// What the app says of itself.
class GetClientVersion : public StartUpTask {
    OBJECT(GetClientVersion)

    Parameter<std::string> saveAs;

    std::string info() const override { return "Get Client Version in Application Settings"; }

protected:
    void Run() override { saveAs = ApplicationSettings::Instance()->clientVersion; }
};
DESCRIBE(GetClientVersion, ActionTask, FIELDS(saveAs))

class GetClientVersionNumber : public StartUpTask {
    OBJECT(GetClientVersionNumber)

    Parameter<int> saveAs;

    std::string info() const override { return "Get Client Version Number in Application Settings"; }

protected:
    // A number can be compared by size, which the text from GetClientVersion can't: as numbers 10
    // is above 9, but as texts "10" sorts before "9".
    void Run() override { saveAs = ApplicationSettings::GetClientVersionNumber(); }
};
DESCRIBE(GetClientVersionNumber, ActionTask, FIELDS(saveAs))

class GetProductVersion : public StartUpTask {
    OBJECT(GetProductVersion)

    Parameter<std::string> saveAs;

    std::string info() const override { return "Get Product Version in Application Settings"; }

protected:
    // This comes from ProductSettings, a different singleton from the one that holds
    // clientVersion, so the two versions can differ.
    void Run() override { saveAs = ProductSettings::Instance()->productVersion; }
};
DESCRIBE(GetProductVersion, ActionTask, FIELDS(saveAs))

class GetPlatformString : public StartUpTask {
    OBJECT(GetPlatformString)

    Parameter<std::string> saveAs;

    std::string info() const override { return saveAs.Text() + " = PlatformName"; }

protected:
    void Run() override { saveAs = ApplicationSettings::GetClientOs(); }
};
DESCRIBE(GetPlatformString, ActionTask, FIELDS(saveAs))

}

}
