/*
 * Decides whether a message may show, and keeps the counts and times on which this rests in the
 * player's preferences. The checks for a trigger, a deal and an id differ in the limits they ask
 * about, but all end in IsValidIAMDefault, which adds what the type of the message demands.
 * SetCoolTime and SetExposureCount write, under keys with the message's id, what those checks read
 * later. MakeDeal stores the id of a single deal, which FindDeal turns back into a message.
 */
#include "app/messages/MessageRules.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>

#include "app/ads/VideoAdsController.h"
#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/MainBlackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/FormatUtility.h"
#include "device/NativeHelper.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "state/LayoutImages.h"
#include "state/games/EarlyAccess.h"
#include "state/inbox/InAppMessages.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Account.h"
#include "wire/enums/Notice.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

constexpr const char *COOL_TIME = "IAMCoolTime:{0}", *EXPOSURE_COUNT = "IAMExposureCount:{0}";
constexpr StateValue<bool> IsPlayingTutorial{"/IsPlayingTutorial"};

std::string KeyOf(const char* format, Blackboard* message) {
    return fmt::format(fmt::runtime(format), ReadValue<int>(message, "id"));
}

bool HasReached(Blackboard* message, const char* counter, std::string_view limitName) {
    const int limit = ReadValue<int>(message, limitName);
    // A limit of 0 means that there is none. With a limit of 3, counts of 0 to 2 pass and 3 has
    // reached it.
    return limit > 0 && Preferences::Current().GetInt(KeyOf(counter, message), 0) >= limit;
}

bool IsOverExposureCount(Blackboard* message) { return HasReached(message, EXPOSURE_COUNT, "maxExposureCount"); }
bool IsBoughtOut(Blackboard* message) {
    return HasReached(message, IAMUtils::IAM_PURCHASE_COUNT_KEY, "maxPurchaseCount");
}

bool IsCoolTime(Blackboard* message) {
    const int64_t shown = PlayerPrefsUtils::GetInt64(KeyOf(COOL_TIME, message), 0);
    // The product is widened before it is made: 2592000 seconds, or 30 days, give 2592000000, more
    // than a 32-bit int holds.
    return !TimeUtils::HasPassed(ReadValue<int>(message, "cooltimeSec") * int64_t{1000}, shown * 1000);
}

bool IsOverEndTimestamp(Blackboard* message) {
    const auto end = ReadValue<int64_t>(message, "endTimestamp");
    return end > 0 && end < TimeUtils::GetTimeStamp();
}

bool IsSoldOut(Blackboard* message) {
    const auto products = ReadValue<Ref<Blackboard>>(message, "productInfoDict");
    // Without products nothing is sold out. This has to be settled first, because all_of is true
    // for an empty range.
    if (!products || products->GetVariables().empty()) return false;
    return std::ranges::all_of(products->GetVariables(), [](const auto& entry) {
        const auto product = entry.second->GetValue().template To<Ref<Blackboard>>();
        const int limit = ReadValue<int>(product, "purchaseLimit");
        // A product without a limit can't run out, so a single one of them keeps the whole offer
        // open.
        return limit > 0 && ReadValue<int>(product, "purchasedCount") >= limit;
    });
}

// Who has asked for an offer of what he has is told so.
bool IsLacking(bool has, bool tells, std::string_view errorKey) {
    if (has && tells) GlobalErrorHandler::OpenAlertPopup(errorKey);
    return !has;
}

bool CanBePinned() { return NativeHelper::IsPinningAllowed() && !StateValue<bool>{"/isWindowsPinned"}(); }

bool IsValidAction(Blackboard* action) {
    if (!action) return false;
    const auto type = ReadValue<ActionType>(action, "type");
    if (ApplicationSettings::LogTest()) Log::Info("Invisible Action Triggered. actionType:{}", Value(type).Text());
    return type != ActionType::PIN_TO_TASKBAR || CanBePinned();
}

