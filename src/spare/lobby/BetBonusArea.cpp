#include "app/objects/MetaObjectUtils.h"
#include "core/images/WebImageDownloader.h"
#include "lobby/ingame/BarView.h"
#include "state/games/Bets.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameNames.h"
#include "wire/messages/Common.h"

// What a season pass has to say about the bet. Its kinds differ only in their fields, which content sets.
namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// Comes when the room is ready and with each change of the bet, and goes when a turn begins.
class BetBonusControllerBase : public BarView {
    OBJECT(BetBonusControllerBase)

    bool isConsiderLuckySpin = false;  // it has another look for game spins
    bool isInstantDisplay = false;     // it goes by itself
    float displayingTime = 3;

    void ShowBetBonus() {
        const bool isLucky = isConsiderLuckySpin && CurrentSpinType() == SpinType::GameSpin;
        Show(!isLucky, isLucky);
        if (isInstantDisplay) CallLater("HideBetBonus", displayingTime);
    }
    void HideBetBonus() { Show(false, false); }

protected:
    void SetUp() override {
        OnGameEvent("ReadyGame", &BetBonusControllerBase::ShowBetBonus);
        OnCreditEvent("UpdatedTotalBetCredit", &BetBonusControllerBase::ShowBetBonus);
        OnGameEvent("BeginTurn", &BetBonusControllerBase::HideBetBonus);
    }

private:
    void Show(bool isActive, bool isLuckySpin) {
        CancelCalls();
        GetAnimator()->SetBool("isActive", isActive);
        GetAnimator()->SetBool("isLuckySpin", isLuckySpin);
    }
};
DESCRIBE(BetBonusControllerBase, BarView, FIELDS(isConsiderLuckySpin, isInstantDisplay, displayingTime),
         OPERATIONS(ShowBetBonus, HideBetBonus))

// Its place. Makes it out of the pass's bundle, once its pictures have come or failed.
class BetBonusAreaControllerBase : public View {
    OBJECT(BetBonusAreaControllerBase)

    std::string assetName;

protected:
    void SetUp() override {
        const EventRef event = GetMetaGameEventInfo(false);
        if (!event || event->type != ClientModels::EventInfoType::SEASON_PASS || !GetMetaGameEnterInfo()) return;
        bundleName = GetMetaBundleName(event, false);
        const auto images = GetMetaGameCommonWebImageList(event);
        requests = images.size();
        const auto answered = &BetBonusAreaControllerBase::OnAnswer;
        for (const std::string& url : images)
            WebImageDownloader::Instance()->LoadWebImage(
                url, CacheType::FileCache, false, Act<const std::string&>(answered), {}, {},
                Act<const WebImageDownloader::WebImageDownloadError&>(answered));
    }

private:
    void OnAnswer() {
        if (--requests > 0) return;
        const SceneObject* const made = MetaObjectUtils::MakePrefab(bundleName, assetName, sceneObject);
        if (made && !made->Get<BetBonusControllerBase>())
            Log::Warning("{} has not <BetBonusControllerBase> component.", made->name);
    }

    std::string bundleName;
    size_t requests = 0;
};
DESCRIBE(BetBonusAreaControllerBase, View, FIELDS(assetName))

}

}
