/*
 * Keeps the row of feature icons beside a machine in step with events, level, bet and earnings.
 * Listeners change the members in the list, then UpdateButtonOrder sorts them, makes missing icons
 * and puts them in their areas, and UpdateButtonActive shows those that the open state or the
 * guest allows. At the end of a turn earnings move from the global state into a button's
 * blackboard before that button is told of them. While the earning routine runs, sorting is put
 * off, so whatever ends or stops that routine has to call UpdateButtonOrder afterwards.
 */
#include "lobby/ingame/icons/InGameMetaIconGroupController.h"

#include <fmt/core.h>

#include "analytics/AEUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/Ask.h"
#include "app/popup/MetaInterruptionManager.h"
#include "core/spin/AutoSpinPatience.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "net/KorvaneClientAPI.h"
#include "state/Features.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameNames.h"
#include "state/metagames/PokerMasters.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TimeUtils.h"
#include "state/text/TextDecoUtils.h"
#include "views/effects/DeferredSetters.h"
#include "views/metagames/MetaGameEventButtonController.h"
#include "wire/messages/Common.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using IconGroup = InGameMetaIconGroupController;

namespace {

// A null object is skipped, so callers may pass an icon whose prefab could not be made.
void WriteOn(const SceneObject* object, std::string_view key, const auto& value) {
    if (object) BlackboardUtils::SetOrCreateValue(Blackboard::Of(*object), key, value);
}

std::string GetMetaName(MetaGameType type) {
    return TextDecoUtils::EnumTypeToText(type, TextDecoUtils::TextFormat::LOWER);
}

// Moves what the last spin has earned into the button's blackboard.
void BackupEarningItemInfo(const MetaGameInGameData& entry) {
    using enum MetaGameType;
    // This relies on the deal types standing together in the enum, from GAME to SEASON; a type put
    // between them would count as a deal too.
    const bool isDeal = entry.type >= INGAME_MISSION_DEAL_GAME && entry.type <= INGAME_MISSION_DEAL_SEASON;
    if (!entry.inGameButtonObj || isDeal || entry.type == LEVEL_UP_DASH || entry.type == GEM_JACKPOT ||
        entry.type == BUILD_DREAM_SEASON)
        return;  // spins earn nothing for these
    // The copy has to come before the clearing, or the earning is lost. Without a button the
    // method has returned above and the earning stays where it is, so that Earn can fetch it once
    // the button has been made.
    CopyEarningMetaGameItem(
        entry.type, BlackboardUtils::GetOrCreateBlackboard(Blackboard::Of(*entry.inGameButtonObj), "earningItemInfo"));
    ClearEarningMetaGameItem(entry.type);
}

// A hidden one can't play anything.
bool IsSeen(const MetaGameInGameData& entry) {
    return entry.inGameButtonObj && entry.inGameButtonObj->IsActiveInScene();
}

// The item has to be in the blackboard before the event goes out, as the event itself carries no
// value.
void EarnInstantly(const MetaGameInGameData& entry) {
    BackupEarningItemInfo(entry);
    EventSender::SendEvent(entry.inGameButtonObj, {"UpdateMetaGameItemEarningInstantly"});
}

}

void IconGroup::SetUp() {
    // The areas are numbered from 1 and the vector from 0, so "Event Button Area 1" is
    // buttonAreaElements[0]. They have to be there before UpdateMembers, which makes icons in
    // them.
    for (size_t i = 1; i <= MAX_BUTTON_COUNT; ++i)
        buttonAreaElements.push_back(Find(fmt::format("Event Button Horizontal Group/Event Button Area {}", i)));
    OnClick("Open Button", [this] { OpenGroup(true, true); });
    OnClick("Close Button", [this] { OpenGroup(false, true); });
    // This listener comes before UpdateMembers too, so that a button reported while the icons are
    // being made is heard.
    OnEvent("OnMakeEventButton", [this](const EventData& e) { OnMakeEventButton(e.value.To<Ref<SceneObject>>()); });
    UpdateMembers();
    for (const MetaGameInGameData& entry : list.entries)  // at another machine, where nobody told it
        if (IsEarningWaiting(entry.type)) ClearEarningMetaGameItem(entry.type);
    // isOpen starts out true, so this returns at once unless UpdateMembers has closed the group
    // over a single icon. In that case it opens, and UpdateButtonOrder closes it again from
    // within.
    OpenGroup(true, false);
    // OpenGroup doesn't reach the animator when the state stays the same, as with several icons
    // here, so it is set by hand.
    GetAnimator()->SetBool("isActive", isOpen);
    Listen();
}

