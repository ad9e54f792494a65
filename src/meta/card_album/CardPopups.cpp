/*
 * Drives the popups of the card album: newly collected cards, a grown inventory, a merge and its
 * results, deletion, one album with its rewards, and a single magnified card. What a popup shows
 * comes from the keys its opener wrote on its blackboard or from the shared album state, and SetUp
 * fills the widgets from there. Deleting cards and collecting rewards also ask the server; the
 * answer is first applied to the shared state, and the popup then redraws from it. The two merge
 * popups read the same mergeInfoList, one for the flight of the used cards and one for the
 * results.
 */
#include "app/objects/MetaObjectUtils.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/math/TweenUtils.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/AsyncActionUtils.h"
#include "meta/card_album/CardAlbum.h"
#include "meta/card_album/CardList.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/UserSync.h"
#include "state/rules/NumberUtils.h"
#include "views/PopupView.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Common.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using namespace MergeCardUtils;

// The cards that the player has just put into his albums.
class PopupMergeCardNewCardController : public PopupView {
    OBJECT(PopupMergeCardNewCardController)

protected:
    void SetUp() override {
        std::vector<CardPlace> cards;
        for (const int card : Read<List<int>>("cardIndexList")) cards.push_back({.card = card});
        Find("Cards").Get<CardList>()->ShowCards(std::move(cards));
        OnClick("Button Register", [this] {
            // The popupName is the one that the opener reported as opened, so both events carry
            // the same name.
            SendClientCardAlbumPopupBiEvent(Read<std::string>("popupName"), "register", "click", GetContextId());
            Close();
        });
        GSManager::Play("Meta_CardAlbum_CollectCard");
    }
    void OnBack() override { Close(); }
};
DESCRIBE(PopupMergeCardNewCardController, PopupView)

// The inventory has grown.
class PopupMergeCardExpandController : public PopupView {
    OBJECT(PopupMergeCardExpandController)

protected:
    void SetUp() override {
        // The size comes from the shared state, so the answer that grew the inventory has to be
        // applied before this popup is opened.
        SetGlobalText("Text Contents", "MERGE_CARD_POPUP_EXPAND_CONTENTS_TEXT", InventorySize());
        OnClick("Button OK", &PopupView::Close);
    }
    void OnBack() override { Close(); }
};
DESCRIBE(PopupMergeCardExpandController, PopupView)

// The cards that merges use up fly together, before their results are told.
class PopupMergeCardActiveController : public PopupView {
    OBJECT(PopupMergeCardActiveController)

protected:
    // SetUp doesn't wait for the routine, which runs on over the next frames and closes the popup
    // itself.
    void SetUp() override { Merge(); }
    void OnBack() override { Close(); }

private:
    // Holds for all merges together, not for each of them.
    static constexpr int MOST_CARDS = 25;
    // In seconds, one after the other: 0.7 + 0.45 + 0.5 keeps the popup open for 1.65 seconds.
    static constexpr float DISPLAY_TIME = 0.7f, FLIGHT_TIME = 0.45f, FLASH_TIME = 0.5f;

    Routine Merge() {
        std::vector<Ref<SceneObject>> cards;
        // The inner condition looks at the cards made so far for all merges. Merges of 12, 9 and 9
        // cards put 12, 9 and 4 on the screen, and any merge after that adds none.
        for (Blackboard* const merge : Read<BlackboardList>("mergeInfoList"))
            for (int i = 0; i < ReadValue<int>(merge, "deletedCardCount") && std::ssize(cards) < MOST_CARDS; ++i) {
                auto* const card =
                    MetaObjectUtils::MakePrefab(CONTENT_BUNDLE_NAME, "Merging Card", Find("Cards").GetObject());
                card->Get<MergeCardGradeCardController>()->UpdateCard(ReadValue<int>(merge, "deletedCardIndex", -1));
                cards.push_back(card);
            }
        constexpr size_t FEW = 8;
        // Up to eight cards are enlarged to fill the space; from nine on they keep the scale of
        // the scene.
        if (cards.size() <= FEW) Find("Cards").GetObject()->transform.scale = {1.4f, 1.4f, 1};
        co_await Seconds(DISPLAY_TIME);
        GSManager::Play("Meta_CardAlbum_MergeCard");
        // The flights start together and aren't awaited one by one. Each callback holds its own
        // reference to its card and hides it on arrival.
        for (const Ref<SceneObject>& card : cards)
            AsyncActionUtils::ApplyMovement(this, card, card->WorldPosition(), sceneObject->WorldPosition(),
                                            FLIGHT_TIME, TweenUtils::VectorTweenInBack, 0,
                                            [card] { card->SetActive(false); });
        // The same length as the flights, so the flash comes on when the cards meet at the centre.
        co_await Seconds(FLIGHT_TIME);
        SetActive("Flash", true);
        co_await Seconds(FLASH_TIME);
        Close();
    }
};
DESCRIBE(PopupMergeCardActiveController, PopupView)

