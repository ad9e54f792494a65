/*
 * Graph actions that fill the lucky five screens from shared state and response blackboards: the
 * bet balloon, the result of a hand, rows of the won list, the level lock and the lobby button.
 * The result action writes the texts and lays one card in each place through LayCard, then hands
 * the card objects back to the graph. The level lock takes two actions: the Init one finds the
 * elements and stores references to them, and the Update one needs those references to switch
 * them. The balloon's countdown and the mark that the lobby button has its listener sit in
 * self.Kept, so a later run of the same action finds them.
 */
#include "analytics/BiEventUtils.h"
#include "engine/motion/animator/Animator.h"
#include "events/Trigger.h"
#include "meta/lucky_five/LuckyFiveCards.h"
#include "spare/tasks/LevelLock.h"
#include "state/metagames/LuckyFive.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "wire/enums/Game.h"

// Spins earn playing cards, and five of them pay as a hand.
namespace Korvane::MetaTasks {

namespace {

constexpr float BALLOON_SECONDS = 3;

// It outlasts a change of the bet that changes nothing for the cards.
struct BetBalloon {
    // Empty until a balloon has been shown, and an empty optional equals neither true nor false,
    // so the first comparison differs whatever the bet is.
    std::optional<bool> told;
    float secondsLeft = 0;
};

// In its place of five, from 1 on. None for a place that no card has reached yet.
ObjectRef LayCard(const TaskCall& task, int place, Blackboard* recent, bool isHit) {
    // Places count from 1 but the card objects' names from 0: place 1 hangs under "Card Area 1"
    // and is called "Card 0".
    const ObjectRef card = MetaObjectUtils::MakePrefab(
        LuckyFiveCustomCardData::COMMON_BUNDLE_NAME, "Lucky 5 Card", task.sceneObject,
        fmt::format("Anchor/Recents Cards/Win Card Area/Card Area {0}", place), fmt::format("Card {0}", place - 1));
    const Element bet = RootOf(task).Find(fmt::format("Bet Text {0}", place));
    bet.SetText(recent ? GetGlobalText("SIMPLE_CREDIT_COLOR", {recent->GetValue<int64_t>("bet")}) : "0");
    bet.SetActive(recent);
    RootOf(task).Find(fmt::format("Background {0}", place)).SetActive(recent);
    // A number of -1 tells the card that its place is still empty.
    Ref(card->Get<LuckyFiveCardInstance>())->Lay(recent ? recent->GetValue<int>("number") : -1, isHit);
    return card;
}

}

// A balloon tells for a while whether the bet earns cards: at first, and whenever that changes.
ACTION(UpdateLuckyFiveBet, "Update Lucky Five Eligible", Out<bool> isEligible, StringTableType tableType)->Routine {
    // A minimum below 1 gives nothing to tell: `earns` is still worked out and handed to the
    // graph, but the balloon is not raised.
    const auto least = ReadValue<int64_t>(GetMetaGameEnterInfo(), "eligibleMinBet");
    const bool earns = isEligible = StateValue<int64_t>{"./betCredit"}() >= least;
    RootOf(self).Find("Lucky 5 Button").Get<Animator>()->SetBool("IsBetMore", !earns);
    const Element balloon = RootOf(self).Find("Lucky 5 Info Speech Balloon");
    BetBalloon& kept = self.Kept<BetBalloon>();
    const auto& clock = World::Current().clock;
    // `told` changes only when a balloon is raised. While the level is locked it stays as it was,
    // so the first run after the unlocking still tells the player.
    if (kept.told != earns && least >= 1 && !MetaGameUtils::IsMetaGameLevelLocked()) {
        kept = {earns, BALLOON_SECONDS};
        balloon.Get<Animator>()->SetBool("IsActive", true);
        balloon.Find("Text").SetText(
            GetString(tableType, earns ? "LUCKY_FIVE_ELIGIBLE_BET_ACTIVE" : "LUCKY_FIVE_ELIGIBLE_BET_INACTIVE"));
    }
    EventTrigger covered(self.sceneObject.Get(), "OnMetaUIEvent", "OnOpenMetaEventGroup");
    // The time left is counted in the kept state, not in a local. If a run is cut short after 1
    // second and the next finds the same answer, that one waits out the other 2 seconds. With
    // nothing left the loop is skipped and the balloon goes off at once.
    for (; kept.secondsLeft > 0 && !covered.IsTrigger(); kept.secondsLeft -= clock.delta) co_await NextFrame();
    // When the event ends the wait early, some time is still left; without this the next run would
    // wait it out with the balloon already off.
    kept.secondsLeft = 0;
    balloon.Get<Animator>()->SetBool("IsActive", false);
};

ACTION(UpdateLuckyFiveResultClaimButton, "Update Lucky Five Result Claim", Board responseBB) {
    const auto unclaimed = responseBB->GetValue<int64_t>("unclaimedWin");
    const Element chart = RootOf(self).Find("Unclaimed Wins Chart");
    chart.Find("Button Claim").SetBool(unclaimed != 0);
    chart.Find("Button Claim/Text")
        .SetGlobalText(unclaimed != 0 ? "LUCKY_FIVE_BUTTON_CLAIM" : "LUCKY_FIVE_BUTTON_CLAIMED");
    chart.Find("Text Right").SetGlobalText("LUCKY_FIVE_RESULT_COIN_TEXT", unclaimed);
};

ACTION(UpdateLuckyFiveResultStaticValues, "Update Lucky Five Result Static Values", Board responseBB,
       Out<List<ObjectRef>> cardObjectList) {
    const Element root = RootOf(self);
    const auto recent = responseBB->GetValue<BlackboardList>("recentCardList");
    const auto hits = responseBB->GetValue<List<bool>>("hitList");
    const auto rule = responseBB->GetValue<LuckyFiveRule>("rule");
    // Above zero while the hand is incomplete, and below zero if the list holds more cards than
    // there are places.
    const int missing = LUCKY_FIVE_DECK_COUNT - static_cast<int>(recent.size());
    LuckyFiveCustomCardData::Deck(self.sceneObject);

    const auto paytable = responseBB->GetValue<List<double>>("paytable");
    // HIGH_CARD ends the table and has no row of its own. A row's index is the number of its rule,
    // while the elements are named from 1, so rule 0 belongs to "Win Table 1".
    for (int row = 0; row < static_cast<int>(LuckyFiveRule::HIGH_CARD); ++row) {
        root.Find(fmt::format("Win Table {0}/Payout", row + 1))
            .SetGlobalText("LUCKY_FIVE_RESULT_PAY_TEXT", ItemAt(paytable, row));
        if (missing <= 0 && row == static_cast<int>(rule))
            root.Find(fmt::format("Win Table {0}/Highlight Area {0}", row + 1)).SetActive(true);
    }
    List<ObjectRef> cards;
    // An incomplete hand is pushed to the right: with three cards for five places, missing is 2,
    // so places 1 and 2 ask for items -2 and -1 and stay empty, and places 3 to 5 get items 0 to
    // 2. Until the hand is full each place counts as a hit; after that hitList decides.
    for (int i = 0; i < LUCKY_FIVE_DECK_COUNT; ++i)
        cards.push_back(LayCard(self, i + 1, ItemAt(recent, i - std::max(missing, 0)), missing > 0 || ItemAt(hits, i)));
    cardObjectList = cards;

    root.Find("Result Area/Text Bet")
        .SetGlobalText("LUCKY_FIVE_RESULT_AVG_BET_TEXT", responseBB->GetValue<int64_t>("averageBet"));
    const Element win = root.Find("Result Area/Text Win");
    // Tested before the rule, so the rule and the credit are shown only for a full hand.
    if (missing > 0) win.SetGlobalText("LUCKY_FIVE_RESULT_NOT_ENOUGH_CARD_TEXT");
    else if (rule == LuckyFiveRule::HIGH_CARD) win.SetGlobalText("LUCKY_FIVE_RESULT_NO_WIN_TEXT");
    else
        win.SetGlobalText("LUCKY_FIVE_RESULT_TOTAL_WIN_TEXT", GetLuckyFiveRuleName(rule),
                          responseBB->GetValue<int64_t>("earnCredit"));
    root.Find("Total Wins Chart/Text Right")
        .SetGlobalText("LUCKY_FIVE_RESULT_COIN_TEXT", responseBB->GetValue<int64_t>("totalWin"));
};

// Rows have two looks in turns, and a third when they are empty.
ACTION(UpdateLuckyFiveWonInfo, "Update Lucky Five Won Info", Board infoBB, int cellIndex, Out<int> saveAsAniCellIndex) {
    // Set before the early return, so that an empty row gets its look too. Cells 0, 1, 2 give 0,
    // 1, 0.
    saveAsAniCellIndex = infoBB ? cellIndex % 2 : 2;
    if (!infoBB) return;
    const Element row = RootOf(self);
    row.Find("Bet/Text Bet").SetGlobalText("LUCKY_FIVE_WON_LIST_COIN_TEXT", infoBB->GetValue<int64_t>("bet"));
    row.Find("Cards/Text Cards")
        .SetGlobalText("LUCKY_FIVE_WON_LIST_RULE_TEXT", GetLuckyFiveRuleName(infoBB->GetValue<LuckyFiveRule>("rule")),
                       infoBB->GetValue<double>("pay"));
    row.Find("Won/Text Won").SetGlobalText("LUCKY_FIVE_WON_LIST_COIN_TEXT", infoBB->GetValue<int64_t>("win"));
    // The text takes the state as a number: 1 for UNCLAIMED and 2 for any other.
    row.Find("Status/Text Status")
        .SetGlobalText("LUCKY_FIVE_WON_LIST_STATUS_TEXT",
                       infoBB->GetValue<LuckyFiveWinState>("state") == LuckyFiveWinState::UNCLAIMED ? 1 : 2);
};

ACTION(LuckyFiveCardSetAll, "{0}.sprite = {1}", ObjectRef numberImage, int suit, int number, ObjectRef bigSuitImage,
       ObjectRef numberSuitImage, ObjectRef fullSuitImage, bool useFullSuit) {
    const auto imageOf = [](const ObjectRef& object) { return Ref(object ? object->Get<Image>() : nullptr); };
    // Show takes the number before the suit, the reverse of this action's parameters; both are
    // ints, so a swap would compile.
    LuckyFiveCardImages{imageOf(bigSuitImage), imageOf(numberImage), imageOf(numberSuitImage), imageOf(fullSuitImage)}
        .Show(LuckyFiveCustomCardData::Deck(self.sceneObject), number, suit, useFullSuit);
};

ACTION(InitLuckyFiveLevelLocked, "", Out<ElementRef> iconAreaElement, Out<ElementRef> lockedIconElement,
       Out<ElementRef> lockedSpeechBalloonElement, bool ignoreSpeechBalloon) {
    const Element root = RootOf(self), icon = root.Find("Locked Area/Lucky 5 Icon Locked"),
                  balloon = root.Optional("Locked Area/Lucky 5 Locked Info Speech Balloon");
    iconAreaElement = ElementRef(root.FindDeep("Icon Area"));
    lockedIconElement = ElementRef(icon);
    lockedSpeechBalloonElement = ElementRef(balloon);
    // Ignoring the balloon only keeps its text from being set; its reference is still stored above
    // and switched by the Update action.
    TellUnlockLevel(icon, ignoreSpeechBalloon ? Element() : balloon);
};

ACTION(UpdateLuckyFiveLevelLocked, "", ElementRef iconAreaElement, ElementRef lockedIconElement,
       ElementRef lockedSpeechBalloonElement) {
    // Nothing is switched without enter info, or when the feature is locked for a reason other
    // than the level; the elements then keep their last state.
    ShowLevelLock({iconAreaElement}, {lockedIconElement, lockedSpeechBalloonElement});
};

ACTION(UpdateLuckyFiveLobbyButton, "Update Lucky Five Lobby Button.", Out<Text> metaType, Out<int64_t> passiveEventID) {
    // The exchange returns the old mark and sets it, so the listener is added on the first run
    // only. Otherwise each refresh would add another, and one click would send the event several
    // times.
    if (!std::exchange(self.Kept<bool>(), true))
        RootOf(self).OnClick([call = self] { call.SendEvent("OnOpenLuckyFiveLoading"); });
    const auto event = BiEventUtils::GetMetaGamePassiveEventData(EventInfoType::LUCKY_FIVE, false);
    metaType = event.metaType;
    passiveEventID = int64_t{event.eventId};
};

}
