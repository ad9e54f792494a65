/*
 * Runs the tournament panel of a room by comparing the tournament in the shared state with what
 * the panel last showed. ReadyGame brings the panel up and starts a routine that looks for changes
 * at a fixed interval, and the end of a turn makes it look at once. A change passes through
 * ShowChanges to UpdateTournamentStatus, which queues announcements, restarts the timers, and
 * refreshes ranks only outside a turn. The remembered status, id, round and rank decide what
 * counts as news, so they are replaced only after the comparison. The info pages are a separate
 * controller, which is opened, closed and told of turns from here.
 */
#include "lobby/ingame/tournament/IngameTournamentController.h"

#include <fmt/core.h>

#include "analytics/AEUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "lobby/ingame/tournament/IngameTournamentInfoController.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/NewFeatures.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/games/Tournament.h"
#include "views/timers/RemainingTimerController.h"
#include "views/timers/RemainingTimerGaugeController.h"
#include "wire/messages/Play.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetString;
using Panel = IngameTournamentController;

namespace {

constexpr const char* FOLD_KEY = "Tournament_Fold";
// How long one announcement stands. A lost round shows two in a row, Announce and then ShowLoss,
// and so takes 3 + 3 = 6 seconds.
constexpr float ANNOUNCE_SECONDS = 3;
constexpr int RANK_CELLS = 3;

// Goes to the current tournament at each call, so two reads on either side of a co_await may see
// different rounds or phases.
template <class T>
T ReadTournament(std::string_view path) {
    return ReadValue<T>(CurrentTournament(), path);
}
ClientModels::TournamentStatus GetPhase() { return ReadTournament<ClientModels::TournamentStatus>("status"); }
// The round being played is one more than the wins in a row: 0 wins is round 1, 3 wins is round 4.
int GetRound() { return ReadTournament<int>("serialWinCount") + 1; }

// A negative rank stands for no rank and gets the empty text. Otherwise advances picks the active
// or the inactive trophy, which is placed in the text before the rank.
std::string GetTrophyText(StringTableType table, int rank, bool advances) {
    if (rank < 0) return GetString(table, "TOURNAMENT_TROPHY_RANK_EMPTY_TEXT");
    return GetString(table, "TOURNAMENT_TROPHY_RANK_TEXT",
                     {GetString(table, advances ? "TOURNAMENT_TROPHY_ACTIVE" : "TOURNAMENT_TROPHY_INACTIVE"), rank});
}

}

void Panel::ShowText(const Element& text, std::string_view key, std::initializer_list<Value> arguments) const {
    text.SetText(GetString(tableType, key, arguments));
}

