/*
 * Shows how many finders and boosters the player has, and runs the ways to get more. Show is the
 * one place that draws the counts and buttons from the state; the shops and the club request call
 * it when they are through, and two meta events call it for changes made elsewhere. The two shops
 * and the two resting buttons share their code, and differ by the static Supply and Pause entries
 * that are passed in.
 */
#include "meta/hidden_objects/FinderSupplies.h"

#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/ShopScene.h"
#include "core/math/TweenUtils.h"
#include "core/text/StringTableUtils.h"
#include "events/AsyncActionUtils.h"
#include "meta/hidden_objects/HiddenPicture.h"
#include "meta/hidden_objects/SearchBars.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/metagames/HiddenObjects.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace HiddenObjects::Utils;
using ClientModels::HiddenUniverseBoosterType;
using ClientModels::ShopType;
using StringTableUtils::GetGlobalText;

// What is sold there: by a shop of its own, and after that by a variant of the lobby's.
struct FinderSupplies::Supply {
    const char* shop;
    bool (*isOpen)();
    // Besides its answer it tells through sellsCoins which side of the lobby's shop is to open.
    bool (*isBundleOpen)(bool& sellsCoins);
    ShopType coinBundles, gemBundles;
};
const FinderSupplies::Supply FinderSupplies::FINDERS{"Popup Hidden Objects Shop Scene", IsFinderShopEnabled,
                                                     IsFinderBundleShopEnabled, ShopType::COIN_WITH_HIDDEN_UNIVERSE,
                                                     ShopType::GEM_WITH_HIDDEN_UNIVERSE};
const FinderSupplies::Supply FinderSupplies::BOOSTERS{"Popup Hidden Objects Booster Shop Scene", IsBoosterShopEnabled,
                                                      IsBoosterBundleShopEnabled, ShopType::COIN_WITH_HOG_BOOSTER,
                                                      ShopType::GEM_WITH_HOG_BOOSTER};

// A button that has to rest after each use.
struct FinderSupplies::Pause {
    const char* button;
    const char *text, *restingText;  // their keys; the second has a place for the time that is left
    // The end of the rest is the sum of the two values, which are names of variables in
    // HiddenObjectsInfo.
    const char *last, *length;       // where the state has them
};
const FinderSupplies::Pause FinderSupplies::REQUEST{"Button Request", "HIDDEN_OBJECTS_MAIN_SCENE_REQUEST_TEXT",
                                                    "HIDDEN_OBJECTS_FINDER_REQUEST_COOLTIME_TEXT",
                                                    "lastFinderRequestTimestamp", "finderRequestCooltime"};
const FinderSupplies::Pause FinderSupplies::BONUS{"Button Bonus", "HIDDEN_OBJECTS_MAIN_SCENE_FINDER_BONUS_TEXT",
                                                  "HIDDEN_OBJECTS_FINDER_BONUS_COOLTIME_TEXT",
                                                  "lastVideoAdsClaimTimestamp", "videoAdsCooltime"};

// This number is the text's figure, the reward of the ad, and the switch for the bonus button,
// which is hidden at 0.
static int GetFreeFinders() { return ReadValue<int>(HiddenObjectsInfo(), "videoAdsFinderCount"); }

void FinderSupplies::SetUp() {
    OnClick("Button Finder Shop", [this] { return OpenShop(&FINDERS); });
    // Whether boosters are for sale is asked at the tap and not here, so a sale that begins or
    // ends while the view is open counts.
    OnClick("Item Area", [this] { return IsForSale(BOOSTERS) ? OpenShop(&BOOSTERS) : ExplainBoosters(); });
    OnClick("Button Request", &FinderSupplies::AskClub);
    OnClick("Button Bonus", &FinderSupplies::TakeFreeFinders);
    for (const char* const news : {"OnUpdateFinderCount", "OnUpdateItemCount"})
        OnMetaEvent(news, &FinderSupplies::Show);
    Show();
}

