/*
 * Shows the two popups around a chest: one for a chest just given, whose result tells the caller
 * whether to open it at once, and one that opens a chest and lays out its pieces. In the second,
 * SetUp starts Show, which runs on while the popup is up. A tap and the back button both send the
 * same event, OpenChest waits for it, and only then are the pieces laid out one after another.
 * Without a chest that step is left out.
 */
#include "events/Trigger.h"
#include "meta/scratchers/collecting/CollectingPieces.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/CollectingGame.h"
#include "views/PopupView.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// A chest that the player has just been given. Closes with true when he opens it.
class CollectingGameChestFreeController : public PopupView {
    OBJECT(CollectingGameChestFreeController)

protected:
    void SetUp() override {
        const int chest = Read<int>("packId");
        ShowChest(Find("Chest"), chest);
        SetText("Text", GetChestName(chest));
        // The caller compares the result with true. Closing by the other button gives no such
        // result, and the chest is kept for later.
        OnClick("Button Open", [this] { CloseWith(true); });
        OnClick("Button Collect", &PopupView::Close);
    }
};
DESCRIBE(CollectingGameChestFreeController, PopupView)

// A chest of the kind "packId", on those of its kind that are left: "chestCount" with itself. The player opens it.
// Without one it shows the pieces that members of the club have given.
class CollectingGameChestResultController : public PopupView {
    OBJECT(CollectingGameChestResultController)

protected:
    void SetUp() override {
        const int chest = Read<int>("packId", 0);
        if (chest > 0) SetText("Title Area/Text", GetChestName(chest));
        else SetGlobalText("Title Area/Text", "COLLECTING_GAME_ITEM_RECEIVE_TITLE");
        SetActive("Text", chest == 0);
        SetGlobalText("Text", "COLLECTING_GAME_ITEM_RECEIVE_CONTENT");
        SetActive("Chests", chest > 0);
        // Comes back at the end of Show, once the last piece lies there.
        SetActive("Button Okay", false);
        OnClick("Chests", [this] { Root().Send({OPEN}); });
        OnClick("Button Okay", &PopupView::Close);
        // Last, as it needs the title, the chests and the buttons as they were set above. It isn't
        // awaited, so SetUp ends while it goes on.
        Show(chest);
    }
    void OnBack() override {
        // While the chests are there, going back opens them instead of leaving. Afterwards it
        // closes the popup, even if pieces are still being laid out.
        if (Find("Chests").IsActive()) Root().Send({OPEN});
        else Close();
    }

private:
    static constexpr const char* OPEN = "OnOpenChest";
    static constexpr int MOST_CHESTS = 6;
    static constexpr float NEXT_CHEST = 0.13f, OPENING = 0.45f, NEXT_PIECE = 0.12f;

    Routine Show(int chest) {
        if (chest > 0) co_await OpenChest(chest);
        // The lists come from the state, so the answer with the pieces must have been taken before
        // this popup opens.
        for (Blackboard* const piece : chest > 0 ? GetResultPieceList() : GetSharePieceList()) {
            MakePiece(Find("Scratcher Item Area"), piece, ReadValue<int>(piece, "count"));
            GSManager::Play("Collecting_Game_Item_Move");
            co_await Seconds(NEXT_PIECE);
        }
        SetActive("Button Okay", true);
    }

    Routine OpenChest(int chest) {
        const int count = Read<int>("chestCount", 1);
        // Made before the pile is built, so that a tap during the building counts too.
        EventTrigger opened(this, OPEN);
        ShowChest(Find("Chests/Chest"), chest);
        // The first chest is there already, so counting begins at 2. Of 8 chests 6 are shown, and
        // the badge says 8. A tap ends the piling early.
        for (int place = 2; place <= std::min(count, MOST_CHESTS) && !opened.IsTrigger(); ++place) {
            const Element other = Find(fmt::format("Chests/Chest {}", place));
            co_await Seconds(NEXT_CHEST);
            ShowChest(other, chest);
            other.SetActive(true);
        }
        SetActive("Chests/Badge", count > 1);
        SetText("Chests/Badge/Text", std::to_string(count));
        co_await WaitUntilTrigger(&opened);

        GSManager::Play("UI_Gift_Item");
        // The elements count from 1, the index from 0: index 2 lights "Burst 3".
        SetActive(fmt::format("Burst {}", GetChestIndex(chest) + 1), true);
        SetActive("Chests/Badge", false);
        Find("Chests/Chest").Get<Animator>()->SetTrigger("Open");
        co_await Seconds(OPENING);
        SetActive("Chests", false);
    }
};
DESCRIBE(CollectingGameChestResultController, PopupView)

}
