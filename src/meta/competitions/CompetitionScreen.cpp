/*
 * Runs what competition screens share: a wheel that costs energy, the playing of its result, the
 * bet, the standings and the popups around them. A tap on the spin button goes through DoAlone to
 * Play, which repeats PlayOnce; there TurnWheel gets the field from the subclass, the result is
 * played and the displays are redrawn. The state holds the outcome as soon as the answer is in, so
 * busy, turning and isPlaying keep the buttons and standings from telling it early.
 * CompetitionLook supplies the texts, sounds and report names that differ between the two
 * competitions.
 */
#include "meta/competitions/CompetitionScreen.h"

#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/CommonPopups.h"
#include "core/math/TweenUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Saturating.h"
#include "engine/base/Temporarily.h"
#include "events/AsyncActionUtils.h"
#include "meta/competitions/CompetitionRow.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/MetaGames.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/MetaContextElementUtils.h"
#include "views/Profiles.h"
#include "views/effects/LabelledWheel.h"
#include "views/effects/Suspense.h"
#include "views/icons/ProfilePicture.h"
#include "views/metagames/CommonMetaGamePlayButton.h"
#include "views/metagames/MetaGameTimer.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::InAppMessageTriggerType;
using StringTableUtils::GetGlobalText;

// The values follow the order in which the fields are declared. Text() adds an underscore and
// Sound() doesn't, so the text prefix has none at its end and the sound prefix does: "CLUB_TAP"
// becomes "CLUB_ARENA_CLUB_TAP", and "WheelStart" becomes "Meta_ClubArena_WheelStart".
const CompetitionLook CompetitionLook::ARENA{Competition::ARENA,
                                             "CLUB_ARENA",
                                             "Meta_ClubArena_",
                                             "BetButton",
                                             "club_arena",
                                             "removed_from_club",
                                             "remove_from_club",
                                             "client_click_club_arena_bet_change",
                                             false,
                                             "mgclubarenacontents",
                                             "clubArena",
                                             InAppMessageTriggerType::INHOUSE_ADS_FOR_CLUB_ARENA};
const CompetitionLook CompetitionLook::RAID{Competition::RAID,
                                            "BOSS_RAIDERS",
                                            "Meta_DidaRuvevoz_",
                                            "Multi",
                                            "boss_raiders",
                                            "remove",
                                            "remove",
                                            "client_click_boss_raiders_max_bet",
                                            true,
                                            "mgbossraiderssharedcontents",
                                            "didaRuvevoz",
                                            InAppMessageTriggerType::INHOUSE_ADS_FOR_BOSS_RAIDERS};

std::string CompetitionLook::TellClubRank() const {
    const int64_t rank = state.Get("clubRank"), percentile = state.Get("percentile");
    // A percentile from 1 to 50 takes the better text; 0 and anything from 51 on take the low one.
    // A rank below 1 is shown as "--".
    const bool isHigh = percentile > 0 && percentile <= 50;
    return GetGlobalText(Text(isHigh ? "CLUB_RANK" : "CLUB_RANK_LOW"),
                         {rank < 1 ? std::string("--") : std::to_string(rank), percentile});
}

// The braces in the event are filled with the look's middle part, so "client_{}_leave" becomes
// "client_club_arena_leave". The bet reports have no braces and pass through unchanged, as fmt
// ignores surplus arguments.
void CompetitionLook::Report(const std::string& event, Columns columns) const {
    columns["energy"] = state.GetEnergy();
    // The look is recognised by its address, so a copy of RAID would be reported as if it were the
    // arena. Pass looks by reference.
    if (this == &RAID) columns["theme_id"] = DidaRuvevozUtils::GetThemeId();
    else columns["match_context_id"] = ReadValue<std::string>(state.GetInfo(), "opponentState/matchContextId");
    AEUtils::SendAE(fmt::format(fmt::runtime(event), reports), columns);
}

void CompetitionLook::ReportRemoval(const std::string& visit, const char* answer) const {
    // Made once and used in both reports, so that the popup and its answer can be matched.
    const std::string contextId = this == &RAID ? visit : BiEventUtils::GenerateContextID();  // as all its popups
    Report("client_{}_popup", {{"type", removalReport}, {"context_id", contextId}});
    Report("client_click_{}_popup", {{"type", answer}, {"context_id", contextId}});
}

