/*
 * Plays the two kinds of deal once the server has accepted their entry: each loads its bundles
 * through a shared loading popup, hands the game its values, waits for it and tells the rest of
 * the client when it is entered and left. The hidden object deal answers through its popup and may
 * ask for the next entry, with its prizes gathering on the agent's board in between. The raid deal
 * reports through callbacks sent to the agent's object instead. Values have to be on a scene's
 * board before the scene is opened.
 */
#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "events/Trigger.h"
#include "social/inbox/InboxRectController.h"
#include "social/inbox/cells/InboxCellKind.h"
#include "state/metagames/PrizeLists.h"
#include "views/PopupView.h"

// Entries that are a play of another game: of hidden objects, or of the boss raid. Each game comes in a bundle of its
// own, with a loading scene. That of the raid tells its caller when the game has begun, and again when it is over.
namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// The deal's first scene, not open yet. None when the bundles couldn't be had.
Task<Ref<SceneObject>> MakeCommonBundleLoadingCoroutine(InboxCellKind::Agent agent, std::string bundle,
                                                        std::string scene, List<std::string> moreBundles = {}) {
    // The next scene isn't opened at once, so the popup answers with it and the caller can still
    // fill its board.
    const Value loaded = co_await agent->ShowPopup(
        "Popup Bundle Loading Scene",
        {{"bundle", bundle}, {"bundles", moreBundles}, {"nextScene", scene}, {"openNextSceneInstantly", false}});
    if (loaded.IsNone()) Log::Warning("The inbox has failed to load \"{}\".", scene);
    co_return loaded.IsNone() ? nullptr : loaded.To<Ref<SceneObject>>();
}

// Each call makes its own trigger and so takes one callback. Two steps of a game need two calls,
// in their order.
Task<Value> NextCallback(InboxCellKind::Agent agent) {
    EventTrigger called(agent->sceneObject, std::string(EventSender::ON_CALLEE_CALLBACK));
    co_await WaitUntilTrigger(&called);
    co_return called.EventData->value;
}

// Whether the game has begun.
Task<bool> EnterDeal(InboxCellKind::Agent agent, Ref<SceneObject> loading, PopupValues values) {
    // The values were taken by copy, so these two go to the scene without changing the caller's
    // list. The caller is what the callbacks are sent to.
    values.insert(values.end(), {{"isEnter", true}, {"caller", Ref(agent->sceneObject)}});
    for (const auto& [key, value] : values)
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(*loading), key, value, *value.GetType());
    // Made before the scene opens, so that a failure during loading is noted. It is only read
    // after the callback, which is what ends the wait.
    EventTrigger failed(agent->sceneObject, "OnLoadingFail");
    MetaPopupUtils::OpenPopup(loading);
    co_await NextCallback(agent);
    co_return !failed.IsTrigger();
}

// Shows the sum of a run of deals. A run with a single prize gets no total: with a count of 1 it
// returns here, with 2 or more the popup comes and is waited for.
Routine MakeTotalResultPopupCoroutine(InboxCellKind::Agent agent) {
    Blackboard* const prizes = &agent->Board();
    if (GetHogDealTotalPrizeCount(prizes) < 2) co_return;
    co_await agent->ShowPopup("Popup Contents Total Result Scene",
                              {{"prizeList", BlackboardUtils::FindValue(prizes, "prizeList")},
                               {"jackpotTypeList", BlackboardUtils::FindValue(prizes, "jackpotTypeList")},
                               {"_isFromHogDeal", true}});
}

