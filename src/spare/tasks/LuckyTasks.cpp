/*
 * Declares the server requests of the lucky spin and lucky five as a table, and the graph actions
 * that surround the lucky spin. A row of the table joins a task name and an API call with the
 * parameters to send and the steps that take the answer. For the spin, TakeLuckySpin passes the
 * cooltime and the reel stops on to the content blackboard. InitLuckySpinsScene prepares the
 * result screen, whose two buttons turn clicks into graph events; from there the graph can collect
 * either the free spins or the coins.
 */
#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/host/MetaSystem.h"
#include "core/settings/ApplicationSettings.h"
#include "events/EventSender.h"
#include "graph/GraphOwner.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"
#include "net/KorvaneClientAPI.h"
#include "state/PlayerRecord.h"
#include "state/games/FreeSpins.h"
#include "state/metagames/LuckyFive.h"
#include "state/metagames/LuckySpin.h"
#include "state/metagames/MetaGames.h"
#include "tasks/server/Serve.h"
#include "ui/context/ContextProperties.h"
#include "ui/context/ContextUtils.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"
#include "wire/messages/Play.h"

// The lucky spin, which wins free spins or coins, and lucky five.
namespace Korvane::Tasks::Actions::ClientAPI {

using namespace ClientModels;
using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;

namespace {

// Stops the reels where the server says.
void TakeLuckySpin(GameSpinCollectFreeResponse& answer) {
    // Taken from each answer, even one without a spin result; the content blackboard changes only
    // when there is a result.
    LuckySpin::TakeCooltime(answer);
    if (const auto& result = answer.gameSpinResult) {
        Blackboard* const content = ContentBlackboard::Get();
        SetOrCreateValue(content, "congratulationEffect", result->congratulationEffect);
        // The order of the list is what assigns the stops: first the game, then the spin count,
        // then the bet scale.
        SetOrCreateValue(GetOrCreateBlackboard(content, "spin"), "outputList",
                         List<int>{result->gameIdReelIndex, result->spinCountReelIndex, result->betScaleReelIndex});
    }
}

// None, and so no request, while the server doesn't run it.
Value GetLuckyFiveEvent() {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::LUCKY_FIVE, true);
    return event ? Value(event->id) : Value();
}

// clang-format off
const ServerTask LUCKY_TASKS[] = {
    {"RequestLuckySpin", "Request Lucky Spin", KorvaneClientAPI::LuckySpinBonus, {},
        {Into(""), TakeLuckySpin, Into("./")},
        {.known = {{Error::COOLTIME_NOT_YET_ERROR, "ERROR_COOLTIME_NOT_YET", false}}}},
    {"RequestLuckyFiveResult", "Request Lucky Five Result", KorvaneClientAPI::LuckyFiveResult,
        {{"eventId", GetLuckyFiveEvent}}, {Into("response")}},
    {"RequestLuckyFiveWinList", "Request Lucky Five Win List", KorvaneClientAPI::LuckyFiveWinList,
        {{"eventId", GetLuckyFiveEvent}}, {Into("winListResponse")}},
    {"RequestLuckyFiveClaim", "Request Lucky Five Claim", KorvaneClientAPI::LuckyFiveClaim,
        {{"eventId", GetLuckyFiveEvent}}, {CheckAgent, LuckyFiveClaim, EarnCoins, SyncUser}},
};
// clang-format on
const ServerTasks<LUCKY_TASKS> LUCKY_CLASSES;

ACTION(InitLuckySpin, "Init Lucky Spin") { CreateLuckySpinReelStripsBB(); };

// Reads gameSpinResult from the blackboard, so the answer of a lucky spin has to be there before
// this runs.
ACTION(ApplyLuckySpinCollectGameSpin, "Apply Lucky Spin. Collect Game Spin") {
    AddGameSpinCount(FindValue<int>("./gameSpinResult/gameId"), FindValue<int>("./gameSpinResult/addedSpinCount"));
};

// Takes coins in place of the free spins. `earnCredit` may be a variable that the answer writes.
ACTION(RequestLuckySpinCollectCoin, "Request Lucky Spin Collect Coin", Out<int64_t> earnCredit) {
    // The lambda copies the handle of the variable, not its amount, and reads it only when its
    // step comes, after Into has taken the answer. Reading it before the request would add an old
    // amount.
    return Serve(self, KorvaneClientAPI::LuckySpinCollectCoin, {}, {Into(""), [=] { AddCoins(earnCredit.Get()); }},
                 {.known = {{Error::INVALID_COLLECTING_COIN_ERROR, "ERROR_INVALID_COLLECTING_COIN", false}}});
};

// Hands the graph the elements of the lucky spin's scene, and makes its buttons work.
class InitLuckySpinsScene : public InstantOn<ContextElement> {
    OBJECT(InitLuckySpinsScene)

