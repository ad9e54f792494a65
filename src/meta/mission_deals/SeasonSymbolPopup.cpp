/*
 * Shows the season's missions and, on a second tab, what their symbols buy, and defines the door
 * that asks for both lists. Each answer goes through KeepSeason() into the main blackboard, and
 * the popup draws from what GetMissionDealSeasonChallenge() returns. So a claim or an exchange
 * waits for its answer first and then calls Show(), which fills the counter, the badge and the
 * open tab anew. Which tab that is, is the one thing the popup remembers here itself.
 */
#include "app/objects/MetaObjectUtils.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/ui/graphic/Image.h"
#include "meta/mission_deals/MissionPopup.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/MissionDeal.h"
#include "state/rewards/Rewards.h"
#include "views/effects/PointFlight.h"
#include "views/list/RecyclingList.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/rewards/RewardPopups.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Event.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// Looked up for each request instead of being kept in the popup.
int GetSeasonEventId() { return IdOf(GetMetaGameEventInfo(EventInfoType::SEASON_SYMBOL, true)); }

// What an answer tells of the season.
void KeepSeason(const auto& answer) {
    // The list, the claim and the exchange all write to this one board. That is why Exchange() can
    // read its "rewardResult" back from the season.
    ClientAPI2Blackboard::Serialize(
        BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "seasonSymbolPersonal"), answer);
}

// The badge has two independent reasons: a mission that is COMPLETED, or a balance for which
// GetRewardForcedBadgeState() asks for one. A single such mission is enough.
MetaGameSign DescribeSeason() {
    Blackboard* const season = GetMissionDealSeasonChallenge();
    const auto missions = ReadValue<BlackboardList>(season, "missionList");
    const bool isAnyDone = std::ranges::any_of(missions, [](Blackboard* mission) {
        return ReadValue(mission, "status", MetaChallengeMissionStatus::UNKNOWN) ==
               MetaChallengeMissionStatus::COMPLETED;
    });
    return {.end = EndOf(GetMetaGameEventInfo(EventInfoType::SEASON_SYMBOL, true)),
            .badge = isAnyDone || GetRewardForcedBadgeState(ReadValue<int64_t>(season, "userSymbol")),
            .imageUrl = GetMissionDealThemeImageUrl(season, "metaIconUrl")};
}

MetaGameReport IdentifySeason() {
    const EventRef event = GetMetaGameEventInfo(EventInfoType::SEASON_SYMBOL, true);
    // Without an event, or without season terms in its constraints, both preset ids are reported
    // as 0.
    const auto* const terms = event ? event->constraints.As<EventDataSeasonSymbol>() : nullptr;
    return {"season_symbol_mission", IdOf(event),
            BiEventUtils::ToJson({{"themePresetId", terms ? terms->themePresetId : 0},
                                  {"economyPresetId", terms ? terms->economyPresetId : 0}})};
}

const MetaGameDoor SEASON{
    MetaGameType::INGAME_MISSION_DEAL_SEASON,
    "Popup Seasonal Challenge Scene",
    DescribeSeason,
    [] {
        // Of this answer just the personal part is kept, while the claim and the exchange keep
        // their whole answers.
        return Ask(KorvaneClientAPI::RequestSeasonMissionDealList, {.eventId = GetSeasonEventId()},
                   {.showsLoading = false,
                    .apply = [](const SeasonSymbolInfoResponse& answer) { KeepSeason(*answer.seasonSymbolPersonal); }});
    },
    "",
    IdentifySeason};

}

