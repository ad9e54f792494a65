/*
 * Sends the events of bets, free bonuses, the lounge, season passes, the gem jackpot and the epic
 * album. Most functions build their columns from the state or their arguments and send them at
 * once. Buy-ins are the exception: RememberBuyin stores product ids in the preferences, and
 * SendBuyins later reports them for a game and clears the list. The season pass reports pass
 * through SendOfSeasonPass, which adds the setting's id and name.
 */
#include "analytics/GameEvents.h"

#include <map>

#include "core/host/Analytics.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "state/games/EpicAlbum.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/MetaGames.h"
#include "state/metagames/SeasonPass.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Event.h"
#include "wire/messages/Shop.h"

namespace Korvane::BiEventUtils {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

constexpr std::string_view BUYINS = "buyin_product_list";

// The list is kept as a JSON array in one text. A missing entry reads as "[]", and text that
// doesn't parse gives an empty list instead of an error, so the next RememberBuyin replaces it.
Json::List ReadBuyins() {
    try {
        return Json::Parse(Preferences::Current().GetText(BUYINS, "[]")).Items();
    } catch (const Json::ParseError&) {
        Log::Warning("The list of buy-ins can't be read, and starts anew.");
        return {};
    }
}

}

void SendAllIn(const std::string& contextId) {
    // Outside a game there is no bet to tell of, so nothing is sent.
    if (STATE.Child("./game"))
        SendWithLevelMultiplier("client_all_in",
                                {{"bet_zone_id", "free"},
                                 {"game_id", STATE.Int("./game/gameId")},
                                 {"bet", STATE.Long("./betCredit")},
                                 {"context_id", contextId}},
                                "coin");
}

void SendFreeBonuses() {
    struct FreeBonus {
        const char *name, *amount, *levelMultiplier;
    };
    // For each reported item type its name in the event, the item's variable that holds the
    // amount, and the type of level multiplier to send with it.
    static const std::map<ItemType, FreeBonus> FREE_BONUSES = {
        {ItemType::CREDIT, {"coin", "earnCredit", "coin"}},
        {ItemType::DAILY_BOOST, {"daily_boost", "earnCredit", "dailyBoost"}},
        {ItemType::CREDIT_POT_OF_GOLD, {"coin_pot_of_gold", "earnCredit", "pog"}},
        {ItemType::CREDIT_MULTIPLIER_WHEEL, {"coin_booster", "", "coin"}},
        {ItemType::DAILY_BONUS_WHEEL, {"daily_spin", "addedSpinCount", "dailySpin"}},
        {ItemType::PIGGY_BANK, {"pot_of_gold", "earnCredit", "pog"}},
        {ItemType::CREDIT_WHEEL, {"coin_wheel", "earnCredit", "coin"}},
    };
    for (const ColumnSource item : STATE.Children("/purchaseResponse/itemUseResultList")) {
        // An item without a readable itemType counts as UNKNOWN, which the table doesn't list, so
        // it is skipped like other unlisted types.
        const auto found = FREE_BONUSES.find(item.Enum<ItemType>("itemType"));
        if (found == FREE_BONUSES.end()) continue;
        Columns dict{{"type_of_reward", found->second.name}};
        // An item that lacks the variable is sent without amount_of_reward, not with 0.
        item.CopyTo(dict, "amount_of_reward", found->second.amount);
        SendWithLevelMultiplier("client_free_bonus_popup", dict, found->second.levelMultiplier);
    }
}

void RememberBuyin(const std::string& productId) {
    Json::List ids = ReadBuyins();
    // Repeats are kept: a product bought twice before the next game gives two entries and so two
    // reports.
    ids.push_back(productId);
    Preferences::Current().SetText(BUYINS, Json(ids).Write());
}

void SendBuyins(int gameId) {
    for (const Json& id : ReadBuyins()) Analytics::buyin(gameId, id.Text());
    // Removed once all have been reported, so that the following game doesn't count the same
    // purchases again.
    Preferences::Current().Remove(BUYINS);
}

