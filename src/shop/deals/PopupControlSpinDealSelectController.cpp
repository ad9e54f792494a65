/*
 * Fills up to five cells from two parallel lists, bets and spin counts, and turns a press on a
 * cell into one server request that carries the cell's index. SetUp reads the deal, and "isChoice"
 * then decides both the layout of the cells and which of the two requests is sent. Play locks the
 * buttons, awaits the request, closes the popup and enters the game if the server has accepted. A
 * cell's index is also its position in both lists, except for the random cell, which takes its bet
 * and spins from the server's answer.
 */
#include "analytics/AEUtils.h"
#include "app/requests/GameEntry.h"
#include "net/KorvaneClientAPI.h"
#include "net/RequestState.h"
#include "shop/ShopWords.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rules/LevelUtils.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/messages/Bonus.h"

namespace Korvane::Shopping {

// Lets the player choose the bet at which he plays the free spins of a deal, its "inboxResponse". Without "isChoice"
// the last of its cells leaves bet and spins to chance. A deal that he closes waits in his inbox.
class PopupControlSpinDealSelectController : public PopupView {
    OBJECT(PopupControlSpinDealSelectController)

protected:
    void SetUp() override {
        isChoice = Read<bool>("isChoice");
        gameId = Read<int>("inboxResponse/gameId");
        spins = Read<List<int>>("inboxResponse/spinCountList").Copy();
        // Kept apart from the member, because the analytics event reports the first bet before the
        // level multiplier, while the cells show it after.
        const auto plainBets = Read<List<int64_t>>("inboxResponse/betList");
        for (const int64_t bet : plainBets)
            bets.push_back(LevelUtils::GetLevelMultiplierNumeratorValue(bet, "spinDeal"));
        AEUtils::SendAE("client_click_spin_deal_button", {{"game_id", gameId},
                                                          {"original_bet", ItemAt(plainBets, 0)},
                                                          {"original_spin_count", ItemAt(spins, 0)},
                                                          {"context_id", GetInboxEnterContextID()}});
        MetaIconUtils::MakeSlotThumbnailIconObject(gameId, Find("Slot Thumbnail").GetObject());
        for (int index = 0; index < CELL_COUNT; ++index) {
            // With three bets and no "isChoice", cells 0, 1, 2 and 4 are shown and cell 3 is
            // hidden. With "isChoice", cell 4 appears only if there is a fifth bet.
            GetCell(index).SetActive(index < std::ssize(bets) || IsRandom(index));
            GetCell(index).Find("Button Play").OnClick(Act<>([this, index] { Play(index); }));
            // This runs for hidden cells too, so the index can lie past the end of the lists and
            // ItemAt has to cope with it.
            if (isChoice) InitChoice(index);
            else if (!IsRandom(index)) InitSelect(index);
        }
    }

private:
    static constexpr int CELL_COUNT = 5, RANDOM_CELL = 4;

    bool IsRandom(int index) const { return !isChoice && index == RANDOM_CELL; }
    Element GetCell(int index) const {
        // The scene counts its cells from one: index 0 without "isChoice" is "Control Spin Deal
        // Select Cell 1".
        return Find(fmt::format("{} Spin Deal Select Cell {}", isChoice ? "Choice" : "Control", index + 1));
    }

    // Cell and index are separate because the random cell later shows a bet that belongs to
    // another position in the list.
    void ShowBet(int cell, int index) const {
        GetCell(cell).Find("Item Text").SetGlobalText("POPUP_CONTROL_SPIN_DEAL_SELECT_BET_TEXT", ItemAt(bets, index));
    }
    void ShowSpins(int cell, int index) const {
        GetCell(cell).Find("Spin Text").SetGlobalText("POPUP_CONTROL_SPIN_DEAL_SELECT_SPIN_TEXT", ItemAt(spins, index));
    }
    void InitSelect(int index) const {
        ShowBet(index, index);
        ShowSpins(index, index);
    }