// A merge: the cards that are gone, and those that have come.
class PopupMergeCardMergeCardsCellController : public View {
    OBJECT(PopupMergeCardMergeCardsCellController)

    void Show(Blackboard* merge) {
        // Both cells are filled in the same way from the one merge and differ only in their keys.
        // A merge without the card's key gives -1.
        const auto show = [&](std::string_view cell, const char* card, const char* count) {
            Find(cell).Get<CardCell>()->Show(
                {.card = ReadValue<int>(merge, card, -1), .count = ReadValue<int>(merge, count)});
        };
        show("Multiple Cell", "deletedCardIndex", "deletedCardCount");
        show("Complete Card Cell", "addedCardIndex", "addedCardCount");
        // A list cell can be used again for another merge, so the animation is started over each
        // time.
        GetAnimator()->PlayFrom("Merge", 0, 0);
    }
};
DESCRIBE(PopupMergeCardMergeCardsCellController, View)

class PopupMergeCardMergeCardsController : public PopupView {
    OBJECT(PopupMergeCardMergeCardsController)

protected:
    void SetUp() override {
        const auto merges = Read<BlackboardList>("mergeInfoList");
        // The list may call back for a row after SetUp has returned, so the callback keeps its own
        // copy of merges.
        Find("Merges").Get<RecyclingList>()->SetItems<PopupMergeCardMergeCardsCellController>(
            merges.size(),
            [merges](PopupMergeCardMergeCardsCellController& cell, int index) { cell.Show(merges[index]); });
        // A single merge is drawn half again as large, as it has the list to itself.
        if (merges.size() == 1) Find("Merges").GetObject()->transform.scale = {1.5f, 1.5f, 1};
        OnClick("Button Collect", &PopupView::Close);
        // Not awaited: the button already works while the sound is still to come.
        Sound();
    }
    void OnBack() override { Close(); }

private:
    // As the new cards come out.
    Routine Sound() {
        constexpr float UNTIL_RESULT = 0.5f;
        co_await Seconds(UNTIL_RESULT);
        GSManager::Play("Meta_CardAlbum_MergeCard_Result");
    }
};
DESCRIBE(PopupMergeCardMergeCardsController, PopupView)

// Makes room in the inventory.
class PopupMergeCardDeleteCardController : public PopupView {
    OBJECT(PopupMergeCardDeleteCardController)

protected:
    void SetUp() override {
        OnClick("Button Delete", &PopupMergeCardDeleteCardController::Delete);
        SendClientCardAlbumPopupBiEvent("delete_card", "", "open", GetContextId());
        Fill();
    }

private:
    void Fill() {
        // Starting over drops all ticks. It is done at the opening and after each successful
        // deletion, so that the places match the inventory again.
        places.clear();
        for (const int card : InventoryCardList()) places.push_back({.card = card});
        Show();
    }
    void Tick(int place) {
        // The argument is a position in places and not a card, so two copies of the same card are
        // ticked separately.
        places[place].isTicked = !places[place].isTicked;
        GSManager::Play("Meta_CardAlbum_Card_Select");
        Show();
    }
    void Show() {
        // The list is passed without a move, because Tick and Delete go on using places.
        Find("Cards").Get<CardList>()->ShowCards(places, Act<int>(&PopupMergeCardDeleteCardController::Tick));
        const auto ticked = std::ranges::count(places, true, &CardPlace::isTicked);
        // With nothing ticked the button gets false, which keeps an empty deletion from being
        // requested.
        Find("Button Delete").SetBool(ticked > 0);
        SetGlobalText("Button Delete/Text", "MERGE_CARD_POPUP_DELETE_BUTTON_TEXT", static_cast<int>(ticked));
    }