void SendLoungeEnter(const std::string& contextId) {
    namespace Lounge = VipLounge::Utils;
    const int badges = Lounge::BadgeCount();
    const int64_t end = Lounge::BenefitEndTimestamp(), jackpot = Lounge::LoungeJackpotActiveTimestamp();
    // With one badge, it expires when the benefit ends; with more, one open time earlier. If the
    // benefit ends at 10000 and the open time is 3000, two badges give a vip_badge_expire_ts of
    // 7000 and a vip_lounge_expire_ts of 10000. Without badges both are null. A jackpot timestamp
    // below 1 means INACTIVE, one still ahead ACTIVE, and one already reached READY.
    SendAE("client_vip_lounge_enter",
           {{"vip_badge", badges},
            {"vip_lounge_point", Lounge::LoungePoint()},
            {"extra_vip_lounge_point", Lounge::ExcessLoungePoint()},
            {"vip_badge_expire_ts", NullUnless(badges > 0, badges == 1 ? end : end - Lounge::LoungeOpenTimeMillisec())},
            {"vip_lounge_expire_ts", NullUnless(badges > 0, end)},
            {"is_benefit_active", badges > 0},
            {"lounge_jackpot_status", jackpot < 1                           ? "INACTIVE"
                                      : TimeUtils::GetTimeStamp() < jackpot ? "ACTIVE"
                                                                            : "READY"},
            {"lounge_jackpot_ready_ts", NullUnless(jackpot > 0, jackpot)},
            {"context_id", contextId},
            {"is_event_active", IsVIPLoungeEventActive()}});
}

void SendLoungeInformation(const std::string& contextId, int page) {
    // The benefit's end goes out as it is, even with no badges, where SendLoungeEnter would send
    // null.
    SendAE("client_vip_lounge_information", {{"vip_lounge_point", VipLounge::Utils::GetCurrentLoungePoint()},
                                             {"vip_badge", VipLounge::Utils::BadgeCount()},
                                             {"benefit_end_timestamp", VipLounge::Utils::BenefitEndTimestamp()},
                                             {"page", page},
                                             {"context_id", contextId}});
}

void SendOfSeasonPass(const std::string& eventName, const EventRef& season, Columns dict) {
    if (!season) return;
    // The season's constraints may hold either of two kinds of settings, and both fill the same
    // two columns. With neither, the event is still sent, only without them.
    if (const auto* const pass = season->constraints.As<EventDataSeasonPass>())
        Append(dict, {{"season_pass_setting_id", int64_t{pass->seasonPassSettingId}},
                      {"season_pass_setting_name", pass->seasonPassSettingName}});
    if (const auto* const pass = season->constraints.As<EventDataSeasonPassV2>())
        Append(dict, {{"season_pass_setting_id", int64_t{pass->seasonPassSettingV2Id}},
                      {"season_pass_setting_name", pass->seasonPassSettingV2Name}});
    SendAE(eventName, dict);
}

void SendSeasonPassFreePoint(const EventRef& season, const std::string& action) {
    SendOfSeasonPass("client_click_season_pass_free_point", season,
                     {{"passive_event_id", IdOf(season)}, {"type", action}});
}

void SendSeasonPassUpgrade(const EventRef& season, const SeasonPassInfo::Level& level, const std::string& contextId) {
    SendOfSeasonPass("client_click_season_pass_upgrade", season,
                     {{"passive_event_id", IdOf(season)},
                      {"context_id", contextId},
                      {"pass_level", level.number},
                      {"required_pass_point", level.requiredPoint},
                      {"own_pass_point", level.point}});
}

void SendGemJackpotIcon(bool isFreeSpin, const std::string& contextId) {
    // The slot's context id isn't passed in: it is read from GemJackpotUtils at the moment of the
    // click.
    SendAE("client_click_gem_jackpot_icon", {{"is_freespin", isFreeSpin},
                                             {"context_id", contextId},
                                             {"slot_enter_context_id", GemJackpotUtils::slotEnterContextID}});
}

void SendAlbumStep(const AlbumStep& step) {
    // The type is sent as given. One that matches none of the steps below goes out alone, without
    // further columns.
    Columns dict{{"type", step.type}};
    if (step.type == "category_click" || step.type == "click_arrow") dict["category_id"] = step.category;
    if (step.type == "category_click") dict["badge_type"] = step.badge;
    // is_empty is true when GetWOEInfo gives nothing for this category and game.
    if (step.type == "click_album")
        Append(dict, {{"game_id", step.gameId}, {"is_empty", !GetWOEInfo(CategoryType(step.category), step.gameId)}});
    SendAE("client_click_epic_album_page", dict);
}

void SendAlbumReward(int category, int stage, Blackboard* reward) {
    Columns dict{{"category_id", category}, {"nth_reward", stage}, {"max_reward_count", GetEpicAlbumEntryLimit()}};
    AppendCommonRewardEventData(dict, reward);
    SendAE("client_click_epic_album_reward", dict);
}

}