    Parameter<int> tierGroup;
    Parameter<Ref<ContextElement>> animator, informationBalloon, coinText, buttonCoin, buttonCoinCover, buttonPlay,
        particleCollect;
    // The event names are fields like the parameters, so they can be set for a graph; its
    // listeners must use the same spelling.
    std::string ON_ENTER_GAME_SPIN_EVENT = "OnEnterGameSpin";
    std::string ON_COLLECT_COIN_EVENT = "onCollectCoin";

    std::string info() const override { return "Init Lucky Spins Scene"; }

protected:
    void Perform() override {
        ContextElement* const play = Find(agent, "Animator/Result/Button Play");
        SetClickable(play, Bind(this, &InitLuckySpinsScene::OnPlay));
        buttonPlay = play;
        ContextUtils::SetGlobalText(Find(play, "Text"), "LUCKY_SPIN_PLAY_TEXT");
        ContextUtils::SetGlobalText(Find(agent, "Animator/Result/Text"), "LUCKY_SPIN_RESULT_TEXT");
        // Without a tier in the player's state tierGroup keeps the value it had.
        if (const auto tier = FindVariable<int>("/me/tier")) tierGroup = MetaSystem::GetTierGroup(*tier);

        animator = Find(agent, "Animator");
        ContextElement* const coin = Find(agent, "Animator/Result/Button Coin");
        SetClickable(coin, Bind(this, &InitLuckySpinsScene::OnCollect));
        buttonCoin = coin;
        coinText = Find(coin, "Text 02");
        buttonCoinCover = Find(coin, "Base Gray");
        particleCollect = Find(coin, "Particle Collect");

        // The balloon is put under Information before that element is handed out below.
        if (ContextElement* const anchor = Find(coin, "Information/Anchor")) AddBalloon(*anchor);
        informationBalloon = Find(coin, "Information");
    }

private:
    static ContextElement* Find(ContextElement* from, std::string_view path) {
        return ContextUtils::FindElement(from, path, ContextSearchingType::FullNameSearch);
    }
    static void SetClickable(ContextElement* element, ContextAction action) {
        // An element that is missing or can't be clicked is passed over, and the rest of the scene
        // is still set up.
        auto* const button = element ? element->Cast<IContextClickable>() : nullptr;
        if (!button) return;
        // Clears earlier listeners, so that running the action again doesn't make one click fire
        // twice. It also drops listeners that others have put on the button.
        button->RemoveAllListener();
        button->AddListenerOnClick(std::move(action));
    }
    static void AddBalloon(ContextElement& anchor) {
        constexpr const char* NAME = "Speech Balloon Bottom Right";
        const auto lobby = ApplicationSettings::MakeApplicationBundleName("lobby");
        // The copy gets the plain NAME because the search for its text builds the path from it. If
        // the asset doesn't load, no copy is made and the steps below still run.
        if (const auto* const original = AssetBundleManager::LoadAsset<SceneObject>(lobby, NAME))
            Clone(*original, anchor.sceneObject, [](SceneObject& copy) { copy.name = NAME; });
        // Has to come after the cloning and before the search, so that the context takes in the
        // new child by the time its text is looked up.
        anchor.UpdateContext(true);
        ContextUtils::SetGlobalText(Find(&anchor, std::string(NAME) + "/Text"), "LUCKY_SPIN_COLLECT_CREDIT_BALLOON");
    }

    // Playing is announced to all graphs, whereas collecting goes only to the graph on the agent's
    // own scene object.
    void OnPlay(ContextElement& button) { GraphOwner::SendGlobalEvent({ON_ENTER_GAME_SPIN_EVENT, 0, Ref(&button)}); }
    void OnCollect(ContextElement& button) {
        // Looked up at the time of the click, since the agent may be gone by then; with no agent
        // or no graph the click does nothing.
        if (auto* const owner = GetAgent() ? GetAgent()->sceneObject->Get<GraphOwner>() : nullptr)
            owner->SendEvent({ON_COLLECT_COIN_EVENT, 0, Ref(&button)});
    }
};
DESCRIBE(InitLuckySpinsScene, InstantTask,
         FIELDS(tierGroup, animator, informationBalloon, coinText, buttonCoin, buttonCoinCover, buttonPlay,
                particleCollect, ON_ENTER_GAME_SPIN_EVENT, ON_COLLECT_COIN_EVENT))

}

}
