/*
 * Runs the VIP lounge: its door, its icon with the timers for the event's end, and its main
 * screen. The screen draws from two sources, the shared lounge state and its own board, and a
 * server answer has to reach both before Show draws again. Refresh does this for the lounge,
 * SpinJackpot for a spin of the wheel. Several routines run side by side here, for the greeting,
 * the countdowns and the rolling jackpot number, and isSpinning keeps them out of the way of a
 * spin.
 */
#include "analytics/GameEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/CommonPopups.h"
#include "blackboard/ContentBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/FormatUtility.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/LoungeJackpot.h"
#include "state/metagames/MetaGameUtils.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/effects/ScreenMusic.h"
#include "views/metagames/MetaGameButton.h"
#include "views/metagames/MetaGameScreen.h"
#include "views/timers/Countdown.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace VipLounge::Utils;
using ClientModels::Error;
using ClientModels::LockedFeatureType;

namespace {

constexpr const char* LOUNGE_BUNDLE = "mgviploungecontents";

// Generic, so that both the answer to entering and the answer to a spin can use it; they need to
// carry the lounge's info and the server's time.
constexpr auto TAKE_LOUNGE = [](const auto& answer) { UpdateVIPLoungeInfo(answer.vipLoungeInfo, answer.serverTime); };

// Asked by the door, and by the screen whenever it refreshes. It shows no loading, as the screen
// may be in use meanwhile.
auto AskLounge() {
    return Ask(KorvaneClientAPI::RequestVipLoungeEnter, {}, {.showsLoading = false, .apply = TAKE_LOUNGE});
}

// Once the lounge's event has ended, who has a badge keeps its benefits, but earns no more points.
MetaGameSign DescribeVipLounge() {
    const bool isOn = IsVIPLoungeEventActive();
    const bool isFull = BadgeCount() == 2;
    // The points are handed to whichever text is chosen.
    const char* const text = !isOn    ? "VIP_LOUNGE_ICON_ENDED"
                             : isFull ? "VIP_LOUNGE_GAUGE_PROGRESS_FULL_MAX_TEXT"
                                      : "TEXT_COMMA_NUMBER";
    // An end is given while both badges are held and the benefits go on; otherwise it is 0. The
    // gauge drops to 0 with the end of the event, even if points are left.
    return {.end = isFull && !IsEnded() ? BenefitEndTimestamp() : 0,
            .badge = DorodOvuzuz::Utils::GetToldDepotCount(),
            .gauge = isOn ? GetGaugeFill() : 0,
            .caption = StringTableUtils::GetGlobalText(text, {LoungePoint()}),
            .lockedLevel = GetLockedLevel(LockedFeatureType::VIP_LOUNGE)};
}

const MetaGameDoor VIP_LOUNGE{MetaGameType::VIP_LOUNGE,
                              {LOUNGE_BUNDLE, "VIP Epic Lounge Main Scene"},
                              DescribeVipLounge,
                              AskLounge,
                              "mgviploungecommon"};

}

// The lounge's icon. An event may end for the lounge before it ends for who still has a badge.
class VipLoungeMetaButtonController : public MetaGameButton {
    OBJECT(VipLoungeMetaButtonController)

