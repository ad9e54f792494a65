/*
 * Turns the catalogue's descriptions into typed rewards and hands each to the function that a
 * feature has registered for its type. RewardKinds objects fill one table as they are constructed,
 * and both CheckRewards and the granting look there. Grant wraps GrantOrRefuse and differs only
 * when a function refuses: a kind with a keep function then stores the reward instead of passing
 * the refusal on. Rewards of unregistered types wait in the player's record until TakeKeptRewards
 * empties it.
 */
#include "local/features/Rewards.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

#include "engine/base/Log.h"
#include "local/features/Growth.h"

namespace Korvane::Local {

namespace {

// The table is made on first use, because RewardKinds objects of other files may be constructed
// before anything in this one.
std::map<RewardType, RewardRow>& AllRewardKinds() {
    static std::map<RewardType, RewardRow> kinds;
    return kinds;
}

// Wherever a member is named as a kind is, and in each "rewardList".
void CheckRewards(const std::string& file, const Json& json) {
    // Only a name that begins with a capital can be a kind, and one that is no RewardType is
    // passed over. RANDOM needs no row, as GrantOrRefuse handles it itself.
    const auto check = [&](std::string_view name) {
        if (name.empty() || !std::isupper(static_cast<unsigned char>(name[0]))) return;
        for (const auto& [kind, number] : EnumNames(RewardType()))
            if (const auto type = static_cast<RewardType>(number);
                kind == name && type != RewardType::RANDOM && !AllRewardKinds().contains(type))
                throw std::runtime_error(fmt::format("{}.json has a reward that no feature gives: {}", file, name));
    };
    for (const Json& item : json.Items()) CheckRewards(file, item);
    for (const auto& [name, member] : json.Members()) {
        if (member.Is<Json::Object>() || member.Is<Json::List>()) check(name);
        if (name == "rewardList")
            for (const Json& reward : member.Items()) check(reward["type"].Text());
        CheckRewards(file, member);
    }
}

RewardInfo DescribeReward(const std::string& kind, const Json& promise) {
    return FromJson<RewardInfo>(Json::Object{{"type", kind}, {"value", promise}});
}

// The key holds the number of the type, so renumbering RewardType would part saved rewards from
// their kind. Of the message only its rewardList is used.
MessageList<RewardInfo>& KeptRewards(Call& call, RewardType type) {
    return call.player.Kept<RewardInfoWithIsClaimedV2>(fmt::format("rewards/kept/{}", static_cast<int>(type)))
        .rewardList;
}

// The field of a promise that one of its result repeats, mostly under the same name.
const FieldTable* FindPromised(const MessageTable& promise, std::string_view resultName) {
    static constexpr std::pair<std::string_view, std::string_view> RENAMED[] = {
        {"addedCount", "count"},  {"totalCount", "count"},   {"addedSpinCount", "spinCount"}, {"addedDays", "openDays"},
        {"earnFinder", "finder"}, {"totalFinder", "finder"}, {"totalSpinCount", "spinCount"}};
    // The result's "addedSpinCount" is filled from the promise's "spinCount"; a name that isn't in
    // the list is looked up unchanged.
    const auto renamed = std::ranges::find(RENAMED, resultName, &std::pair<std::string_view, std::string_view>::first);
    return promise.Find(renamed == std::end(RENAMED) ? resultName : renamed->second);
}

// A result with the numbers and texts of its promise. None for a kind that has no result.
AnyMessage RepeatPromise(const RewardInfo& reward) {
    const auto& results = RewardResult::TABLE.Find("rewardResult")->Of<UnionTable>();
    const MessageTable* const table = results.Find(static_cast<int32_t>(reward.type));
    if (!table || !reward.value) return {};
    const AnyMessage result(*table);
    for (const FieldTable& field : table->fields) {
        const FieldTable* const promised = FindPromised(*reward.value.GetTable(), field.name);
        // The copy below goes through untyped pointers, so a field whose kind differs from the
        // promised one keeps its default, and so does a list.
        if (!promised || promised->kind != field.kind || field.isRepeated) continue;
        void* const to = field.In(result.Get());
        const void* const from = promised->In(reward.value.Get());
        if (field.kind == FieldKind::String) As<std::string>(to) = As<std::string>(from);
        else if (field.kind == FieldKind::Int64) As<int64_t>(to) = As<int64_t>(from);
        else if (field.kind == FieldKind::Int32 || field.kind == FieldKind::Enum) As<int32_t>(to) = As<int32_t>(from);
    }
    return result;
}

RewardResult GrantRandom(Call& call) {
    // Each promise is a choice of its own, so a kind with three promises in its list has three
    // places in the draw. At least one must be described, as the remainder by their number is
    // taken.
    const MessageList<RewardInfo> choices =
        DescribeRewards(Grow(call, call.catalogue["mystery_gifts"]["random"], Growth::STAKES));
    // This calls Grant even when the random reward came through GrantOrRefuse: if the drawn one is
    // refused and has a keep function, it is stored, and the random one counts as given.
    RewardResult result = Grant(call, choices[call.chance() % choices.size()]);
    result.isFromRandom = true;
    return result;
}

}

RewardKinds::RewardKinds(std::initializer_list<RewardRow> rows) {
    // Registering a type twice throws while the object is constructed. For an object at namespace
    // scope nothing can catch that, so the program ends at its start.
    for (const RewardRow& row : rows)
        if (!AllRewardKinds().emplace(row.type, row).second)
            throw std::logic_error(fmt::format("two features give the reward {}", static_cast<int>(row.type)));
}

void CheckRewards(const Catalogue& catalogue) {
    for (const auto& [name, file] : catalogue.GetFiles()) CheckRewards(name, file);
}

MessageList<RewardInfo> DescribeRewards(const Json& rewards) {
    MessageList<RewardInfo> described;
    if (const int64_t coins = Whole(rewards["coins"]))
        described.push_back({.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = coins}});
    if (const int64_t gems = Whole(rewards["gems"]))
        described.push_back({.type = RewardType::GEM, .value = RewardInfoValueGem{.gem = gems}});
    if (const int64_t points = Whole(rewards["points"]))
        described.push_back({.type = RewardType::RP, .value = RewardInfoValueRp{.rp = points}});
    // The short forms begin with small letters and are skipped here. {"coins": 1000, "GAME_SPIN":
    // [a, b]} gives three rewards: one CREDIT and two GAME_SPIN. A promise outside a list is
    // treated as a list of one.
    for (const auto& [kind, promises] : rewards.Members()) {
        if (kind.empty() || !std::isupper(static_cast<unsigned char>(kind[0]))) continue;
        for (const Json& promise : promises.Is<Json::List>() ? promises.Items() : Json::List{promises})
            described.push_back(DescribeReward(kind, promise));
    }
    return described;
}

