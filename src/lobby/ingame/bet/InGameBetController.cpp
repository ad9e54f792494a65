/*
 * Keeps the index in the bet ladder, the extra bet, the kind of spin and the level limit in step
 * with each other, and publishes them as blackboard values. UpdateBetIndex settles which bet is
 * played and whether free spins go with it, the broadcast multiplies it by the stake count, and
 * UpdateBetCredit stores the sums and tells the views. InitGame has to run before a bet is asked
 * for, as it finds the limit that indexes are clamped to. The turn events count free spins down
 * and choose the bet that follows them. A change of the allowance or newly gained spins that
 * arrive during a turn take effect at its end.
 */
#include "lobby/ingame/bet/InGameBetController.h"

#include "blackboard/ContentBlackboard.h"
#include "core/events/MessageDispatcher.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/games/FreeSpins.h"
#include "state/games/Games.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/LevelUtils.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

constexpr StateValue<int> LOW_LEVEL_DIVISOR{"/values/misc/AUTO_BET_SELECT_MULTIPLIER_LOW_LEVEL"};
constexpr StateValue<int> HIGH_LEVEL_DIVISOR{"/values/misc/AUTO_BET_SELECT_MULTIPLIER_HIGH_LEVEL"};
constexpr StateValue<int> HIGH_LEVEL_START{"/values/misc/AUTO_BET_SELECT_HIGH_LEVEL_START"};
constexpr StateValue<bool> IS_EARLY_ACCESS{"./isEarlyAccess"};
constexpr StateValue<int> RATIO_INDEX{"./extraBetRatioIndex"};
constexpr const char* LAST_BET = "LAST_BET_CREDIT";  // that the player has paid for, as it stands in the ladder
constexpr StateValue<Ref<Blackboard>> TICKET_BONUS{"./ticketBonus"}, TICKET_CLAIM{"./ticketClaim"};

int CountBets() { return static_cast<int>(GetBetList().size()); }
int CountRatios() { return static_cast<int>(StateValue<BlackboardList>{"./game/extraBetRatioList"}().size()); }

void SendBetIndex(int index) { MessageDispatcher::Dispatch(CREDIT.name, {"UpdateBetIndex", 0, index}); }

// Walks the list until an entry starts above the bet, and keeps the level of the one before. This
// needs the list sorted by minBet. With entries of 100 for level 5 and 500 for level 20, a bet of
// 300 needs 5, one of 500 needs 20, and one of 50 needs 0.
int GetBetToLevelRestriction(int64_t bet) {
    int level = 0;
    for (Blackboard* const restriction : StateValue<BlackboardList>{"./restrictionList"}()) {
        if (ReadValue<int64_t>(restriction, "minBet") > bet) break;
        level = ReadValue<int>(restriction, "minLevel");
    }
    return level;
}

bool LevelAllows(int index) { return GetMyLevel() >= GetBetToLevelRestriction(GetIndexedBet(index)); }

// The highest bet that the level allows and that isn't above the limit.
int FindBetIndex(int64_t limit) {
    // The first bet is the answer even when the level or the limit is too low for it, so callers
    // must not take the result as allowed.
    int found = 0;
    for (int i = 0; i < CountBets() && LevelAllows(i) && GetIndexedBet(i) <= limit; ++i) found = i;
    return found;
}

// For who hasn't bet yet: a share of his coins. Where that reaches the last bet but one, it is the last.
int FindFirstBetIndex() {
    const int divisor = GetMyLevel() >= HIGH_LEVEL_START() ? HIGH_LEVEL_DIVISOR() : LOW_LEVEL_DIVISOR();
    // With 10,000 coins and a divisor of 100 the share is 100. In a ladder of 10, 50, 100, 200
    // that reaches the last but one, so 200 is chosen if the level allows it, else 100 at most. A
    // divisor of 0 gives a share of 0 and so the first bet.
    const int64_t share = divisor == 0 ? 0 : GetMyCoin() / divisor;
    const int last = CountBets() - 1;
    if (last > 0 && GetIndexedBet(last - 1) <= share && LevelAllows(last)) return last;
    return FindBetIndex(share);
}