// Builds the parts that the other methods look up later, then hooks up the controls and game
// events, and last restores the fold.
void Panel::SetUp() {
    const auto report = IngameTournamentInfoController::ReportClick;
    panel = Find("Animator");
    prizePool = panel.Find("Prize Pool");
    roundCell = Element::Of(
        MetaObjectUtils::MakePrefab("In Game Tournament Prize Cell", panel.Find("Prize Cell Area").GetObject()));
    // The orientation is read once, here, and decides which prefab the info pages use.
    moreInfoController = MetaObjectUtils::MakePrefab<IngameTournamentInfoController>(
        GetOrientation() == ClientModels::Orientation::PORTRAIT ? "In Game Tournament Tab Vertical Mode"
                                                                : "In Game Tournament Tab",
        panel.Find("Button More Contents Area").GetObject());
    moreInfoController->OnInitTournament();

    const Element gauge = panel.Find("Gauge"), time = gauge.Find("Text Time");
    gauge.GetObject()->Add<RemainingTimerGaugeController>().Init({.gaugeElement = static_cast<ContextElement*>(gauge),
                                                                  .gaugeRateAnimator = panel.Get<Animator>(),
                                                                  .gaugeRateKey = "Time",
                                                                  .isInvertGauge = true});
    // This timer shows the remaining time and brings OnTimerCallback, which asks the server what
    // comes next. The gauge above it only draws.
    time.GetObject()->Add<RemainingTimerController>().Init({.textElement = static_cast<ContextElement*>(time),
                                                            .timeFormatKey = "TIME_FORMAT_MMSS",
                                                            .outputFormatKey = "TOURNAMENT_TIMER_NORMAL_TEXT",
                                                            .expireText = "00:00",
                                                            .callback = Bind(this, &Panel::OnTimerCallback)});

    // Clicks are reported here and not in OnSetFold, so folding by other callers isn't counted as
    // a click.
    const auto fold = [=, this](bool folds) {
        OnSetFold(folds);
        report(folds ? "collapse" : "expand");
    };
    OnClick("Animator/Button Open", [=] { fold(false); });
    OnClick("Animator/Button Close", [=] { fold(true); });
    // isFold is read through this at the time of the click, so the prize pool toggles whatever
    // state the panel is in by then.
    OnClick("Animator/Prize Pool", [=, this] { fold(!isFold); });
    // The outer lambda may capture by reference because it is called only within SetUp. The inner
    // one outlives SetUp and therefore copies report and shows.
    const auto showInfoOnClick = [&](const Element& button, bool shows) {
        button.OnClick(Act<>([=, this] {
            ShowInfo(shows);
            report(shows ? "more_open" : "more_close");
        }));
    };
    showInfoOnClick(panel.Find("Button More Open"), true);
    showInfoOnClick(panel.Find("Button More Close"), false);
    showInfoOnClick(moreInfoController->Root().Find("Button More Outside Area"), false);
    // Any event of the spin button closes the info pages, so they don't stay open over a spin.
    OnEvent("OnSpinButtonEvent", ANY_EVENT_NAME, &Panel::OnTournamentInfoClose);
    // The info pages are told as well, since they must keep a copy of the best three before the
    // turn's result reaches the state.
    OnGameEvent("BeginTurn", [this] {
        isInTurn = true;
        moreInfoController->OnSpinEvent(true);
    });
    // isInTurn has to fall before ShowChanges runs. Otherwise the change flag would stay set and
    // UpdateTournamentStatus would still hold the ranks back.
    OnGameEvent("EndTurn", [this] {
        isInTurn = false;
        moreInfoController->OnSpinEvent(false);
        if (isShow) ShowChanges();
    });
    OnGameEvent("ReadyGame", &Panel::OnShowTournament);

    // Set directly and not through OnSetFold, which would write the preference back and fill the
    // rank cells. With nothing saved, the panel starts unfolded.
    isFold = Preferences::Current().GetInt(FOLD_KEY, 0) > 0;
    panel.Get<Animator>()->SetBool("IsFold", isFold);
}

// OnDisable stops the routine, so it is started again here, but only if the tournament has been
// shown before. The first start belongs to OnShowTournament.
void Panel::OnEnable() {
    BarView::OnEnable();
    if (isShow && !following.IsRunning()) following = FollowStatus();
}

// The queue is emptied along with the routine. PlayEffects removes an effect only when it has
// finished, so an interrupted one would otherwise still be in front and play again with the next
// announcement.
void Panel::OnDisable() {
    BarView::OnDisable();
    following.Stop();
    playing.Stop();
    effects.clear();
}

void Panel::OnShowTournament() {
    isShow = true;
    UpdateTournamentStatus(true);
    ShowInfo(false);
    // On a first look at a running break no end of a round is announced, and that announcement is
    // what normally raises the cover. So it is raised here.
    if (GetPhase() == Status::BREAKING) ShowBreak(true);
    if (!following.IsRunning()) following = FollowStatus();
}

// Status and id are taken over before anything is drawn, so the next UpdateTournamentStatus finds
// no difference in them and queues no announcement for them.
void Panel::OnUpdateTournamentVariables() {
    if (!CurrentTournament()) return;
    tournamentStatus = GetPhase();
    tournamentID = ReadTournament<std::string>("tournamentId");
    UpdateTimer();
    UpdateVariables();
}

void Panel::OnSetFold(bool fold) {
    if (!panel) return;
    // isFold is set within this call, before UpdateUserCell reads it. The cells aren't filled
    // while folded, so unfolding has to bring them up to date.
    Preferences::Current().SetInt(FOLD_KEY, isFold = fold);
    panel.Get<Animator>()->SetBool("IsFold", fold);
    UpdateUserCell();
    // The info pages close with the panel, which also gives the back button free.
    if (fold) ShowInfo(false);
}

// The one place that opens or closes the info pages, so that the buttons, the pages, the back
// button and the interruption in reading change together. Closing what is already closed takes the
// same path, as OnShowTournament does.
void Panel::ShowInfo(bool shows) {
    if (shows) TakeNewFeature(ClientModels::LockedFeatureType::TOURNAMENT);
    panel.Find("Button More Open").SetActive(!shows);
    panel.Find("Button More Close").SetActive(shows);
    panel.Optional("Button More Cover").SetActive(shows);
    moreInfoController->OnSetActive(shows);
    if (shows) {
        // While the pages are open, the back button closes them. The other branch has to release
        // it again.
        HoldBackButton([this] { ShowInfo(false); });
        reading.emplace("Tournament");
    } else {
        ReleaseBackButton();
        reading.reset();
    }
}