void CompetitionScreen::SetUp() {
    MetaGameScreen::SetUp();
    const CompetitionLook& look = GetLook();
    Find("Wheel").Get<LabelledWheel>()->SetLabels(DescribeWheel());
    Find("Button Spin").Get<CommonMetaGamePlayButton>()->Init(sceneObject, "OnClickStartSpin");
    OnEvent("OnClickStartSpin", [this] {
        // While the screen is busy a tap can only hurry the wheel: DoAlone below then returns
        // without starting a second spin.
        if (busy) Find("Wheel").Get<LabelledWheel>()->Hurry();
        return DoAlone([this] { return Play(); });
    });
    OnClick("Button Bet", &CompetitionScreen::ChooseNextBet);
    OnClick("Button Ad", [this] { return DoAlone([this] { return ClaimFreeEnergy(); }); });
    OnEvent("OnFreeEnergyReady", &CompetitionScreen::ShowFreeEnergy);
    OnClick("Button Question", &CompetitionScreen::Explain);
    SetGlobalText("Button Ranking/Text", look.Text("CLUB_TAP"));
    OnClick("Button Ranking", [this] { OpenStandings("Popup Club Ranking Scene", "rewards_information"); });
    SetGlobalText("Button Leaders/Text", look.Text("CLUB_LEADERS"));
    OnClick("Button Leaders", [this] { OpenStandings("Popup Leaders Scene", "leaders"); });
    OnClick("Button Close", [this] {
        // Further taps are ignored while the question whether to leave is still open.
        if (!leaving.IsRunning()) leaving = Leave();
    });
    const EventRef event = GetMetaGameEventInfo(State().event, true);
    SetActive("Timer Area", event && event->endTimestamp > 0);
    if (event && event->endTimestamp > 0)
        MetaGameUtils::UpdateMetaGameRemainingTimer(Find("Timer Area"), Find("Timer Area/Remaining Timer"),
                                                    event->endTimestamp);
    OnEvent(PassiveEventManager::ON_PASSIVE_EVENT, PassiveEventManager::REFRESH_PASSIVE_EVENT,
            [this, id = IdOf(event)](const EventData& ended) {
                // Other events end through the same message, so its id is compared with the one
                // this screen was opened for.
                if (ended.value == Value(id)) EndEvent();
            });
    // Both counters redraw the buttons when they change. This has to be set before Begin, whose
    // release of busy is what enables the buttons for the first time.
    busy.onChanged = turning.onChanged = Act<>(&CompetitionScreen::ShowButtons);
    ShowStandings();
    ShowWheel();
    ShowButtons();
    Begin();
}

Routine CompetitionScreen::Explain() {
    const std::string contextId = ReportPopup({{"type", "meta_information"}});
    // The context is captured by value, because popupContextId changes as soon as another popup is
    // reported.
    const Ref popup = co_await MetaPopupUtils::OpenCommonInformationPopupCoroutine(
        sceneObject,
        {.pageCount = 4,
         .infoTemplateFormat = "Information Page {0:00}",
         .infoTextFormat = GetLook().Text("INFORMATION_TEXT_{0}"),
         .bundle = GetLook().bundle},
        [contextId](SceneObject& made) { Blackboard::Of(made)->SetValue("_biContextID", contextId); });
    co_await PopupView::AnswerOf(popup);
}

Routine CompetitionScreen::Begin() {
    co_await Greet();
    // Gives back the hold with which busy is constructed. Until the greeting is over, DoAlone
    // therefore refuses spins, ads and whatever else goes through it.
    busy.Change(-1);
    TellBet();
}

void CompetitionScreen::ShowEnergy(int64_t heldBack) const {
    constexpr int64_t FULL = 100, LOW = 10;
    const int64_t energy = State().GetEnergy() - heldBack;
    SetGlobalText("Text Energy", "COMPETITION_ENERGY", energy);
    for (const char* const bar : {"Energy", "Energy Low"}) {
        // Exactly one of the two bars is active: at 10 energy the low one, at 11 the normal one.
        // The comparison is true for "Energy Low" when energy is low and for "Energy" when it
        // isn't.
        SetActive(bar, (energy <= LOW) == (std::string_view(bar) != "Energy"));
        // Energy may exceed 100; the bar then stays full while the text still tells the real
        // amount.
        Find(bar).SetFloat(std::min(NumberUtils::GetShare(energy, FULL), 1.0f));
    }
}