void SetSpinType(SpinType type) {
    // The two values are set together here, so that IsGameSpin is true for every type but None, a
    // bought bonus included.
    IsGameSpin.Set(type != SpinType::None);
    CurrentSpinType.Set(type);
}

int CountFreeSpins(SpinType type, int64_t bet) {
    const bool isBonus = type == SpinType::BonusSpin;
    // Each type has its own switch. While that is off, the counts are ignored, and a bet without
    // an entry or with a negative count has none either.
    if (!(isBonus ? IS_EARLY_ACCESS() : GetGameSpinEnabled())) return 0;
    const auto counts = isBonus ? BonusSpinsByBet() : GameSpinsByBet();
    const int* const count = counts.Find(bet);
    return count ? std::max(*count, 0) : 0;
}

// Whether there are free spins of that type at the bet, which are then the ones to come.
bool TakeFreeSpins(SpinType type, int64_t bet) {
    const int count = CountFreeSpins(type, bet);
    if (count == 0) return false;
    // Writes the count and the type only on success, so callers can try one type after the other
    // without undoing anything.
    GameSpinsLeft.Set(count);
    SetSpinType(type);
    return true;
}

int FindNextBetIndex(int index) {
    // Below the limit it is simply one up. At the limit or above it, bets without free spins are
    // skipped: with a limit of 4 and spins at 9, it goes from 4 to 9, and from 9 it stays there if
    // nothing higher has any.
    if (index < MaxBetIndex()) return index + 1;
    for (int i = index + 1; i < CountBets(); ++i)
        for (const SpinType type : {SpinType::BonusSpin, SpinType::GameSpin})
            if (CountFreeSpins(type, GetIndexedBet(i)) > 0) return i;
    return index;
}

// The highest bet with bonus spins, else with game spins, else -1.
int ChooseGameSpinBetIndex() {
    // The type is the outer loop, so bonus spins at index 1 win over game spins at index 6. The
    // spins of the returned bet are already taken.
    for (const SpinType type : {SpinType::BonusSpin, SpinType::GameSpin})
        for (int i = CountBets() - 1; i >= 0; --i)
            if (TakeFreeSpins(type, GetIndexedBet(i))) return i;
    return -1;
}

int64_t GetTicketBonusExtraBet(int64_t credit) {
    Blackboard* const prepared = ReadValue<Ref<Blackboard>>(TICKET_BONUS(), "prepareData");
    // The prepared extra bet holds only for the bet it was made for. At another one the ratio
    // decides as usual.
    if (!prepared || ReadValue<int64_t>(prepared, "baseBet") != credit) return GetExtraBet(credit, RATIO_INDEX());
    const auto extraBet = ReadValue<int64_t>(prepared, "extraBet");
    for (int i = 0; i < CountRatios(); ++i) {
        // Looks for the ratio that yields the same extra bet, so that later reckonings by ratio
        // agree with it. If none does, the amount still counts and the index stays as it was.
        if (GetExtraBet(credit, i) != extraBet) continue;
        RATIO_INDEX.Set(i);
        break;
    }
    return extraBet;
}

}

void InGameBetController::OnCreate() {
    BarView::OnCreate();
    InitProperty();
}