RewardResult Grant(Call& call, const RewardInfo& reward) {
    const auto kind = AllRewardKinds().find(reward.type);
    // Without a keep function there is nowhere to put a refused reward, so the Refusal goes on to
    // the caller.
    if (kind == AllRewardKinds().end() || !kind->second.keep) return GrantOrRefuse(call, reward);
    try {
        return GrantOrRefuse(call, reward);
    } catch (const Refusal&) {
        // This relies on the give function refusing before it changes anything; otherwise the
        // player would have part of the reward now and all of it again later.
        kind->second.keep(call, reward);
        return {.rewardType = reward.type, .isSentToInbox = true, .rewardInfo = reward};
    }
}

RewardResult GrantOrRefuse(Call& call, const RewardInfo& reward) {
    if (reward.type == RewardType::RANDOM) return GrantRandom(call);
    RewardResult result{.rewardType = reward.type, .rewardInfo = reward};
    const auto kind = AllRewardKinds().find(reward.type);
    if (kind == AllRewardKinds().end()) {
        Engine::Log::Warning("[LocalServer] no feature gives the reward {}", static_cast<int>(reward.type));
        KeptRewards(call, reward.type).push_back(reward);
        // No function has run that could make a result, so the promise's own numbers stand in for
        // one.
        result.rewardResult = RepeatPromise(reward);
        result.isSentToInbox = true;  // so the client doesn't act on it
    } else {
        result.rewardResult = kind->second.give(call, reward.value);
        result.isSentToInbox = kind->second.place == RewardRow::BY_INBOX;
    }
    return result;
}

MessageList<RewardResult> Grant(Call& call, const Json& rewards) {
    MessageList<RewardResult> results;
    for (const RewardInfo& reward : DescribeRewards(rewards)) results.push_back(Grant(call, reward));
    return results;
}

MessageList<RewardInfo> TakeKeptRewards(Call& call, RewardType type) {
    // KeptRewards returns a reference into the player's record, so the exchange empties the record
    // itself and a second call gets an empty list.
    return std::exchange(KeptRewards(call, type), {});
}

}