// With byId somebody has asked for this very message: a refusal may then open an alert, and sold
// out products don't stop a coin offer. For a trigger the refusal stays silent.
bool IsValidIAMDefault(Blackboard* message, bool byId) {
    using enum InAppMessageType;
    Blackboard* const main = MainBlackboard::Get();
    switch (ReadValue(message, "type", UNKNOWN)) {
    case COIN_PURCHASE_POPUP: return !IsBoughtOut(message) && (byId || !IsSoldOut(message));
    case DAILY_BOOST_PURCHASE_POPUP:
        // A missing entry reads as terminated, so the boost is offered when nothing is known of a
        // running one.
        return IsLacking(!ReadValue(main, "dailyBoost/isTerminated", true), byId, "ERROR_DAILY_BOOST_ALREADY_EXIST");
    case EARLY_ACCESS_PURCHASE_POPUP:
        return IsLacking(IsEarlyAccessAvailable(), byId, "ERROR_EARLY_ACCESS_ALREADY_EXIST");
    case VIDEO_ADS_POPUP: {
        const auto placement = BlackboardUtils::FindVariable<std::string>(main, "videoAdsPlacementNames/challenge");
        return placement && VideoAdsController::IsVideoAdsAvailable(*placement);
    }
    case IDFA_POPUP: return false;
    case TERMS_OF_USE_POPUP: return ReadValue<TermsOfUseType>(main, "termsOfUseType") == TermsOfUseType::OLD_USER;
    case INVISIBLE_ACTION_TRIGGER: return IsValidAction(ReadValue<Ref<Blackboard>>(message, "action"));
    case PIN_TO_TASKBAR_POPUP: return CanBePinned();
    default: return true;
    }
}

// Null counts as invalid, which lets FindDeal pass on a lookup that may have found nothing.
bool IsValidForTrigger(Blackboard* message, bool usingCoolTime) {
    return message && !IsPlayingTutorial() && !(usingCoolTime && IsCoolTime(message)) &&
           !IsOverExposureCount(message) && !IsOverEndTimestamp(message) && IsValidIAMDefault(message, false);
}

template <class T>
bool Parse(const std::string& text, T& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        return value = text, true;
    } else if constexpr (std::is_same_v<T, bool>) {
        value = text == "true" || text == "True";
        return value || text == "false" || text == "False";
    } else {
        // The number has to fill the whole text: "12" is an int, while "12.5" stops at the point,
        // fails here and is left to double.
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        return error == std::errc() && end == text.data() + text.size();
    }
}

template <class... T>
bool CompareAs(const Value& own, const std::string& operation, const std::string& text) {
    // Tries the types from left to right and stops at the first whose comparison holds. A type is
    // skipped when the player's value isn't of it or the text doesn't parse, so "2.5" passes over
    // int and int64_t.
    return ([&] {
        T other{};
        return own.As<T>() && Parse(text, other) && FormatUtility::CompareOperator(operation, own.To<T>(), other);
    }() || ...);
}

int GetDealId() {
    int id = 0;
    // Nothing stored gives 0, no deal. Text that isn't a number gives -1, which FindDeal doesn't
    // take for 0, so it looks that id up and removes the key if no valid message has it.
    return Parse(Preferences::Current().GetText(IAMUtils::IAM_DEAL_KEY, "0"), id) ? id : -1;
}

}

bool IAMRules::IsValidIAM(Blackboard* iamInfo) { return IsValidForTrigger(iamInfo, true); }
bool IAMRules::IsValidIAMasDeal(Blackboard* iamInfo) { return IsValidForTrigger(iamInfo, false); }

bool IAMRules::IsValidIAMbyID(Blackboard* iamInfo, bool usingCoolTime, bool usingExposureCount) {
    // The type is asked about last because that may open an alert, which a message already refused
    // for its limits or its end shouldn't do. Unlike for a trigger, a running tutorial is no
    // obstacle.
    return !(usingCoolTime && IsCoolTime(iamInfo)) && !(usingExposureCount && IsOverExposureCount(iamInfo)) &&
           !IsOverEndTimestamp(iamInfo) && IsValidIAMDefault(iamInfo, true);
}

bool IAMRules::IsVaildImages(Blackboard* iamInfo) {
    for (const std::string& url : IAMUtils::GetImageUrlList(iamInfo)) {
        if (WebImageDownloader::Instance()->CheckCachedImage(url, CacheType::FileCache)) continue;
        WebImageDownloader::Instance()->LoadWebImage(url, CacheType::FileCache, true, {});
        // Leaves at the first image that is missing, having asked for that one alone. A message
        // with three missing images may thus take four calls until it is ready.
        return false;
    }
    return true;
}

bool IAMRules::CheckTriggerData(Blackboard* iamInfo, InAppMessageTriggerType triggerType) {
    return triggerType != InAppMessageTriggerType::TIER_UP || IAMTriggerCheck::TierCheck(iamInfo);
}

bool IAMRules::CheckRestriction(Blackboard* restriction) {
    const auto text = [&](std::string_view key) {
        return BlackboardUtils::FindVariable<std::string>(restriction, key);
    };
    // A missing restriction, a missing text in it and a missing value of the player all count as
    // not met.
    if (!restriction || !text("userProperty") || !text("operation") || !text("value")) return false;
    const auto own = BlackboardUtils::FindVariable(nullptr, "/me/" + *text("userProperty"));
    return own &&
           CompareAs<int, int64_t, double, std::string, bool>(own->GetValue(), *text("operation"), *text("value"));
}

