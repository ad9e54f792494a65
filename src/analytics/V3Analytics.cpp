/*
 * Reports play inside the games: spins, bonuses, free spins, jackpots, big wins and keno picks.
 * Most methods build their own columns and go through SendOfGame, which adds the game and the bet
 * zone; the keno ones call CustomEvent directly with a game id of their own. CustomEvent puts the
 * common columns in front and writes one line of JSON to the sender. The spin funnel also keeps a
 * counter in the device's preferences, so it must be called once per spin.
 */
#include "analytics/V3Analytics.h"

#include <charconv>

#include "analytics/BiEventUtils.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "analytics/streams/BiEventSender.h"
#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "state/games/Bets.h"
#include "state/games/FreeSpins.h"

namespace Korvane {

using namespace BiEventUtils;
using BlackboardQueryUtils::CurrentSpinType;

namespace {

// The order is part of the meaning: callers pass an index, so 0 is "big" and 4 is "epic". The same
// goes for the keno picks below.
constexpr const char* BIG_WIN_TYPES[] = {"big", "superbig", "mega", "supermega", "epic"};
constexpr const char* KENO_PICK_TYPES[] = {"mark", "erase", "quick_pick"};

Value NameAt(std::span<const char* const> names, int index) {
    // An index outside the list, negative ones included, gives an empty Value instead of reading
    // past the array.
    return index >= 0 && index < std::ssize(names) ? names[index] : Value();
}

Columns BigWinColumns(int64_t bet, int64_t win, int bigWinType, bool freeSpin, bool isGamble) {
    return {{"bet", bet},
            {"win", win},
            {"type", NameAt(BIG_WIN_TYPES, bigWinType)},
            {"spin_type", GetSpinTypeName(CurrentSpinType())},
            {"is_freespin", freeSpin},
            {"is_gamble", isGamble}};
}

// `type` is a Value because its two callers fill it differently: a pick passes a name, the auto
// change passes a bool.
Columns KenoColumns(int gameId, int64_t baseBet, int64_t extraBet, int ticketCount, Value type) {
    return {{"game_id", gameId},
            {"bet_per_ticket", baseBet},
            {"extra_bet_per_ticket", extraBet},
            {"ticket_count", ticketCount},
            {"slot_enter_context_id", GetSlotEnterContextID()},
            {"type", std::move(type)}};
}

// Counts one more spin since the login.
int64_t CountFunnelSpin() {
    const int loginCount = STATE.Int("/me/loginCount");
    // The login for which the count was kept is stored beside it. A different login count means a
    // new login, and the count starts again at 1.
    const bool isSameLogin = Preferences::Current().GetInt("login_count") == loginCount;
    const int64_t count = isSameLogin ? PlayerPrefsUtils::GetInt64("funnel_spin_count", 0) + 1 : 1;
    // The count is saved before the login it belongs to. If the app stops in between, the next
    // spin still sees the old login and starts at 1 again, rather than going on from a count of an
    // earlier login.
    PlayerPrefsUtils::SetInt64("funnel_spin_count", count);
    if (!isSameLogin) Preferences::Current().SetInt("login_count", loginCount);
    return count;
}

}

void V3Analytics::CustomEvent(const std::string& eventName, const Columns& eventData) {
    Columns dict;
    // The common columns are only gathered when somebody listens, and if they can't be supplied
    // the event is dropped.
    if (!BiEventSender::IsHeard() || !AppendCommonEventData(eventName, dict)) return;
    Append(dict, eventData);
    // The line break ends the record, so that events written one after another can be told apart.
    BiEventSender::SendBiEvent(ToJson(dict) + '\n');
}

void V3Analytics::SendOfGame(const std::string& eventName, int gameId, const Columns& more) {
    Columns dict{{"game_id", gameId}, {"bet_zone_id", "free"}};
    Append(dict, more);
    CustomEvent(eventName, dict);
}

void V3Analytics::buyin(int gameId, const std::string& productId) {
    int64_t id = 0;
    // Only the start has to be a number: "123abc" gives 123. An empty text, one that begins with a
    // letter or a number too large for 64 bits is sent as null.
    const bool isNumber = std::from_chars(productId.data(), productId.data() + productId.size(), id).ec == std::errc();
    SendOfGame("client_buyin", gameId, {{"product_id", NullUnless(isNumber, id)}});
}

void V3Analytics::spin(int gameId, int64_t betCredit, int64_t earnCredit, bool freeSpin, bool autoSpin) {
    const SpinType type = CurrentSpinType();
    const Columns dict{{"bet", betCredit},
                       {"win", earnCredit},
                       {"total_spin_count", STATE.Int("./turn/spin/response/userSyncInfo/totalSpinCount") - 1},
                       {"is_freespin", freeSpin},
                       {"is_auto_spin", autoSpin},
                       {"type", GetSpinTypeName(type)},
                       {"is_early_access", STATE.Flag("./isEarlyAccessSlot")}};
    const auto addRemaining = [&](const char* column, const char* countsPerBet) {
        const auto counts = STATE.Any(countsPerBet).To<Dictionary<int64_t, int>>();
        // The counts are kept per bet, so the bet of this spin is the key. If 4 are left for it, 5
        // is reported; if the bet has no entry, the column is left out.
        if (const int* const left = counts.Find(betCredit)) dict[column] = *left + 1;
    };
    if (type == SpinType::BonusSpin) addRemaining("remain_bonus_spin_count", "./bonusSpinCountPerBet");
    if (type == SpinType::GameSpin) addRemaining("remain_game_spin_count", "./gameSpinCountPerBet");
    SendOfGame("client_spin", gameId, dict);
}

void V3Analytics::spin_funnel(int gameId) {
    // Leaves before CountFunnelSpin, so these game spins don't advance the count since login.
    if (BlackboardQueryUtils::GetGameSpinEnabled() && STATE.Flag("./isGameSpin")) return;
    // Calling CountFunnelSpin also stores the new count. It therefore stands before the loop and
    // not inside it, where it would count once per step.
    const int64_t sinceLogin = CountFunnelSpin(), inAll = STATE.Long("/userSyncInfo/totalSpinCount");
    for (const int step : STATE.Any("/values/misc/FUNNEL_SPIN_COUNT_LIST").To<List<int>>()) {
        // The same steps serve two funnels: the total of all spins goes to the device's trackers,
        // the count since login to our own reports. One spin can hit both.
        if (inAll == step) ThirdPartyAnalyticsManager::SendEvent("spin_funnel:" + AddZeroPadding(3, inAll));
        if (sinceLogin == step) SendOfGame("client_spin_funnel", gameId, {{"spin_count", sinceLogin}});
    }
}

void V3Analytics::bonus(int gameId, int64_t betCredit, int bonusId, int64_t earnCredit) {
    SendOfGame(
        "client_bonus", gameId,
        {{"bet", betCredit}, {"bonus_id", bonusId}, {"win", earnCredit}, {"type", GetSpinTypeName(CurrentSpinType())}});
}

void V3Analytics::freespin_trigger(int gameId, int64_t betCredit, int bonusId, int totalSpinCount, int spinCount,
                                   int addedSpinCount) {
    // The total passed in already includes the new spins, so they are taken off for both counts.
    // With 15 in all, 5 of them new and 4 played, the report says 10 in total, 6 remaining and 5
    // earned.
    const int before = totalSpinCount - addedSpinCount;
    SendOfGame("client_freespin_trigger", gameId,
               {{"bet", betCredit},
                {"bonus_id", bonusId},
                {"earn_freespin_count", addedSpinCount},
                {"remain_freespin_count", before - spinCount},
                {"total_freespin_count", before},
                {"type", GetSpinTypeName(CurrentSpinType())}});
}

void V3Analytics::jackpot(int gameId, int64_t betCredit, int64_t earnCredit, int jackpotType) {
    SendOfGame("client_jackpot", gameId,
               {{"bet", betCredit},
                {"win", earnCredit},
                {"jackpot_index", jackpotType},
                {"type", GetSpinTypeName(CurrentSpinType())}});
}

void V3Analytics::big_win(int gameId, int64_t betCredit, int64_t earnCredit, int bigWinType, bool freeSpin) {
    // Shares its event with big_win_gamble; only the "is_gamble" column tells the two apart.
    SendOfGame("client_big_win", gameId, BigWinColumns(betCredit, earnCredit, bigWinType, freeSpin, false));
}

void V3Analytics::big_win_gamble(int gameId, int64_t betCredit, int64_t earnCredit, int bigWinType, bool freeSpin) {
    SendOfGame("client_big_win", gameId, BigWinColumns(betCredit, earnCredit, bigWinType, freeSpin, true));
}

void V3Analytics::keno_pick(int gameId, int64_t baseBet, int64_t extraBet, int ticketCount, int pickType,
                            const std::string& pickedNumber, int markedCount) {
    Columns dict = KenoColumns(gameId, baseBet, extraBet, ticketCount, NameAt(KENO_PICK_TYPES, pickType));
    Append(dict, {{"picked_number", NullIfEmpty(pickedNumber)}, {"marked_count", markedCount}});
    // Goes past SendOfGame because KenoColumns already has the game id, so keno events carry no
    // "bet_zone_id".
    CustomEvent("client_pick", dict);
}

void V3Analytics::keno_click_auto_change(int gameId, int64_t baseBet, int64_t extraBet, int ticketCount,
                                         bool isAutoQuickPick) {
    CustomEvent("client_click_auto_change", KenoColumns(gameId, baseBet, extraBet, ticketCount, isAutoQuickPick));
}

}
