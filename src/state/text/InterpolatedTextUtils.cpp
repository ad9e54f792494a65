/*
 * Fills the tokens between braces in a text with the player's amounts, multipliers and tier names.
 * A text is passed along by value, and each step replaces the tokens it knows. Fill finds a token
 * by its opening and cuts it into a Token; for amounts, ShowAmount then applies the modifiers
 * behind the name and formats the result. ParseTextOfProduct runs the steps for the product, its
 * rewards and its first item in that order, while the custom, economy and common texts need no
 * product. Filling uses up a token's modifiers, so flags for a whole text have to be read before
 * it.
 */
#include "state/text/InterpolatedTextUtils.h"

#include <charconv>

#include "core/text/FormatUtility.h"
#include "core/text/StringTableUtils.h"
#include "core/text/StringUtility.h"
#include "engine/text/Utf8.h"
#include "state/PassiveEventManager.h"
#include "state/games/EarlyAccess.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/MultiplierUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "wire/enums/Reward.h"
#include "wire/enums/Shop.h"

namespace Korvane::InterpolatedTextUtils {

using namespace MultiplierUtils;
using BlackboardQueryUtils::ReadValue;
using BlackboardUtils::FindVariable;
using FormatUtility::CommaNumberFormat;
using NumberUtils::GetMultiplierNumeratorValue;
using StringUtility::ReplaceAll;

namespace {

// What stands between the braces, cut at a separator. Its name is the first part.
struct Token {
    // "coin|event|simple" cut at '|' gives "coin", "event" and "simple". The rest behind the last
    // separator is added even when empty, so there is at least one part.
    Token(std::string_view inner, char separator) {
        for (size_t end; (end = inner.find(separator)) != inner.npos; inner.remove_prefix(end + 1))
            parts.emplace_back(inner.substr(0, end));
        parts.emplace_back(inner);
    }
    // A part that isn't there reads as empty, which lets callers ask for optional ones without
    // checking the count.
    std::string operator[](size_t index) const { return index < parts.size() ? parts[index] : ""; }
    // The index may be at most the number of parts. From(1) fits every token, and From(2) needs
    // one that is known to have a separator.
    std::span<const std::string> From(size_t index) const { return std::span(parts).subspan(index); }
    // The kind of reward that a part names. Older texts say "shop".
    std::string Type(size_t index) const {
        // A missing part means "coin" too, so a token without a type still gets a multiplier.
        return index >= parts.size() || parts[index] == "shop" ? "coin" : parts[index];
    }