Routine CompetitionScreen::ShowEnergyComing(int64_t energy) {
    SetGlobalText("Text Energy Coming", "COMPETITION_ENERGY_COMING", energy);
    SetActive("Text Energy Coming", true);
    co_await Seconds(1.2f);
    SetActive("Text Energy Coming", false);
}

void CompetitionScreen::ShowBet() const {
    const Competition& state = State();
    const double factor = NumberUtils::GetMultiplierFromNumerator(state.GetBet());
    SetActive("Button Bet", state.GetBets().size() > 1);
    SetGlobalText("Button Bet/Text", GetLook().Text("WHEEL_BET_BUTTON"), factor);
    SetGlobalText("Button Spin/Text", GetLook().Text("WHEEL_SPIN_BUTTON"), state.GetPrice());
}

void CompetitionScreen::ShowWheel() const {
    if (!State().GetInfo()) return;  // the next event has begun, and this screen is about to close
    Find("Wheel").Get<LabelledWheel>()->Relabel(DescribeWheel());
    ShowEnergy();
    ShowBet();
    ShowFreeEnergy();
}

// It is offered to who can't spin.
void CompetitionScreen::ShowFreeEnergy() const {
    const int64_t next = State().GetNextFreeEnergy();
    const bool isReady = next < TimeUtils::GetTimeStamp(), isOffered = isReady && AdsUtils::IsFree(GetAd());
    // With no spin left there are three cases. Before the time is reached, the cover and the ad
    // button with its countdown both show; once it is reached and an ad can be had, the button
    // shows without the cover; without an ad, the cover shows alone.
    SetActive("Wheel Cover", State().GetSpinCount() < 1 && !isOffered);
    SetActive("Button Ad", State().GetSpinCount() < 1 && (!isReady || isOffered));
    Find("Button Ad").SetBool(isReady && !busy);
    SetActive("Button Ad/Text", isReady);
    SetActive("Button Ad/Remaining Timer", !isReady);
    // The countdown is needed only by a player who can't spin and has to wait. Its end event calls
    // this method again, which then turns the button from timer to offer.
    if (isReady || State().GetSpinCount() > 0) return;
    MetaContextElementUtils::SetCommonRemainingTimer(Find("Button Ad/Remaining Timer"),
                                                     {.targetTimestamp = next,
                                                      .textFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                                                      .outputFormatKey = "COMPETITION_FREE_ENERGY_IN",
                                                      .useCommonTimer = true,
                                                      .caller = sceneObject,
                                                      .endEvent = "OnFreeEnergyReady"});
}

// What has to wait is out.
void CompetitionScreen::ShowButtons() const {
    // Runs at each change of busy or turning, and such a change can come from a routine that ends
    // when the screen is already closed.
    if (IsClosed()) return;
    Find("Button Bet").SetBool(!busy);
    // The spin button stays usable during a turn although busy is set, since a tap then stops the
    // wheel sooner. While the result is played it is out.
    Find("Button Spin").Get<CommonMetaGamePlayButton>()->SetReady(!busy || turning);
    // What a spin has left isn't told before its result.
    if (busy) Find("Button Ad").SetBool(false);
    else if (State().GetInfo()) ShowFreeEnergy();
}