    void OnEnable() override {
        // The icon may be enabled in the middle of a turn, when its "BeginTurn" has already gone
        // by, so the state is asked for here.
        isInTurn = ContentBlackboard::IsInTurn();
        MetaGameButton::OnEnable();
    }
    void UpdateMetaItemInfo() override {
        MetaGameButton::UpdateMetaItemInfo();
        // The old countdown goes first, so that none is left running when the conditions below no
        // longer hold.
        untilChange.Stop();
        const EventRef event = GetMetaGameEventInfo(ClientModels::EventInfoType::VIP_LOUNGE, false);
        if (!event || Mode() != ClientModels::VipLoungeMode::PASSIVE || !IsActive()) return;
        // There are two moments to wait for. If the event ends at 100 for the lounge and at 200
        // for its users, an update at 50 waits until 100 and then runs again; that one waits until
        // 200 and then asks for the passive events to be refreshed. After 200 nothing is started.
        const int64_t now = TimeUtils::GetTimeStamp(), end = GetVIPLoungeEventEndedTimestamp(event),
                      lastEnd = GetVIPLoungeEventUserEndedTimestamp(event);
        if (now < end && end < lastEnd)
            untilChange.Start(*this, end, {}, Act<>(&VipLoungeMetaButtonController::UpdateMetaItemInfo));
        else if (now < lastEnd)
            untilChange.Start(*this, lastEnd, {}, [id = event->id] {
                // The id was copied when the countdown began, so the event itself isn't needed any
                // more.
                EventSender::SendGlobalEvent("OnPassiveEvent", {"RefreshPassive", 0, id});
            });
    }

protected:
    void SetUp() override {
        OnEvent("OnContentEvent", "BeginTurn", [this] { isInTurn = true; });
        OnEvent("OnContentEvent", "EndTurn", [this] {
            // Cleared before the update, so that IsEarningUntold no longer answers yes because of
            // the turn that has just ended.
            isInTurn = false;
            UpdateMetaItemInfo();
        });
        MetaGameButton::SetUp();
    }
    // Each bet brings points, with the answer that tells how the turn will end.
    bool IsEarningUntold() const override { return isInTurn || MetaGameButton::IsEarningUntold(); }
    // The depots that fly in here count at the building's icon too.
    void OnCompleteItemEarning() override {
        MetaGameButton::OnCompleteItemEarning();
        EventSender::SendGlobalMetaEvent({"OnUpdateDorodOvuzuzInfo"});
    }

private:
    bool isInTurn = false;
    Countdown untilChange;
};
DESCRIBE(VipLoungeMetaButtonController, MetaGameButton)

// The badges with the gauge for the next one, the benefits that they give, and the jackpot's wheel.
class VipLoungeScreen : public MetaGameScreen {
    OBJECT(VipLoungeScreen)

protected:
    void SetUp() override {
        MetaGameScreen::SetUp();
        OnClick("Button Question", &VipLoungeScreen::ShowInformation);
        OnClick("Button Earning Point", &VipLoungeScreen::ShowEarnings);
        OnClick("Button Spin Reward", &VipLoungeScreen::ShowSpinRewards);
        OnClick("Lounge Jackpot/Button Spin", &VipLoungeScreen::SpinJackpot);
        OnClick("Dream Building", [this] {
            MetaGameDoor::Find(MetaGameType::BUILD_DREAM_SEASON)
                ->Open(sceneObject, {{"enterType", "vip_lounge"}, {"_biContextID", GetContextId()}});
        });
        OnMetaEvent("OnUpdateVipLoungeInfo", &VipLoungeScreen::Show);
        FollowChanges(&VipLoungeScreen::Show);
        BiEventUtils::SendLoungeEnter(GetContextId());
        // The screen is drawn from what is known before the two routines start. These aren't
        // awaited, so the jackpot can roll while the greeting still shows its popups.
        Show();
        FollowGrandJackpot();
        Greet();
    }
    void OnClose() override {
        MetaGameScreen::OnClose();
        IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::CLOSE_VIP_LOUNGE);
    }

    // Time may have passed or points may have come while the player was elsewhere.
    void OnReturn() override { Refresh(); }