void InGameBetController::SetUp() {
    ExtendedBetCount.Set(VipLounge::Utils::GetExtendedValue());
    OnMetaEvent("OnUpdateVipLoungeInfo", [this] {
        const int before = ExtendedBetCount();
        ExtendedBetCount.Set(VipLounge::Utils::GetExtendedValue());
        // During a turn only the value is stored; ExitTurn then applies it.
        if (ExtendedBetCount() == before || ContentBlackboard::IsInTurn()) return;
        UpdateMaxBetIndex();
        KeepBetAllowed();
    });
    OnGameEvent("InitGame", &InGameBetController::InitGame);
    OnGameEvent("BeginTurn", &InGameBetController::EnterTurn);
    OnGameEvent("EndTurn", &InGameBetController::ExitTurn);
    OnCreditEvent("UpdateBetIndex", [this](const EventData& e) { UpdateBetIndex(e.value.To<int>()); });
    OnCreditEvent("UpdateExtraBetRatioIndex",
                  [this](const EventData& e) { UpdateExtraBetRatioIndex(e.value.To<int>()); });
    OnCreditEvent("UpdateBetCredit", [this](const EventData& e) { UpdateBetCredit(e.value.To<int64_t>()); });
    OnCreditEvent("BuyABonus", [this](const EventData& e) { BuyABonus(e.value.To<int64_t>()); });
    OnCreditEvent("BetMax", &InGameBetController::BetMax);
    OnMetaEvent(ON_GAIN_SPINS_HERE, [this] {
        // The flag outlasts a running turn, so spins gained in it are taken when it ends.
        hasGainedSpins = true;
        if (!ContentBlackboard::IsInTurn()) TakeGainedSpins();
    });
}

void InGameBetController::InitGame() {
    // Must come first, since choosing a bet clamps it to this limit.
    UpdateMaxBetIndex();
    ChooseBetIndex();
}

void InGameBetController::EnterTurn() {
    // Counted down at the start, so the last free spin ends its turn with 0 left. A bought bonus
    // is left out, as ExitTurn knows its end by its type.
    if (IsGameSpin() && CurrentSpinType() != SpinType::BuyABonus) GameSpinsLeft.Set(GameSpinsLeft() - 1);
}

void InGameBetController::ExitTurn() {
    UpdateMaxBetIndex();  // the level may have risen, or a badge come
    const bool wasBought = CurrentSpinType() == SpinType::BuyABonus;
    if (IsGameSpin() && (wasBought || GameSpinsLeft() == 0)) {
        AutoSpin.Set(false);
        // BuyABonus changes the credit but not the index, so sending the index again brings back
        // the bet from before the purchase.
        if (wasBought) SendBetIndex(GetBetIndex());
        else if (IsUseDefaultBetAfterBonusSpin()) ChooseBetIndex();
        else ChooseNearestBetIndex();
        EventSender::SendGlobalMetaEvent({"ActiveMetaUI"});
        // True once no bet has free spins left and even the lowest one needs a higher level, so
        // there is nothing that he could play here.
        if (!wasBought && !IsGameSpin() && !LevelAllows(0)) LeaveLentGame();
    } else {
        KeepBetAllowed();
    }
    TakeGainedSpins();
    UpdateLevelRestriction();
}

// A badge that allowed more may have run out.
void InGameBetController::KeepBetAllowed() {
    // Free spins are exempt, because they may be played above the limit.
    if (!IsGameSpin() && GetBetIndex() > MaxBetIndex()) BetMax();
}

// It was open to him for his free spins alone.
Routine InGameBetController::LeaveLentGame() {
    const int gameId = GetIngameID();
    co_await ShowMessage(StringTableUtils::GetGlobalText(
        "FREE_SPINS_USED_UP", {GetMetaGameTitle(gameId), GetGameMinLevelRestriction(gameId)}));
    MessageDispatcher::Dispatch(CONTENT.name, {"LeaveGame"});
}

void InGameBetController::TakeGainedSpins() {
    // The flag is cleared before the bet is chosen, so one gain leads to one choice, whichever
    // caller comes first.
    if (std::exchange(hasGainedSpins, false)) ChooseNearestBetIndex();
}