// Within a turn only a change of phase is let through. Changes of rank or score wait for EndTurn,
// which calls ShowChanges itself.
Routine Panel::FollowStatus() {
    while (true) {
        co_await Seconds(UPDATE_CHECK_TIME);
        if (!isInTurn || GetPhase() != tournamentStatus) ShowChanges();
    }
}

void Panel::ShowChanges() {
    if (!ReadTournament<bool>("isChanged")) return;
    // Within a turn the flag stays true, because UpdateTournamentStatus then leaves out the ranks
    // and EndTurn must still find something to show. Outside a turn everything is shown and the
    // flag is cleared.
    BlackboardUtils::SetOrCreateValue(CurrentTournament(), "isChanged", isInTurn);
    UpdateTournamentStatus(false);
}

// Compares the state with the last look and queues the announcement that fits the step between
// them. isForced is set when the panel comes up, and adds the entry announcement if the tournament
// is waiting.
void Panel::UpdateTournamentStatus(bool isForced) {
    if (!CurrentTournament()) return;
    panel.Get<Animator>()->SetBool("Active", true);
    const Status status = GetPhase();
    const auto id = ReadTournament<std::string>("tournamentId");
    if (status == Status::WAITING && isForced) Play(&Panel::RoundEffectTournamentEnter);
    // The id counts as well as the status, so a different tournament in the same phase still gets
    // its timers restarted.
    if (status != tournamentStatus || id != tournamentID) {
        if (status == Status::WAITING) {
            ResetRoundView();
            // A lower round than before means that the wins in a row were lost: from round 4 to
            // round 1, say. On the first look tournamentRound is -1, so nothing plays.
            if (tournamentRound > GetRound()) Play(&Panel::RoundEffectBackToBegin);
        } else if (status == Status::PLAYING && tournamentStatus && tournamentStatus != Status::PLAYING) {
            AEUtils::SendAE("client_tournament", {{"type", std::string("play")},
                                                  {"tournament_id", id},
                                                  {"round", GetRound()},
                                                  {"prize_multiplier", ReadTournament<double>("serialWinBonus")}});
            Play(&Panel::RoundEffectTournamentStart);
        } else if (status == Status::BREAKING && tournamentStatus == Status::PLAYING) {
            Play(&Panel::RoundEffectTournamentEnd);
        }
        UpdateTimer();
    }
    // New ranks wait for the end of a turn: they would give its win away.
    if (!isInTurn) {
        UpdateVariables();
        // During a break the cells keep the ranks they had.
        if (status != Status::BREAKING) UpdateUserCell();
    }
    // These must come last. The comparisons above and the check of the id in UpdateVariables need
    // the values of the previous look.
    tournamentStatus = status;
    tournamentID = id;
    tournamentRound = GetRound();
}

// A break runs from the end of the round to breakUntilTimestamp, any other phase from its start to
// endByTimestamp. The gauge needs both ends, the text only the later one.
void Panel::UpdateTimer() const {
    const bool isBreak = GetPhase() == Status::BREAKING;
    const auto start = ReadTournament<int64_t>(isBreak ? "endByTimestamp" : "startTimestamp");
    const auto end = ReadTournament<int64_t>(isBreak ? "breakUntilTimestamp" : "endByTimestamp");
    panel.Find("Gauge").SetActive(end > 0);  // a round that waits for the first spin has no end yet
    panel.Find("Gauge").Get<RemainingTimerGaugeController>()->StartTimer(start, end);
    panel.Find("Gauge/Text Time").Get<RemainingTimerController>()->StartTimer(end);
}

void Panel::OnTimerCallback() const {
    // A waiting tournament has no running time that could end, so nothing is asked for it.
    if (GetPhase() != Status::PLAYING && GetPhase() != Status::BREAKING) return;
    const StateValue<std::string> roomId{"./room/roomId"};
    // askedFor keeps the room of the moment of asking, while roomId() reads the present one. If
    // the player has changed rooms before the answer comes, it is dropped and doesn't overwrite
    // the new room's tournament.
    const auto update = [roomId, askedFor = roomId()](const ClientModels::RoomMetaInfoResponse& answer) {
        if (roomId() == askedFor) UpdateTournament(answer.tournamentInfo);
    };
    Ask(KorvaneClientAPI::RoomMetaInfo, {.roomId = roomId()},
        {.refusals = {{ClientModels::Error::NOT_IN_ROOM_ERROR}},
         .unlisted = Unlisted::GoOn,
         .showsLoading = false,
         .apply = update})
        .Start();
}