void CompetitionScreen::ShowStandings() const {
    const Competition& state = State();
    SetText("Text Club Rank", GetLook().TellClubRank());
    const BlackboardList clubs = state.GetClubs(), members = state.GetMembers();
    for (int i = 0; const Element& row : Find("Clubs").GetChildren())
        row.Get<CompetitionRow>()->Show(state.DescribeClub(ItemAt(clubs, i++)));

    for (int place = 0; const Element& picture : Find("Best Members").GetChildren()) {
        Blackboard* const member = ItemAt(members, place++);
        // There may be fewer members than pictures; the spare ones are hidden, and skipped before
        // anything is read from the missing member.
        picture.SetActive(member);
        if (!member) continue;
        picture.Find("Profile").Get<ProfilePicture>()->Show(member);
        picture.OnClick([caller = Ref(sceneObject), userId = ReadValue<std::string>(member, "userId")] {
            OpenProfile(userId, caller, "metaGame");
        });
    }

    // The player is the second, if there is someone before him; behind the last one a row stays empty.
    const Element rows = Find("Members");
    const int count = static_cast<int>(rows.GetChildren().size());
    Blackboard* const me = FindElement(members, "userId", GetMyUserId());
    // The highest index the first row may have, one more than would just fit, which leaves the
    // final row empty at the end of the list. With 12 members and 5 rows it is 8: the rows take
    // indices 8 to 12, and 12 has no member. When all members fit, it is 0.
    const int last = std::ssize(members) > count ? static_cast<int>(members.size()) - count + 1 : 0;
    // One above the player, within the limits. With those 12 members and 5 rows, a player at index
    // 4 starts the rows at 3, one at index 0 starts them at 0, and one at index 11 is held at 8.
    // Who isn't in the list sees it from the top.
    int index = std::clamp(me ? members.IndexOf(me) - 1 : 0, 0, last);
    for (const Element& row : rows.GetChildren()) {
        Blackboard* const member = ItemAt(members, index);
        // The index goes along as the member's place, counted from 0, and moves on even for a row
        // without a member.
        row.Get<CompetitionRow>()->Show(state.DescribeMember(member, index++), member);
    }
}

void CompetitionScreen::OpenStandings(std::string scene, const char* type) {
    // Kept in a member so that Play can see it running and end automatic spins after the current
    // one, and so that IsCalm is false meanwhile.
    standings = ShowStandingsPopup(std::move(scene), type);
}

Routine CompetitionScreen::ShowStandingsPopup(std::string scene, const char* type) {
    while (isPlaying) co_await NextFrame();
    // Playing is waited for on both sides of this request, since a spin can begin while it is
    // under way. Showing the standings at that moment would tell the result before its stage has
    // played.
    co_await UpdateStandings();
    while (isPlaying) co_await NextFrame();
    // The waits may have outlasted the event or the screen, and then there is nothing left to open
    // the popup on.
    if (IsEnding() || IsClosed()) co_return;
    ShowStandings();
    co_await ShowOwnPopup(scene, type);
    ReportAnswer("close");
}

void CompetitionScreen::ChooseNextBet() {
    const Competition& state = State();
    const List<int64_t> bets = state.GetBets();
    if (busy || bets.empty()) return;
    const int64_t before = state.GetBet();
    // A bet that isn't in the list has index -1 and so leads to the first one. After the last one
    // the next line wraps around: with three bets, index 2 gives 3, which is past the end, so
    // bets[0] is taken.
    const int next = bets.IndexOf(before) + 1;
    state.SetBet(next < std::ssize(bets) ? bets[next] : bets[0]);
    ShowWheel();
    SetActive("Wheel Flash", false);  // begins anew
    SetActive("Wheel Flash", true);
    PlaySound(GetLook().betSound);
    TellBet();
    // Bets are kept as numerators. Dividing by 1 reports them as they are, dividing by the global
    // denominator turns them into whole multiples.
    const int64_t unit = GetLook().reportsNumerators ? 1 : NumberUtils::GetGlobalDenominator();
    Report(GetLook().betReport,
           {{"previous_bet_multiplier", Saturating::Share(before, 1, unit)},
            {"bet_multiplier", Saturating::Share(state.GetBet(), 1, unit)},
            {"previous_bet", NumberUtils::GetMultiplierNumeratorValue(state.Get("energyForSpin"), before)},
            {"bet", state.GetPrice()}});
}

void CompetitionScreen::TellBet() {
    const List<int64_t> bets = State().GetBets();
    if (bets.size() < 2) return;
    const int64_t bet = State().GetBet();
    // The highest bet has a text of its own. With fewer than two bets nothing is said, as there is
    // no choice to tell of.
    const char* const key = bet == bets[bets.size() - 1] ? "WHEEL_BET_POPUP" : "WHEEL_BET_SPEECH_BALLOON";
    telling = TellAboveBet(GetGlobalText(GetLook().Text(key), {NumberUtils::GetMultiplierFromNumerator(bet)}));
}