void IconGroup::Listen() {
    OnPassiveEvent("StartPassive", [this](const EventData& e) {
        // OnEventStarted sets state that the rules in UpdateMembers read, so it needs a statement
        // of its own: the operands of | have no fixed order of evaluation.
        const unsigned change = list.OnEventStarted(e.value.To<ClientModels::EventInfoType>());
        OnMembersChanged(change | UpdateMembers());
        learning = LearnCommonGame();
    });
    OnPassiveEvent("RefreshPassive", [this](const EventData& e) {
        const unsigned change = list.OnEventEnded(e.value.To<int>());
        OnMembersChanged(change | UpdateMembers());
    });
    // What the rules return is dropped here: icons that a new level brings are sorted in without
    // opening the group for them. UpdateLevelLocked comes last, as it writes the same
    // isUnlockedLevel as the rules before it.
    OnMetaEvent("OnLevelUp", [this] {
        list.UpdateCommonMetaGame();
        list.UpdateStandAloneFeatures();
        list.UpdateLevelLocked();
        UpdateButtonOrder();
    });
    OnMetaEvent("OnUpdateLevelUpDash", &IconGroup::UpdateLevelUpDashState);
    OnMetaEvent("OnUpdateVipLoungeInfo", [this] {  // comes with each bet
        const unsigned change = list.UpdateVipLounge();
        if (change) OpenGroup(false, false);
        // UpdateVipLounge can change an entry's unlocked state, and so its rank, without reporting
        // a change; IsSorted finds that. Otherwise this frequent event causes no new layout.
        if (change || !list.IsSorted()) UpdateButtonOrder();
    });
    OnMetaEvent("OnRefreshMetaGame", [this](const EventData& e) {
        if (e.value != Value(VuzerOzuzevi::Utils::EventID())) return;
        list.UpdateStandAloneFeatures();
        UpdateButtonOrder();
    });
    OnMetaEvent("FeatureUnlocked", [this](const EventData& e) {
        if (e.value != Value(ClientModels::LockedFeatureType::META_GAME)) return;
        // The loop runs over a copy, so that a handler which changes the list can't invalidate it.
        // Other loops here that send events or change objects do the same.
        for (const MetaGameInGameData& entry : std::vector(list.entries))
            if (entry.isEnabled) EventSender::SendEvent(entry.eventButtonObj, {"OnUnlocked"});
    });
    OnCreditEvent("UpdatedTotalBetCredit", &IconGroup::OnChangeBet);
    OnMetaEvent("OnEndTurnMeta", &IconGroup::OnEndTurnMetaGame);
    OnMetaEvent("OnClickInGameMetaGameIcon",
                [this](const EventData& e) { ReportClick(e.value.To<Ref<SceneObject>>()); });
    OnMetaEvent("OnBeginTutorial", &IconGroup::HideGroup);
    OnMetaEvent("OnEndTutorial", &IconGroup::ShowGroup);
    OnGameEvent("BeginTurn", [this] { isReady = true; });
    const auto interrupt = [this] {
        // A running one is left to go on, as it asks for its conditions again when its wait is
        // over.
        if (!interrupting.IsRunning()) interrupting = MetaInterruption();
    };
    for (const char* const moment : {"InitGame", "EndTurn"}) OnGameEvent(moment, interrupt);
    for (const char* const calm : {"ActiveMetaUI", "OnRelaseMetaInterrupting"}) OnMetaEvent(calm, interrupt);
    OnGameUIEvent("ShowUI", [this] { CallLater("ResumeEndTurn", 1.5f); });
    OnGameUIEvent("HideUI", [this] {
        // Drops a ResumeEndTurn that still waits. With ShowUI at 0 s and HideUI at 1 s, it would
        // otherwise set isShowUI at 1.5 s although the UI is hidden.
        CancelCalls();
        isShowUI = false;
    });
}

