/*
 * Opens, sells and pays out the mission deals. Three doors lead to the same popup scene, which
 * learns from its opening data which deal it is to show. The deals live on the main blackboard:
 * each answer of the server replaces the list there, and ShowDeal then draws from it again, so
 * nothing is kept in the popup but the type and the event shown. A claim on a game deal that isn't
 * bought goes by way of a second popup to the purchase; any other claim collects at once.
 */
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "meta/mission_deals/MissionPopup.h"
#include "net/KorvaneClientAPI.h"
#include "shop/Shop.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/MissionDeal.h"
#include "state/rewards/Rewards.h"
#include "state/shop/Shops.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/rewards/RewardPopups.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Shop.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// Counts missions that wait to be claimed; one already claimed no longer lights the badge.
bool IsAnyMissionDone(Blackboard* deal) {
    const auto missions = ReadValue<BlackboardList>(deal, "missionList");
    return std::ranges::any_of(missions, [](Blackboard* mission) {
        return ReadValue(mission, "status", MissionDealMissionStatus::UNKNOWN) == MissionDealMissionStatus::COMPLETED;
    });
}

// The type is a template argument so that each door can hold a plain function that needs no
// arguments.
template <MissionDealChallengeType TYPE>
MetaGameSign DescribeDeal() {
    Blackboard* const deal = GetMissionDealChallenge(TYPE);
    return {.end = EndOf(GetMissionDealEventInfo(TYPE)),
            .badge = IsAnyMissionDone(deal),
            .imageUrl = GetMissionDealThemeImageUrl(deal, "iconImageUrl")};
}

// Shared by the door's question, the popup's own question and the collection, so that all three
// leave the deals in the same place.
void KeepDeals(const MessageList<MissionDealChallenge>& deals) {
    ClientAPI2Blackboard::SerializeList(MainBlackboard::Get(), "missionDealChallengeList", deals);
}

template <MissionDealChallengeType TYPE>
auto AskForDeal(const std::string& contextId) {
    return Ask(KorvaneClientAPI::RequestMissionDealList, {.challengeType = TYPE, .metaSessionId = contextId},
               {.showsLoading = false,
                .apply = [](const MissionDealChallengeListResponse& answer) { KeepDeals(answer.challengeList); }});
}

// The event may be missing, or its constraints may be of another kind; the preset id is then 0.
MetaGameReport IdentifyDeal(MissionDealChallengeType type) {
    const EventRef event = GetMissionDealEventInfo(type);
    const auto* const terms = event ? event->constraints.As<EventDataMissionDeal>() : nullptr;
    return {std::string(GetMissionDealMetaType(type)), IdOf(event),
            BiEventUtils::ToJson({{"missionDealChallengeId", ReadValue<int64_t>(GetMissionDealChallenge(type), "id")},
                                  {"missionDealChallengePresetId", terms ? terms->challengePresetId : 0}})};
}
template <MissionDealChallengeType TYPE>
MetaGameReport Identify() {
    return IdentifyDeal(TYPE);
}

// The doors differ in type, sign and question but not in scene, so the popup has to read the
// challenge type to tell them apart.
const PopupScene DEAL_POPUP = "Popup Payment Challenge Scene";
const MetaGameDoor GAME_DEAL{
    MetaGameType::INGAME_MISSION_DEAL_GAME,     DEAL_POPUP, DescribeDeal<MissionDealChallengeType::GAME>,
    AskForDeal<MissionDealChallengeType::GAME>, "",         Identify<MissionDealChallengeType::GAME>},
    USD_DEAL{
        MetaGameType::INGAME_MISSION_DEAL_USD_SPEND,     DEAL_POPUP, DescribeDeal<MissionDealChallengeType::USD_SPEND>,
        AskForDeal<MissionDealChallengeType::USD_SPEND>, "",         Identify<MissionDealChallengeType::USD_SPEND>},
    GEM_DEAL{
        MetaGameType::INGAME_MISSION_DEAL_GEM_SPEND,     DEAL_POPUP, DescribeDeal<MissionDealChallengeType::GEM_SPEND>,
        AskForDeal<MissionDealChallengeType::GEM_SPEND>, "",         Identify<MissionDealChallengeType::GEM_SPEND>};

}

// A deal's missions. Those of the game deal are played by everybody, and paid to who has bought it.
class MissionDealPopupController : public MissionPopup {
    OBJECT(MissionDealPopupController)

protected:
    void SetUp() override {
        MissionPopup::SetUp();
        // Comes before the rest because GetDeal, IsLocked and GetProduct all go by the type.
        type = Read<MissionDealChallengeType>("challenge/challengeType");
        // Has to be set before ShowDeal: drawing a video mission asks with these names whether an
        // ad can be shown.
        video = {.placementVariableName = "missionDeal",
                 .triggerType = InAppMessageTriggerType::INHOUSE_ADS_FOR_MISSION_DEAL,
                 .contextId = GetContextId()};
        SetGlobalText("Title Area/Text", "MISSION_DEAL_TITLE_" + Value(type).Text());
        ShowTitlePicture(Find("Title Area"), GetMissionDealThemeImageUrl(GetDeal(), "titleImageUrl"));
        ShowEnd(MissionDealChallengeToEventInfoType(type));
        OnClick("Buy/Button Purchase", [this] {
            ReportButton("price");
            Purchase();
        });
        ShowDeal();
        // Fills the report that the later button and popup reports take their type and ids from.
        ReportEntry(IdentifyDeal(type));
    }
    void Claim(int64_t missionId) override {
        ReportButton("claim");
        // The mission isn't passed on to Activate, so after buying the deal the player has to
        // claim it again.
        if (IsLocked()) Activate();
        else Collect(missionId);
    }

private:
    Blackboard* GetDeal() const { return GetMissionDealChallenge(type); }
    // Only the game deal can be locked; the two spending deals pay without a purchase.
    bool IsLocked() const {
        return type == MissionDealChallengeType::GAME && !ReadValue<bool>(GetDeal(), "isPurchased");
    }
    Blackboard* GetProduct() const {
        return GetProductFromID(ReadValue<int>(GetDeal(), "productId"), ShopType::MISSION_DEAL);
    }

