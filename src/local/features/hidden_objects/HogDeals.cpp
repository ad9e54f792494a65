/*
 * Runs searches that reach the player as inbox letters. SendHogDeals draws picture, objects and
 * prizes when a letter is sent; accepting it makes it the open deal, of which the record holds one
 * at a time. CollectHogDeal takes the open deal out and pays for the finds, while Settle pays for
 * one that is replaced or still open at login. Both empty the record as they read it, so a deal is
 * paid in one of the two ways.
 */
#include <algorithm>
#include <numeric>

#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/hidden_objects/Searches.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Session.h"

// A search without a clock, which waits in the inbox. Its finds pay in the order in which they are made, and more in a
// combo. What was begun and never came to an end pays its plain prizes at the next login, by a letter.
namespace Korvane::Local {

namespace {

class HogDeals {
public:
    explicit HogDeals(Call& call) : call(call) {}

    bool IsOn() const { return rules["isOn"] == Json(true); }

    // Any picture will do: the player may not have come that far in its chapter.
    InboxResultHogDeal Deal(int presetId) const {
        const Json& preset = rules["presets"][std::to_string(presetId)];
        const Json::List& chapters = call.catalogue["hidden_objects"]["chapters"].Items();
        const Json& chapter = chapters[call.chance() % chapters.size()];
        const size_t stage = call.chance() % chapter["stages"].Items().size();
        const Json::List& names = chapter["stages"].Items()[stage].Items();
        InboxResultHogDeal deal{.symbol = chapter["symbol"].Text(),
                                .stage = static_cast<int>(stage) + 1,
                                .hintCooltime = Whole(rules["hintCooltime"]),
                                .comboDuration = Whole(rules["comboDuration"])};
        for (const Json& step : rules["combos"].Items())
            deal.comboMultiplier.push_back(FromJson<InboxResultHogDealComboMultiplier>(step));
        std::vector<int> indices(names.size());
        std::iota(indices.begin(), indices.end(), 1);
        std::ranges::shuffle(indices, call.chance);
        // The smaller number counts: with objects at 10, ten of twelve names are kept, but all of
        // seven.
        indices.resize(std::min<size_t>(indices.size(), Whole(preset["objects"])));
        for (const int index : indices) {
            deal.objectList.push_back({.index = index, .name = names[index - 1].Text()});
            // One prize for each object keeps both lists equally long. CollectHogDeal pays them by
            // the order of the finds, not by the object beside them.
            deal.prizeList.push_back(DrawPrize(WithLevel(call, Whole(preset["prize"]), "hogDeal")));
        }
        return deal;
    }

    int64_t GetGiftRest() const { return Whole(rules["gift"]["hours"]) * HOUR; }
    void Settle() const {
        int64_t owed = 0;
        // Open is emptied as it is read, so a second Settle owes nothing and sends no letter.
        // Jackpots are included, combos are not.
        for (const InboxResultHogDealPrize& prize : std::exchange(Open(), {}).prizeList) owed += prize.credit;
        if (owed == 0) return;
        const Json& letter = rules["compensation"];
        AddToInbox(call, {.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = owed}},
                   RewardCauseType::GAME_COMPENSATION, letter["title"].Text(), letter["message"].Text());
        isCompensated = 1;
    }