// One that has begun since the player came here: which bets it takes decides its place.
Routine IconGroup::LearnCommonGame() {
    // Only an event whose enter info is still unknown needs the request. Until it is known,
    // UpdateBetEnough passes over the common meta-game, which keeps the isBetEnough it had, true
    // for a new entry.
    const EventRef event = GetMetaGameEventInfo(false);
    if (!event || GetMetaGameEnterInfo(event->type)) co_return;
    const auto answer = co_await Ask(KorvaneClientAPI::RequestMetaEnterGameInfo, {.gameId = GetIngameID()},
                                     {.unlisted = Unlisted::GoOn, .showsLoading = false});
    if (!answer) co_return;
    // The order matters: the info has to be stored before UpdateBetEnough can use it, and the new
    // result decides the rank that UpdateButtonOrder sorts by.
    UpdateMetaGameEnterInfo(answer->metaGameEnterInfo);
    EventSender::SendGlobalMetaEvent({"OnMetaGameChanged"});
    list.UpdateBetEnough();
    UpdateButtonOrder();
}

unsigned IconGroup::UpdateMembers() {
    unsigned change = list.UpdateCommonMetaGame();
    change |= list.UpdateStandAloneFeatures();
    change |= list.UpdateMissionDeals();
    UpdateButtonOrder();
    return change;
}

// Added wins over Removed, so a change of 3, one icon in place of another, takes the first branch.
// There a closed group opens for a while, and an open one closes.
void IconGroup::OnMembersChanged(unsigned change) {
    if (change & MetaGameInGameList::Added) {
        OpenGroup(!isOpen, false);
        // isOpen is asked afresh, because with a single icon OpenGroup has already closed the
        // group again by way of UpdateButtonOrder.
        if (isOpen) CloseOnceSeen();
        return;
    }
    if (!change) return;
    // OpenGroup takes these two steps as well, but returns before them when the group is already
    // closed.
    ForceStopEarningEffects();
    EarnAllInstantly();
    OpenGroup(false, false);
}

// Open for a new icon, it lies over the reels, and auto spin may go on for hours.
Routine IconGroup::CloseOnceSeen() {
    // The timestamp serves as a token. OpenGroup writes a new one whenever the state changes, so a
    // group that the player has closed and opened again during the wait is left as he wants it.
    const int64_t opened = lastGroupInteractingTimestamp;
    co_await Seconds(AutoSpinPatience::READ);
    if (lastGroupInteractingTimestamp == opened) OpenGroup(false, false);
}

void IconGroup::UpdateLevelUpDashState() {
    if (!list.UpdateLevelUpDash()) return;
    OpenGroup(false, false);
    // Needed for a group that was closed already, where OpenGroup returns before it sorts.
    UpdateButtonOrder();
}

void IconGroup::OnChangeBet() {
    OpenGroup(false, false);
    // OpenGroup clears the guest only when it really closes the group, so a closed one needs this
    // line.
    guest = MetaGameType::NONE;
    if (list.entries.empty()) return;
    // Taken before the bets are measured, to see whether the new bet brings another icon to the
    // front. Say the first needs 1,000 and the second 200, both unlocked: a bet lowered from 1,000
    // to 500 locks the first, the second takes its place and its button is told.
    const MetaGameType firstBefore = list.entries.front().type;
    list.UpdateBetEnough();
    UpdateButtonOrder();
    const MetaGameInGameData first = list.entries.front();
    if (first.type == firstBefore || !first.inGameButtonObj) return;
    // Not each button controller need have this interface; the cast gives null for those without
    // it.
    if (auto* const button = dynamic_cast<IMetaIconGroupInGameButtonController*>(
            first.inGameButtonObj->Get<MetaGameEventButtonController>()))
        button->OnLateUpdateFromChangeBet();
}