void IAMRules::SetCoolTime(Blackboard* iamInfo) {
    PlayerPrefsUtils::SetInt64(KeyOf(COOL_TIME, iamInfo), TimeUtils::GetCurrentTime());
}

void IAMRules::SetExposureCount(Blackboard* iamInfo) {
    // Without a limit nothing is counted, so one that is added later doesn't include the showings
    // before it.
    if (ReadValue<int>(iamInfo, "maxExposureCount") <= 0) return;
    const std::string key = KeyOf(EXPOSURE_COUNT, iamInfo);
    Preferences::Current().SetInt(key, Preferences::Current().GetInt(key, 0) + 1);
}

bool IAMTriggerCheck::TierCheck(Blackboard* iamInfo) {
    // Type and tier have to match in the same entry; a tier that stands beside another trigger
    // doesn't count.
    return std::ranges::any_of(ReadValue<BlackboardList>(iamInfo, "triggerV2List"), [](Blackboard* trigger) {
        return ReadValue<InAppMessageTriggerType>(trigger, "type") == InAppMessageTriggerType::TIER_UP &&
               ReadValue<int>(trigger, "tier") == TierUtils::GetMeTier();
    });
}

int64_t IAMUtils::GetEndTimestamp(Blackboard* iamInfo) {
    using enum InAppMessageType;
    const int64_t end = GetTimestamp(iamInfo);
    if (end == 0) return 0;
    const auto type = ReadValue(iamInfo, "type", UNKNOWN);
    // Once its end is reached, a bonus purchase goes on as if it had none, while other types are
    // over.
    if (TimeUtils::GetTimeStamp() >= end) return IsBonusPurchase(type) ? 0 : -1;
    // A coin offer that is bought out is over ahead of its time.
    return type == COIN_PURCHASE_POPUP && IsBoughtOut(iamInfo) ? -1 : end;
}

void IAMUtils::MakeDeal(Blackboard* iamInfo) {
    const int id = ReadValue<int>(iamInfo, "id"), deal = GetDealId();
    // A message that uses no deal clears the stored one only if it is that deal or its successor.
    // With deal 12, whose nextSequentialIamId is 13, loading 13 stores 0, while loading 20 changes
    // nothing.
    if (ReadValue<bool>(iamInfo, "useDeal")) PlayerPrefsUtils::SetInt64(IAM_DEAL_KEY, id);
    else if (deal == id || ReadValue(GetIAMBlackboard(deal), "nextSequentialIamId", -1) == id)
        PlayerPrefsUtils::SetInt64(IAM_DEAL_KEY, 0);
}

Blackboard* IAMUtils::FindDeal() {
    const int id = GetDealId();
    if (id == 0) return nullptr;
    // A valid deal is returned only while its end lies ahead; otherwise the answer is null but the
    // key stays. The key is removed only for a deal that is no longer valid or can't be found.
    if (Blackboard* const deal = GetIAMBlackboard(id); IAMRules::IsValidIAMasDeal(deal))
        return TimeUtils::GetTimeStamp() < BlackboardQueryUtils::GetEndTimestamp(deal) ? deal : nullptr;
    Preferences::Current().Remove(IAM_DEAL_KEY);
    return nullptr;
}

bool IAMUtils::IsAdsTypeIamTrigger(InAppMessageTriggerType triggerType) {
    // Goes by the name of the enum value, so renaming one can change the answer, and a new one
    // with this prefix is included by itself.
    return Value(triggerType).Text().starts_with("INHOUSE_ADS_FOR") &&
           triggerType != InAppMessageTriggerType::INHOUSE_ADS_FOR_BOSS_RAIDERS;
}

bool IAMUtils::IsFollowedInHouseAds(InAppMessageTriggerType triggerType) {
    using enum InAppMessageTriggerType;
    // Listed one by one because the prefix wouldn't do: INHOUSE_ADS_WITH_PUSH_OFF lacks it, and
    // INHOUSE_ADS_FOR_BOSS_RAIDERS, excluded above, belongs here.
    static constexpr InAppMessageTriggerType FOLLOWED[] = {INHOUSE_ADS_FOR_TIME_COLLECT,    INHOUSE_ADS_FOR_SHOP,
                                                           INHOUSE_ADS_FOR_COLLECTING_GAME, INHOUSE_ADS_WITH_PUSH_OFF,
                                                           INHOUSE_ADS_FOR_SEASON_PASS,     INHOUSE_ADS_FOR_GEM_JACKPOT,
                                                           INHOUSE_ADS_FOR_BOSS_RAIDERS,    INHOUSE_ADS_FOR_CLUB_ARENA};
    return std::ranges::count(FOLLOWED, triggerType) > 0;
}

}
