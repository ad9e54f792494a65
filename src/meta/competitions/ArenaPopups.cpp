/*
 * Holds two popups of the arena and the row for a list of those who took points. The first tells
 * of the loss and may offer to ask for help, which closes it with true. In the second, a row sends
 * its place to the popup above it, and the popup closes with that place as its answer. The arena
 * screen acts on these answers; the popups themselves ask nothing of the server.
 */
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/metagames/Competitions.h"
#include "views/PopupView.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

// Tells who comes back what others have taken from him. It is closed with true when he asks his club for help.
class ClubArenaPopupAttackedController : public PopupView {
    OBJECT(ClubArenaPopupAttackedController)

protected:
    void SetUp() override {
        // Set by whoever opens the popup. Without it the popup shows the thief and the sum alone;
        // with it, also who took the most, and the button for help.
        const bool isHelp = Read<bool>("_isShowHelp", false);
        Blackboard* const taken = ReadValue<Ref<Blackboard>>(ClubArenaUtils::ClubArenaInfo(), "pointTaken");
        const auto most = ReadValue<int64_t>(taken, "mostTakenAmount"),
                   sum = ReadValue<int64_t>(taken, "takenAmountSum");
        for (const char* const part : {"Profile", "Text Name"}) SetActive(part, isHelp);
        SetActive("Thief", !isHelp);
        SetText("Text Name", AsLetters(ReadValue<std::string>(taken, "mostTakenUserName")));
        if (isHelp) SetGlobalText("Text", "CLUB_ARENA_POPUP_ATTACKED_HELP_TEXT", most, sum);
        else SetGlobalText("Text", "CLUB_ARENA_POPUP_ATTACKED_START_TEXT", sum);
        // The picture below is drawn from the popup's own board, so the taker's id and picture
        // have to be written there before Show is called.
        Write("userId", ReadValue<std::string>(taken, "mostTakenUserId"));
        Write("profileUrl", ReadValue<std::string>(taken, "mostTakenUserProfileUrl"));
        Find("Profile").Get<ProfilePicture>()->Show(&Board());
        SetActive("Button Help", isHelp);
        // Closes without the value true, which the arena screen takes as a no to asking for help.
        OnClick("Button Start", &PopupView::Close);
        OnClick("Button Help", [this] { CloseWith(true); });
        if (isHelp) GSManager::Play("Meta_ClubArena_HelpPopup");
    }
};
DESCRIBE(ClubArenaPopupAttackedController, PopupView)

// Who has taken points from the player, the last one first. It is closed with the place of whom he wants to fight
// instead of his opponent, or with -1 when he keeps that one.
class ClubArenaPopupRevengeController : public PopupView {
    OBJECT(ClubArenaPopupRevengeController)

protected:
    void SetUp() override {
        Blackboard* const arena = ClubArenaUtils::ClubArenaInfo();
        // The opponent's blackboard serves both as the source of his name and as the profile for
        // his picture.
        Blackboard* const opponent = ReadValue<Ref<Blackboard>>(arena, "opponentState");
        Find("Me/Profile").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("/me", nullptr));
        SetText("Me/Text Name", AsLetters(Read<std::string>("/me/name")));
        SetNumber("Me/Text Point", ReadValue<int64_t>(arena, "myState/point"));
        Find("Opponent/Profile").Get<ProfilePicture>()->Show(opponent);
        SetText("Text Opponent",
                StringTableUtils::GetGlobalText("CLUB_ARENA_POPUP_REVENGE_OPPONENT",
                                                {AsLetters(ReadValue<std::string>(opponent, "name"))}));
        // No row has the place -1, so the screen finds no revenge for it and leaves the opponent
        // as he is.
        OnClick("Button Purchase", [this] { CloseWith(-1); });
        // The value is the row's place in the list, counted from 0. The screen looks it up in the
        // arena's revenge list, so the rows must stand in the same order as that list.
        OnEvent("OnClickRevengeUser", [this](const EventData& clicked) { CloseWith(clicked.value); });
    }
};
DESCRIBE(ClubArenaPopupRevengeController, PopupView)

class ClubArenaRevengeItemsController : public View {
    OBJECT(ClubArenaRevengeItemsController)

    void UpdateVariables(Ref<Blackboard> revenge, int index, Ref<SceneObject>) {
        InitProperty();
        // Kept for the button: the third row has place 2 but shows the number 3.
        place = index;
        const bool isSteal = ReadValue<bool>(revenge, "isTakenBySteal");
        SetNumber("Text Number", index + 1);
        SetActive("Icon Steal", isSteal);
        SetActive("Icon Attack", !isSteal);
        SetText("Text Name", AsLetters(ReadValue<std::string>(revenge, "name")));
        SetGlobalText("Text Point", "CLUB_ARENA_POPUP_REVENGE_POINT_TEXT", ReadValue<int64_t>(revenge, "takenPoint"));
        Find("Profile").Get<ProfilePicture>()->Show(revenge);
    }

protected:
    void SetUp() override {
        OnClick("Button Revenge", [this] {
            GSManager::Play("Meta_ClubArena_RevengeButton");
            // The event goes to the popup that holds this row, not to everyone. The handler reads
            // place when it is pressed, so a row that has been given another entry sends the newer
            // place.
            EventSender::SendEvent(sceneObject->GetAbove<ClubArenaPopupRevengeController>()->sceneObject,
                                   {"OnClickRevengeUser", 0, place});
        });
    }

private:
    int place = 0;
};
DESCRIBE(ClubArenaRevengeItemsController, View, OPERATIONS(UpdateVariables))

}