// The reported button is either the group's own icon or something that icon has made, and then its
// caller is the icon. Both are matched here; a button without a caller changes no entry.
void IconGroup::OnMakeEventButton(SceneObject* button) {
    const SceneObject* const maker = button ? MetaObjectUtils::GetCaller(*button) : nullptr;
    for (MetaGameInGameData& entry : list.entries)
        if (maker && (entry.eventButtonObj == maker || entry.eventButtonObj == button)) entry.inGameButtonObj = button;
    // Both checks pass over entries without a button, so they have to be made up for now that it
    // is known, before the sorting that uses them.
    list.UpdateLevelLocked();
    list.UpdateBetEnough();
    UpdateButtonOrder();
}

void IconGroup::UpdateButtonOrder() {
    if (earning.IsRunning()) return;  // which needs its button where it is, and does this at its end
    list.Sort();
    // A guest that has left the list or is no longer enabled would leave a closed group with
    // nothing to show.
    if (const MetaGameInGameData* const entry = list.Find(guest); !entry || !entry->isEnabled)
        guest = MetaGameType::NONE;
    int count = 0;
    // Enabled entries sort to the front, so the loop may stop at the first disabled one, and count
    // is the number of enabled ones.
    for (size_t i = 0; i < list.entries.size() && list.entries[i].isEnabled; ++i, ++count) {
        // Goes on counting instead of breaking off: of 9 enabled icons 7 are placed, but MetaCount
        // becomes 9.
        if (i >= MAX_BUTTON_COUNT) continue;
        // When the prefab can't be made the entry stays without an icon, and the next call tries
        // again.
        if (!list.entries[i].eventButtonObj) MakeEventButton(list.entries[i].type, i);
        // The guest shares area 0 with the first icon; UpdateButtonActive sees to it that a closed
        // group shows just one of them. The index written below remains the guest's place in the
        // order.
        Place(list.entries[i].eventButtonObj, list.entries[i].type == guest ? 0 : i);
        WriteOn(list.entries[i].eventButtonObj, "metaGroupIndex", static_cast<int>(i));
    }
    if (count == 0) return HideGroup();
    ShowGroup();
    GetAnimator()->SetInt("MetaCount", count);
    // This calls UpdateButtonOrder once more from within OpenGroup. It ends there, as isOpen is
    // false by then and the inner OpenGroup returns at once.
    if (count == 1) OpenGroup(false, false);
    UpdateButtonActive();
}

// The place is an index into both the entries and the areas, so it has to be below
// MAX_BUTTON_COUNT; UpdateButtonOrder makes sure of that.
void IconGroup::MakeEventButton(MetaGameType type, size_t place) {
    SceneObject* const made = MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(),
                                                          std::string(GetMetaGameInGameButtonName(type)),
                                                          buttonAreaElements[place].GetObject());
    if (!made) return;
    list.entries[place].eventButtonObj = made;
    MetaObjectUtils::SetCalleeCaller(*made, sceneObject);
    if (IsCommonMetaGame(type)) WriteOn(made, "eventType", MetaGameTypeToEventInfoType(type));
}

void IconGroup::Place(SceneObject* eventButton, size_t place) const {
    SceneObject* const area = buttonAreaElements[place].GetObject();
    if (eventButton && eventButton->GetParent() != area) eventButton->SetParent(area, false);
}

