/*
 * Declares the interface that a sink of game events implements and the static facade that game
 * code calls. The app installs a sink first; after that a call on the facade looks up the sink and
 * passes its arguments on to the virtual method of the same name.
 */
#pragma once

#include <memory>

#include "core/Namespaces.h"
#include "core/host/Forwarded.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// A scoped enum doesn't turn into an int by itself, so handing one to keno_pick as pickType takes
// a cast: Mark gives 0, Erase 1, QuickPick 2.
enum class BIPickType { Mark, Erase, QuickPick };
ENUM_NAMES(BIPickType, Mark, Erase, QuickPick)

// Takes the events of which the slot machines keep a record.
class IAnalytics {
public:
    // The installed sink is deleted through a pointer to this base, which needs a virtual
    // destructor.
    virtual ~IAnalytics() = default;

    virtual void CustomEvent(const std::string& eventName, const Dictionary<std::string, Value>& eventData) = 0;
    virtual void buyin(int gameId, const std::string& productId) = 0;
    virtual void spin(int gameId, int64_t betCredit, int64_t earnCredit, bool freeSpin, bool autoSpin) = 0;
    virtual void spin_funnel(int gameId) = 0;
    virtual void bonus(int gameId, int64_t betCredit, int bonusId, int64_t earnCredit) = 0;
    virtual void freespin_trigger(int gameId, int64_t betCredit, int bonusId, int totalSpinCount, int spinCount,
                                  int addedSpinCount) = 0;
    virtual void jackpot(int gameId, int64_t betCredit, int64_t earnCredit, int jackpotType) = 0;
    virtual void big_win(int gameId, int64_t betCredit, int64_t earnCredit, int bigWinType, bool freeSpin) = 0;
    virtual void big_win_gamble(int gameId, int64_t betCredit, int64_t earnCredit, int bigWinType, bool freeSpin) = 0;
    virtual void keno_pick(int gameId, int64_t baseBet, int64_t extraBet, int ticketCount, int pickType,
                           const std::string& pickedNumber, int markedCount) = 0;
    virtual void keno_click_auto_change(int gameId, int64_t baseBet, int64_t extraBet, int ticketCount,
                                        bool isAutoQuickPick) = 0;
};

// The way to the sink that the app has installed.
class Analytics {
public:
    // Replaces an earlier one.
    static void InitializeAnalytics(std::unique_ptr<IAnalytics> customAnalytics);
    // Throws std::logic_error while there is none.
    static IAnalytics& GetSink();

// Makes a constant function object per listed method. Analytics::spin(7, 100, 250, false, true)
// calls GetSink() at that moment and then its spin, so a replaced sink is picked up at once. A new
// method of the interface must be listed here too.
#define SINK_OPERATION(name_) static constexpr Forwarded<&IAnalytics::name_, &Analytics::GetSink> name_{};
    ENGINE_EACH(SINK_OPERATION, CustomEvent, buyin, spin, spin_funnel, bonus, freespin_trigger, jackpot, big_win,
                big_win_gamble, keno_pick, keno_click_auto_change)
#undef SINK_OPERATION
};

}