Routine CompetitionScreen::TellAboveBet(std::string text) {
    SetText("Bet Speech Balloon/Text", text);
    Find("Bet Speech Balloon").SetBool(true);
    co_await Seconds(1.5f);
    Find("Bet Speech Balloon").SetBool(false);
}

// What fails ends it too, and lets the player leave.
Routine CompetitionScreen::DoAlone(std::function<Routine()> step) {
    if (busy) co_return;
    // Holds busy for this scope, across every suspension of the step. The step is taken by value
    // so that its captures live in this routine's frame for as long.
    const Busy::With doing(busy);
    co_await step();
}

Routine CompetitionScreen::DoNext(std::function<Routine()> step) {
    // Without this, automatic play would hold busy from spin to spin and the step could wait
    // through all of them.
    Find("Button Spin").Get<CommonMetaGamePlayButton>()->SetAutoPlay(false);
    while (busy && !IsEnding()) co_await NextFrame();
    if (!IsEnding()) co_await DoAlone(step);
}

Routine CompetitionScreen::Play() {
    const Ref button = Find("Button Spin").Get<CommonMetaGamePlayButton>();
    while (co_await PlayOnce() && button->PlaysOn() && !standings.IsRunning()) co_await Seconds(wheelResulWaitTime);
    button->SetAutoPlay(false);
}

Task<bool> CompetitionScreen::PlayOnce() {
    if (IsEnding()) co_return false;
    const Competition& state = State();
    if (!state.CanPay()) {
        co_await OfferEnergy();
        co_return false;
    }
    state.SetBet(state.GetBet());
    const bool isAuto = Find("Button Spin").Get<CommonMetaGamePlayButton>()->IsAutoPlay();
    // Takes the price off the display before the server has answered: with 50 energy and a price
    // of 5 it shows 45. Without an answer, ShowWheel below puts the state's amount back.
    ShowEnergy(state.GetPrice());
    const Suspense suspense;
    // Reset on every way out of this scope, including a failure; otherwise the standings popup
    // would wait for good.
    const Temporarily playing(isPlaying, true);
    const std::optional<int> field = co_await TurnWheel(isAuto);
    if (field) {
        co_await Seconds(0.4f);
        co_await PlayResult(isAuto);
        // Not awaited, so the notice of the won energy runs beside the redrawing and doesn't delay
        // the next spin.
        if (const int64_t won = GetWonEnergy(); won > 0) ShowEnergyComing(won);
        ShowStandings();
    }
    ShowWheel();
    co_return field.has_value();
}

Task<std::optional<int>> CompetitionScreen::TurnWheel(bool isAuto) {
    // Covers the request and the turn but not the result, which is the span in which the spin
    // button accepts a tap to hurry.
    const Busy::With turn(turning);
    const std::optional<int> field = co_await AskForSpin(isAuto);
    if (!field) co_return field;
    // The answer has already added what was won. If 45 was left and 20 won, the state has 65, and
    // holding back 20 keeps 45 on display until PlayOnce redraws after the result.
    ShowEnergy(GetWonEnergy());
    PlaySound("WheelStart");
    co_await Find("Wheel").Get<LabelledWheel>()->Turn(*field);
    PlaySound("WheelStop");
    co_return field;
}

Routine CompetitionScreen::OfferEnergy() {
    const bool isFree = State().GetNextFreeEnergy() < TimeUtils::GetTimeStamp() && AdsUtils::IsFree(GetAd());
    PlaySound("Popup_OutOfEnergy");
    const Value choice = co_await ShowOwnPopup("Popup Out Of Energy Scene", "out_of_energy", {{"isFree", isFree}});
    ReportAnswer(choice.IsNone() ? "close" : choice.Text());
    // Called directly, as this already runs inside the DoAlone of the spin; going through DoAlone
    // again would find busy set and do nothing.
    if (choice == Value("watch_ad")) co_await ClaimFreeEnergy();
    else if (choice == Value("spin")) Close();
}

