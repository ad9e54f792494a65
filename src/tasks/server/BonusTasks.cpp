/*
 * Declares the server requests for bonuses that come round again, mostly as rows of one table. A
 * row gives the task's name and caption, the endpoint, the inputs, the steps that take in the
 * answer and, for the VIP bonuses, how errors are met. The small functions before the table supply
 * event ids for the inputs and steps that change coins, gems and shared state. The one class
 * written out by hand sends coin particles to their target on the screen.
 */
#include "app/requests/BonusRequests.h"
#include "engine/motion/particles/ParticleAttractor.h"
#include "engine/motion/particles/Particles.h"
#include "graph/tasks/InstantTask.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engines2/meta/MetaGameAppearTransforms.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/metagames/VipLounge.h"
#include "state/shop/DailyBoost.h"
#include "tasks/server/Serve.h"
#include "ui/context/ContextElement.h"
#include "wire/enums/Event.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"

// What the player may collect again and again, after a while.
namespace Korvane::Tasks::Actions::ClientAPI {

using namespace ClientModels;
using namespace BlackboardQueryUtils;

namespace {

constexpr StateValue<int> TIME_BONUS_CONSECUTIVE{"/me/timebonusConsecutive"};
constexpr StateValue<int64_t> LAST_COLLECT{"/lastCollectTimestamp"};

// Goes into the table as a function, since the table is built once while the active event can
// change between spins.
Value GetWheelEvent() { return PassiveEventManager::GetActiveEventID(EventInfoType::DAILY_WHEEL_MULTIPLY); }
Value GetTimeBonusEvent() { return BlackboardUtils::GetOrCreateVariable<int>("/timeBonusEventID").Or(0); }

// Stores the boost before its state is brought up to date. Coins and gems are added separately, so
// one answer may carry both.
void ApplyDailyBoost(DailyBoostCollectResponse& answer) {
    ApplyDailyBoostInfo(answer.dailyBoost);
    UpdateDailyBoostState();
    AddCoins(answer.earnCredit);
    AddGems(answer.earnGem);
}

// Takes the general Answer because it needs the agent's blackboard as well as the message. It
// belongs only in rows whose endpoint answers with TimeBonusCollectResponse, as it reads the
// message as that type without a test.
void ShowTimeBonus(const Answer& answer) {
    BlackboardUtils::SetOrCreateValue(answer.agent, "timeBonusCredit",
                                      answer.message.As<TimeBonusCollectResponse>()->earnCredit);
}
// Takes the streak and the time from the server's answer instead of counting here. The coins are
// left to EarnCoins, another step in the same row.
void CollectTimeBonus(TimeBonusCollectResponse& answer) {
    UpdateVIPLoungeInfo(answer.vipLoungeInfo, answer.serverTime);
    TIME_BONUS_CONSECUTIVE.Set(answer.timebonusConsecutive);
    LAST_COLLECT.Set(answer.lastCollectTimestamp);
}

// Passes on just the code of the error. Its row also has a known text for the cooldown error.
void NoteVideoVipBonusError(const KorvaneHTTPError& error) { BonusRequests::NoteVideoRefusal(error.errorCode); }

// clang-format off
const ServerTask BONUS_TASKS[] = {
    {"DailyBoostCollect", "Request Daily Boost Collect", KorvaneClientAPI::DailyBoostCollect, {},
        {Anew("/dailyBoostResponse"), SyncUser, ApplyDailyBoost}},
    {"DailyMegaSpin", "Request Daily Mega Spin", KorvaneClientAPI::DailyMegaSpin,
        {{"dailyWheelEventId", GetWheelEvent}}, {Anew("response"), BonusRequests::CountMegaSpin}},
    {"DailySpin", "Request Daily Spin", KorvaneClientAPI::DailySpin,
        {{"dailyWheelEventId", GetWheelEvent}, "isAutoSpin"}, {Anew("response"), BonusRequests::CountSpin}},
    {"TimeBonusCollect", "Time Bonus Collect", KorvaneClientAPI::TimeBonusCollect,
        {{"timeBonusEventId", GetTimeBonusEvent}},
        {Into(""), ShowTimeBonus, EarnCoins, CollectTimeBonus}},
    {"VideoAdsClaim", "Video Ads Claim", KorvaneClientAPI::VideoAdsCliam, {},
        {Into(""), BonusRequests::RefillTimeBonus}},
    {"VipBonusCollect", "{0} = Vip Bonus Collect", KorvaneClientAPI::VipDailyBonusCollect, {},
        {Into(""), BonusRequests::CollectVip, Success("isSuccess")},
        {.known = {{Error::COOLTIME_NOT_YET_ERROR, "ERROR_COOLTIME_NOT_YET", true}}}},
    {"VideoAdsVipBonusCollect", "{0} = Video Ads Vip Bonus Collect", KorvaneClientAPI::VideoAdsVipDailyBonusCollect, {},
        {Into(""), BonusRequests::CollectVipForVideo, Success("isSuccess")},
        {.known = {{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR, "ERROR_COOLTIME_NOT_YET", true}}, .first = NoteVideoVipBonusError}},
};
// clang-format on
const ServerTasks<BONUS_TASKS> BONUS_CLASSES;

// Lets the coins of the time bonus fly to where the player's coins are counted.
class SetTimeBonusParticleTarget : public InstantOn<SceneObject> {
    OBJECT(SetTimeBonusParticleTarget)

    std::string info() const override { return "Set Time Bonus Coin Particle Target"; }

protected:
    void Perform() override {
        // Each lookup may come back empty: no context on the agent, no such child, no place
        // registered. The coins fly when both particles and attractor are found; otherwise nothing
        // happens.
        auto* const context = agent->Get<ContextElement>();
        ContextElement* const coins = context ? context->FindWithFullName("Anchor/Particle Coin Up") : nullptr;
        const auto& places = MetaGameAppearTransformManager::Instance();
        SceneObject* const target = places ? places->GetTransform("NavigationUserCoinParticleTarget", -1) : nullptr;
        auto* const particles = coins ? coins->sceneObject->Get<Particles>() : nullptr;
        auto* const attractor = target ? target->Get<ParticleAttractor>() : nullptr;
        if (particles && attractor) attractor->Attract(particles);
    }
};
DESCRIBE(SetTimeBonusParticleTarget, InstantTask)

}

}
