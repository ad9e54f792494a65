/*
 * Runs the profile corner of the top bar: the picture, the offer to add a photo, the balloon about
 * the next gift and the event tags that take turns. SetUp makes the tag groups once and starts
 * them through Resume, OnDisable stops and hides them, and a later OnEnable resumes. Rotate picks
 * one available group after another, while passive events only refresh the groups' state through
 * UpdateEventTags.
 */
#include "lobby/ingame/navigation/NavigationProfileController.h"

#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaInterruptionManager.h"
#include "engine/device/NativeSide.h"
#include "lobby/ingame/navigation/ProfileEventGroups.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/MysteryGift.h"
#include "ui/popup/PopupManager.h"
#include "views/icons/ProfilePicture.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

constexpr float PROFILE_LOOK_SECONDS = 0.25f;  // between two looks at what it waits for

constexpr StateValue<std::string> PHOTO{"/me/profileUrl"};

}

NavigationProfileController::NavigationProfileController() = default;
NavigationProfileController::~NavigationProfileController() = default;

void NavigationProfileController::SetUp() {
    using enum ClientModels::EventInfoType;
    // OnEnable takes a filled list as the sign that SetUp has run.
    profileEventGroupList = ProfileEventGroup::MakeAll();
    OnClick("", [] { EventSender::SendGlobalEvent({"OnOpenProfile", 0, GetMyUserId()}); });
    // One flag on the bar's blackboard locks both the profile and the gift, which is a button of
    // its own.
    Watch(BlackboardUtils::GetOrCreateVariable<bool>(&Board(), "disableClick"), [this] {
        for (const Element& button : {Root(), Find("Mystery Gift")}) button.SetBool(!Read<bool>("disableClick"));
    });
    // The offer depends on the place as well as on the photo, so a change of either has to check
    // it again.
    Watch(IsIngame, &NavigationProfileController::OfferPhoto);
    Watch(PHOTO, &NavigationProfileController::OfferPhoto);
    OnClick("Profile Change Click Event Area", [this] { OpenPopup("Popup Profile Edit Scene"); });

    // The gift shows only while its level lies ahead: with the next one at 50 it is there at level
    // 49 and gone at 50.
    const auto showGift = [this] { SetActive("Mystery Gift", NextMysteryGiftLevel() > GetMyLevel()); };
    Watch(NextMysteryGiftLevel, showGift);
    Watch(GetMyLevel, showGift);
    OnClick("Mystery Gift", [this] { telling = TellOfNextGift(); });

    const auto showPicture = [this] { Find("Profile").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("/me")); };
    Watch(GetMyTier, showPicture);
    Watch(PHOTO, showPicture);

    OnMetaEvent("NotifyLevelUpDashEnded", &NavigationProfileController::CheckLevelUpDashEnded);
    OnPassiveEvent("StartPassive", [this](const EventData& e) {
        const auto type = e.value.To<ClientModels::EventInfoType>();
        if (type == EXP_MULTIPLY || type == EXP_MULTIPLY_EXTENDABLE) UpdateEventTags();
    });
    OnPassiveEvent("RefreshPassive", [this](const EventData& e) {
        // The event may not be found, hence the null test in the loop.
        const EventRef event = PassiveEventManager::GetEventInfoFromID(e.value.To<int>(), true);
        for (const auto type : {EXP_MULTIPLY, EXP_MULTIPLY_EXTENDABLE, VIP_LOUNGE, BUILD_DREAM_SEASON})
            if (event && event->type == type) UpdateEventTags();
    });
    Resume();
}

void NavigationProfileController::OnEnable() {
    BarView::OnEnable();
    // Before SetUp there are no groups to show; SetUp calls Resume itself at its end.
    if (!profileEventGroupList.empty()) Resume();
}

void NavigationProfileController::OnDisable() {
    BarView::OnDisable();
    rotation.Stop();
    telling.Stop();
    // Stopping the routine may cut it off within its three seconds, before it hides the balloon
    // itself.
    Find("Gift Balloon").SetBool(false);
    for (const auto& group : profileEventGroupList) group->Disappear();
}

