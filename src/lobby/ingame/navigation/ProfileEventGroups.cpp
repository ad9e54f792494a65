/*
 * Decides which tags may take a turn at the player's picture, how long they stay and what they say
 * about boosted experience, the VIP lounge and the level up dash. Each kind answers whether it has
 * something to tell. Appear makes its tag object the first time and keeps it, so later turns only
 * switch the animator's "Appear" flag on, and Disappear switches it off. The shared isDisplay
 * records whether the tag is up.
 */
#include "lobby/ingame/navigation/ProfileEventGroups.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/motion/animator/Animator.h"
#include "events/EventSender.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "views/timers/EventTagController.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// What the events that multiply experience add up to. Of those that can be extended only the greatest counts.
class ProfileEventGroupEventMultiplier : public ProfileEventGroup {
public:
    ProfileEventGroupEventMultiplier() : ProfileEventGroup("Event Tag Custom") {}

    bool IsAvailable() override {
        return GetMyLevel() < LevelUtils::GetMaxLevel() &&
               (!GetEvents(PLAIN).empty() || !GetEvents(EXTENDABLE).empty());
    }
    float GetDisplayTime() const override { return 4; }
    void UpdateTagState() override {
        if (!tagObj || !IsAvailable()) return;  // at its end it leaves as it is
        // Bonuses are added rather than multiplied, and 100 stands for no boost. Plain events of
        // 150 and 120 give 100 + 50 + 20 = 170. Extendable ones of 200 and 300 add only the
        // greater bonus, 200, so the numerator becomes 370.
        int64_t sum = 100, greatest = 0, end = 0;
        for (const auto type : {PLAIN, EXTENDABLE}) {
            for (const EventRef& event : GetEvents(type)) {
                const int64_t more = PassiveEventManager::GetEventInfoMultiplierNumerator(event) - 100;
                if (type == PLAIN) sum += more;
                else greatest = std::max(greatest, more);
                // The countdown runs to the earliest end among all these events. A timestamp of 0
                // is passed over as soon as another event has a real one.
                if (end == 0 || (event->endTimestamp != 0 && event->endTimestamp < end)) end = event->endTimestamp;
            }
        }
        const double multiplier = NumberUtils::GetMultiplierFromNumerator(sum + greatest);
        GetTag()->Initialize(
            {.timer = CountdownTo(end),
             .textList = {StringTableUtils::GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER", {multiplier})},
             .changeDelay = 2});
    }

private:
    static constexpr auto PLAIN = ClientModels::EventInfoType::EXP_MULTIPLY;
    static constexpr auto EXTENDABLE = ClientModels::EventInfoType::EXP_MULTIPLY_EXTENDABLE;
    static std::vector<EventRef> GetEvents(ClientModels::EventInfoType type) {
        return PassiveEventManager::GetActiveEventInfoList(type);
    }

    Ref<EventTagController> GetTag() const { return tagObj->Get<EventTagController>(); }
    // While it stays, its texts go on taking their turns.
    void OnAppearTag() override {
        if (!isDisplay) GetTag()->ResetIndex();
    }
};

// Once, in a room.
class ProfileEventGroupVIP : public ProfileEventGroup {
public:
    ProfileEventGroupVIP() : ProfileEventGroup("Event Tag VIP Lounge") {}

    // The tag object doubles as the mark that this was shown: once Appear has made it, the tag is
    // no longer available while that object lives.
    bool IsAvailable() override {
        return !tagObj && IsIngame() && IsVipLoungeActiveBenefit() && IsVipLoungeUserActive();
    }
    float GetDisplayTime() const override { return 3; }
    bool WaitsForPopups() const override { return true; }
    // The base's Initialize also comes through here while the tag is being made. isDisplay is
    // still false then, so Disappear does nothing; a later change hides the tag.
    void UpdateTagState() override { Disappear(); }
};

class ProfileEventGroupLevelUpDash : public ProfileEventGroup {
public:
    ProfileEventGroupLevelUpDash() : ProfileEventGroup("Event Tag Level Up Dash") {}

    bool IsAvailable() override {
        using namespace LevelUpDash::Utils;
        return IsActiveLevelUpDash() || (IsActiveLevelUpDashCampaign() && IsActivePurchaseBooster());
    }
    // Four seconds for each text that it has.
    float GetDisplayTime() const override {
        using namespace LevelUpDash::Utils;
        // The flags count as 0 or 1. With the dash active, a booster running and the level check
        // false, this is 4 * (2 + 0 + 1) = 12 seconds.
        return 4.0f * (2 * IsActiveLevelUpDash() + IsLevelRemainingLessThan(4) + IsActivePurchaseBooster());
    }

private:
    void Initialize() override { EventSender::SendEvent(tagObj, {"InitTag"}); }
    void OnAppearTag() override { EventSender::SendEvent(tagObj, {"UpdateTag"}); }
};

}

std::vector<std::unique_ptr<ProfileEventGroup>> ProfileEventGroup::MakeAll() {
    std::vector<std::unique_ptr<ProfileEventGroup>> all;
    all.push_back(std::make_unique<ProfileEventGroupEventMultiplier>());
    all.push_back(std::make_unique<ProfileEventGroupVIP>());
    all.push_back(std::make_unique<ProfileEventGroupLevelUpDash>());
    return all;
}

// tagObj has to be set before Initialize, which works on it. isDisplay comes last, so that
// OnAppearTag can still tell a fresh appearance from a repeated one.
void ProfileEventGroup::Appear(const Element& area) {
    if (!tagObj) {
        tagObj = MetaObjectUtils::MakePrefab(assetName, area.GetObject());
        if (!tagObj) return;
        Initialize();
    }
    Ref(tagObj->Get<Animator>())->SetBool("Appear", true);
    OnAppearTag();
    isDisplay = true;
}

void ProfileEventGroup::Disappear() {
    if (std::exchange(isDisplay, false) && tagObj) Ref(tagObj->Get<Animator>())->SetBool("Appear", false);
}

}