void Panel::UpdateVariables() {
    Blackboard* const info = CurrentTournament();
    prizePool.Get<Animator>()->SetInt("Round", GetRound());
    ShowText(prizePool.Find("Text Round"), "TOURNAMENT_ROUND_TEXT", {GetRound()});
    ShowText(prizePool.Find("Text Pool Coin"), "TOURNAMENT_PRIZE_POOL_TEXT", {GetTournamentPrizePool(info)});
    ShowText(prizePool.Find("Text Pool Multiplier"), "TOURNAMENT_PRIZE_MULTIPLIER_TEXT",
             {ReadTournament<double>("serialWinBonus")});

    // Without an entry for the player the rank is -1, which GetTrophyText shows as empty.
    const int rank = ReadValue<int>(GetMyTournamentRank(info), "rank", -1),
              last = ReadTournament<int>("maxRankToAdvance");
    const int before = std::exchange(tournamentRank, rank);
    prizePool.Find("Text Rank").SetText(GetTrophyText(tableType, rank, rank <= last));
    // Only crossing the line of advancement within the same tournament is animated. With last = 3,
    // going from 5 to 2 gives RankUp and from 3 to 4 RankDown, but from 2 to 1 gives neither. A
    // missing rank on either side has nothing to compare.
    if (rank < 0 || before < 0 || ReadTournament<std::string>("tournamentId") != tournamentID ||
        (rank <= last) == (before <= last))
        return;
    panel.Get<Animator>()->SetBool("IsRankchange", true);
    panel.Get<Animator>()->SetTrigger(rank <= last ? NameHash("RankUp") : NameHash("RankDown"));
}

void Panel::UpdateUserCell() const {
    const bool isWaiting = GetPhase() == Status::WAITING;
    // While waiting, the player's old ranks are left out, and the last cell invites to spin
    // instead.
    const auto ranks = isWaiting ? BlackboardList() : ReadTournament<BlackboardList>("myRankList");
    // A round that has begun without ranks yet leaves the cells as they are, so the invitation
    // stays until there is something to replace it.
    if (isFold || (GetPhase() == Status::PLAYING && ranks.empty())) return;
    for (int i = 0; i < RANK_CELLS; ++i) {
        const Element cell = panel.Find(fmt::format("Cell {:02}", i + 1));
        cell.SetValue("spinToRank", isWaiting && i + 1 == RANK_CELLS);
        cell.SetValue("rankInfo", ItemAt(ranks, i));
        // The cell reads its values only on this event, so it must come after both SetValue calls.
        cell.Send({"Update"});
    }
}

// Queues an effect and starts the player only if none is running. A running one picks up the
// newcomer itself, so announcements never overlap.
void Panel::Play(Effect effect) {
    effects.push_back(effect);
    if (!playing.IsRunning()) playing = PlayEffects();
}

Routine Panel::PlayEffects() {
    // The effect leaves the queue after it has finished. Its texts are read from the state when it
    // plays, not when it was queued.
    for (; !effects.empty(); effects.pop_front()) co_await (this->*effects.front())();
}

Routine Panel::RoundEffectTournamentEnter() {
    ResetRoundView();
    co_await Announce("Start");
}

Routine Panel::RoundEffectTournamentStart() {
    // Forgets the rank of the last round, so that the next UpdateVariables has nothing to compare
    // and shows no rise or fall.
    tournamentRank = -1;
    ResetRoundView();
    ShowText(roundCell.Find("Round/Text Title"), "TOURNAMENT_START_TITLE", {GetRound()});
    ShowText(roundCell.Find("Round/Text Sub"), "TOURNAMENT_START_TEXT", {ReadTournament<int>("maxRankToAdvance")});
    co_await Announce("Round");
}