void NavigationProfileController::SetActiveProfileChangePhotoArea(bool active) {
    SetActive("Profile Change Click Event Area", active);
}

void NavigationProfileController::OfferPhoto() {
    const bool isOffered = !IsIngame() && PHOTO().empty() && NativeSide::Current();  // only a phone gives one
    Find("Profile Change Photo").SetBool(isOffered);
    SetActiveProfileChangePhotoArea(isOffered);
}

Routine NavigationProfileController::TellOfNextGift() {
    SetGlobalText("Gift Balloon/Text", "MYSTERY_GIFT_NEXT", NextMysteryGiftLevel());
    Find("Gift Balloon").SetBool(true);
    co_await Seconds(3);
    Find("Gift Balloon").SetBool(false);
}

void NavigationProfileController::Resume() {
    Shown.Set(sceneObject);
    // Events may have begun or ended while the bar was disabled, so the tags are brought up to
    // date before they rotate.
    UpdateEventTags();
    CheckLevelUpDashEnded();
    rotation = Rotate();
}

Routine NavigationProfileController::Rotate() {
    // In a room the tags wait until the UI has been shown; in the lobby they start at once.
    if (EventTrigger shown(this, std::string(CONTENT_UI.name), "ShowUI"); IsIngame()) co_await WaitUntilTrigger(&shown);
    while (true) {
        co_await Seconds(PROFILE_LOOK_SECONDS);
        // The flag only halts the choice of the next tag; the one that shows isn't taken away
        // here.
        if (Read<bool>("hideTags", false)) continue;
        // The one that shows stays, when no other has anything to tell.
        ProfileEventGroup* next = nullptr;
        // nextIndex runs on from round to round, so the search starts after the last one shown.
        // With 4 groups and nextIndex 6 it looks at 2, 3, 0 and 1, and takes the first that is
        // available. It looks at each group at most once, and an empty list gives no tries and so
        // no division by zero.
        for (size_t tries = profileEventGroupList.size(); tries > 0 && !next; --tries)
            if (const auto& group = profileEventGroupList[nextIndex++ % profileEventGroupList.size()];
                group->IsAvailable())
                next = group.get();
        // With nothing available next is null, so all groups disappear and the next look follows
        // after a short wait.
        for (const auto& group : profileEventGroupList)
            if (group.get() != next) group->Disappear();
        if (!next) continue;
        next->Appear(Find("Event Tag Area"));
        while (next->WaitsForPopups() && PopupManager::IsAnyOpen()) co_await Seconds(PROFILE_LOOK_SECONDS);
        // The wait for popups comes first, so the display time of such a group begins only when it
        // can be seen.
        co_await Seconds(next->GetDisplayTime());
    }
}

void NavigationProfileController::UpdateEventTags() {
    for (const auto& group : profileEventGroupList) group->UpdateTagState();
}

// Tells that the dash is over, once the player has seen all that it had for him.
Routine NavigationProfileController::CheckLevelUpDashEnded() {
    const Ref<SceneObject> dash = LevelUpDash::Utils::Controller();
    // Reads the flag afresh at each call, and counts a missing controller as no.
    const auto says = [&](std::string_view flag) { return dash && ReadValue<bool>(Blackboard::Of(*dash), flag); };
    if (!says("isReservedLevelDashClosedNoti")) co_return;
    EventSender::SendEvent(dash, {"OnDisplayLevelDashClosed"});
    const StateValue<BlackboardList> rewards{"/levelUpDashInfo/missionStageRewardResults"};
    // Holds the balloon back until a banner may come, the stage rewards have all been taken off
    // the list and the dash itself is closed.
    while (!MetaInterruptionManager::MayCome(Unasked::Banner) || !rewards().IsNone() || says("isLevelUpDashOpened"))
        co_await Seconds(PROFILE_LOOK_SECONDS);
    MetaObjectUtils::MakeScene("Speech Balloon Level Up Dash Scene", Find("Event Tag Area").GetObject());
}

DESCRIBE(NavigationProfileController, BarView, FIELDS(likeAnchor), OPERATIONS(Init, SetActiveProfileChangePhotoArea))

}