void FinderSupplies::Show() {
    const int finders = FinderCount(), most = MaxFinder();
    // The bar stops at full while the text still tells the real count: 60 finders of 50 fill the
    // bar, and read as 60 per 50.
    Find("Finder Gauge").SetFloat(std::min(NumberUtils::GetShare(finders, most), 1.0f));
    SetGlobalText("Finder Gauge/Text", "A_PER_B", finders, most);
    SetActive("Item Area", IsBoosterAvailable());
    SetActive("Button Finder Shop", IsForSale(FINDERS));
    for (const auto& [name, type] :
         {std::pair{"Spyglass", HiddenUniverseBoosterType::SPYGLASS},
          std::pair{"Sniper", HiddenUniverseBoosterType::SNIPER}, std::pair{"Brush", HiddenUniverseBoosterType::BRUSH}})
        SetText(fmt::format("Item Area/Text {}", name), DescribeBoosterCount(type, IsForSale(BOOSTERS)));
    // With as many finders as he can hold, the player can't ask for more, even when the button has
    // rested.
    ShowPause(REQUEST, untilRequest, finders < most);
    SetActive("Button Bonus", GetFreeFinders() > 0 && AdsUtils::IsFree(GetAd()));
    ShowPause(BONUS, untilFree, true);
}

void FinderSupplies::ShowPause(const Pause& pause, Countdown& until, bool isUseful) {
    // A use at 1000 with a length of 600 gives 1600 as the end. From 1600 on the button is rested,
    // as the comparison includes the end.
    const int64_t end =
        ReadValue<int64_t>(HiddenObjectsInfo(), pause.last) + ReadValue<int64_t>(HiddenObjectsInfo(), pause.length);
    const Element button = Find(pause.button), text = button.Find("Text");
    const bool isRested = end <= TimeUtils::GetTimeStamp();
    // Show runs again and again, so an earlier countdown may still be going. If it weren't
    // stopped, it could write its time over the text of a rested button.
    until.Stop();
    button.SetBool(isUseful && isRested);
    if (isRested) text.SetGlobalText(pause.text, GetFreeFinders());
    else until.Start(*this, end, ShowTimeIn(text, pause.restingText), Act<>(&FinderSupplies::Show));
}

bool FinderSupplies::IsForSale(const Supply& supply) {
    // Only the signature asks for this flag here; OpenShop is where it matters.
    bool sellsCoins = false;
    return supply.isOpen() || supply.isBundleOpen(sellsCoins);
}

Routine FinderSupplies::OpenShop(const Supply* supply) {
    // The supply is compared by its address. That works because the two supplies are static, which
    // also keeps the pointer valid through the waits below.
    if (supply == &FINDERS)
        co_await IAMRouter::ShowMessages(this, IAMRouter::Trigger::ENTER_HIDDEN_UNIVERSE_SHOP, GetContextId());
    bool sellsCoins = true;
    // If the shop of its own is closed, bought stays empty and the lobby's variant gets its turn
    // at once. The same happens when the player leaves the first shop without an answer; any
    // answer from it ends the visit.
    const Value bought = supply->isOpen() ? co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, supply->shop}) : Value();
    if (bought.IsNone() && supply->isBundleOpen(sellsCoins))
        co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine({.caller = sceneObject,
                                                                 .isCoinShop = sellsCoins,
                                                                 .coinShopType = supply->coinBundles,
                                                                 .gemShopType = supply->gemBundles});
    // Drawn again whatever has happened, as the finders, the boosters or the sales may have
    // changed meanwhile.
    Show();
    if (supply == &FINDERS)
        co_await IAMRouter::ShowMessages(this, IAMRouter::Trigger::CLOSE_HIDDEN_UNIVERSE_SHOP, GetContextId());
}

Task<bool> FinderSupplies::HasFinders(int needed) {
    if (FinderCount() >= needed) co_return true;
    // Whom a link has led here isn't sent to the shop on his first visit.
    if (IsForSale(FINDERS) && !HiddenUniverseUaFtueEnabled()) co_await OpenShop(&FINDERS);
    else co_await ShowMessage(GetGlobalText("HIDDEN_OBJECTS_POPUP_COLLECT_MORE_FINDERS_MESSAGE"));
    // Counted again, since a visit to the shop doesn't mean enough was bought. Who needs 5, has 3
    // and buys 1 still gets false.
    co_return FinderCount() >= needed;
}

Routine FinderSupplies::ExplainBoosters() {
    co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hog Booster Item Tutorial Scene"});
}

