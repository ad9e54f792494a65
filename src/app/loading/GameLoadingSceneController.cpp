/*
 * Supplies the steps from a chosen game to its loaded scenes, its tutorial and its spin speed. The
 * graph sets their order, and blackboard keys tie them together. ReadEnterGameInfo has to run
 * first, because the download list, the content scene and the spin speed step read what it writes.
 * The loaders of the game's scenes share LoadSceneAsync, which stores the result under the name
 * given; the tutorial looks for its caller under "_gameScene".
 */
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/object/World.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/movement/SpinSequenceObject.h"
#include "state/metagames/HiddenObjects.h"
#include "state/rules/NumberUtils.h"

namespace Korvane {

using BlackboardQueryUtils::StateValue;
using ClientModels::GameType;
using ClientModels::Orientation;

// The steps of entering a game, which the graph of the loading screen takes. The scenes that it loads stay inactive,
// and stand in its blackboard under the names that the graph gives.
class GameLoadingSceneController : public Component {
    OBJECT(GameLoadingSceneController)

    void OnCreate() override { mBlackboard = Blackboard::Of(*sceneObject); }

    // What the player has chosen, for the graph.
    void ReadEnterGameInfo() {
        // The title doubles as the name of the game's bundle: it is put on the download list here,
        // and LoadContentSceneAsync loads from it.
        const std::string title = StateValue<std::string>{"/enterGameInfo/gameTitle"}();
        Write("_gameTitle", title);
        // A new list with one entry, so AddMetaGameDownloadList has to come later, or its addition
        // is lost.
        Write("downloadList", List<std::string>{title});
        Write("gameId", StateValue<int>{"/enterGameInfo/gameId"}());
        Write("targetRoomId", StateValue<std::string>{"/enterGameInfo/targetRoomId"}());
        Write("gameType", StateValue<GameType>{"/enterGameInfo/gameType", GameType::UNKNOWN}());
    }
    void AddMetaGameDownloadList() {
        // Nothing is written back: the addition relies on the List that was read sharing its
        // elements with the one in the blackboard.
        if (BlackboardQueryUtils::IsHiddenObjectsActive())
            Read<List<std::string>>("downloadList").push_back("mghiddenobjectscommon");
    }
    Orientation GetOrientation() const {
        // Landscape is only the fallback for a missing value. A stored UNKNOWN is returned as it
        // is, and the loaders below then mostly load nothing.
        return StateValue<Orientation>{"/enterGameInfo/orientation", Orientation::LANDSCAPE}();
    }

    Routine LoadInGameSceneAsync(GameType gameType, Orientation orientation, std::string saveAs) {
        // Video poker and keno ignore the orientation, so keno in portrait still gets "In Game
        // Scene Slot". For the other types UNKNOWN loads nothing and leaves saveAs unwritten,
        // while PORTRAIT takes the vertical scene.
        const char* scene = "In Game Scene Slot";
        if (gameType == GameType::VIDEO_POKER) scene = "In Game Scene Video Poker";
        else if (gameType != GameType::KENO && orientation == Orientation::UNKNOWN) co_return;
        else if (gameType != GameType::KENO && orientation == Orientation::PORTRAIT)
            scene = "In Game Vertical Mode Scene Slot";
        co_await LoadSceneAsync(MetaStringDefine::LOBBY_BUNDLE_NAME(), scene, "Main Canvas/Area", saveAs);
    }
    Routine LoadContentSceneAsync(Orientation orientation, std::string saveAs) {
        // Ends without writing saveAs, so a later step can't count on the key being there.
        if (orientation == Orientation::UNKNOWN) co_return;
        co_await LoadSceneAsync(Read<std::string>("_gameTitle"), "Game Contents Scene", "Game Canvas", saveAs);
    }
    Routine LoadSceneAsync(std::string bundleName, std::string assetName, std::string root, std::string saveAs) {
        const auto scene =
            co_await MetaPopupUtils::OpenPopupCoroutine(bundleName, assetName, World::Current().Find(root));
        // Written even when no scene came back, so whoever reads the key has to test it for null.
        if (!saveAs.empty()) Write(saveAs, scene);
    }
    Routine LoadTutorialSceneAsync(Orientation orientation) {
        const auto tutorial = co_await MetaObjectUtils::MakeSceneCoroutine(
            MetaStringDefine::LOBBY_BUNDLE_NAME(),
            orientation == Orientation::PORTRAIT ? "In Game Tutorial Portrait Scene" : "In Game Tutorial Scene",
            World::Current().Find("Anchor/Right Event"));
        if (!tutorial) co_return;
        // The tutorial is tied to the game scene before it is activated, so that what runs on
        // activation already finds its caller. Unlike the scenes above, it is switched on here.
        MetaObjectUtils::SetCalleeCaller(*tutorial, Read<Ref<SceneObject>>("_gameScene"));
        tutorial->SetActive(true);
    }
    Routine CreateVecticalObjAsync(std::string assetName, std::string name, std::string parentName) {
        const auto made = co_await MetaObjectUtils::MakePrefabCoroutine(MetaStringDefine::LOBBY_BUNDLE_NAME(),
                                                                        assetName, World::Current().Find(parentName));
        if (made) made->name = name;
    }

