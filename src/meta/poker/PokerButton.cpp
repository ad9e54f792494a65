/*
 * Gives the poker event its door and its button. The door's sign is read from the state in Utils,
 * and entering asks the server, whose answer Utils::TakeEnter stores there. The button adds the
 * booster's sign and the bet gauge, and sends players without a club to an invitation.
 */
#include "core/text/StringTableUtils.h"
#include "meta/poker/AskPoker.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/BetLevelGauge.h"
#include "views/metagames/MetaGameButton.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace VuzerOzuzevi;
using StringTableUtils::GetGlobalText;

namespace {

std::string GetLockText() {
    // An available event has no lock text. Otherwise the text depends on whether he is in a club
    // at all or in one that doesn't qualify.
    if (Utils::IsEventAvailable()) return "";
    return GetGlobalText(Utils::IsClubber() ? "POKER_MASTERS_META_BUTTON_LESS_CLUB_TIER"
                                            : "POKER_MASTERS_META_BUTTON_NON_CLUBBER");
}

MetaGameSign DescribePoker() {
    // The badge needs two tickets or more; a single one appears just in the count.
    return {.end = Utils::GetMatchEndTimestamp(),
            .badge = Utils::OwnTicketCount() > 1,
            .gauge = 0,
            .count = Utils::OwnTicketCount(),
            .countKey = "POKER_MASTERS_TICKETS_SHORT",
            .lockedLevel = MetaGameUtils::GetLockedLevel(),
            .lockText = GetLockText()};
}

Task<ServerAnswer<ClientModels::VuzerOzuzeviEnterResponse>> EnterPoker() {
    const auto answer = co_await AskPoker(KorvaneClientAPI::RequestVuzerOzuzeviEnter, {}, Utils::TakeEnter, false);
    // AskPoker() lists this refusal without a text, so on the way in the end is told here. The
    // answer is returned all the same.
    if (answer.error.errorCode == ClientModels::Error::POKER_MASTERS_NOT_ACTIVE_ERROR)
        GlobalErrorHandler::OpenAlertPopup("POKER_MASTERS_EVENT_ENDED_TEXT");
    co_return answer;
}

const MetaGameDoor POKER_MASTERS{
    MetaGameType::POKER_MASTERS, {CONTENTS_BUNDLE_NAME, "Vuzer Ozuzevi Main Scene"}, DescribePoker, EnterPoker};

}

// Who is in no club learns here what he misses, and finds one.
class VuzerOzuzeviMetaButtonController : public MetaGameButton {
    OBJECT(VuzerOzuzeviMetaButtonController)

    void UpdateMetaItemInfo() override {
        MetaGameButton::UpdateMetaItemInfo();
        SetActive("Boost", Utils::IsEventAvailable() && Utils::IsPointBoosterEventEnabled());
    }

protected:
    void SetUp() override {
        MetaGameButton::SetUp();
        // Both change what UpdateMetaItemInfo() draws: the tickets the count and badge, the
        // booster the "Boost" sign.
        for (const char* const news : {ON_UPDATE_TICKET_COUNT, ON_START_POINT_BOOSTER})
            OnMetaEvent(news, &VuzerOzuzeviMetaButtonController::UpdateMetaItemInfo);
        if (BlackboardQueryUtils::IsIngame() && sceneObject->IsActiveInScene()) Introduce();
    }

    void Open() override {
        GSManager::Play("Meta_VuzerOzuzevi_Click_Icon");
        // The level lock is checked first, so a player below that level gets the usual handling
        // even without a club.
        if (MetaGameUtils::IsMetaGameLevelLocked() || Utils::IsClubber()) return MetaGameButton::Open();
        OpenPopup("Popup Competition Invitation Scene",
                  {{"textKey", std::string("POKER_MASTERS_FIND_CLUB")}, {"_biContextID", GetContextId()}});
    }

    std::optional<BetWorth> GetBetWorth() const override {
        if (!Utils::IsEventAvailable()) return {};
        // A level of 1 is where the text changes: 0.9 still asks for a higher bet.
        const float level = Utils::GetBetLevel();
        return BetWorth{level, GetGlobalText(level < 1 ? "POKER_MASTERS_BET_PROGRESS_BET_LESS"
                                                       : "POKER_MASTERS_BET_PROGRESS_HIGHER_BET")};
    }

private:
    // With all levels, once the machine is there.
    Routine Introduce() {
        co_await Seconds(3.5f);
        // Checked after the wait, since the event may have closed or an earning begun in those
        // seconds.
        if (!Utils::IsEventAvailable() || isItemEarning) co_return;
        BetLevelGauge& gauge = *Find("Bet Level Gauge").Get<BetLevelGauge>();
        gauge.Show(static_cast<float>(gauge.GetLevelCount()), GetGlobalText("POKER_MASTERS_BET_PROGRESS_HIGHER_BET"));
    }
};
DESCRIBE(VuzerOzuzeviMetaButtonController, MetaGameButton)

}
