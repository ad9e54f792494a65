#include "analytics/AEUtils.h"
#include "analytics/BiEventUtils.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "meta/competitions/CompetitionScreen.h"
#include "net/KorvaneClientAPI.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "state/metagames/MetaGames.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/MetaFeedUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/metagames/BetLevelGauge.h"
#include "views/metagames/MetaGameButton.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

namespace {

template <const Competition& COMPETITION>
MetaGameSign DescribeCompetition() {
    return {.end = EndOf(GetMetaGameEventInfo(COMPETITION.event, true)),
            .badge = COMPETITION.GetSpinCount() > 0,
            .gauge = COMPETITION.GetGauge(),
            .caption = std::to_string(COMPETITION.GetEnergy()),
            .lockedLevel = MetaGameUtils::GetLockedLevel(),
            .lockText = GetMyClubId() > 0 ? "" : GetGlobalText("COMPETITION_NEEDS_CLUB")};
}

// One that has begun since the last lobby isn't known yet.
Task<bool> LearnOf(const Competition* competition) {
    if (competition->GetInfo()) co_return true;
    const auto answer = co_await Ask(KorvaneClientAPI::RequestMetaEnterGameInfo, {}, {.showsLoading = false});
    if (answer) UpdateMetaGameEnterInfo(answer->metaGameEnterInfo);
    co_return competition->GetInfo();
}

const std::vector<GlobalErrorHandler::Refusal> IS_OVER{
    {ClientModels::Error::INVALID_META_GAME_ERROR, "COMPETITION_IS_OVER"}};

// An opponent whom the player has chosen in his club's news counts once he has been met.
Task<ServerAnswer<ClientModels::ClubArenaEnterResponse>> EnterArena(std::string contextId) {
    const Competition& arena = Competition::ARENA;
    if (!co_await LearnOf(&arena)) co_return ServerAnswer<ClientModels::ClubArenaEnterResponse>();
    co_return co_await AskAsMember(KorvaneClientAPI::RequestClubArenaEnter,
                                   {.eventId = arena.GetEventId(),
                                    .isFirstEnterAfterLogin = arena.Get("maximumShield") == 0,
                                    .targetOpponentUserId = ReadValue<std::string>(arena.GetInfo(), "targetUserId"),
                                    .enterContextId = contextId},
                                   {.refusals = IS_OVER, .showsLoading = false, .apply = ClubArenaUtils::Enter});
}

Task<ServerAnswer<ClientModels::DidaRuvevozEnterResponseV1>> EnterRaid() {
    if (!co_await LearnOf(&Competition::RAID)) co_return ServerAnswer<ClientModels::DidaRuvevozEnterResponseV1>();
    co_return co_await AskAsMember(KorvaneClientAPI::RequestDidaRuvevozEnter,
                                   {.eventId = Competition::RAID.GetEventId()},
                                   {.refusals = IS_OVER, .showsLoading = false, .apply = DidaRuvevozUtils::Enter});
}

const MetaGameDoor CLUB_ARENA{MetaGameType::CLUB_ARENA,
                              {"mgclubarenacontents", "Club Arena Scene"},
                              DescribeCompetition<Competition::ARENA>,
                              EnterArena};
const MetaGameDoor BOSS_RAID{MetaGameType::BOSS_RAIDERS,
                             {"mgbossraiderssharedcontents", "Boss Raiders Scene"},
                             DescribeCompetition<Competition::RAID>,
                             EnterRaid};

}

// The button of a competition between clubs. Who is in none learns there what he misses, and finds one.
class CompetitionButton : public MetaGameButton {
    OBJECT(CompetitionButton)

protected:
    void SetUp() override {
        MetaGameButton::SetUp();
        for (const char* const news : {"OnClubRequestAccepted", "OnClubSceneRefresh", "OnRemovedClub"})
            OnMetaEvent(news, &CompetitionButton::UpdateMetaItemInfo);
        if (game == MetaGameType::CLUB_ARENA) TellOfStart();
        Learn();
        if (!IsIngame()) return;
        OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", &CompetitionButton::ShowBetLevel);
        for (const char* const news : {"OnOpenMetaEventGroup", "OnEndTurnMeta"})
            OnMetaEvent(news, [this] { Gauge().Hide(); });
        if (IsPlayable()) ShowBalloon(GetGlobalText(GetLook().Text("IN_GAME_INFO_TEXT")), 2);
    }

    void Open() override {
        AEUtils::SendAE(fmt::format("client_click_{}_icon", GetLook().reports),
                        {{"context_id", BiEventUtils::GenerateContextID()},
                         {"type", IsIngame() ? "in_game" : "lobby"},
                         {"energy", GetLook().state.GetEnergy()}});
        if (MetaGameUtils::IsMetaGameLevelLocked() || GetMyClubId() > 0) return MetaGameButton::Open();
        OpenPopup("Popup Competition Invitation Scene", {{"textKey", GetLook().Text("POPUP_NON_CLUBBER_TEXT")}});
    }

private:
    const CompetitionLook& GetLook() const {
        return game == MetaGameType::CLUB_ARENA ? CompetitionLook::ARENA : CompetitionLook::RAID;
    }
    BetLevelGauge& Gauge() const { return *Find("Bet Level Gauge").Get<BetLevelGauge>(); }
    Routine Learn() {
        if (!GetLook().state.GetInfo() && co_await LearnOf(&GetLook().state)) UpdateMetaItemInfo();
    }
    static bool IsPlayable() { return !MetaGameUtils::IsMetaGameLevelLocked() && GetMyClubId() > 0; }

    void ShowBetLevel() {
        if (!IsPlayable() || isItemEarning) return;
        const float level = GetLook().state.GetBetLevel(GetTotalBet());
        Gauge().Show(level, GetGlobalText(GetLook().Text(level > 0 ? "IN_GAME_ACTIVE_TEXT" : "IN_GAME_INACTIVE_TEXT")));
    }

    // Once on each device, in the first minutes.
    void TellOfStart() const {
        constexpr const char* TOLD = "CLUB_ARENA_LOCAL_PUSH";
        const EventRef event = GetMetaGameEventInfo(GetLook().state.event, false);
        if (!event || TimeUtils::GetTimeStamp() >= event->startTimestamp + 2 * TimeUtils::ONE_MIN_MS) return;
        if (PlayerPrefsUtils::GetOrCreateInt64(TOLD, 0) < event->startTimestamp) MetaFeedUtils::SendClubArenaStart();
        PlayerPrefsUtils::SetInt64(TOLD, event->startTimestamp);
    }
};
DESCRIBE(CompetitionButton, MetaGameButton)

// Tells who is in no club what he misses, and shows him the way to one.
class CompetitionInvitationPopup : public PopupView {
    OBJECT(CompetitionInvitationPopup)

protected:
    void SetUp() override {
        SetGlobalText("Text", Read<std::string>("textKey"));
        OnClick("Button Find", [this] {
            MetaPopupUtils::OpenPopup("Club Scene", nullptr);
            Close();
        });
    }
};
DESCRIBE(CompetitionInvitationPopup, PopupView)

}
