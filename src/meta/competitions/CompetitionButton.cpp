/*
 * Runs the buttons that lead into the two competitions between clubs, and the popup for players
 * who have no club. Each door joins a function that describes its button with a coroutine that
 * enters the competition on the server. Entering and the button's own Learn both go through
 * LearnOf, which fetches a competition the player record lacks, so event ids are read only once it
 * has succeeded. One button class serves both games and takes its texts and state from the look
 * that GetLook picks.
 */
#include "analytics/AEUtils.h"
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
#include "views/metagames/MetaGameButton.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

namespace {

// The look is a template parameter, so each instance is a function without arguments that a door
// can hold. With 3 spins and 40 energy, the badge is on, fills is 3 and count is 40.
template <const CompetitionLook& LOOK>
MetaGameSign DescribeCompetition() {
    const Competition& state = LOOK.state;
    return {.end = EndOf(GetMetaGameEventInfo(state.event, true)),
            .badge = state.GetSpinCount() > 0,
            .gauge = state.GetGauge(),
            .fills = static_cast<int>(state.GetSpinCount()),
            .count = state.GetEnergy(),
            .countKey = LOOK.Text("BUTTON_EXP_TEXT"),
            .lockedLevel = MetaGameUtils::GetLockedLevel(),
            .lockText = GetMyClubId() > 0 ? "" : GetGlobalText("COMPETITION_NEEDS_CLUB")};
}

const GlobalErrorHandler::Refusal IS_OVER{ClientModels::Error::INVALID_META_GAME_ERROR, "COMPETITION_IS_OVER"};

// One that has begun since the last lobby isn't known yet.
Task<bool> LearnOf(const Competition* competition) {
    if (competition->GetInfo()) co_return true;
    const auto answer = co_await Ask(KorvaneClientAPI::RequestMetaEnterGameInfo, {.gameId = GetIngameID()},
                                     {.refusals = {IS_OVER}, .showsLoading = false});
    if (answer) UpdateMetaGameEnterInfo(answer->metaGameEnterInfo);
    // A good answer may still leave this competition out, so the result is whether its info is
    // there now, not whether the server answered.
    co_return competition->GetInfo();
}

// Called after every answer, good or bad, and passes over all codes but the one for a player who
// is in no club.
void ReportRefusal(const CompetitionLook& look, ClientModels::Error error, const std::string& visit) {
    if (error == ClientModels::Error::NOT_IN_CLUB_ERROR) look.ReportRemoval(visit, look.removalReport);
}

// An opponent whom the player has chosen in his club's news counts once he has been met.
Task<ServerAnswer<ClientModels::ClubArenaEnterResponse>> EnterArena(std::string contextId) {
    const Competition& arena = Competition::ARENA;
    // Without info there is no event to enter: the caller gets an empty answer and no enter
    // request is sent.
    if (!co_await LearnOf(&arena)) co_return ServerAnswer<ClientModels::ClubArenaEnterResponse>();
    // A maximumShield of 0 is taken to mean that the arena hasn't been entered since login, so
    // whatever sets that value also decides the flag.
    const auto answer =
        co_await AskAsMember(KorvaneClientAPI::RequestClubArenaEnter,
                             {.eventId = arena.GetEventId(),
                              .isFirstEnterAfterLogin = arena.Get("maximumShield") == 0,
                              .targetOpponentUserId = ReadValue<std::string>(arena.GetInfo(), "targetUserId"),
                              .enterContextId = contextId},
                             {.refusals = {IS_OVER}, .showsLoading = false, .apply = ClubArenaUtils::Enter});
    ReportRefusal(CompetitionLook::ARENA, answer.error.errorCode, contextId);
    co_return answer;
}

Task<ServerAnswer<ClientModels::DidaRuvevozEnterResponseV1>> EnterRaid(std::string contextId) {
    if (!co_await LearnOf(&Competition::RAID)) co_return ServerAnswer<ClientModels::DidaRuvevozEnterResponseV1>();
    const auto answer =
        co_await AskAsMember(KorvaneClientAPI::RequestDidaRuvevozEnter, {.eventId = Competition::RAID.GetEventId()},
                             {.refusals = {IS_OVER}, .showsLoading = false, .apply = DidaRuvevozUtils::Enter});
    ReportRefusal(CompetitionLook::RAID, answer.error.errorCode, contextId);
    co_return answer;
}

// Both instances of DescribeCompetition have the same type, so a door given the other's look would
// still compile, and show the wrong energy and spins.
const MetaGameDoor CLUB_ARENA{MetaGameType::CLUB_ARENA,
                              {"mgclubarenacontents", "Club Arena Scene"},
                              DescribeCompetition<CompetitionLook::ARENA>,
                              EnterArena};
const MetaGameDoor BOSS_RAID{MetaGameType::BOSS_RAIDERS,
                             {"mgbossraiderssharedcontents", "Boss Raiders Scene"},
                             DescribeCompetition<CompetitionLook::RAID>,
                             EnterRaid};

}

// The button of a competition between clubs. Who is in none learns there what he misses, and finds one.
class CompetitionButton : public MetaGameButton {
    OBJECT(CompetitionButton)