// Open, the group shows the enabled icons among the first seven; closed, only the guest, or the
// entry at place 0 if there is none. With a guest from place 3, the icon at place 0 is hidden
// although both lie in the same area.
void IconGroup::UpdateButtonActive() {
    bool offersBalloon = isOpen;
    for (size_t i = 0; const MetaGameInGameData& entry : std::vector(list.entries)) {
        const size_t place = i++;
        if (!entry.eventButtonObj) continue;
        const bool isSeen = isOpen                        ? place < MAX_BUTTON_COUNT && entry.isEnabled
                            : guest == MetaGameType::NONE ? place == 0
                                                          : entry.type == guest;
        entry.eventButtonObj->SetActive(isSeen);
        // A hidden one would only hear of it once it shows again.
        if (isSeen) MetaContextElementUtils::SetPropertySafty(entry.eventButtonObj->Get<ContextElement>(), true);
        // A minimum below zero means that no bet is enough, so asking for a higher one would not
        // help. With a minimum of 500 and a bet of 200 the balloon is offered, with -1 it is not.
        const bool helpsToRaise = !entry.isBetEnough && entry.minEligibleBet > 0;
        // The exchange stands last so that the one balloon is used up only by an entry that meets
        // all the other conditions.
        if (isSeen && IsSeen(entry) && helpsToRaise && std::exchange(offersBalloon, false))
            EventSender::SendEvent(entry.inGameButtonObj, {"ShowBetUpBalloon"});
    }
}

// UpdateButtonOrder calls this whenever there are icons, so the tutorial test keeps a change in
// the list from bringing the group back in the middle of a tutorial.
void IconGroup::ShowGroup() {
    if (!IsActiveTutorial() && std::ranges::any_of(list.entries, &MetaGameInGameData::isEnabled))
        GetAnimator()->SetBool("isShow", true);
}

bool IconGroup::IsGroupInteractable() const {
    const int64_t passed = TimeUtils::GetTimeStamp() - lastGroupInteractingTimestamp;
    // Exactly 300 ms after the last change is still too soon.
    return passed < 0 || passed > GROUP_INTERACTING_COOLDOWN_MS;  // less than none: the clock was set back
}

void IconGroup::OpenGroup(bool open, bool manually) {
    // The cooldown binds only the player; the code itself may change the state at any time.
    if (open == isOpen || (manually && !IsGroupInteractable())) return;
    // Both are set before the calls below: UpdateButtonActive reads isOpen, and the nested
    // OpenGroup for a single icon compares against it.
    isOpen = open;
    lastGroupInteractingTimestamp = TimeUtils::GetTimeStamp();
    // Has to come before UpdateButtonOrder, which does nothing while an icon is earning.
    ForceStopEarningEffects();
    EarnAllInstantly();
    EventSender::SendGlobalMetaEvent({open ? "OnOpenMetaEventGroup" : "OnCloseMetaEventGroup"});
    guest = MetaGameType::NONE;
    UpdateButtonOrder();
    // isOpen and not the parameter, since UpdateButtonOrder may have closed the group again over a
    // single icon.
    GetAnimator()->SetBool("isActive", isOpen);
    // Area 0 is left out, as it holds the icon of a closed group and has to stay clickable.
    for (size_t i = 1; i < MAX_BUTTON_COUNT; ++i) buttonAreaElements[i].Get<CanvasGroup>()->blocksPointer = isOpen;
    if (manually) Report(open ? "open" : "close");
}