AdsUtils::Offer CompetitionScreen::GetAd() const {
    const CompetitionLook& look = GetLook();
    return {.placementVariableName = look.adsPlacement,
            .triggerType = look.adsTrigger,
            .rewardType = std::string(look.reports) + "_energy",
            .rewardAmount = static_cast<int>(State().Get("energyForSpin")),
            .contextId = GetContextId()};
}

Routine CompetitionScreen::ClaimFreeEnergy() {
    // Energy is asked for only after the ad has counted as payment; otherwise nothing changes.
    if (!co_await AdsUtils::PayWithAd(this, GetAd())) co_return;
    co_await AskForFreeEnergy();
    ShowWheel();
}

Routine CompetitionScreen::Leave() {
    if (!co_await Confirm(GetGlobalText(GetLook().Text("POPUP_LEAVE_TEXT")))) co_return;
    Report("client_{}_leave", {{"type", "close"}});
    Close();
}

void CompetitionScreen::EndEvent() { End(GetGlobalText("COMPETITION_IS_OVER")); }

Routine CompetitionScreen::Fly(std::string item, Element from, Element to, StageFlight flight) {
    const Ref flying = MetaObjectUtils::MakePrefab(GetLook().bundle, item, sceneObject);
    if (!flying) co_return;
    flying->transform.scale = {flight.scale, flight.scale, 1};
    const auto arch = [arc = flight.arc](Vector3 start, Vector3 end, float progress) {
        const float way = std::clamp(TweenUtils::TweenCollectMove(progress), 0.0f, 1.0f);
        // A parabola that is 0 at both ends and 1 in the middle, scaled by the distance. With an
        // arc of 0.25 over a way of 8, the item is 4 * 0.5 * 0.5 * 0.25 * 8 = 2 above the line
        // halfway. The clamp keeps the rise from turning negative where the tween leaves 0 to 1.
        const float rise = 4 * way * (1 - way) * arc * Length(end - start);
        return TweenUtils::VectorTweenCollectMove(start, end, progress) + Vector3{0, rise, 0};
    };
    co_await AsyncActionUtils::ApplyMovement(this, flying, from.GetObject()->WorldPosition(),
                                             to.GetObject()->WorldPosition(), effectMovementTime, arch);
    Destroy(flying);
}

int CompetitionScreen::GetBetThird() const {
    const List<int64_t> bets = State().GetBets();
    // Three times the index, divided by the number of bets. With 6 bets, indices 0 and 1 give 0, 2
    // and 3 give 1, 4 and 5 give 2. A bet that isn't in the list counts as the first.
    return static_cast<int>(Saturating::Share(3, std::max(bets.IndexOf(State().GetBet()), 0), std::ssize(bets)));
}

Task<Value> CompetitionScreen::ShowOwnPopup(std::string scene, const char* type, PopupValues values, Columns columns) {
    columns["type"] = type;
    // Reporting comes before opening, because it creates the context that the popup is given.
    values.emplace_back("_biContextID", ReportPopup(columns));
    co_return co_await ShowPopup({GetLook().bundle, scene}, values);
}

// Each has a context of its own.
std::string CompetitionScreen::ReportPopup(Columns columns) {
    columns["context_id"] = popupContextId = BiEventUtils::GenerateContextID();
    Report("client_{}_popup", columns);
    return popupContextId;
}

void CompetitionScreen::ReportAnswer(std::string type) const {
    // Uses the context of the popup reported last, so an answer has to be reported before another
    // popup opens.
    Report("client_click_{}_popup", {{"type", type}, {"context_id", popupContextId}});
}

void CompetitionScreen::Report(const std::string& event, Columns columns) const {
    // Popups bring their own context, which is kept; everything else is reported under that of the
    // screen's visit.
    if (!columns.Contains("context_id")) columns["context_id"] = GetContextId();
    GetLook().Report(event, columns);
}

void CompetitionScreen::PlaySound(std::string_view name) const { GSManager::Play(GetLook().Sound(name)); }

DESCRIBE(CompetitionScreen, MetaGameScreen, FIELDS(effectMovementTime, wheelResulWaitTime))

}