    // Speeds the reels up where the server offers that and the player wants it.
    void OnUpdateSpinSequenceData() {
        // Needs the content's data, so it has to run after the content scene is loaded. Other
        // types of game, and a game without such data, leave without a log entry.
        if (Read<GameType>("gameType") != GameType::SLOT_MACHINE || !ContentCustomData::Instance()) return;
        const Ref<SpinSequenceSource> source = ContentCustomData::GetSpinSequence();
        if (!source) return Explain("SpinSequence is null");
        // A game may bring another kind of source; only a SpinSequenceObject has the scales set
        // below.
        auto* const sequence = source->Cast<SpinSequenceObject>();
        if (!sequence) return Explain("SpinSequenceObject is null");

        // The server's default counts only until a choice is stored. With a default of true and no
        // "TURBO_SPIN" the result is 1 and the boost applies; a stored 0 turns it off.
        // "activeSpinSpeedBoost" must be on in either case.
        const bool byDefault = Speed<bool>("activeSpinSpeedBoostUserDefaultOption");
        if (!Speed<bool>("activeSpinSpeedBoost") || Preferences::Current().GetInt("TURBO_SPIN", byDefault) != 1)
            return Explain("SpinSpeedBoost is not active");
        const auto scale = [](const char* numerator) {
            return static_cast<float>(NumberUtils::GetMultiplierFromNumerator(Speed<int>(numerator)));
        };
        sequence->type = 1;
        sequence->UpdateScaler(scale("manualSpinDelayNumerator"), scale("manualReelStopDelayNumerator"),
                               scale("autoSpinDelayNumerator"), scale("autoReelStopDelayNumerator"));
    }

private:
    template <class T>
    static T Speed(const std::string& name) {
        // A missing variable reads as false or 0, so the boost stays off while the server sends
        // nothing.
        return BlackboardUtils::FindVariable<T>("/slotBaseSpinSpeedScale/" + name).Or(T());
    }
    static void Explain(std::string_view why) {
        // Shown only with system logging on: a boost that is switched off is an ordinary outcome,
        // though it is logged as an error.
        if (ApplicationSettings::LogSystem()) Log::Error("{}", why);
    }

    template <class T>
    T Read(std::string_view key) const {
        return mBlackboard->GetValue<T>(key);
    }
    void Write(std::string_view key, const auto& value) const {
        BlackboardUtils::SetOrCreateValue(mBlackboard.Get(), key, value);
    }

    Ref<Blackboard> mBlackboard;
};

DESCRIBE(GameLoadingSceneController, Component,
         OPERATIONS(ReadEnterGameInfo, AddMetaGameDownloadList, GetOrientation, LoadInGameSceneAsync,
                    LoadContentSceneAsync, LoadSceneAsync, LoadTutorialSceneAsync, CreateVecticalObjAsync,
                    OnUpdateSpinSequenceData))

}
