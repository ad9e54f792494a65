/*
 * Keeps a player's letters, lists them, and pays out what they hold. Before a listing, DeliverMail
 * sends the letters that are due. SendToInbox appends a letter under a new id, while AddToInbox
 * first tries to join it to one that waits. Accepting takes the letter out of the kept list, or
 * one thing out of a group, and then OpenItem pays it. The list is rebuilt by TakeItems, so
 * pointers into it must not be used afterwards.
 */
#include "local/features/Inbox.h"

#include <set>

#include "engine/base/Saturating.h"
#include "local/features/Growth.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "wire/messages/Lobby.h"

namespace Korvane::Local {

namespace {

MessageList<InboxInfoV1>& KeptItems(Call& call) { return call.player.Kept<InboxListResponseV1>("inbox").inboxList; }
// Holds the result for a letter that pays nothing itself when it is opened, stored under the
// letter's id.
InboxAcceptResponse& KeptResult(Call& call, int64_t id) {
    return call.player.Kept<InboxAcceptResponse>("inbox/result/" + std::to_string(id));
}

// Takes those that fit out of the inbox.
MessageList<InboxInfoV1> TakeItems(Call& call, const auto& fits) {
    MessageList<InboxInfoV1> taken;
    // Leaves the kept list untouched when there is nothing to take. As fits may be asked twice
    // about an item, it must not change anything.
    if (std::ranges::none_of(KeptItems(call), fits)) return taken;
    // The whole list is moved out and refilled with what stays, in the old order. While this runs
    // the inbox is incomplete, so fits must judge by the item alone.
    for (const InboxInfoV1& item : std::exchange(KeptItems(call), {}))
        (fits(item) ? taken : KeptItems(call)).push_back(item);
    return taken;
}

// An expireTimestamp of 0 means that the letter has no end. With ago, it counts as expired only
// that much later: one that ended 20 minutes ago has expired, but not with an ago of one hour.
bool HasExpired(const Call& call, const InboxInfoV1& item, int64_t ago = 0) {
    return item.expireTimestamp > 0 && item.expireTimestamp + ago <= call.now;
}

// A promise of a tier is for those below it.
bool IsOfUse(const Call& call, const InboxInfoV1& item) {
    const auto* const inside = item.extraData.As<InboxExtraDataReward>();
    const auto* const upgrade = inside ? inside->reward->value.As<RewardInfoValueTierUpgrade>() : nullptr;
    return !upgrade || call.player.me.tier < upgrade->targetTier;
}

std::vector<void (*)(Call&)>& AllMailRules() {
    static std::vector<void (*)(Call&)> rules;
    return rules;
}

// The catalogue's letters come when the player is far enough: once each, or again every so many days.
void DeliverMail(Call& call) {
    // The rules of other features send first, so their letters are in the inbox before the listing
    // that follows.
    for (const auto send : AllMailRules()) send(call);
    const UserInfoMe& me = call.player.me;
    for (const auto& [name, letter] : call.catalogue["inbox"]["mail"].Members()) {
        const int64_t since = call.now - me.registerTimestamp - Whole(letter["day"]) * DAY;
        // Stands before BeginsAnew, so that a letter that isn't due yet leaves its kept number
        // alone.
        if (me.level < Whole(letter["level"]) || since < 0) continue;
        const int64_t rest = Whole(letter["everyDays"]) * DAY;
        // The number of the period, from 1. With "day" 2 and "everyDays" 7, 16 days after
        // registration give 1 + 14 / 7 = 3. A letter without a repeat has the number 1 throughout.
        // Whoever stayed away for several periods gets one letter, not one for each.
        if (!BeginsAnew(call.player.Number("inbox/mail/" + name), rest > 0 ? 1 + since / rest : 1)) continue;
        // The amounts grow now, by the level at delivery, and stay so however late the letter is
        // opened.
        auto item = FromJson<InboxInfoV1>(Grow(call, letter["item"], Growth::GIFT));
        // Counted from the delivery, not from the day when the letter fell due.
        if (const int64_t days = Whole(letter["lastsDays"])) item.expireTimestamp = call.now + days * DAY;
        // The period has been noted by now, so a promise of a tier he already has is passed over
        // and not sent later in the same period.
        if (IsOfUse(call, item)) SendToInbox(call, item);
    }
}

// How often an advertisement has paid in the period that runs.
int64_t& AdClicks(Call& call, const InboxAdBannerInfoV1& banner) {
    const std::string name = "inbox/ad/" + std::to_string(banner.id);
    // Periods follow the clock, not the first click: with 60 minutes, all clicks within the same
    // hour count together. The max keeps a missing interval from dividing by zero.
    const int64_t period = call.now / (std::max(banner.countResetIntervalMinute, 1) * MINUTE);
    // Has to come before the count is returned, or clicks of an earlier period would still count.
    if (BeginsAnew(call.player.Number(name + "/period"), period)) call.player.Number(name) = 0;
    return call.player.Number(name);
}

// Serves both the inbox's own list and the lobby's answer, which have the same three fields. The
// mail is delivered first, so that a new letter is in the same answer.
template <class Response>
void TellInbox(Call& call, Response& answer) {
    DeliverMail(call);
    answer.inboxList = GetInbox(call);
    for (const Json& entry : call.catalogue["inbox"]["banners"].Items())
        if (call.player.me.level >= Whole(entry["level"]))
            answer.inboxBannerList.push_back(FromJson<InboxBannerInfoV1>(entry["banner"]));
    for (const Json& ad : call.catalogue["inbox"]["ads"].Items()) {
        auto banner = FromJson<InboxAdBannerInfoV1>(ad["banner"]);
        banner.currentClickCount = static_cast<int>(AdClicks(call, banner));
        // With a maxClickCount of 3, the advertisement is shown at 0, 1 and 2 clicks and gone at
        // 3.
        if (banner.currentClickCount < banner.maxClickCount) answer.inboxAdBannerList.push_back(banner);
    }
}

bool MayCollectAll(const Call& call) { return call.player.me.purchaseCount > 0; }

void ListInbox(Call& call, const SimpleRequest&, InboxListResponseV1& answer) {
    TellInbox(call, answer);
    answer.collectAllEnabled = MayCollectAll(call);
}

// 0 stands for a field that the item doesn't have, which lets OpenItem ask any kind of item for
// any amount.
int64_t GetAmount(const InboxInfoV1& item, std::string_view field) {
    const auto* const amount = FindField<int64_t>(item.extraData, field);
    return amount ? *amount : 0;
}
// An item pays its "credit". Only a tournament has another word for it.
int64_t GetCoins(const InboxInfoV1& item) {
    return GetAmount(item, item.type == InboxTypes::TOURNAMENT_WIN ? "actualWinCredit" : "credit");
}

// The member of InboxResult for what pays coins: it says what the item has said.
AnyMessage TellPay(const InboxInfoV1& item) {
    if (item.type == InboxTypes::GAME_COMPENSATION) return InboxResultGameCompensation{.credit = GetCoins(item)};
    static const auto& results = InboxAcceptResponse::TABLE.Find("inboxResult")->Of<UnionTable>();
    const MessageTable* const table = results.Find(static_cast<int32_t>(item.type));
    // A new type that pays coins or points needs a member in the InboxResult union, or opening
    // such an item ends here.
    if (!table) throw std::logic_error(fmt::format("InboxResult has no member {}", static_cast<int>(item.type)));
    AnyMessage result(*table);
    // Written out by one table and read back by the other: so the fields pass from the item to its
    // result without being named one by one.
    DeserializeMessage(*table, result.Get(), SerializeMessage(*item.extraData.GetTable(), item.extraData.Get()));
    return result;
}

// Gives what is in it, and returns the member of InboxResult that tells of that.
AnyMessage OpenItem(Call& call, const InboxInfoV1& item) {
    if (const auto* const promise = item.extraData.As<InboxExtraDataReward>())
        return GrantOrRefuse(call, *promise->reward);
    const int64_t coins = GetCoins(item), points = GetAmount(item, "rp");
    // Nothing to pay here, so the answer is the result that SendToInbox kept. The exchange empties
    // it at the same time.
    if (coins == 0 && points == 0) return std::exchange(KeptResult(call, item.id), {}).inboxResult;
    Earn(call, coins);
    EarnPoints(call, points);
    return TellPay(item);
}

// Id and creation time are left open, as SendToInbox sets them.
InboxInfoV1 WriteLetter(const RewardInfo& reward, RewardCauseType cause, std::string title, std::string message) {
    return {.title = std::move(title),
            .message = std::move(message),
            .type = InboxTypes::REWARD,
            .extraData = InboxExtraDataReward{.reward = reward},
            .rewardCauseType = cause};
}

// How the kinds call the fields that say how much there is. The others say of what.
constexpr std::string_view AMOUNTS[] = {"credit",    "basicWinCredit", "actualWinCredit", "gem",       "rp",
                                        "energy",    "finder",         "point",           "symbol",    "pencil",
                                        "spinCount", "count",          "gameCount",       "openDays",  "totalDayCount",
                                        "dealCount", "paidBucks",      "bonusBucks",      "freeBucks", "durationSec"};

int64_t ReadAmount(const FieldTable& field, const AnyMessage& message) {
    const void* const at = field.In(message.Get());
    return field.kind == FieldKind::Int32 ? As<int32_t>(at) : As<int64_t>(at);
}
// A sum too large for a 32-bit field stops at 2,147,483,647 instead of turning negative: two
// amounts of 2,000,000,000 come to that.
void SetAmount(const FieldTable& field, const AnyMessage& message, int64_t amount) {
    void* const at = field.In(message.Get());
    if (field.kind == FieldKind::Int64) As<int64_t>(at) = amount;
    else As<int32_t>(at) = static_cast<int32_t>(std::min<int64_t>(amount, std::numeric_limits<int32_t>::max()));
}

std::string Write(const AnyMessage& message) { return SerializeMessage(*message.GetTable(), message.Get()); }
// Goes through the written form into a new message, so that SetAmount can change the copy without
// touching the original.
AnyMessage Copy(const AnyMessage& message) {
    AnyMessage copy(*message.GetTable());
    DeserializeMessage(*copy.GetTable(), copy.Get(), Write(message));
    return copy;
}

// What has the amounts of both, and all else of the first, which has to be alike in the second. None for two that don't
// fit together.
AnyMessage AddUp(const AnyMessage& first, const AnyMessage& second, bool mayDiffer) {
    // Messages of different tables have no fields in common to add.
    if (!first || first.GetTable() != second.GetTable()) return {};
    // With mayDiffer the sum starts blank and gets nothing but the amounts; otherwise it starts as
    // a copy of the first and keeps the rest too.
    const AnyMessage sum = mayDiffer ? AnyMessage(*first.GetTable()) : Copy(first), alike = Copy(second);
    bool grows = false;
    for (const FieldTable& field : first.GetTable()->fields) {
        if (std::ranges::find(AMOUNTS, field.name) == std::end(AMOUNTS)) continue;
        const int64_t before = ReadAmount(field, first);
        SetAmount(field, sum, Engine::Saturating::Sum(before, ReadAmount(field, second)));
        // Gives the copy of the second the first's amounts, so that the comparison at the end sees
        // just the other fields. 10 spins and 5 spins at a bet of 500 make 15; at bets of 500 and
        // 600 they don't join.
        SetAmount(field, alike, before);
        grows = true;
    }
    // Two messages without any amount don't join either, as one of them would be lost.
    return grows && (mayDiffer || Write(alike) == Write(first)) ? sum : AnyMessage();
}

// What the letter has in it once it holds both. None where the two don't fit together.
AnyMessage AddUp(const InboxInfoV1& letter, const InboxInfoV1& item) {
    const auto* const waiting = letter.extraData.As<InboxExtraDataReward>();
    const auto* const more = item.extraData.As<InboxExtraDataReward>();
    // If only one of them is a reward, the tables differ and nothing comes of it.
    if (!waiting || !more) return AddUp(letter.extraData, item.extraData, true);
    InboxExtraDataReward both = *waiting, other = *more;
    // Both are copies. Without their rewards, comparing them shows whether the rest of the
    // wrapping, such as the group, is alike.
    both.reward = other.reward = {};
    if (waiting->reward->type != more->reward->type || Write(both) != Write(other)) return {};
    const AnyMessage sum = AddUp(waiting->reward->value, more->reward->value, false);
    if (!sum) return {};
    both.reward = RewardInfo{.type = more->reward->type, .value = sum, .inboxInfo = more->reward->inboxInfo};
    return both;
}

// Returns whether the letter has taken in what the item holds.
bool TakeIn(InboxInfoV1& letter, const InboxInfoV1& item) {
    // The message may differ, since AddToInbox replaces it with the newer one.
    if (letter.type != item.type || letter.rewardCauseType != item.rewardCauseType || letter.title != item.title)
        return false;
    // Two letters with nothing inside join as well: there is nothing to add, and the empty sum is
    // no failure then.
    const bool isMessage = !letter.extraData && !item.extraData;
    const AnyMessage sum = isMessage ? AnyMessage() : AddUp(letter, item);
    if (!isMessage && !sum) return false;
    letter.extraData = sum;
    // It lasts as long as the one that lasts longest.
    const bool lasts = letter.expireTimestamp == 0 || item.expireTimestamp == 0;
    // 0 has no end and must win, though max would let any date beat it: 0 and 5000 give 0, 3000
    // and 5000 give 5000.
    letter.expireTimestamp = lasts ? 0 : std::max(letter.expireTimestamp, item.expireTimestamp);
    return true;
}

// How many there are in a letter of a group, whose things are opened one after the other.
int32_t* CountInGroup(const InboxInfoV1& item) {
    // The pointer leads into the item's own reward, so writing through it changes the item. Null
    // for whatever isn't in a group or has no count.
    const auto* const inside = item.extraData.As<InboxExtraDataReward>();
    if (!inside || inside->groupId.empty()) return nullptr;
    const FieldTable* const count = inside->reward->value ? inside->reward->value.GetTable()->Find("count") : nullptr;
    return count ? &As<int32_t>(count->In(inside->reward->value.Get())) : nullptr;
}

// Takes it out of the inbox, or one thing out of a letter that holds several.
InboxInfoV1 TakeItem(Call& call, int64_t id) {
    const auto isIt = [id](const InboxInfoV1& item) { return item.id == id; };
    for (InboxInfoV1& item : KeptItems(call)) {
        int32_t* const count = isIt(item) ? CountInGroup(item) : nullptr;
        // The last thing of a group isn't split off: with a count of 1 the letter itself is taken
        // out below.
        if (!count || *count < 2) continue;
        // Copied through its written form, so that setting the count to 1 leaves the letter that
        // stays alone. Of 5 things one is handed out, and the letter keeps 4 under the same id.
        InboxInfoV1 one = InboxInfoV1::Deserialize(item.Serialize());
        *CountInGroup(one) = 1;
        --*count;
        return one;
    }
    const auto taken = TakeItems(call, isIt);
    // Also what a second request for the same letter gets, once the first has taken it out.
    if (taken.empty()) throw Refusal{Error::NOT_IN_LIST_ERROR};
    return taken[0];
}

// One that has expired since it was listed is still honoured.
void AcceptItem(Call& call, const InboxAcceptRequestV1& request, InboxAcceptResponse& answer) {
    const InboxInfoV1 item = TakeItem(call, request.inboxId);
    answer.inboxType = item.type;
    // The item is already out of the inbox. The count comes after this, so letters that the
    // opening itself sends are in it.
    answer.inboxResult = OpenItem(call, item);
    answer.inboxCount = static_cast<int>(GetInbox(call).size());
}

// Coins that ask nothing of the player.
bool IsPlainCoins(const InboxInfoV1& item) {
    if (const auto* const promise = item.extraData.As<InboxExtraDataReward>()) {
        const auto* const coins = promise->reward->value.As<RewardInfoValueCredit>();
        // Coins for which an advertisement has to be watched, and daily deliveries, must be opened
        // one by one.
        return !promise->isDailyDelivery &&
               (coins ? !coins->viewAd : promise->reward->type == RewardType::CREDIT_WITH_MULTIPLIER);
    }
    // An item that pays only points isn't taken along.
    return GetCoins(item) > 0;
}

void AcceptAllCoins(Call& call, const InboxAcceptAllRequestV1& request, InboxAcceptAllResponse&) {
    // The list merely tells whether this is allowed, so it is asked again here.
    if (!MayCollectAll(call)) throw Refusal{Error::FEATURE_NOT_UNLOCKED_ERROR};
    // Ids rise with each letter, so the limit leaves out those that came after the list the player
    // sees.
    const auto isDue = [&](const InboxInfoV1& item) { return item.id <= request.maxInboxId && IsPlainCoins(item); };
    // All are taken out before the first is opened, so letters sent by an opening aren't drawn
    // into this round.
    for (const InboxInfoV1& item : TakeItems(call, isDue)) OpenItem(call, item);
}

void ClaimAd(Call& call, const InboxAdBannerClaimRequestV1& request, InboxAdBannerClaimResponse& answer) {
    for (const Json& ad : call.catalogue["inbox"]["ads"].Items()) {
        const auto banner = FromJson<InboxAdBannerInfoV1>(ad["banner"]);
        // An unknown id and a used-up advertisement both run through the loop to the refusal at
        // the end.
        if (banner.id != request.inboxAdBannerId || AdClicks(call, banner) >= banner.maxClickCount) continue;
        answer.clickCount = static_cast<int>(++AdClicks(call, banner));
        // The reward grows by the player's state at the claim. The entry has to give at least one
        // result, as the first one is told.
        answer.rewardResult = Grant(call, Grow(call, ad["reward"], Growth::STAKES))[0];
        return;
    }
    throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
}

const Feature INBOX{
    {"/v1/inbox/list", ListInbox},     {"/v1/inbox/accept", AcceptItem}, {"/v1/inbox/accept/all", AcceptAllCoins},
    {"/v1/inbox/acls/claim", ClaimAd}, {TellInbox<LobbyResponseV8>},
};

}

// Mail rules run in the order in which their objects are constructed, each time mail is delivered.
MailRule::MailRule(void (*send)(Call&)) { AllMailRules().push_back(send); }

int64_t SendToInbox(Call& call, InboxInfoV1 item, AnyMessage result) {
    // Counts on and never back, so no id returns after its letter is gone. Accepting all coins up
    // to an id relies on this order.
    item.id = ++call.player.Number("inbox/count");
    item.createTimestamp = call.now;
    // For a letter whose contents were settled beforehand: OpenItem hands this result out later.
    if (result) KeptResult(call, item.id) = {.inboxType = item.type, .inboxResult = std::move(result)};
    KeptItems(call).push_back(item);
    return item.id;
}

int64_t SendToInbox(Call& call, const RewardInfo& reward, RewardCauseType cause, std::string title,
                    std::string message) {
    return SendToInbox(call, WriteLetter(reward, cause, std::move(title), std::move(message)));
}

void AddToInbox(Call& call, InboxInfoV1 item) {
    InboxInfoV1* grown = nullptr;
    std::set<int64_t> joined;  // older saves have many of a kind
    for (InboxInfoV1& letter : KeptItems(call)) {
        // The first letter that fits takes in the item; from then on it takes in the later ones of
        // its kind. Waiting letters of 2, 3 and 4 and a new one of 1 become 3, then 6, then 10.
        // Expired letters are left out, so nothing new is lost in them.
        if (HasExpired(call, letter) || !TakeIn(grown ? *grown : letter, grown ? letter : item)) continue;
        if (grown) joined.insert(letter.id);
        else grown = &letter;
    }
    if (!grown) {
        SendToInbox(call, std::move(item));
        return;
    }
    grown->message = std::move(item.message);
    grown->createTimestamp = call.now;
    // Comes last, because it rebuilds the list that grown points into. The letter that grew keeps
    // its id and its place.
    TakeItems(call, [&](const InboxInfoV1& letter) { return joined.contains(letter.id); });
}
void AddToInbox(Call& call, const RewardInfo& reward, RewardCauseType cause, std::string title, std::string message) {
    AddToInbox(call, WriteLetter(reward, cause, std::move(title), std::move(message)));
}

// An id that isn't in the inbox changes nothing.
void RemoveFromInbox(Call& call, int64_t id) {
    TakeItems(call, [&](const InboxInfoV1& item) { return item.id == id; });
}

// Who still has one on his screen when it expires may open it.
MessageList<InboxInfoV1> GetInbox(Call& call) {
    // A letter that expires at noon is missing from lists from noon on, but is deleted only by a
    // listing from one o'clock on. Until then its id can still be opened.
    TakeItems(call, [&](const InboxInfoV1& item) { return HasExpired(call, item, HOUR); });
    MessageList<InboxInfoV1> items;
    for (const InboxInfoV1& item : KeptItems(call))
        if (!HasExpired(call, item)) items.push_back(item);
    return items;
}

}