    void ShowDeal() {
        // Remembered at each drawing, so a purchase names the event on the screen even if the
        // blackboard has moved on to the next.
        shownEvent = ReadValue<int>(GetDeal(), "eventId");
        Blackboard* const product = GetProduct();
        // A locked deal whose product isn't found shows neither the button nor the activated sign.
        SetActive("Buy", IsLocked() && product);
        SetActive("Activated", type == MissionDealChallengeType::GAME && !IsLocked());
        if (product)
            SetGlobalText("Buy/Button Purchase/Text", "MISSION_DEAL_PURCHASE_BUTTON",
                          ReadValue<double>(product, "price"));
        ShowMissions(ReadValue<BlackboardList>(GetDeal(), "missionList"));
    }

    // The parameter type hides the field of that name: it is what happened, "open" or "click", and
    // not the kind of deal.
    void ReportPopup(const char* name, const char* type, const Value& button = {}, const Value& missionId = {},
                     const Value& rewards = {}) const {
        Report("client_" + report.type + "_popup", {{"popup_name", name},
                                                    {"button_name", button},
                                                    {"type", type},
                                                    {"mission_id", missionId},
                                                    {"reward_list", rewards}});
    }

    Routine Activate() {
        ReportPopup("mission_emergency", "open");
        const Value answer =
            co_await ShowPopup("Popup Payment Challenge Activate Scene",
                               {{"titleUrl", GetMissionDealThemeImageUrl(GetDeal(), "purchasePopupTitleImageUrl")}});
        // Without an answer the popup was left, and nothing is bought.
        if (answer.IsNone()) co_return;
        ReportPopup("mission_emergency", "click", "activate");
        // Started without waiting for it, so this routine ends while the purchase goes on.
        Purchase();
    }

    Routine Purchase() {
        // The event goes along with the product, since the purchase is for the deal that was
        // drawn.
        const bool isBought = co_await ShopUtils::Buy(
            {.product = GetProduct(), .caller = sceneObject, .terms = {.missionDealEventId = shownEvent}});
        if (!isBought) co_return;
        GSManager::Play("UI_Mission_Deal_Unlock");
        // The purchase itself doesn't unlock anything here: IsLocked reads isPurchased from the
        // deals, so they are fetched before the drawing. If that fails, ShowDeal draws the deals
        // as they were.
        co_await AskForDeals();
        ShowDeal();
        // ShowDeal has just decided whether this area is active, so the animation plays only if
        // the deal now counts as bought.
        if (Find("Activated").IsActive()) Find("Activated").Get<Animator>()->SetTrigger("Active");
    }

    Task<bool> AskForDeals() {
        // The refusal for a deal that is over is named here so that EndIfOver can deal with it
        // below. The result tells whether there was an answer.
        const auto answer = co_await Ask(
            KorvaneClientAPI::RequestMissionDealList, {.challengeType = type, .metaSessionId = GetContextId()},
            {.refusals = {ARE_OVER}, .apply = [](const auto& answer) { KeepDeals(answer.challengeList); }});
        EndIfOver(answer.error);
        co_return bool(answer);
    }

    Routine Collect(int64_t missionId) {
        Report("client_click_button_in_" + report.type, {{"button_name", "claim"}, {"mission_id", missionId}});
        // The order in the answer's handler matters: the rewards are written to the blackboard
        // first, then applied from there, and read from the same place again for the report and
        // the reward popup.
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestMissionCollect, {.missionId = missionId},
                         {.refusals = {ARE_OVER}, .apply = [](const MissionDealMissionCollectResponse& collected) {
                              KeepDeals(collected.challengeList);
                              ClientAPI2Blackboard::SerializeList(MainBlackboard::Get(), "missionRewards",
                                                                  collected.rewardResultList);
                              ApplyRewardResult(StateValue<BlackboardList>{"/missionRewards"}());
                          }});
        // Comes before the check for an answer, since a refusal because the deal is over brings
        // none.
        EndIfOver(answer.error);
        if (!answer) co_return;
        // Drawn before the rewards are shown, so the mission already has its new state behind
        // their popup.
        ShowDeal();
        Json::List paid;
        // The report lists the rewards by their ids, written as one JSON text.
        for (Blackboard* const reward : StateValue<BlackboardList>{"/missionRewards"}())
            paid.push_back(ReadValue<std::string>(reward, "rewardUuid"));
        ReportPopup("rewards", "open", {}, missionId, Json(paid).Write());
        co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(
            sceneObject, StateValue<BlackboardList>{"/missionRewards"}(), false));
    }

    MissionDealChallengeType type = MissionDealChallengeType::UNKNOWN;
    int shownEvent = 0;  // whose missions he sees, and buys: the next one may have begun
};
DESCRIBE(MissionDealPopupController, MissionPopup)

// Asked for a reward of a deal that isn't bought yet.
class MissionDealActivatePopupController : public PopupView {
    OBJECT(MissionDealActivatePopupController)

protected:
    void SetUp() override {
        GSManager::Play("UI_Coin_Add");
        MissionPopup::ShowTitlePicture(Find("Title Area"), Read<std::string>("titleUrl"));
        // True is the answer that Activate waits for before it goes on to the purchase.
        OnClick("Button Activate", [this] { CloseWith(true); });
    }
};
DESCRIBE(MissionDealActivatePopupController, PopupView)

}