    std::vector<std::string> parts;
};

// Matches by prefix: the name "coin" finds "{coin}" and "{coin|simple}", but also any longer name
// that starts with "{coin". Where one name begins another, the longer one has to be filled first,
// or the name has to end in its separator.
void Fill(std::string& text, std::string_view name, char separator,
          const std::function<std::string(const Token&)>& read) {
    const std::string opening = "{" + std::string(name);
    std::optional<std::string> filling;
    // Goes on behind the inserted text, so braces in a filling are not taken for tokens. An
    // opening without a closing brace ends the loop and stays in the text.
    for (size_t at = 0, end; (end = text.find('}', at = text.find(opening, at))) != text.npos; at += filling->size()) {
        // Read once, at the first match, and reused for the others: "{coin|simple}" followed by
        // "{coin}" shows the simple form twice. Without a match nothing is read.
        if (!filling) filling = read(Token(std::string_view(text).substr(at + 1, end - at - 1), separator));
        text.replace(at, end + 1 - at, *filling);
    }
}

// Only asks for it where the text has the token.
void FillPlain(std::string& text, std::string_view token, const std::function<std::string()>& read) {
    if (text.find(token) != text.npos) ReplaceAll(text, token, read());
}

// An amount, after the token's modifiers. Those that only some tokens know are left to the caller.
using Modify = std::function<int64_t(int64_t amount, const std::string& modifier)>;
// Modifiers work from left to right, each on the result of the one before. "simple" just chooses
// the format at the end, so its place doesn't matter. A modifier that neither this function nor
// the caller's modify knows leaves the amount as it is.
std::string ShowAmount(int64_t amount, std::span<const std::string> modifiers, const Modify& modify) {
    bool isSimple = false;
    for (const std::string& modifier : modifiers) {
        if (ToLower(modifier) == "simple") isSimple = true;
        else if (ToLower(modifier) == "tier") amount = TierUtils::GetCurrentTierMultiplierValue(amount);
        else if (modify) amount = modify(amount, modifier);
    }
    return isSimple ? FormatUtility::SimpleNumberFormat(amount) : CommaNumberFormat(amount);
}

void FillAmount(std::string& text, std::string_view name, const std::function<int64_t()>& amount,
                const Modify& modify = {}) {
    Fill(text, name, '|', [&](const Token& token) { return ShowAmount(amount(), token.From(1), modify); });
}

std::string ShowNumerator(int64_t numerator) {
    return Value(NumberUtils::GetMultiplierFromNumerator(numerator)).Text();
}

// All that the level multiplies by with "current" behind the type, else how much that has grown.
int64_t GetLevelNumerator(const Token& token, size_t typeIndex) {
    // The word "current" is expected right behind the type; a token that ends with its type gets
    // the growth.
    return ToLower(token[typeIndex + 1]) == "current"
               ? LevelUtils::GetLevelMultiplierNumerator(token.Type(typeIndex))
               : LevelUtils::GetLevelMultiplierNumeratorFromPrevSection(token.Type(typeIndex));
}

// Finds the event type by its name and asks for the running event of that type. An event that
// isn't running and an unknown name both give 0, which GetMultiplierNxFormat takes as no factor.
int64_t GetPassiveEventNameMultiplier(const std::string& passiveName) {
    for (const auto& [name, number] : EnumNames(ClientModels::EventInfoType())) {
        if (name != passiveName) continue;
        const EventRef event =
            PassiveEventManager::GetActiveEventInfo(static_cast<ClientModels::EventInfoType>(number));
        return event ? PassiveEventManager::GetEventInfoMultiplierNumerator(event) : 0;
    }
    if (!passiveName.empty()) Log::Warning("the text of an offer names an unknown event: {}", passiveName);
    return 0;
}

// One token with this modifier switches every level multiplier in the text that takes the flag,
// not just its own.
bool UsePrevLevelMultiplierFormat(const std::string& text) { return text.find("|was_lm") != text.npos; }

// The server sends counts in either width.
int64_t ReadAmount(Blackboard* bb, std::string_view path) {
    // Looked up without a type and converted afterwards, so the stored width doesn't matter. A
    // missing variable counts as 0.
    const Variable* const variable = BlackboardUtils::FindVariable(bb, path);
    return variable ? variable->GetValue().To<int64_t>() : 0;
}

void FillReward(std::string& text, Blackboard* reward) {
    // Has to come before the fills below, which remove the modifier together with its token.
    const bool usePrev = UsePrevLevelMultiplierFormat(text);
    // The presence of the variable decides, not its value. Without the removal ShowAmount would
    // apply the tier on top of those rules. It touches all tokens still in the text, not just this
    // reward's.
    if (reward->GetVariable("applyTierMultiplier")) ReplaceAll(text, "|tier", "");  // its own rules decide
    const auto read = [&](const char* key) { return ReadAmount(reward, key); };
    const auto plain = [&](const char* token, const char* key) { FillAmount(text, token, [&] { return read(key); }); };
    // The flag is set here on the lambda's own copy, so the callers name only what is special to
    // their reward.
    const auto multiplied = [&](const char* token, int64_t amount, Multipliers by) {
        by.usePrevLevel = usePrev;
        FillAmount(text, token, [&] { return GetRewardMultiplierValue(amount, reward, by); });
    };
    const auto totalBet = [&](const char* token, const char* key, const char* type) {
        FillAmount(text, token, [&] {
            return GetTotalRewardMultiplierValue(read(key), reward, {.type = type, .usePrevLevel = usePrev});
        });
    };
    const auto name = [&](const char* token) {
        if (const auto rewardName = FindVariable<std::string>(reward, "rewardName"))
            ReplaceAll(text, token, *rewardName);
    };
    switch (const auto type = ReadValue(reward, "type", ClientModels::RewardType::UNKNOWN)) {
        using enum ClientModels::RewardType;
    case GAME_SPIN:
    case SPIN_DEAL_LEGACY: {
        // Both types fill the same tokens, but keep the bet under different keys.
        const char* const bet = type == GAME_SPIN ? "bet" : "baseBet";
        plain("reward_gamespin_spin_count", "spinCount");
        plain("reward_gamespin_bet", bet);
        return totalBet("reward_gamespin_totalbet", bet, "spinDeal");
    }
    case SOCIAL_CREDIT: return plain("reward_social_credit", "credit");
    case TICKETED_BONUS_TICKET:
    case TICKETED_BONUS_TICKET_FOR_BOOST:
        totalBet("reward_ticketed_bonus_totalbet", "baseBet", "ticketedBonus");
        return plain("reward_ticketed_bonus_gamecount", "gameCount");
    case SCRATCHER:
        FillAmount(text, "reward_scratcher_maxwin", [&] {
            return GetMultiplierValue(read("maxWinCredit"), {.type = "scratcher", .usePrevLevel = usePrev});
        });
        return name("{reward_scratcher_reward_name}");
    case CLUB_CREDIT: return plain("reward_club_credit", "memberCredit");
    case SCRATCHER_FOR_INBOX:
        multiplied("reward_scratcher_for_inbox_maxwin", read("maxWinCredit"), {.type = "scratcher"});
        plain("reward_scratcher_for_inbox_count", "count");
        return name("{reward_scratcher_for_inbox_reward_name}");
    case GAME_PLAY:
        plain("reward_gameplay_count", "count");
        plain("reward_gameplay_ticket_count", "betPerTicket");
        return FillAmount(text, "reward_gameplay_totalbet", [&] { return read("betPerTicket") * read("ticketCount"); });
    case SPIN_DEAL:
        plain("reward_spindeal_spin_count", "spinCount");
        multiplied("reward_spindeal_bet", read("baseBet"), {.type = "spinDeal"});
        return totalBet("reward_spindeal_totalbet", "baseBet", "spinDeal");
    case HIDDEN_UNIVERSE_FINDER: return plain("reward_finder_count", "finder");
    case HOG_DEAL:
        plain("reward_hogdeal_count", "count");
        return multiplied("reward_hogdeal_maxwin", read("maxWinCredit"), {.type = "hogDeal", .applyVersion = false});
    case BOSS_RAIDERS_DEAL:
        // The second factor comes from a path that starts at the root, not from the reward. If
        // either is missing the product is 0.
        return multiplied("reward_bossdeal_attack",
                          read("multiplier") * read("/iamExtraData/didaRuvevozDealBaseAttackHp"),
                          {.type = "didaRuvevozDeal"});
    case LP_BOOST:
        return Fill(text, "reward_lp_boost_multiplier", '|',
                    [&](const Token&) { return ShowNumerator(read("multiplierNumerator")); });
    default: return;
    }
}

}

std::string GetMultiplierNxFormat(int64_t origValue, int64_t multiplierNumerator) {
    using NumberUtils::SecondDecimalCutting;
    // With both numbers set the two factors are multiplied. If one is 0 the sum is simply the
    // other, so a missing event or level growth doesn't wipe out the one that exists.
    const double times = origValue && multiplierNumerator
                             ? SecondDecimalCutting(origValue) * SecondDecimalCutting(multiplierNumerator)
                             : NumberUtils::GetMultiplierFromNumerator(origValue + multiplierNumerator);
    return times > 0 ? StringTableUtils::GetGlobalText("IAM_MULTIPLIER_NX", {SecondDecimalCutting(times)}) : "";
}

// Without a product the text comes back unchanged. What the product lacks is passed over, and its
// tokens stay visible.
std::string ParseTextOfProduct(std::string text, Blackboard* product) {
    if (!product) return text;
    const auto event = FindVariable<int64_t>(product, "eventMultiplierNumerator");
    FillPlain(text, "{price}", [&] { return Value(ReadValue<double>(product, "price")).Text(); });
    // Without an event these two tokens stay in the text, while "{productMultiplier" below is
    // still filled and counts the event as 0.
    if (event) {
        FillPlain(text, "{multiplier}", [&] { return ShowNumerator(*event); });
        FillPlain(text, "{event_percent}",
                  [&] { return CommaNumberFormat(NumberUtils::GetAdditionalPercent(*event)); });
    }
    // Has to come before the item's text: the "gem" fill there searches for "{gem" and would take
    // "{gem_price}" as well.
    FillPlain(text, "{gem_price}", [&] { return CommaNumberFormat(ReadAmount(product, "gemPrice")); });
    // The type is part 1 and "current" part 2: "{productMultiplier|coin|current}" joins the event
    // with the whole level multiplier for coins, "{productMultiplier}" with its growth for coins.
    Fill(text, "productMultiplier", '|',
         [&](const Token& token) { return GetMultiplierNxFormat(event.Or(0), GetLevelNumerator(token, 1)); });
    text = ParseProductRewardText(std::move(text), product);

    Blackboard* const item = BlackboardQueryUtils::ItemAt(ReadValue<BlackboardList>(product, "itemList"), 0);
    if (!item) return text;
    text = ParseIAMProductItemText(std::move(text), product, item);
    if (const auto days = FindVariable<int>(item, "totalDayCount")) ReplaceAll(text, "{day}", CommaNumberFormat(*days));
    return text;
}

std::string ParseProductRewardText(std::string text, Blackboard* product) {
    if (text.find("{reward_") == text.npos) return text;
    // The first reward that can fill a token wins, since a later one of the same type no longer
    // finds it.
    for (Blackboard* const reward : ReadValue<BlackboardList>(product, "rewardList")) FillReward(text, reward);
    // What is left belongs to a type that the product has no reward of, or to a name that
    // FillReward doesn't know. It is logged and stays in the text.
    if (text.find("{reward_") != text.npos)
        Log::Warning("the text of an offer asks for a reward that it doesn't have: {}", text);
    return text;
}

// Fills the coin, gem and rp tokens from whatever amounts the item has, then the "item_" tokens
// for the two ticket types. The product is needed for the "event" modifier alone.
std::string ParseIAMProductItemText(std::string text, Blackboard* product, Blackboard* item) {
    using ClientModels::ItemType;
    if (!item) return text;
    const bool usePrev = UsePrevLevelMultiplierFormat(text);
    const auto fill = [&](const char* token, const std::function<int64_t()>& amount) {
        // These modifiers have to be written in lower case, unlike "simple" and "tier". For
        // "{coin|day|simple}", an amount of 1000 and a totalDayCount of 30 give 30000, then shown
        // in the simple format. Without a totalDayCount "day" multiplies by 1.
        FillAmount(text, token, amount, [&](int64_t value, const std::string& modifier) {
            if (modifier == "event")
                return GetMultiplierNumeratorValue(value, ReadValue<int64_t>(product, "eventMultiplierNumerator"));
            if (modifier == "additional")
                return NumberUtils::GetAdditionalMultiplierNumeratorValue(
                    value, ReadAmount(item, "additionalCreditMultiplierNumerator"));
            return modifier == "day" ? value * ReadValue(item, "totalDayCount", 1) : value;
        });
    };
    // A one-time amount takes precedence over a daily one, and the choice also decides the type of
    // level multiplier below.
    const auto once = FindVariable<int64_t>(item, "baseCredit");
    if (const auto base = once ? once : FindVariable<int64_t>(item, "baseCreditPerDay"))
        for (const char* const token : {"base_coin", "coin"})
            fill(token, [&] {
                // The tier is switched off here because a "|tier" in the token applies it later in
                // ShowAmount.
                return GetMultiplierValue(
                    *base, {.type = once ? "coin" : "dailyBoost", .tier = false, .usePrevLevel = usePrev});
            });
    // Gems get no level multiplier, only what the token's own modifiers do.
    if (const auto gem = FindVariable<int64_t>(item, "gem")) fill("gem", [&] { return *gem; });
    if (const auto rp = FindVariable<int64_t>(item, "rp")) ReplaceAll(text, "{rp}", CommaNumberFormat(*rp));

    if (text.find("{item_") == text.npos) return text;
    // Stands behind the coin and gem fills, so a "|tier" in those has already had its effect.
    if (item->GetVariable("applyTierMultiplier")) ReplaceAll(text, "|tier", "");
    const auto type = ReadValue(item, "itemType", ItemType::UNKNOWN);
    if (type != ItemType::TICKETED_BONUS_TICKET && type != ItemType::TICKETED_BONUS_TICKET_FOR_INBOX) return text;
    fill("item_ticketed_bonus_totalbet", [&] {
        return GetTotalRewardMultiplierValue(ReadAmount(item, "bet"), item,
                                             {.type = "ticketedBonus", .usePrevLevel = usePrev});
    });
    if (const auto games = FindVariable<int>(item, "extraData/freeSpinCount"))
        fill("item_ticketed_bonus_gamecount", [&] { return *games; });
    return text;
}

// Unlike Fill, this reads every token anew, because each carries its own number.
std::string ParseCustomText(std::string text) {
    const Modify byLevel = [](int64_t amount, const std::string& modifier) {
        // The modifier has parts of its own: "user_multiplier:coin" is cut at ':' into the name
        // and the type. Without a type the amount stays unchanged.
        const Token parts(modifier, ':');
        if (parts[0] != "user_multiplier" || parts[1].empty()) return amount;
        return LevelUtils::GetLevelMultiplierNumeratorValue(amount, parts.Type(1));
    };
    // The position isn't moved on after a replacement; the formatted number holds no opening, so
    // the search from there finds the next token.
    for (size_t at = 0, end; (end = text.find('}', at = text.find("{number|", at))) != text.npos;) {
        const Token token(std::string_view(text).substr(at + 1, end - at - 1), '|');
        const std::string digits = token[1];
        int64_t number = 0;
        const auto [last, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
        // The whole part has to be a number: an empty one, "12a" and a value too large for 64 bits
        // are all refused. Leaving the loop is necessary, as the next search would find this same
        // token again. Tokens behind it stay unfilled.
        if (error != std::errc() || last != digits.data() + digits.size()) {
            Log::Warning("IAM Format Error: \"{}\" is no number", digits);
            break;
        }
        text.replace(at, end + 1 - at, ShowAmount(number, token.From(2), byLevel));
    }
    return text;
}

std::string ParseEconomyMultiplier(std::string text) {
    // The names passed in end in ':', so that the prefix match can't catch longer names.
    // "{LM:coin:current}" shows the whole multiplier as a plain number, "{LM:coin}" the growth in
    // the form that showGrowth gives it.
    const auto fillGrowth = [&](const char* name, std::string (*showGrowth)(std::string_view)) {
        Fill(text, name, ':', [&](const Token& token) {
            return token[2] == "current" ? ShowNumerator(GetLevelNumerator(token, 1)) : showGrowth(token.Type(1));
        });
    };
    fillGrowth("user_multiplier:", LevelUtils::GetLevelMultiplierStringFromPreviousSection);
    fillGrowth("LM:", LevelUtils::GetLevelMultiplierPromotionFormatStringFromPreviousSection);
    FillPlain(text, "{early_access_expected_credit}", [] {
        constexpr int DAYS = 30;
        // The bet is raised by the level first and then multiplied by count and days: a raised bet
        // of 2000 and a count of 100 give 2000 * 100 * 30 = 6,000,000.
        const int64_t bet = LevelUtils::GetLevelMultiplierNumeratorValue(
            ReadAmount(nullptr, "/earlyAccessTotalBetInfo"), "earlyAccess");
        return CommaNumberFormat(BlackboardQueryUtils::GetEarlyAccessMaxCount(true) * bet * DAYS);
    });
    FillPlain(text, "{purchase_tier_multiplier}",
              [] { return TierUtils::GetFrationMultiplierText(TierUtils::GetMeTier()); });
    // The name has no ':' here, so "{level_multiplier}" matches too and is read as "coin".
    Fill(text, "level_multiplier", ':',
         [](const Token& token) { return ShowNumerator(LevelUtils::GetLevelMultiplierNumerator(token.Type(1))); });
    // Part 1 is the event, part 2 an optional type and part 3 an optional "current". Without a
    // type the level adds 0 and the event counts alone; if that is 0 too, the token becomes empty
    // text.
    Fill(text, "PM:", ':', [](const Token& token) {
        return GetMultiplierNxFormat(GetPassiveEventNameMultiplier(token[1]),
                                     token.parts.size() > 2 ? GetLevelNumerator(token, 2) : 0);
    });
    return text;
}

std::string ParseCommonText(std::string text) {
    constexpr std::pair<const char*, const char*> TOKENS[] = {
        {"{tier_name}", "TEXT_TIER_NAME"}, {"{tier_style_name}", "TEXT_TIER_STYLE"}, {"{tier_icon}", "TEXT_TIER_ICON"}};
    // The three texts differ only in their key; each takes the player's tier as its argument and
    // is looked up only if its token occurs.
    for (const auto& [token, key] : TOKENS)
        FillPlain(text, token, [&] { return StringTableUtils::GetGlobalText(key, {TierUtils::GetMeTier()}); });
    return text;
}

}