// The season's missions, which pay in symbols, and what those buy.
class MissionDealSeasonPopupController : public MissionPopup {
    OBJECT(MissionDealSeasonPopupController)

protected:
    void SetUp() override {
        MissionPopup::SetUp();
        video = {.placementVariableName = "seasonSymbolMission",
                 .triggerType = InAppMessageTriggerType::INHOUSE_ADS_FOR_SEASONAL_SYMBOL_MISSION,
                 .contextId = GetContextId()};
        SetGlobalText("Title Area/Text", "MISSION_DEAL_SEASON_NAME");
        ShowTitlePicture(Find("Title Area"), GetTheme("titleUrl"));
        ShowSymbol(Find("Symbols/Season Symbol"));
        ShowEnd(EventInfoType::SEASON_SYMBOL);
        OnClick("Tab Tasks", [this] { Turn(false); });
        OnClick("Tab Rewards", [this] { Turn(true); });
        // Also set in Show(), since a claim or an exchange changes the balance on which it
        // depends.
        MetaObjectUtils::UpdateBadge(Find("Tab Rewards/Badge Area"), false, HasNewExchange());
        // Must come before Turn(), which already sends a report and needs the names and ids given
        // here.
        ReportEntry(IdentifySeason());
        Turn(false);
    }
    void Claim(int64_t missionId) override {
        // Reported before the request, so a claim that the server refuses still counts as a press.
        ReportButton("task_claim");
        ClaimSymbols(missionId);
    }
    void ShowReward(const Element& place, Blackboard* reward) override {
        const Element image = place.Find("Image");
        // The symbol is made only in an empty image. A place that is drawn again keeps the one it
        // has, so they don't pile up.
        if (image.GetChildren().empty()) MetaObjectUtils::MakePrefab("Season Symbol", image.GetObject());
        ShowSymbol(image.Find("Season Symbol"));
        place.Find("Text").SetGlobalText("MISSION_DEAL_SEASON_QUANTITY", ReadValue<int64_t>(reward, "symbol"));
        place.SetBool(false);  // that says it all
    }

private:
    static std::string GetTheme(std::string_view key) {
        return GetMissionDealThemeImageUrl(GetMissionDealSeasonChallenge(), key);
    }
    static void ShowSymbol(const Element& symbol) { symbol.SetWebImage(GetTheme("seasonSymbolUrl")); }
    static int64_t GetSymbols() { return ReadValue<int64_t>(GetMissionDealSeasonChallenge(), "userSymbol"); }
    static bool HasNewExchange() { return GetRewardForcedBadgeState(GetSymbols()); }

    void Turn(bool toRewards) {
        showsRewards = toRewards;
        // The open tab gets false and the other one true.
        Find("Tab Tasks").SetBool(toRewards);
        Find("Tab Rewards").SetBool(!toRewards);
        // Has to run before Show(), which asks HasNewExchange() again and draws the tab's badge
        // from the result.
        if (toRewards)
            UpdateMissionDealSeasonBadge(ReadValue<BlackboardList>(GetMissionDealSeasonChallenge(), "exchangeList"),
                                         GetSymbols());
        Show();
        const EventRef event = GetMetaGameEventInfo(EventInfoType::SEASON_SYMBOL, true);
        const char* const list = toRewards ? "exchangeList" : "missionList";
        // Sent at each turn, the first one in SetUp() included. The length is that of the list
        // just opened, and without an event the start is 0.
        Report("client_season_symbol_mission_status",
               {{"type", toRewards ? "reward_tab" : "task_tab"},
                {"start_timestamp", event ? event->startTimestamp : 0},
                {"end_timestamp", EndOf(event)},
                {"symbol", GetSymbols()},
                {"list_length", std::ssize(ReadValue<BlackboardList>(GetMissionDealSeasonChallenge(), list))}});
    }

    void Show() {
        SetNumber("Symbols/Text", GetSymbols());
        MetaObjectUtils::UpdateBadge(Find("Tab Rewards/Badge Area"), false, HasNewExchange());
        SetActive("List", !showsRewards);
        SetActive("Exchanges", showsRewards);
        Blackboard* const season = GetMissionDealSeasonChallenge();
        if (!showsRewards) return ShowMissions(ReadValue<BlackboardList>(season, "missionList"));
        const auto exchanges = ReadValue<BlackboardList>(season, "exchangeList");
        // The callback holds its own copy of the exchanges and a Ref to the popup, so rows can
        // still be drawn after Show() has returned.
        Find("Exchanges")
            .Get<RecyclingList>()
            ->SetItems(exchanges.size(), [self = Ref(this), exchanges](SceneObject& row, int index) {
                self->DrawExchange(row, exchanges[index]);
            });
    }