void InGameBetController::UpdateBetIndex(int index) {
    if (index < 0 || index >= CountBets()) index = 0;
    const int64_t bet = GetIndexedBet(index);
    // Free spins may be played at a bet that the level doesn't allow.
    if (!TakeFreeSpins(SpinType::BonusSpin, bet) && !TakeFreeSpins(SpinType::GameSpin, bet)) {
        // If the level forbids even the first bet, no bet can be paid for, so free spins at
        // another bet are looked for. Otherwise the index is cut to the limit: 7 becomes 4 when
        // that is the limit.
        const int other = LevelAllows(0) ? -1 : ChooseGameSpinBetIndex();
        if (other < 0) SetSpinType(SpinType::None);
        index = other < 0 ? std::min(index, MaxBetIndex()) : other;
    }
    // Has to be set before the broadcast, whose handlers read the index for the extra bet and the
    // level restriction.
    GetBetIndex.Set(index);
    UpdateIsExtendedBet();
    BroadcastUpdateBetCreditEvent(GetIndexedBet(index));
}

void InGameBetController::UpdateExtraBetRatioIndex(int index) {
    // The upper bound is applied first, so an empty list, whose last index is -1, still ends at 0.
    // With three ratios, 5 becomes 2.
    RATIO_INDEX.Set(std::max(0, std::min(index, CountRatios() - 1)));
    BroadcastUpdateBetCreditEvent(GetIndexedBet(GetBetIndex()));
}

// The credit already includes the stake count. BetCredit is set first, as the level restriction is
// worked out from it further down.
void InGameBetController::UpdateBetCredit(int64_t credit) {
    BetCredit.Set(credit);
    const int64_t extraBet = GetExtraBetCredit(credit);
    StateValue<int64_t>{"./extraBetCredit"}.Set(extraBet);
    StateValue<int64_t>{"./totalBetCredit"}.Set(credit + extraBet);
    // Free spins and bought bonuses don't replace the remembered bet. What is stored is the bet of
    // the ladder, not the credit: 500 with a stake count of 5 is kept as 100.
    if (!IsGameSpin() && GetBetList().Contains(GetLadderBet(credit))) {
        PlayerPrefsUtils::SetInt64(LAST_BET, GetLadderBet(credit));
        PlayerPrefsUtils::SetInt64("LAST_EXTRA_BET_CREDIT", extraBet);
    }
    MessageDispatcher::Dispatch(CREDIT.name, {"UpdatedTotalBetCredit", 0, credit + extraBet});
    UpdateLevelRestriction();
}

void InGameBetController::BetMax() { SendBetIndex(MaxBetIndex()); }

void InGameBetController::BuyABonus(int64_t credit) {
    // A bought bonus stands in no list of free spins, so its count and type are set by hand. The
    // index is left alone for the way back.
    GameSpinsLeft.Set(1);
    SetSpinType(SpinType::BuyABonus);
    BroadcastUpdateBetCreditEvent(credit);
    // Sent last, so that its handlers find the type and the credit in place.
    MessageDispatcher::Dispatch("OnSpinButtonEvent", {"OnSpinButtonEvent"});
}

void InGameBetController::BroadcastUpdateBetCreditEvent(int64_t bet) {
    MessageDispatcher::Dispatch(CREDIT.name, {"UpdateBetCredit", 0, bet * GetStakeCount()});
}

void InGameBetController::UpdateMaxBetIndex() {
    int highest = 0;
    // Each bet above the level uses up one of the allowance, and highest moves on only after a bet
    // has passed. If the level allows 0 to 4 and the allowance is 2, then 5 and 6 pass, 7 breaks
    // off, and highest is 6. An empty ladder gives 0.
    for (int i = 0, allowance = GetAllowance(); i < CountBets(); highest = i++)
        if (!LevelAllows(i) && --allowance < 0) break;
    MaxBetIndex.Set(highest);
    StateValue<int64_t>{"./maxBetCredit"}.Set(GetIndexedBet(highest) * GetStakeCount());
    UpdateIsExtendedBet();
    EventSender::SendGlobalMetaEvent({"UpdateButtonState"});
}