    Routine Delete() {
        SendClientCardAlbumPopupBiEvent("delete_card", "delete", "click", GetContextId());
        // Holds card indices, one for each ticked place: two ticked copies of card 7 put 7 in the
        // list twice.
        auto chosen = List<int>::Empty();
        for (const CardPlace& place : places)
            if (place.isTicked) chosen.push_back(place.card);
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumCardDelete,
                         {.cardIndexList = chosen, .metaSessionId = GetContextId()}, {.apply = TAKE_CARD_ALBUM});
        // After a failure places is untouched, so the popup stays open with the same cards ticked.
        if (!answer) co_return;
        GSManager::Play("Meta_CardAlbum_DeleteCard");
        Fill();
    }

    std::vector<CardPlace> places;  // as the inventory was when it was filled
};
DESCRIBE(PopupMergeCardDeleteCardController, PopupView)

// An album with all its cards, and the way to its next reward.
class PopupMergeCardPetMainController : public PopupView {
    OBJECT(PopupMergeCardPetMainController)

protected:
    void SetUp() override {
        // A position in AlbumInfoList, which isn't the same as the albumIndex stored in the album.
        place = Read<int>("albumListIndex");
        OnClick("Button Arrow L", [this] { Turn(-1); });
        OnClick("Button Arrow R", [this] { Turn(1); });
        OnClick("Button Collect", &PopupMergeCardPetMainController::Collect);
        Show();
    }

private:
    // Looked up at every call and not kept, so that Show after a collected reward reads the album
    // as the answer left it.
    Blackboard* GetAlbum() const { return ItemAt(AlbumInfoList(), place); }

    // Before the first album comes the last one.
    void Turn(int by) {
        const int count = static_cast<int>(AlbumInfoList().size());
        if (count == 0) return;
        // Adding count keeps the left side from going negative, as % in C++ keeps the sign. With
        // five albums, a step left from 0 gives (0 - 1 + 5) % 5 = 4, and a step right from 4 gives
        // 10 % 5 = 0. An empty list has to return earlier, or this would divide by zero.
        place = (place + by + count) % count;
        Show();
    }

    void Show() {
        const int album = ReadValue<int>(GetAlbum(), "albumIndex", -1);
        if (const MergeCardAlbumAlbumData* const data = GetMergeCardAlbumAlbumData(album))
            SetText("Title Area/Text", data->card_album_name);
        std::vector<CardPlace> cards;
        // All cards of the album are listed, and those not yet collected are marked as missing
        // instead of being left out.
        for (const int card : GetCardsOfAlbum(album))
            cards.push_back({.card = card, .isMissing = !IsCollectedCard(card)});
        // Clicks come after Show has returned, so the callback owns a copy of the cards; index is
        // a position in that copy. A missing card has nothing to magnify.
        const auto magnify = [this, cards](int index) {
            if (cards[index].isMissing) return;
            SendClickInAlbum("card_detail", GetContextId(), "album_detail");
            OpenPopup({CONTENT_BUNDLE_NAME, "Popup Merge Card Album Pet Card Magnify Scene"},
                      {{"cardIndex", cards[index].card}});
        };
        Find("Cards").Get<CardList>()->ShowCards(cards, Act<int>(magnify));
        ShowProgress();
    }

    // The first that isn't collected yet; null when all are.
    Blackboard* GetNextReward() const {
        const auto collected = ReadValue<List<std::string>>(GetAlbum(), "collectedRewardList");
        // Goes by the order of rewardList: with rewards a, b and c, of which a is collected, this
        // finds b, even if the stars don't suffice for it yet.
        for (Blackboard* const reward : ReadValue<BlackboardList>(GetAlbum(), "rewardList"))
            if (!collected.Contains(ReadValue<std::string>(reward, "rewardId"))) return reward;
        return nullptr;
    }