    void DrawExchange(SceneObject& object, Blackboard* exchange) {
        const Element row = Element::Of(&object);
        const auto limit = ReadValue<int64_t>(exchange, "exchangeLimit"),
                   count = ReadValue<int64_t>(exchange, "exchangeCount"),
                   price = ReadValue<int64_t>(exchange, "requiredSymbol"), id = ReadValue<int64_t>(exchange, "id");
        // A limit of 0 means that there is none. With a limit of 3 and a count of 1 the row says 2
        // of 3 left; at a count of 3 the check mark takes the button's place.
        const bool isUsedUp = limit > 0 && count >= limit;
        Describe(row.Find("Image"), row.Find("Text Reward"), ReadValue<Ref<Blackboard>>(exchange, "exchangeItem"));
        row.Find("Text Lower").SetActive(limit > 0);
        row.Find("Text Lower").SetGlobalText("MISSION_DEAL_SEASON_LEFT", limit - count, limit);
        row.Find("CheckMark").SetActive(isUsedUp);
        const Element button = row.Find("Button Symbol");
        button.SetActive(!isUsedUp);
        // A balance equal to the price is enough: 50 symbols buy what costs 50, 49 don't.
        button.SetBool(GetSymbols() >= price);
        button.Find("Text").SetGlobalText("MISSION_DEAL_SEASON_QUANTITY", price);
        ShowSymbol(button.Find("Season Symbol"));
        // Takes the id and not the exchange's board, so a press doesn't depend on that board still
        // being there.
        button.OnClick(Act<>([this, id] {
            ReportButton("reward_claim");
            Exchange(id);
        }));
    }

    // They fly to their counter, which counts them once they are there.
    Routine ClaimSymbols(int64_t missionId) {
        // Read before the request, because the answer's apply already raises the balance.
        const int64_t before = GetSymbols();
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestSeasonMissionDealClaim,
                         {.eventId = GetSeasonEventId(), .missionId = missionId, .metaSessionId = GetContextId()},
                         {.refusals = {ARE_OVER},
                          .apply = [](const SeasonSymbolMissionClaimResponse& claimed) { KeepSeason(claimed); }});
        // Looks at the error before the return below, since a refusal for an event that is over
        // comes without an answer.
        EndIfOver(answer.error);
        if (!answer) co_return;
        Show();
        // Show() has just set the new balance, so the old one is put back until the symbols land.
        // With 40 before and 15 claimed, 55 is set and replaced by 40 without a wait between, and
        // 55 returns after the flight.
        SetNumber("Symbols/Text", before);
        const Ref symbol = Find("Symbols/Season Symbol").Get<Image>();
        GSManager::Play("UI_Coin_Add");
        FlyPoints(*this, claimedAt, symbol->sceneObject->WorldPosition(),
                  {.count = 6, .picture = symbol->GetPicture()});
        co_await Seconds(POINT_FLIGHT_SECONDS);
        SetNumber("Symbols/Text", GetSymbols());
    }

    Routine Exchange(int64_t exchangeId) {
        const auto answer = co_await Ask(
            KorvaneClientAPI::RequestSeasonMissionDealExchange,
            {.eventId = GetSeasonEventId(), .exchangeId = exchangeId, .metaSessionId = GetContextId()},
            {.refusals = {ARE_OVER}, .apply = [](const SeasonSymbolExchangeResponse& exchanged) {
                 KeepSeason(exchanged);
                 // The reward takes effect here, as part of the answer. The popup opened below
                 // just shows it.
                 ApplyRewardResult(ReadValue<Ref<Blackboard>>(GetMissionDealSeasonChallenge(), "rewardResult"));
             }});
        EndIfOver(answer.error);
        if (!answer) co_return;
        Show();
        const Ref reward = ReadValue<Ref<Blackboard>>(GetMissionDealSeasonChallenge(), "rewardResult");
        co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, {reward}, false));
    }

    // Set by Turn() and read by Show(), so a redraw after an answer stays on the same tab.
    bool showsRewards = false;
};
DESCRIBE(MissionDealSeasonPopupController, MissionPopup)

}