private:
    // Draws everything but the grand jackpot's number from the current state, without asking the
    // server. It runs again with each update, so whatever it shows must also be set back here.
    void Show() {
        IsVipLoungeBadgeEarned(true);  // he sees here which he has
        const int badges = BadgeCount();
        const bool isOn = IsVIPLoungeEventActive(), isClubber = ClubUtils::IsClubber();
        for (int i = 0; i < 2; ++i) SetActive(fmt::format("Badge {}/Icon", i + 1), i < badges);
        Find("Gauge").SetFloat(isOn ? GetGaugeFill() : 0);
        // After the event the text says so, even with both badges. With both during the event it
        // tells that the jackpot is activated, and otherwise how many of the needed points are
        // there.
        if (!isOn) SetGlobalText("Gauge/Text", "VIP_LOUNGE_GAUGE_PROGRESS_JACKPOT_ENDED");
        else if (badges == 2) SetGlobalText("Gauge/Text", "VIP_LOUNGE_GAUGE_PROGRESS_JACKPOT_ACTIVATED");
        else
            SetGlobalText("Gauge/Text", "A_PER_B", FormatUtility::CommaNumberFormat(LoungePoint()),
                          FormatUtility::CommaNumberFormat(MaxLoungePoint()));
        SetActive("Text Full Info", ExcessLoungePoint() > 0);
        SetGlobalText("Text Full Info", "VIP_LOUNGE_GAUGE_FULL_INFO_EXCHANGE_TEXT", ExcessLoungePoint());
        Find("Button Earning Point").SetBool(isOn);
        SetGlobalText("Button Earning Point/Text", isOn ? "VIP_LOUNGE_BUTTON_EARNING_POINT_ACTIVE_TEXT"
                                                        : "VIP_LOUNGE_BUTTON_EARNING_POINT_INACTIVE_TEXT");

        ShowBenefit("Level Up Faster", "VIP_LOUNGE_BADGE_BALLOON_TEXT_2",
                    Read<int64_t>("/values/misc/VIP_LOUNGE_MISC/VIP_LOUNGE_EXP_BOOST_MULTIPLIER_NUMERATOR", 0));
        // At the highest level there is nothing left to level up faster, so this benefit is
        // hidden.
        Find("Benefits").Find("Level Up Faster").SetActive(GetMyLevel() < LevelUtils::GetMaxLevel());
        // Who isn't in a club sees this one locked with a text of its own, even while the other
        // benefits are active.
        ShowBenefit("Club Bonus Boosted",
                    isClubber ? "VIP_LOUNGE_BADGE_BALLOON_TEXT_6" : "VIP_LOUNGE_BADGE_BALLOON_TEXT_6_NON_CLUB",
                    GetVIPLoungeVelmoraRewardNumerator("LP_BOOST"), !isClubber);
        ShowBenefit("Velmora Reward", "VIP_LOUNGE_BADGE_BALLOON_TEXT_4",
                    GetVIPLoungeVelmoraRewardNumerator("LOBBY_BONUS"));
        ShowBenefit("High Roller", "VIP_LOUNGE_BADGE_BALLOON_TEXT_5");
        SetActive("Dream Building", IsDorodOvuzuzActive());
        Find("Dream Building").SetBool(!IsEnded());
        MetaObjectUtils::UpdateBadge(Find("Dream Building/Badge Area"), false, DorodOvuzuz::Utils::TotalDepotCount());

        // Three states share this place. If a spin is due, the button shows; while the wheel cools
        // down, the text belongs to the countdown from StartTimers; otherwise the text gives the
        // reason why there is no spin.
        const bool isDue = IsActiveJackpotPopup(), isCooling = IsLoungeJackpotCoolTime();
        SetActive("Lounge Jackpot/Button Spin", isDue);
        SetActive("Lounge Jackpot/Text Info", !isDue);
        if (!isDue && !isCooling)
            SetGlobalText("Lounge Jackpot/Text Info", !isOn         ? "VIP_LOUNGE_JACKPOT_SUBINFO_EVENT_END"
                                                      : badges == 2 ? "VIP_LOUNGE_JACKPOT_SUBINFO_SPUN"
                                                                    : "VIP_LOUNGE_JACKPOT_SUBINFO_LOCKED");
        // Comes last, since its countdowns write into texts that were prepared above.
        StartTimers();
    }

    void ShowBenefit(std::string_view name, std::string_view key, int64_t numerator = 0, bool isLocked = false) const {
        const Element cell = Find("Benefits").Find(name);
        cell.Find("Text").SetGlobalText(key, NumberUtils::GetAdditionalPercent(numerator));
        // The lock and the light are opposites, and the end of the benefits locks a cell whatever
        // its own condition is.
        cell.Find("Lock").SetActive(isLocked || IsEnded());
        cell.Find("Light").SetActive(!isLocked && !IsEnded());
    }

    // Only towards moments ahead: one that has passed waits for the server's word, and not for another call.
    void StartTimers() {
        const int64_t now = TimeUtils::GetTimeStamp(), end = BenefitEndTimestamp();
        // With two badges the end covers both, one after the other, so the first runs out one
        // badge's time earlier: if 10 days are left and a badge lasts 7, that is in 3 days. With
        // fewer badges the 0 keeps this countdown from starting.
        const int64_t first = BadgeCount() == 2 ? end - LoungeOpenTimeMillisec() : 0;
        const int64_t jackpot = LoungeJackpotActiveTimestamp();
        // All are stopped before any starts, because after a new answer the condition of one that
        // is running may no longer hold.
        for (Countdown* const timer : {&untilEnd, &untilFirstEnds, &untilJackpot, &untilClosed}) timer->Stop();
        const EventRef event = GetMetaGameEventInfo(ClientModels::EventInfoType::VIP_LOUNGE, true);
        // One millisecond later than the end, so that the refresh falls after it and not on it.
        if (const int64_t closes = event ? GetVIPLoungeEventEndedTimestamp(event) : 0; closes > now)
            untilClosed.Start(*this, closes + 1, {}, Act<>(&VipLoungeScreen::Refresh));
        SetActive("Text Timer", end > now || IsVIPLoungeEventActive());
        // The text for those without benefits goes in first; if benefits are running, the
        // countdown below takes the same element over.
        SetGlobalText("Text Timer", "VIP_LOUNGE_GAUGE_INFO_BUBBLE_READY_TEXT", MaxLoungePoint());
        if (end > now)
            untilEnd.Start(*this, end, ShowTimeIn(Find("Text Timer"), "VIP_LOUNGE_BADGES_LAST"),
                           Act<>(&VipLoungeScreen::TellEnd));
        // A second of distance, so that the server is asked after the badge has run out.
        if (first > now) untilFirstEnds.Start(*this, first + 1000, {}, Act<>(&VipLoungeScreen::Refresh));
        if (jackpot > now)
            untilJackpot.Start(*this, jackpot,
                               ShowTimeIn(Find("Lounge Jackpot/Text Info"), "VIP_LOUNGE_JACKPOT_TIMER_TITLE"),
                               Act<>(&VipLoungeScreen::SpinWhenHere));
    }
    // The first visit begins with the guide. A wheel that is open turns at once.
    Routine Greet() {
        constexpr const char* IS_FIRST = "VIP_LOUNGE_IS_FIRST_ENTER";
        constexpr const char* KNOWN_END = "VIP_LOUNGE_IS_EVENT_EXPIRES";
        // Each step of the greeting is awaited, so that its popups come one after the other and
        // not on top of each other.
        if (PlayerPrefsUtils::IsFirstTime(IS_FIRST, 1)) co_await ShowInformation();
        Preferences& known = Preferences::Current();
        const EventRef event = GetMetaGameEventInfo(ClientModels::EventInfoType::VIP_LOUNGE, true);
        // Tells once for each event that it is over, to a player who still has his benefits in the
        // grace period. The last event told is kept by its id, so the next event is told again.
        if (event && InGracePeriod() && IsVipLoungeUserActive() && !IsVIPLoungeEventActive() &&
            known.GetInt(KNOWN_END) != event->id) {
            // Stored before the popup opens, so leaving while it is up doesn't bring it back.
            known.SetInt(KNOWN_END, event->id);
            co_await ShowPopup({"mgviploungecommon", "Popup VIP Lounge End Scene"});
        }
        co_await IAMRouter::ShowMessages(this, IAMRouter::Trigger::ENTER_VIP_LOUNGE, GetContextId());
        // Asked after the messages, because the wheel may have opened or been spun while they were
        // showing.
        if (IsActiveJackpotPopup()) co_await SpinJackpot();
    }

    Routine ShowInformation() {
        const auto popup = co_await MetaPopupUtils::OpenCommonInformationPopupCoroutine(
            sceneObject,
            {.pageCount = 3,
             .infoTemplateFormat = "Lounge Information Page {0:00}",
             .infoTextFormat = "VIP_LOUNGE_INFORMATION_PAGE_{0}",
             .bundle = LOUNGE_BUNDLE,
             .infoTitleFormat = "VIP_LOUNGE_INFORMATION_TITLE_{0}"},
            [](SceneObject& made) {
                const Value open = GetTimeStampToTimeString(LoungeOpenTimeMillisec()),
                            wheel = GetTimeStampToTimeString(LoungeJackpotTimeMillisec());
                // One list of arguments for each of the three pages: the first needs the points
                // and both times, the others just the wheel's time. A change of the page count
                // needs a change here too.
                Blackboard::Of(made)->SetValue(
                    "argsList", List<List<Value>>{{Value(MaxLoungePoint()), open, wheel}, {wheel}, {wheel}});
            });
        SendAE("client_vip_lounge_popup", {{"popup_name", "vip_lounge_info"}});
        BiEventUtils::SendLoungeInformation(GetContextId(), 0);
        // Waiting for the popup's answer holds the greeting back until the guide is done.
        co_await AnswerOf(popup);
    }

    // What the player does from there may bring points.
    Routine ShowEarnings() {
        // The popup gets this screen's board as "mainBB" and reads the counts of spins from it.
        co_await ShowPopup({LOUNGE_BUNDLE, "VIP Lounge Popup Earning Point Scene"},
                           {{"mainBB", Ref(&Board())}, {"_biContextID", GetContextId()}});
        co_await Refresh();
    }

    Routine ShowSpinRewards() {
        co_await ShowPopup({LOUNGE_BUNDLE, "Popup VIP Lounge Spin Rewards Shop Scene"},
                           {{"_biContextID", GetContextId()}});
        // Days may have been bought, which changes the badges and the countdowns.
        co_await Refresh();
    }

    Routine TellEnd() {
        co_await ShowPopup({"mgviploungecommon", "Popup VIP Lounge End Scene"});
        co_await Refresh();
    }

    // The request updates the shared state, and Serialize then puts the same answer on the
    // screen's board. Both must be done before Show and ShowGrandJackpot read them. Without an
    // answer the screen closes, as it can't tell what still holds.
    Routine Refresh() {
        const auto answer = co_await AskLounge();
        if (!answer) co_return Close();
        ClientAPI2Blackboard::Serialize(&Board(), *answer);
        Show();
        ShowGrandJackpot();
    }

    Routine SpinWhenHere() {
        while (IsAway()) co_await NextFrame();
        // The countdown can end while the player is away from this screen, so the spin is held
        // back until he is here.
        co_await SpinJackpot();
    }

    Routine SpinJackpot() {
        // The button, the greeting and the countdown all lead here. The first sets the flag, and a
        // call that comes during its spin leaves at once, so no second spin is requested.
        if (std::exchange(isSpinning, true)) co_return;
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestVipLoungeJackpotSpin, {.contextId = GetContextId()},
                         {.refusals = {{Error::VIP_LOUNGE_BENEFIT_NOT_ACTIVE_ERROR, "VIP_LOUNGE_JACKPOT_NOT_READY"}},
                          .apply = TAKE_LOUNGE});
        if (answer) {
            // The wheel's popup finds the outcome on this board, so it must be there before the
            // popup opens.
            ClientAPI2Blackboard::Serialize(&Board(), *answer);
            const Ref music = Find("Music").Get<ScreenMusic>();
            // Silence for the announcement, then the wheel's own music, and the lounge's again
            // once the wheel has closed.
            music->Change("");
            co_await ShowPopup({LOUNGE_BUNDLE, "Popup Vip Lounge Jackpot Badge Ready Scene"});
            music->Change("LoungeJackpot_Main_BGM");
            co_await ShowPopup({LOUNGE_BUNDLE, "Popup VIP Lounge Jackpot Scene"}, {{"mainBB", Ref(&Board())}});
            music->Change("Meta_VIPLounge_MainBGM");
        }
        // Has to be cleared before the jackpot is asked for below, since AskGrandJackpot drops its
        // answer while a spin is on.
        isSpinning = false;
        // A refused spin means that the screen was out of step with the server, so the state is
        // fetched anew.
        if (!answer) co_return co_await Refresh();
        Show();
        co_await AskGrandJackpot();
    }

    // Rolls from what shows to what it is now; once in a while, on this device, from a part of it.
    float ShowGrandJackpot(bool isFirst = false) {
        const int64_t grand = LoungeJackpot(Read<Ref<Blackboard>>("loungeJackpotInfo", nullptr)).GetGrand();
        const Ref number = Find("Lounge Jackpot/Text Score").Get<MetaIncreaseNumber>();
        // At first the number stands at its goal, so nothing rolls unless IsRollDue allows it.
        // Later it goes on from what is showing, so a new amount that arrives during a roll causes
        // no jump.
        int64_t from = isFirst ? grand : number->GetMultipliedCurrentCredit();
        if (isFirst && IsRollDue())
            from = NumberUtils::GetMultiplierNumeratorValue(grand, ReadPresentation("INCREASE_START_PERCENT"));
        // From 9000 to 10000 at 50 a second takes 20 seconds. Without a rate, or if the amount
        // hasn't grown, the time is 0 and the number is simply set.
        const int64_t rate = ReadPresentation("INCREASE_CREDIT_PER_SECOND");
        const float seconds =
            rate > 0 && from < grand ? static_cast<float>(grand - from) / static_cast<float>(rate) : 0;
        number->Reset(Find("Lounge Jackpot/Text Score"), {.from = from, .to = grand, .seconds = seconds});
        return seconds;
    }
    // Saying yes also stores the time, which starts the rest anew. So it should be asked just when
    // a roll will follow, as the check of isFirst before it makes sure.
    bool IsRollDue() const {
        constexpr const char* LAST_ROLL = "VIP_LOUNGE_JACKPOT_INCREASE_TIME";
        const int64_t rest = ReadPresentation("INCREASE_ANIMATION_RESET_TIME_MILLISEC");
        if (!TimeUtils::HasPassed(rest, PlayerPrefsUtils::GetInt64(LAST_ROLL, 0))) return false;
        PlayerPrefsUtils::SetInt64(LAST_ROLL, TimeUtils::GetTimeStamp());
        return true;
    }
    // A missing value reads as 0, which switches its part off: no rolling without a rate, and no
    // further requests without a refresh time.
    int64_t ReadPresentation(std::string_view key) const {
        return Read<int64_t>(fmt::format("loungeJackpotPresentationValues/{}", key), 0);
    }

    // Returns how long it rolls then.
    Task<float> AskGrandJackpot() {
        const auto answer = co_await Ask(KorvaneClientAPI::RequestVipLoungeJackpotInfo, {}, {.showsLoading = false});
        // A spin may have begun while the answer was on its way. Its popup reads the same board,
        // so the answer is dropped then.
        if (!answer || isSpinning) co_return 0;
        ClientAPI2Blackboard::Serialize(&Board(), *answer);
        co_return ShowGrandJackpot();
    }
    Routine FollowGrandJackpot() {
        float rolling = ShowGrandJackpot(true);
        // Waits for the roll to end and then for the configured rest, with at least a second of
        // rest: a roll of 20 seconds and a rest of 5000 make 25 seconds, while a rest of 200
        // counts as one second. A rest of 0 ends the loop for as long as this screen lives.
        while (const int64_t rest = ReadPresentation("AFTER_ANIMATION_REFRESH_TIME_MILLISEC")) {
            co_await RealSeconds(rolling + std::max(static_cast<float>(rest) / 1000, 1.0f));
            // During a spin the round is skipped and the last duration is used again for the next
            // wait.
            if (!isSpinning) rolling = co_await AskGrandJackpot();
        }
    }

    // In this order they lead to TellEnd, Refresh, SpinWhenHere and Refresh. StartTimers sets them
    // up again with each Show.
    Countdown untilEnd, untilFirstEnds, untilJackpot, untilClosed;
    bool isSpinning = false;
};
DESCRIBE(VipLoungeScreen, MetaGameScreen)

}