// The prize decides between the two faces, not the rank: anything above 0 counts as won. A loss is
// followed by ShowLoss in the prize pool, with the rank that was reached.
Routine Panel::RoundEffectTournamentEnd() {
    TakeNewFeature(ClientModels::LockedFeatureType::TOURNAMENT);  // whoever has played a round knows it
    const int rank = ReadTournament<int>("prevTournamentResult/rank");
    const auto prize = ReadTournament<int64_t>("prevTournamentResult/actualWinCredit");
    if (prize > 0) {
        roundCell.Find("Won/Rank").SetText(GetTrophyText(tableType, rank, true));
        ShowText(roundCell.Find("Won/Text Sub"), "TOURNAMENT_RESULT_WIN_DESC_TEXT", {GetRound(), prize});
        GSManager::Play("UI_Challenge_Reward");
        co_await Announce("Won");
    } else {
        ShowText(roundCell.Find("Lost/Text Sub"), "TOURNAMENT_RESULT_LOSE_DESC_TEXT", {GetRound()});
        co_await Announce("Lost");
        co_await ShowLoss(GetString(tableType, "TOURNAMENT_END_LOSE_RANK_TEXT", {rank}), 1);
    }
    // The announcements take seconds, and the break may be over by now. So the phase is read again
    // before the ranks are covered.
    ShowBreak(GetPhase() == Status::BREAKING);
}

// There is no rank to tell here, so a dash takes its place beside the round that the player has
// fallen back to.
Routine Panel::RoundEffectBackToBegin() { co_await ShowLoss("-", GetRound()); }

Routine Panel::Announce(std::string face) {
    // Switches on the face that is named and the other three off, so nothing is left of an earlier
    // announcement.
    for (const char* const each : {"Start", "Round", "Won", "Lost"}) roundCell.Find(each).SetActive(face == each);
    roundCell.Get<Animator>()->SetBool("Active", true);
    co_await Seconds(ANNOUNCE_SECONDS);
    roundCell.Get<Animator>()->SetBool("Active", false);
}

Routine Panel::ShowLoss(std::string rankText, int round) {
    prizePool.Find("Text Result Rank").SetText(rankText);
    ShowText(prizePool.Find("Text Result Round"), "TOURNAMENT_END_LOSE_ROUND_TEXT", {round});
    prizePool.Get<Animator>()->SetBool("IsResult", true);
    co_await Seconds(ANNOUNCE_SECONDS);
    prizePool.Get<Animator>()->SetBool("IsResult", false);
}

// Clears the cover and both announcements. An effect that was stopped halfway never reaches the
// line that switches its own flag off.
void Panel::ResetRoundView() const {
    ShowBreak(false);
    roundCell.Get<Animator>()->SetBool("Active", false);
    prizePool.Get<Animator>()->SetBool("IsResult", false);
}

// Covers the ranks with what the next round brings.
void Panel::ShowBreak(bool isBreak) const {
    // The texts are set even when the cover is being taken away, so they are never older than the
    // last call.
    ShowText(panel.Find("Text Title"), "TOURNAMENT_END_COVER_ROUND_TEXT", {GetRound()});
    ShowText(panel.Find("Text Context"), "TOURNAMENT_END_COVER_PRIZE_TEXT", {ReadTournament<double>("serialWinBonus")});
    panel.Get<Animator>()->SetBool("IsContextCover", isBreak);
    prizePool.Get<Animator>()->SetBool("IsBreak", isBreak);
}

DESCRIBE(IngameTournamentController, BarView, FIELDS(tableType),
         OPERATIONS(OnInitTournament, OnShowTournament, OnUpdateTournamentVariables, OnSetFold, OnTournamentInfoOpen,
                    OnTournamentInfoClose))

namespace {

// One of the ranks around the player, by the "rankInfo" of its blackboard.
class TournamentRankCell : public View {
    OBJECT(TournamentRankCell)

    void OnCreate() override {
        View::OnCreate();
        // UpdateUserCell sends this after it has written the values. Writing them alone doesn't
        // redraw the cell.
        OnEvent("Update", &TournamentRankCell::Show);
    }

private:
    void Show() const {
        // The entry may be null, when there are fewer ranks than cells. Mine and Entry are then
        // both hidden, and the texts set below stay out of sight.
        Blackboard* const entry = Read<Ref<Blackboard>>("rankInfo", nullptr);
        SetActive("Text Invite", Read<bool>("spinToRank", false));
        SetActive("Mine", entry && ReadValue<std::string>(entry, "profile/userId") == GetMyUserId());
        SetActive("Entry", entry != nullptr);
        const std::string name = AsLetters(ReadValue<std::string>(entry, "profile/name"));
        SetText("Entry/Text Name", fmt::format("{}. {}", ReadValue<int>(entry, "rank"), name));
        SetGlobalText("Entry/Text Score", "TEXT_NAVI_SIMPLE_NUMBER", ReadValue<int64_t>(entry, "score"));
    }
};
DESCRIBE(TournamentRankCell, View)

}

}