Routine FinderSupplies::AskClub() {
    // The request is posted, and answered, before the message opens, as its result is the
    // message's key. Who has no club doesn't reach the server.
    co_await ShowMessage(
        GetGlobalText(ClubUtils::IsClubber() ? co_await PostRequest() : "HIDDEN_OBJECTS_POPUP_NEED_JOIN_CLUB_MESSAGE"));
    if (HiddenUniverseUaFtueEnabled()) Ref(Get<PopupView>())->Close();  // whom a link has led here finds his club there
}

// Returns the key of what has come of it.
Task<const char*> FinderSupplies::PostRequest() {
    // The server's times replace the old ones, and Show below turns them into the resting button.
    const auto take = [](const ClientModels::HiddenUniverseRequestFinderResponse& answer) {
        HiddenObjectsInfo()->SetValue("lastFinderRequestTimestamp", answer.lastFinderRequestTimestamp);
        HiddenObjectsInfo()->SetValue("finderRequestCooltime", answer.hiddenUniverseFinderRequestCooltime);
    };
    const auto answer =
        co_await Ask(KorvaneClientAPI::RequestHiddenObjectsFinderRequest, {.clubId = Read<int64_t>("/me/clubId")},
                     {.refusals = {{ClientModels::Error::COOLTIME_NOT_YET_ERROR},
                                   {ClientModels::Error::HIDDEN_UNIVERSE_ALREADY_MAX_FINDER_ERROR},
                                   {ClientModels::Error::NOT_IN_CLUB_ERROR}},
                      .unlisted = Unlisted::GoOn,
                      .apply = take});
    Show();
    // The three listed refusals all leave answer empty, so the player gets the same message for
    // each of them.
    co_return answer ? "HIDDEN_OBJECTS_POPUP_REQUEST_POSTED_MESSAGE" : "HIDDEN_OBJECTS_POPUP_TRY_AGAIN_MESSAGE";
}

// One description serves both the check for showing the button and the payment itself, so they
// can't disagree on the placement or the reward.
AdsUtils::Offer FinderSupplies::GetAd() const {
    return {.placementVariableName = "hiddenUniverse",
            .triggerType = ClientModels::InAppMessageTriggerType::INHOUSE_ADS_FOR_HIDDEN_UNIVERSE,
            .rewardType = "finder",
            .rewardAmount = GetFreeFinders(),
            .contextId = GetContextId()};
}

Routine FinderSupplies::TakeFreeFinders() {
    // If the ad isn't seen through, nothing is claimed and the pause doesn't begin.
    if (!co_await AdsUtils::PayWithAd(this, GetAd())) co_return;
    const auto take = [](const ClientModels::HiddenUniverseVideoAdsClaimResponse& answer) {
        HiddenObjectsInfo()->SetValue("lastVideoAdsClaimTimestamp", answer.lastVideoAdsClaimTimestamp);
        HiddenObjectsInfo()->SetValue("videoAdsCooltime", answer.hiddenUniverseVideoAdsCooltime);
        // The count comes last, so that a redraw on "OnUpdateFinderCount" finds the new pause in
        // the state already.
        UpdateFinderCount(answer.finder);
    };
    co_await Ask(KorvaneClientAPI::RequestHiddenObjectsVideoAdsClaim, {.contextId = GetContextId()},
                 {.unlisted = Unlisted::Tell, .apply = take});
}

Routine FinderSupplies::FlyFinder(Vector2 from) {
    const Ref gauge = Find("Finder Gauge").GetObject();
    // The finder is made as a child of the gauge it flies to. This is only the show: the count
    // isn't touched here.
    const Ref finder = MetaObjectUtils::MakePrefab("mghiddenobjectscommon", "Hidden Objects In Game Finder", gauge);
    // Without the prefab the flight is left out, sound included.
    if (!finder) co_return;
    GSManager::Play("Meta_HOG_Finder_Obtain1");
    co_await AsyncActionUtils::ApplyMovement(this, finder, {from.x, from.y, 0}, gauge->WorldPosition(), 1.2f,
                                             TweenUtils::VectorTweenCollectMove);
    Destroy(finder);
}

DESCRIBE(FinderSupplies, View)

}
