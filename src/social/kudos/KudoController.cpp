/*
 * Runs a single toast that is used again for each feed: it fills the parts, places and shows the
 * toast, waits for a press or the timeout, then hides and empties it. The setters turn on just the
 * parts they fill, so OnDisappearKudo has to run between two feeds or parts of the last would
 * remain. ActiveAnimator begins a new round by forgetting the old answer and must come before
 * WaitForAnswer. Whether the like was accepted is remembered until the toast has gone.
 */
#include "social/kudos/KudoController.h"

#include "engine/ui/layout/Rectangle.h"
#include "events/Trigger.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "ui/popup/PopupManager.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane {

namespace {

constexpr const char* TOAST_AREAS[] = {"Club Symbol Area", "Club Tier Area", "Image Area"};
constexpr const char* TOAST_PARTS[] = {"Profile Area 0", "Profile Area 1", "Profile Area 2",
                                       "Jackpot Text",   "Button Accept",  "Like Text"};

}

void KudoController::SetUp() {
    OnClick("Button Accept", [this] { Press(Answer::Accept); });
    OnClick("Button Close", [this] { Press(Answer::Skip); });
    // Moves the toast only while a popup is open. When the last one closes it stays where it is,
    // and is placed again at its next appearance.
    OnMetaEvent("ChangedPopupCount", [this] {
        if (PopupManager::IsAnyOpen()) Place();  // out of its way
    });
    OnDisappearKudo();
}

void KudoController::Press(Answer pressed) {
    // The first press counts until the next appearance: Accept followed by Skip is still Accept.
    if (answer == Answer::None) answer = pressed;
}

void KudoController::SetButtonText(std::string_view key) const {
    SetActive("Button Accept", true);
    SetGlobalText("Button Accept/Text 01", key);
    // The second line is hidden by default. SetButtonTextReceiveRp calls this first and then turns
    // the line on again if there are points, so that order has to stay.
    SetActive("Button Accept/Text 02", false);
}

void KudoController::SetButtonTextReceiveRp() const {
    SetButtonText("FEED_BUTTON_KUDO_TEXT");
    const auto points = Read<int64_t>("/values/reward/SEND_KUDO/rp", 0);
    // With 0 points, which is also the value when none are set, the button shows its first line
    // alone.
    SetActive("Button Accept/Text 02", points > 0);
    SetGlobalText("Button Accept/Text 02", "FEED_BUTTON_KUDO_RP", points);
}

// The index is part of the area's name, so it has to be below PROFILE_COUNT: 0, 1 or 2.
void KudoController::SetProfile(int index, Blackboard* profile) const {
    const Element area = Find(fmt::format("Profile Area {}", index));
    area.SetActive(true);
    area.Get<ProfilePicture>()->Show(profile);
}

SceneObject* KudoController::ShowArea(std::string_view path) const {
    SetActive(path, true);
    return Find(path).GetObject();
}

void KudoController::MakeClubIcon(const std::string& clubSymbol) const {
    MetaIconUtils::MakeClubSymbolIconObject(clubSymbol, ShowArea("Club Symbol Area"));
}

void KudoController::MakeTierIcon(int clubLeagueTier) const {
    MetaIconUtils::MakeClubTierIconObject(clubLeagueTier, ShowArea("Club Tier Area"));
}

void KudoController::MakeSlotThumbnailIcon(int gameId) const {
    // The inner call turns the area on to build in it, and the outer one then sets it by the
    // result: without a thumbnail the area is hidden again and leaves no gap. MakeKudoIcon does
    // the same.
    SetActive("Image Area", MetaIconUtils::MakeSlotThumbnailIconObject(gameId, ShowArea("Image Area")));
}

void KudoController::MakeKudoIcon(const std::string& iconName) const {
    SetActive("Image Area", MetaIconUtils::MakeInboxIconObject(iconName, ShowArea("Image Area")));
}

// Unless it keeps its place: in the middle of the lobby. Beside a machine it covers the player's level, so that title,
// jackpots and coins stay in sight, and has no room for its sign. Over a window it does too, whose title is in the
// middle.
void KudoController::Place() {
    constexpr float HOME_BUTTON = 92, BAR = 76;
    if (keepsPlace) return;
    const bool isBeside = BlackboardQueryUtils::IsIngame() || PopupManager::IsAnyOpen();
    SetActive("Sign", !isBeside);
    const Ref<Rectangle> toast = Get<Rectangle>();
    const float room = Ref(sceneObject->GetParent()->Get<Rectangle>())->GetSize().x;
    const float width = isBeside ? 448 : 640;
    // In the lobby the toast is centred: in a room 1280 wide, (1280 - 640) / 2 leaves 320 on the
    // left. Beside a machine or over a window it starts right after the home button.
    toast->SetInset(Axis::Horizontal, isBeside ? HOME_BUTTON : (room - width) / 2, width);
    // The height is passed back unchanged; only the distance from the edge is set.
    toast->SetInset(Axis::Vertical, isBeside ? 6 : BAR, toast->GetSize().y);
}

void KudoController::ActiveAnimator(const std::string& sound) {
    GSManager::Play(sound);
    // Forgotten before the toast is shown, or a press on the last one would answer this one at
    // once. The place is also settled before the anchor becomes visible, so the toast doesn't
    // jump.
    answer = Answer::None;
    Place();
    sceneObject->Find("Anchor")->SetActive(true);
    GetAnimator()->SetBool("IsActive", true);
}

Task<KudoController::Answer> KudoController::WaitForAnswer(float seconds) {
    // Whichever comes first ends the wait. At the timeout the answer is still None, which tells it
    // from a Skip. A press made before this call counts too.
    TimerTrigger timeout(seconds);
    WaitUntilConditionTrigger pressed([this] { return answer != Answer::None; });
    co_await WaitUntilTrigger(&timeout, &pressed);
    co_return answer;
}

Routine KudoController::ShowAccepted() {
    isAccepted = true;
    SetActive("Button Accept", false);
    SetActive("Like Text", true);
    co_await Seconds(KUDO_ACCEPTED_DISPLAY_TIME);
}

Routine KudoController::DisappearCoroutine() {
    constexpr float HIDING_TIME = 0.25f;
    GetAnimator()->SetBool("IsActive", false);
    co_await Seconds(HIDING_TIME);
    // Only after the animation has had its time, or the toast would vanish at once.
    sceneObject->Find("Anchor")->SetActive(false);
    // After an accepted like the next toast is held back: 0.25 seconds of hiding and 2 more make
    // 2.25. The exchange clears the flag, so the pause comes once.
    if (std::exchange(isAccepted, false)) co_await Seconds(KUDO_ACCEPTED_DISPLAY_TIME);
}

void KudoController::OnDisappearKudo() {
    for (const char* const part : TOAST_PARTS) SetActive(part, false);
    for (const char* const area : TOAST_AREAS) {
        SetActive(area, false);
        // Icons are made anew for each feed, so the old ones have to go, or they would pile up in
        // the area.
        for (const auto& icon : Find(area).GetObject()->GetChildren()) {
            icon->SetActive(false);
            Destroy(*icon);
        }
    }
}

DESCRIBE(KudoController, View, FIELDS(keepsPlace))

}