void IconGroup::OnEndTurnMetaGame() {
    UpdateLevelUpDashState();
    if (IsActiveTutorial() || (!isOpen && earning.IsRunning())) return EarnAllInstantly();  // nowhere to fly to
    const int64_t serverTime = GetMetaGameWithOhtherGamesLastServerTimestamp();
    // A copy keeps the iterators and the place below valid while the events sent from here may
    // change the list.
    const auto entries = list.entries;
    for (const MetaGameInGameData& entry : entries)  // nobody shows what he can't use yet
        if (!entry.isUnlockedLevel) EarnInstantly(entry);
    const auto hasEarned = [](const MetaGameInGameData& entry) { return CheckEarnMetaGameItem(entry.type); };
    // The first in order that has earned something is the one to fly; those after it are told at
    // once.
    if (const auto first = std::ranges::find_if(entries, hasEarned); first != entries.end()) {
        const size_t place = first - entries.begin();
        // With the first at place 2 the loop starts at 3, and Earn takes care of 2. With the first
        // at place 8, which has no area, the loop starts at 8 itself and nothing flies.
        for (auto other = first + (place < MAX_BUTTON_COUNT); other != entries.end(); ++other)
            if (hasEarned(*other)) EarnInstantly(*other);
        if (place < MAX_BUTTON_COUNT && first->eventButtonObj) earning = Earn(first->type, place);
    } else {
        // Nothing was earned, but newer server data has come, so the buttons are still told to
        // update.
        if (lastSpinServerTimestamp < serverTime) EarnAllInstantly();
        // A guest stays only as long as the turns earn something, so the first one without an
        // earning sends it back.
        if (guest != MetaGameType::NONE) earning = SendGuestAway();
    }
    lastSpinServerTimestamp = serverTime;
}

void IconGroup::EarnAllInstantly() {
    for (const MetaGameInGameData& entry : std::vector(list.entries)) EarnInstantly(entry);
}

// Both callers go on with EarnAllInstantly, so the button still gets its event when the flight is
// cut short.
void IconGroup::ForceStopEarningEffects() {
    if (!earning.IsRunning()) return;
    earning.Stop();
    // ShowGuest may have been stopped between setting this and clearing it.
    GetAnimator()->SetBool("isChange", false);
    // Makes up for the sorting put off meanwhile, as the stopped routine no longer gets to its own
    // call.
    UpdateButtonOrder();
}

// One that a closed group hides takes the first place, and stays there while each turn earns it something: the pass
// does so for hours. Opening or closing the group ends it. One that has never been seen makes its button only then.
Routine IconGroup::Earn(MetaGameType type, size_t place) {
    // Listens from the start, before the button is told to play, so that a quick answer isn't
    // missed.
    EventTrigger finished(this, std::string(META_UI.name), "OnFinishGettingMetaGameItem");
    const auto find = [this, type] {
        const MetaGameInGameData* const found = list.Find(type);
        return found ? *found : MetaGameInGameData{.type = type};
    };
    // An existing button gets its item before it is shown. One that isn't made yet has no
    // blackboard to write to, so for it the copy waits until ShowGuest has made the icon active.
    const bool isMade = find().inGameButtonObj;
    if (isMade) BackupEarningItemInfo(find());
    // The entry at place 0 shows in a closed group anyway, so it needs no guest, and one still
    // there from an earlier turn has to go.
    if (!isOpen) co_await ShowGuest(place > 0 ? type : MetaGameType::NONE);
    while (!isShowUI) co_await NextFrame();
    const MetaGameInGameData entry = find();
    if (!isMade) BackupEarningItemInfo(entry);
    if (IsSeen(entry)) {
        EventSender::SendEvent(entry.inGameButtonObj, {"OnEarnMetaGameItem"});
        TimerTrigger patience(8);  // enough for a hand of cards or a new level to be told
        // Whichever comes first ends the wait, so a button that doesn't report its end can't hold
        // the order back for longer than 8 seconds.
        co_await WaitUntilTrigger(&patience, &finished);
    } else {
        EarnInstantly(entry);
    }
    earning.Stop();  // so that it counts as over
    UpdateButtonOrder();
}

// Runs in the same slot as Earn, so UpdateButtonOrder can't move icons during the change.
Routine IconGroup::SendGuestAway() {
    co_await ShowGuest(MetaGameType::NONE);
    earning.Stop();  // so that it counts as over
    UpdateButtonOrder();
}