// Free spins may lie above the level too.
void InGameBetController::UpdateIsExtendedBet() {
    // True only for a bet that the allowance alone makes possible, not for one that the level
    // covers anyway.
    IsExtendedBet.Set(GetAllowance() > 0 && !IsGameSpin() && !LevelAllows(GetBetIndex()));
}

// The last bet, as far as the player's coins and level allow it here. A room that doesn't know it leaves it as it is.
void InGameBetController::ChooseBetIndex() {
    const int64_t lastBet = PlayerPrefsUtils::GetInt64(LAST_BET, 0);
    int index = ChooseGameSpinBetIndex();
    if (index < 0)
        index = lastBet > 0 ? FindBetIndex(std::min(lastBet, GetLadderBet(GetMyCoin()))) : FindFirstBetIndex();
    SendBetIndex(index);
    // Sending the index has stored the bet chosen here. Writing the old one back keeps a
    // remembered 1,000 even if this room or the coins allowed only 200.
    if (lastBet > 0) PlayerPrefsUtils::SetInt64(LAST_BET, lastBet);
}

void InGameBetController::ChooseNearestBetIndex() {
    int index = ChooseGameSpinBetIndex();
    if (index < 0) {
        // Goes down by level alone, without the allowance, so a lounge bet falls back to what the
        // level permits. If nothing is allowed it ends at -1, which UpdateBetIndex treats as 0.
        index = GetBetIndex();
        while (index >= 0 && !LevelAllows(index)) --index;
        if (index < GetBetIndex()) GSManager::Play("UI_Betting_Down");
    }
    SendBetIndex(index);
}

int64_t InGameBetController::GetExtraBetCredit(int64_t credit) {
    if (IsUseForcedExtraBetRatio()) {
        const auto forced = StateValue<List<int>>{"./forcedExtraBetRatioIndexList"}();
        // Bets beyond the end of the list use its last entry: with three entries, index 5 takes
        // the one at 2.
        RATIO_INDEX.Set(ItemAt(forced, std::min(GetBetIndex(), static_cast<int>(forced.size()) - 1)));
    }
    // Every call sets END first, and only the first one can move on to CHECK_TICKET. So the second
    // call alone may use the ticket, if it is still unclaimed, and all later ones go by the ratio.
    const TicketedStatus status = std::exchange(ticketedStatus, TicketedStatus::END);
    if (status == TicketedStatus::START && TICKET_BONUS()) ticketedStatus = TicketedStatus::CHECK_TICKET;
    if (status == TicketedStatus::CHECK_TICKET && TICKET_BONUS() && !TICKET_CLAIM())
        return GetTicketBonusExtraBet(credit);
    return GetExtraBet(credit, RATIO_INDEX());
}

void InGameBetController::UpdateLevelRestriction() {
    // Comes first, because the check for the limit below compares the new value with the index.
    NextBetIndex.Set(FindNextBetIndex(GetBetIndex()));
    const int index = GetBetList().IndexOf(GetLadderBet(BetCredit()));
    // A lock is shown only where plus leads nowhere: no allowance, a higher bet in the ladder, and
    // no free spins above. At a limit of 4, where bet 5 needs level 30, LevelRestriction becomes
    // 30.
    const bool isAtLimit =
        GetAllowance() == 0 && index >= MaxBetIndex() && index + 1 < CountBets() && NextBetIndex() == GetBetIndex();
    const int level = isAtLimit && !LevelAllows(index + 1) ? GetBetToLevelRestriction(GetIndexedBet(index + 1)) : 0;
    LevelRestriction.Set(level <= LevelUtils::GetMaxLevel() ? level : 0);  // free spins may lie beyond the last one
    EventSender::SendGlobalMetaEvent({"UpdateLevelRestriction"});
}

DESCRIBE(InGameBetController, BarView,
         OPERATIONS(InitGame, EnterTurn, ExitTurn, UpdateBetIndex, UpdateExtraBetRatioIndex, UpdateBetCredit, BetMax,
                    BuyABonus))

}