// The game adds its prize to its caller's lists, and ends with whether the next deal follows. What it can't show, the
// server pays at the next login.
Routine PlayHogDeal(InboxCellKind::Agent agent) {
    // The lists live on the agent's board and outlast one deal. Clearing them only at the first
    // reward lets a run of three deals end with the prizes of all three, and keeps those of an
    // earlier run out.
    if (agent->IsFirstReward()) ClearHogDealTotalPrizeInfo(&agent->Board());
    constexpr const char* BUNDLE = "mghogdealcontents";
    const auto loading =
        co_await MakeCommonBundleLoadingCoroutine(agent, BUNDLE, "Hog Deal Loading Scene", {"mghiddenobjectscontents"});
    if (!loading) co_return;
    MetaPopupUtils::OpenPopup(loading);
    // No answer and false count alike: the game isn't loaded, and the routine ends before anything
    // has been told that a game was entered.
    const Value isReady = co_await PopupView::AnswerOf(loading);
    const Ref game = !isReady.IsNone() && isReady.To<bool>()
                         ? MetaPopupUtils::LoadPopup({BUNDLE, "Hog Deal In Game Scene"})
                         : nullptr;
    if (!game) co_return;
    // The game's board is filled and its caller set while the scene is still closed, so the game
    // finds both when it starts.
    Blackboard* const board = Blackboard::Of(*game);
    BlackboardUtils::CopyBlackboardVariables(agent->GetResponseInfo(), board);
    // The entry being played is not counted: a group of 3 leaves 2.
    BlackboardUtils::SetOrCreateValue(board, "remainingCount", agent->CellData().groupCount - 1);
    MetaObjectUtils::SetCalleeCaller(*game, agent->sceneObject);
    // Paired with the leave event below. The early returns are all above this line, so neither is
    // sent without the other.
    EventSender::SendGlobalMetaEvent({"OnEnterMetaGame"});
    MetaPopupUtils::OpenPopup(game);
    const Value answer = co_await PopupView::AnswerOf(game);
    // A game closed without an answer counts as the end of the run, which leads to the total.
    const bool goesOn = !answer.IsNone() && answer.To<bool>();
    EventSender::SendGlobalMetaEvent({"OnLeaveMetaGame"});
    // The next entry is accepted by the agent, not here, so this routine ends and the prizes stay
    // on the board for the next one.
    if (goesOn) EventSender::SendEvent(agent->sceneObject, {"AcceptNextInboxItem", 0, false});
    else co_await MakeTotalResultPopupCoroutine(agent);
}

Routine PlayBossRaidDeal(InboxCellKind::Agent agent) {
    using StringTableUtils::GetGlobalText;
    const Ref response = agent->GetResponseInfo();
    const int themeId = ReadValue<int>(response, "themeId");
    const List<std::string> shared{GetGlobalText("BOSS_RAIDERS_ASSET_COMMON_SHARED")};
    // The theme's number is part of the bundle's name: theme 7 appends "7" to the text from the
    // table.
    const auto loading = co_await MakeCommonBundleLoadingCoroutine(
        agent, GetGlobalText("BOSS_RAIDERS_ASSET_COMMON_DEAL") + std::to_string(themeId),
        "Boss Raiders Deal Loading Scene", shared);
    const PopupValues values{{"_biContextID", BiEventUtils::GenerateContextID()},
                             {"enterType", "inbox"},
                             {"themeId", themeId},
                             {"dealSpinCount", ReadValue<int>(response, "spinCount")},
                             {"dealUuid", ReadValue<std::string>(response, "dealUuid")}};
    // The order matters: EnterDeal dereferences the scene, so it may run only when there is one.
    // If loading failed on either side, no enter event is sent.
    if (!loading || !co_await EnterDeal(agent, loading, values)) co_return;
    EventSender::SendGlobalMetaEvent({"OnEnterMetaGame"});
    // EnterDeal has used up the first callback, which came when the game began. This one waits for
    // the second.
    co_await NextCallback(agent);
    EventSender::SendGlobalMetaEvent({"OnLeaveMetaGame"});
    EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"});  // the hits that are left are in the inbox again
}

// Fills the place for the count in the entry's text, with the size of the group worded by the
// string table.
void CountHogDeals(InboxCellData& cell) {
    cell.Fill("group_count", cell.Words("INBOX_ITEM_HOG_DEAL_GROUP", cell.groupCount));
}

void CountBossRaidDeals(InboxCellData& cell) {
    cell.Fill("group_count", cell.Words("INBOX_ITEM_BOSS_RAIDERS_DEAL_GROUP", cell.groupCount));
}

}

// It has no check of its own before the server is asked, so accepting goes straight to the request
// and then to the game.
const InboxCellKind InboxCellDataHogDeal{
    .button = "PLAY2", .icon = InboxIconType::HOG_DEAL, .describe = CountHogDeals, .onAcceptSuccess = PlayHogDeal};

const InboxCellKind InboxCellDataDidaRuvevozDeal{.button = "PLAY2",
                                                 .icon = InboxIconType::DIDARUVEVOZ_DEAL,
                                                 .describe = CountBossRaidDeals,
                                                 .onAcceptSuccess = PlayBossRaidDeal};

}