    // The bar is the whole album's. The gift lies on it where the next reward is ready. An album that isn't open yet
    // only tells how to open it.
    void ShowProgress() const {
        Blackboard* const album = GetAlbum();
        const bool isOpened = ReadValue<bool>(album, "isOpened");
        // A locked album counts as having no next reward, which hides the gift, the reward texts
        // and the collect button below in one go.
        Blackboard* const reward = isOpened ? GetNextReward() : nullptr;
        const int stars = ReadValue<int>(album, "albumStar"), most = ReadValue<int>(album, "albumStarMax"),
                  needed = ReadValue<int>(reward, "starNeed");
        // Capped at 1, so that 130 stars of 120 neither overfill the bar nor push the gift past
        // its end.
        const auto part = [most](int of) { return std::min(NumberUtils::GetShare(of, most), 1.0f); };
        SetActive("Lock", !isOpened);
        SetText("Lock/Text", DescribeAlbumLock(album));
        SetActive("Progress Bar", isOpened);
        Find("Progress Bar").SetFloat(part(stars));
        SetActive("Progress Bar/Gift", reward);
        auto& gift = *Find("Progress Bar/Gift").Get<Rectangle>();
        // Both anchors at one point tie the gift to a share of the bar's width, whatever that
        // width is: a reward at 60 of 120 stars sits in the middle. The zero position then puts it
        // exactly on that point.
        gift.SetAnchors({part(needed), 0.5f}, {part(needed), 0.5f});
        gift.SetAnchoredPosition({});
        SetActive("Next Reward", reward);
        // Stars beyond the goal aren't told: 70 stars for a reward at 50 are shown as 50 of 50.
        SetGlobalText("Next Reward/Text Stars", "MERGE_CARD_POPUP_ALBUM_PET_PROGRESS_TEXT", std::min(stars, needed),
                      needed);
        SetGlobalText("Next Reward/Text Gem", "MERGE_CARD_POPUP_PET_GEM_TEXT", ReadValue<int64_t>(reward, "rewardGem"));
        SetActive("Text Complete", isOpened && !reward);
        SetActive("Button Collect", reward);
        // The button is visible as long as a reward is left, but is enabled only once the stars
        // reach it.
        Find("Button Collect").SetBool(reward && stars >= needed);
    }

    Routine Collect() {
        Blackboard* const reward = GetNextReward();
        if (!reward) co_return;
        // Compares the nodes themselves, and before the request, while both still come from the
        // same list. The list can't be empty here, as the reward was found in it.
        const bool isLast = reward == ReadValue<BlackboardList>(GetAlbum(), "rewardList").back();
        SendClickInAlbum(isLast ? "album_complete_collect" : "album_progress_collect", GetContextId(), "album_detail");
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumRewardCollect,
                         {.rewardId = ReadValue<std::string>(reward, "rewardId"), .metaSessionId = GetContextId()},
                         {.apply = [](const MergeCardAlbumCollectRewardResponse& answer) {
                             TakeUserSync(answer);
                             TAKE_CARD_ALBUM(answer);
                             // Comes after TAKE_CARD_ALBUM so that it works from the album state
                             // just taken over.
                             UpdateSaveAlbumRewardAcquirable();
                         }});
        if (!answer) co_return;
        // Redrawn before the reward popup opens, so the album behind it already shows the next
        // reward.
        Show();
        GSManager::Play("Meta_CardAlbum_Collect_RewardGem");
        // The reward popup takes blackboard nodes, so the message is first written to this popup's
        // board and then read back as a node.
        ClientAPI2Blackboard::ReplaceChild(&Board(), "rewardResult", *answer->rewardResult);
        co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(
            sceneObject, BlackboardList{Read<Ref<Blackboard>>("rewardResult")}, false));
    }

    int place = 0;  // among the albums
};
DESCRIBE(PopupMergeCardPetMainController, PopupView)

// One card as large as the screen allows.
class PopupMergeCardPetCardMagnifyController : public PopupView {
    OBJECT(PopupMergeCardPetCardMagnifyController)

protected:
    void SetUp() override {
        Find("Card").Get<MergeCardGradeCardController>()->UpdateCard(Read<int>("cardIndex"));
        OnClick("Touch Area", &PopupView::Close);
    }
    void OnBack() override { Close(); }
};
DESCRIBE(PopupMergeCardPetCardMagnifyController, PopupView)

}