Routine IconGroup::ShowGuest(MetaGameType next) {
    // A guest that earns again keeps its place without another change animation.
    if (next == guest) co_return;
    while (!IsGroupInteractable()) co_await NextFrame();
    GetAnimator()->SetBool("isChange", true);
    co_await Seconds(0.1f);
    guest = next;
    // Placed by hand, as UpdateButtonOrder is held back while this runs. The guest that leaves is
    // only hidden here; the sorting at the end of the routine puts it back into its own area.
    if (const MetaGameInGameData* const entry = list.Find(guest)) Place(entry->eventButtonObj, 0);
    UpdateButtonActive();
    GetAnimator()->SetBool("isChange", false);
    co_await Seconds(0.2f);
}

void IconGroup::ReportClick(Ref<SceneObject> button) const {
    const auto entry = std::ranges::find(list.entries, button, &MetaGameInGameData::inGameButtonObj);
    // The null test is needed besides the search: a null button would match an entry whose button
    // hasn't been reported.
    if (!button || entry == list.entries.end()) return;
    const MetaGameType type = entry->type;
    const std::string contextId = button->Get<View>()->GetContextId();
    if (type == MetaGameType::LEVEL_UP_DASH) WriteOn(LevelUpDash::Utils::Controller(), "metaGroupContextId", contextId);
    // The same id goes to the button and into the report, which ties together what follows from
    // this click.
    WriteOn(button, "metaGroupContextId", contextId);
    Report("click", GetMetaName(type), contextId);
}

void IconGroup::Report(std::string type, const Value& target, const Value& contextId) const {
    Json names = Json::Object();
    // Numbers start at 1 and follow the order of the list, without gaps, since disabled entries
    // aren't counted. Enabled icons beyond the seventh are included.
    for (int number = 0; const MetaGameInGameData& entry : list.entries)
        if (entry.isEnabled) names.Set(std::to_string(++number), GetMetaName(entry.type));
    AEUtils::SendAE("client_click_meta_collection",
                    {{"meta_list", names.Write()}, {"type", type}, {"target", target}, {"context_id", contextId}});
}

// A new badge of the lounge, a new dash or what one has brought stops auto spin to show itself. Only the last also
// comes before the first turn, as the player has left a machine without having seen it.
Routine IconGroup::MetaInterruption() {
    static constexpr StateValue<bool> IS_NEW_DASH{"/levelUpDashInfo/isNewOpen"};
    const auto hasNewBadge = [this] {
        return isReady && IsVipLoungeEnabled() && IsVipLoungeUserActive() && IsVipLoungeBadgeEarned(false);
    };
    const auto hasNewDash = [this] {
        return !LevelUpDash::Utils::GetCurrentMissionRewardResultList().empty() ||
               (isReady && LevelUpDash::Utils::IsActiveLevelUpDash() && IS_NEW_DASH());
    };
    // Without news the routine ends here and doesn't wait for a pause in the game.
    if (!hasNewBadge() && !hasNewDash()) co_return;
    while (IsGameSpin() || !MetaInterruptionManager::MayCome(Unasked::Popup)) co_await NextFrame();
    // Asked again, as the wait may have been long and the news seen meanwhile. The badge goes
    // first; a dash that is new as well has to wait for a later check.
    if (hasNewBadge()) {
        AutoSpin.Set(false);
        EventSender::SendGlobalMetaEvent({"CheckVipLoungeOpen", 0, Ref(sceneObject)});
    } else if (hasNewDash()) {
        WriteOn(LevelUpDash::Utils::Controller(), "enterType", "trigger_level_dash");
        // Has to be saved before the next line turns auto spin off.
        WriteOn(LevelUpDash::Utils::Controller(), "prevAutoSpinState", AutoSpin());
        AutoSpin.Set(false);
        EventSender::SendGlobalMetaEvent({"OpenLevelUpDash"});
    }
}

// CallLater reaches ResumeEndTurn by its name as a string, so the two have to be renamed together.
DESCRIBE(InGameMetaIconGroupController, BarView,
         OPERATIONS(OpenGroup, ShowGroup, HideGroup, UpdateLevelUpDashState, ResumeEndTurn))

}