    void InitChoice(int index) const {
        const Element cell = GetCell(index), information = cell.Find("Information Text");
        const int64_t bet = ItemAt(bets, index);
        const int count = ItemAt(spins, index),
                  extra = ItemAt(Read<List<int>>("inboxResponse/extraSpinCountList", {}), index);
        const int more = ItemAt(Read<List<int>>("inboxResponse/moreTagList", {}), index);
        if (extra < 1) information.SetGlobalText("POPUP_CONTROL_SPIN_DEAL_CHOICE_BET_TEXT", bet, count);
        else information.SetGlobalText("POPUP_CONTROL_SPIN_DEAL_CHOICE_BET_EXTRA_TEXT", bet, count, extra);
        // The total covers the extra spins as well: a bet of 1000 with 10 spins and 5 extra gives
        // 15000. The cast makes the sum and the product 64 bits wide.
        cell.Find("Total Bet Text")
            .SetGlobalText("POPUP_CONTROL_SPIN_DEAL_CHOICE_TOTAL_BET", bet * (int64_t{count} + extra));
        cell.Find("Badge More").SetActive(index > 0 && more > 0);
        cell.Find("Badge More/Text").SetGlobalText("POPUP_CONTROL_SPIN_DEAL_CHOICE_MORE", more);
    }

    // A deal that the server has refused isn't played: it is still the player's.
    Routine Play(int index) {
        // Locked before the request is awaited, so that a second press can't send another one and
        // the popup can't be closed halfway. Nothing unlocks them again, since the popup closes
        // whatever the answer is.
        SetActive("Button Close", false);
        for (int each = 0; each < CELL_COUNT; ++each) GetCell(each).Find("Button Play").SetBool(false);
        const bool isUsed = isChoice ? co_await PlayChoice(index) : co_await PlaySelect(index);
        Close();
        if (isUsed) GoToPlay({.gameId = gameId, .enterType = "EnterGame", .fromType = "inbox"});
    }

    Task<bool> PlayChoice(int index) {
        const ClientModels::SpinDealUseV2Request request{.spinDealId = Read<int>("inboxResponse/spinDealId"),
                                                         .betSpinIndex = index,
                                                         .contextId = GetInboxEnterContextID()};
        co_return bool(co_await Ask(KorvaneClientAPI::RequestControlSpinDeal2, request));
    }

    Task<bool> PlaySelect(int index) {
        const ClientModels::SpinDealUseRequest request{.spinDealId = Read<int>("inboxResponse/spinDealId"),
                                                       .betSpinIndex = ClientModels::BetSpinIndex(index),
                                                       .contextId = GetInboxEnterContextID()};
        const auto answer = co_await Ask(KorvaneClientAPI::RequestControlSpinDeal, request);
        // The reveal is awaited before the result is returned, because Play closes the popup as
        // soon as it has that result. A refused deal has no answer and so no reveal.
        if (answer && IsRandom(index)) co_await PlayRandomCoroutine(answer->betIndex, answer->spinCountIndex);
        co_return bool(answer);
    }

    Routine PlayRandomCoroutine(int betIndex, int spinCountIndex) {
        // The bet is revealed first, then the spins. For both, the source cell lights up, its
        // value is copied to the random cell, and that cell lights up. The pauses add up to 4.8
        // seconds.
        co_await Seconds(1.2f);
        co_await Point(betIndex, "Item Text", "UI_Spin_Deal_Select", 0.7f);
        ShowBet(RANDOM_CELL, betIndex);
        co_await Point(RANDOM_CELL, "Item Text", "UI_Spin_Deal_Hit", 1.2f);
        co_await Point(spinCountIndex, "Spin Text", "UI_Spin_Deal_Select", 0.7f);
        ShowSpins(RANDOM_CELL, spinCountIndex);
        co_await Point(RANDOM_CELL, "Spin Text", "UI_Spin_Deal_Hit", 1);
    }
    Routine Point(int cell, const char* text, const char* sound, float seconds) {
        // The indexes come from the server's answer, so they are kept within 0 to 4, for which
        // cells exist.
        GetCell(std::clamp(cell, 0, RANDOM_CELL)).Find(text).Get<Animator>()->SetTrigger("Highlight");
        GSManager::Play(sound);
        co_await Seconds(seconds);
    }

    bool isChoice = false;
    int gameId = 0;
    // With the level multiplier applied, in the same order as spins.
    List<int64_t> bets;
    List<int> spins;
};
DESCRIBE(PopupControlSpinDealSelectController, PopupView)

}
