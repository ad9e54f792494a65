#include "blackboard/BlackboardUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "engine/text/Utf8.h"
#include "graph/tasks/InstantTask.h"

// How texts get into the string tables: a table is loaded in English, and what there is in other languages or in
// downloaded bundles goes over it.
namespace RedoDoror::Tasks::Actions {

namespace {

// The name that texts in the language of the app have in their bundle.
std::string InAppLanguage(const std::string& assetName) {
    return ApplicationSettings::GetSystemLanguage() + "_" + assetName;
}

// Returns whether the bundle has them.
bool Update(StringTableType type, const std::string& bundle, const std::string& asset, bool clears = false) {
    const auto* const source = AssetBundleManager::LoadAsset<StringTableObject>(bundle, asset);
    if (!source) return false;
    Blackboard* const table = StringTable::Get(type);
    if (table && clears) table->Clear();
    for (const auto& [key, value] : source->stringTable) BlackboardUtils::SetOrCreateValue(table, key, value);
    return table;
}

// Replaces a table. When there is nothing to replace it with, it stays.
class LoadStringTable : public InstantTask {
    OBJECT(LoadStringTable)

    Parameter<std::string> bundleName;
    Parameter<std::string> assetName;
    Parameter<bool> combineApplicationType;      // the bundle is that of this variant of the app
    Parameter<bool> combineApplicationLanguage;  // the texts are in the language of the app
    StringTableType type = StringTableType::Global;

    std::string info() const override { return "Load " + GetAssetName(); }

protected:
    void Perform() override {
        const auto bundle = ApplicationSettings::MakeApplicationBundleName(bundleName.Get(), combineApplicationType);
        FailUnless(Update(type, bundle, GetAssetName(), true));
    }

private:
    std::string GetAssetName() const { return combineApplicationLanguage ? InAppLanguage(assetName) : assetName.Get(); }
};
DESCRIBE(LoadStringTable, InstantTask,
         FIELDS(bundleName, assetName, combineApplicationType, combineApplicationLanguage, type))

// Adds the texts of a bundle if that is one of those that have been downloaded.
class UpdateStringTable : public InstantTask {
    OBJECT(UpdateStringTable)

    Parameter<List<std::string>> dlcList;
    Parameter<std::string> bundleName;
    Parameter<std::string> assetName;
    StringTableType type = StringTableType::Global;

    std::string info() const override { return "Update " + InAppLanguage(assetName); }

protected:
    void Perform() override {
        const auto bundle = ApplicationSettings::MakeApplicationBundleName(bundleName.Get());
        if (dlcList.Get().Contains(bundle)) Update(type, bundle, InAppLanguage(assetName));
    }
};
DESCRIBE(UpdateStringTable, InstantTask, FIELDS(dlcList, bundleName, assetName, type))

// Adds the texts in the language of the device, if the bundle has them.
class UpdateStringTableFromDeviceLanguage : public InstantTask {
    OBJECT(UpdateStringTableFromDeviceLanguage)

    Parameter<std::string> bundleName;
    StringTableType type = StringTableType::Global;

    std::string info() const override { return "Update String Table(" + GetAssetName() + ")"; }

protected:
    void Perform() override {
        Update(type, ApplicationSettings::MakeApplicationBundleName(bundleName.Get()), GetAssetName());
    }

private:
    static std::string GetAssetName() { return ToLower(ApplicationSettings::GetDeviceLanguage()); }
};
DESCRIBE(UpdateStringTableFromDeviceLanguage, InstantTask, FIELDS(bundleName, type))

}

}