    Call& call;
    const Json& rules = call.catalogue["hog_deals"];
    // The one that was accepted and goes on.
    InboxResultHogDeal& Open() const { return call.player.Kept<InboxResultHogDeal>("hogDeals/open"); }
    // Their initialisers use call and rules, so they have to stay declared after both.
    int64_t &since = Number("since"), &nextGift = Until(call, Number("nextGift"), GetGiftRest()),
            &isCompensated = Number("isCompensated");

private:
    int64_t& Number(const char* what) const { return call.player.Number(std::string("hogDeals/") + what); }
    InboxResultHogDealPrize DrawPrize(int64_t plain) const {
        // Jackpots are tried in the catalogue's order and the first hit ends the draw, so an
        // earlier one lowers the chance of those behind it. With oneIn at 100 and then 20, the
        // second comes in 99/100 * 1/20, or 4.95 of 100 draws.
        for (const Json& special : rules["jackpots"].Items())
            if (call.chance() % static_cast<uint64_t>(Whole(special["oneIn"])) == 0)
                return FromJson<InboxResultHogDealPrize>(
                    Json::Object{{"type", special["type"]}, {"credit", plain * Whole(special["times"])}});
        return {.type = HogDealPrizeType::DEFAULT, .credit = plain};
    }
};

RewardResultHogDeal SendHogDeals(Call& call, const RewardInfoValueHogDeal& promise) {
    const HogDeals deals(call);
    const std::string group = fmt::format("hog-{}", promise.hogDealPresetId);
    const int count = std::max(promise.count, 1);
    for (int i = 0; i < count; ++i) {
        auto item = FromJson<InboxInfoV1>(deals.rules["letter"]);
        item.type = InboxTypes::HOG_DEAL;
        item.extraData = InboxExtraHogDeal{
            .hogDealPresetId = promise.hogDealPresetId, .groupId = group, .levelMultiplierNumerator = 100};
        SendToInbox(call, item, deals.Deal(promise.hogDealPresetId));
    }
    return {.count = count};
}

void OpenHogDeal(Call& call, InboxAcceptResponse& answer) {
    const auto* const accepted = answer.inboxResult.As<InboxResultHogDeal>();
    if (!accepted) return;
    const HogDeals deals(call);
    // Has to come before the new deal is stored, which would overwrite the old one with its prizes
    // unpaid.
    deals.Settle();
    deals.Open() = *accepted;
    deals.since = call.now;
}

HogDealJackpotType JudgeWin(const HogDeals& deals, int64_t won, int64_t plain) {
    auto type = HogDealJackpotType::NONE;
    // The type rises by one for each mark reached, so the enum's values have to follow one another
    // from NONE. With marks of 150, 300 and 500 and a plain sum of 1000, winning 3200 reaches two.
    for (const Json& percent : deals.rules["wins"].Items())
        if (won >= Hundredths(plain, Whole(percent)))
            type = static_cast<HogDealJackpotType>(static_cast<int>(type) + 1);
    return type;
}

void CollectHogDeal(Call& call, const HogDealCollectRequest& request, HogDealCollectResponse& answer) {
    const HogDeals deals(call);
    const InboxResultHogDeal deal = std::exchange(deals.Open(), {});
    if (deal.objectList.empty()) throw Refusal{Error::INVALID_HOG_DEAL_PLAY_LOG_ERROR};
    std::set<int> wanted;
    for (const InboxResultHogDealObject& object : deal.objectList) wanted.insert(object.index);
    const auto finds =
        BelieveFinds<HogDealFindContent>(request.playLog, wanted, deal.comboDuration, call.now - deals.since);
    for (size_t i = 0; i < finds.size(); ++i) {
        int64_t numerator = 100;
        // comboCount is the first combo that a step no longer covers. With steps of 3, 6 and 10 at
        // 100, 150 and 200, a combo of 4 passes the first and stops at the second, for 150; one of
        // 12 passes all and keeps 200.
        for (const InboxResultHogDealComboMultiplier& step : deal.comboMultiplier) {
            numerator = step.multiplierNumerator;
            if (finds[i].second < step.comboCount) break;
        }
        answer.earnCredit += Hundredths(deal.prizeList[i].credit, numerator);
    }
    // A jackpot is a multiple of the plain prize, so the smallest credit stands for the plain one.
    // Seven prizes of 100 and one of 1000 give a plain sum of 100 * 8 = 800.
    const int64_t plain = std::ranges::min(deal.prizeList, {}, &InboxResultHogDealPrize::credit).credit;
    answer.jackpotType = JudgeWin(deals, answer.earnCredit, plain * static_cast<int64_t>(deal.prizeList.size()));
    Earn(call, answer.earnCredit);
}

void TellHogDeals(Call& call, LobbyResponseV8& lobby) {
    const HogDeals deals(call);
    if (!deals.IsOn() || call.player.me.level < Whole(deals.rules["gift"]["level"]) || call.now < deals.nextGift)
        return;
    // Counted from this visit, so gifts missed while the player was away don't add up.
    deals.nextGift = call.now + deals.GetGiftRest();
    Grant(call, deals.rules["gift"]["rewards"]);
    lobby.inboxList = GetInbox(call);
}

void CompensateHogDeal(Call& call, LoginResponse& login) {
    const HogDeals deals(call);
    deals.Settle();
    // The mark may also come from a deal that OpenHogDeal settled since the last login, so it is
    // asked even when this Settle had nothing to pay.
    if (std::exchange(deals.isCompensated, 0) != 0) Made(login.metaGameCompensation).hogDeal = true;
}

const RewardKinds HOG_DEAL_REWARDS{{RewardType::HOG_DEAL, SendHogDeals, RewardRow::BY_INBOX}};
const Feature HOG_DEALS{{"/v0/hog_deal/collect", CollectHogDeal}, {OpenHogDeal}, {TellHogDeals}, {CompensateHogDeal}};

}

}