    // Beside other features its group may hide it even while it is set up.
    void OnEnable() override {
        MetaGameButton::OnEnable();
        Learn();
    }
    void UpdateMetaItemInfo() override {
        MetaGameButton::UpdateMetaItemInfo();
        Find("Badge Area/Badge/Text").SetActive(false);
        // While an earning is still untold, the backup stays as it was.
        if (!IsEarningUntold()) DidaRuvevozUtils::BackUpInfo();
    }

protected:
    void SetUp() override {
        MetaGameButton::SetUp();
        FollowChanges([this] {
            // The exchange stores the present club and returns the former one. Going from club 0
            // to 7 starts Learn once; the next change finds 7 on both sides and does nothing.
            if (std::exchange(clubId, GetMyClubId()) != GetMyClubId()) Learn();
        });
        if (game == MetaGameType::CLUB_ARENA) TellOfStart();
        // What follows is for a visible button at a machine. The news of the start stands above
        // this line because it is due in the lobby too.
        if (!IsIngame() || !sceneObject->IsActiveInScene()) return;
        if (IsPlayable()) introduction = Introduce();
        OnEvent("OnContentEvent", "BeginTurn", &CompetitionButton::EndIntroduction);
    }

    void Open() override {
        // Logged before the check for a club, so that clicks which end in the invitation are
        // counted as well.
        Columns columns{{"context_id", GetContextId()},
                        {"type", IsIngame() ? "in_game" : "lobby"},
                        {"energy", GetLook().state.GetEnergy()}};
        if (game == MetaGameType::BOSS_RAIDERS) columns["theme_id"] = DidaRuvevozUtils::GetThemeId();
        AEUtils::SendAE(fmt::format("client_click_{}_icon", GetLook().reports), columns);
        // A player locked by level goes to the base's Open even without a club; the invitation is
        // for those who lack nothing but the club.
        if (MetaGameUtils::IsMetaGameLevelLocked() || GetMyClubId() > 0) return MetaGameButton::Open();
        OpenPopup("Popup Competition Invitation Scene",
                  {{"textKey", GetLook().Text("POPUP_NON_CLUBBER_TEXT")}, {"_biContextID", GetContextId()}});
    }

    // A turn often pays for a spin, or for several. That is worth telling when there are twice as many as last time, or
    // he has spent some since.
    void Celebrate(const MetaGameSign& from, int laps) override {
        // Skipped when the state already holds more spins than this count. After telling of 3,
        // counts of 3 to 5 stay silent, while 6 is told, and so is 2, because it means that some
        // were spent. With toldCount at 0 the range is empty, so the first count passes.
        const int count = from.fills + laps;
        if (count < GetLook().state.GetSpinCount() || (count >= toldCount && count < 2 * toldCount)) return;
        toldCount = count;
        MetaGameButton::Celebrate(from, laps);
    }

    std::optional<BetWorth> GetBetWorth() const override {
        if (!IsPlayable()) return {};
        // A level of 0 still gives a result, with the inactive text; an empty one is for players
        // who can't take part.
        const float level = GetLook().state.GetBetLevel(GetTotalBet());
        return BetWorth{level,
                        GetGlobalText(GetLook().Text(level > 0 ? "IN_GAME_ACTIVE_TEXT" : "IN_GAME_INACTIVE_TEXT"))};
    }

private:
    const CompetitionLook& GetLook() const {
        return game == MetaGameType::CLUB_ARENA ? CompetitionLook::ARENA : CompetitionLook::RAID;
    }
    Routine Learn() {
        co_await NextFrame();
        // Info that is already there ends this without a request and without Announce, which is
        // for a competition that has just become known.
        if (!GetLook().state.GetInfo() && co_await LearnOf(&GetLook().state)) Announce();
    }
    // Until the player does something else. The machine itself sets a bet before.
    Routine Introduce() {
        co_await Seconds(2);
        // Listening for bets starts after the wait, so that the machine's own first bet doesn't
        // end the introduction. A turn can end it from the start, as SetUp listens for that.
        OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", &CompetitionButton::EndIntroduction);
        constexpr float SHOW_TIME = 6;
        ShowBalloon(GetGlobalText(GetLook().Text("IN_GAME_INFO_TEXT")), 0, SHOW_TIME);
        // Keeps the routine running as long as the balloon shows, since EndIntroduction acts only
        // on a running one.
        co_await Seconds(SHOW_TIME);
    }
    void EndIntroduction() {
        // The events go on after the introduction is over, and must not hide a balloon that was
        // shown later for another reason.
        if (!introduction.IsRunning()) return;
        introduction.Stop();
        HideBalloon();
    }
    static bool IsPlayable() { return !MetaGameUtils::IsMetaGameLevelLocked() && GetMyClubId() > 0; }

    // Once on each device, in the first minutes.
    void TellOfStart() const {
        constexpr const char* TOLD = "CLUB_ARENA_LOCAL_PUSH";
        const EventRef event = GetMetaGameEventInfo(GetLook().state.event, false);
        if (!event || TimeUtils::GetTimeStamp() >= event->startTimestamp + 2 * TimeUtils::ONE_MIN_MS) return;
        // What is stored is the start of the last event seen here, not a plain flag: the same
        // event is told once, and one with a later start is told again.
        if (PlayerPrefsUtils::GetOrCreateInt64(TOLD, 0) < event->startTimestamp) MetaFeedUtils::SendClubArenaStart();
        PlayerPrefsUtils::SetInt64(TOLD, event->startTimestamp);
    }

    SoleRoutine introduction;
    int64_t clubId = GetMyClubId();
    int toldCount = 0;
};
DESCRIBE(CompetitionButton, MetaGameButton)

// Tells who is in no club what he misses, and shows him the way to one.
class CompetitionInvitationPopup : public PopupView {
    OBJECT(CompetitionInvitationPopup)

protected:
    void SetUp() override {
        // The opener passes the key, which lets one popup speak for either competition.
        SetGlobalText("Text", Read<std::string>("textKey"));
        OnClick("Button Find", [this] {
            MetaPopupUtils::OpenPopup("Club Scene", nullptr, {{"_biContextID", GetContextId()}});
            Close();
        });
    }
};
DESCRIBE(CompetitionInvitationPopup, PopupView)

}
