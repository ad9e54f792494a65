/*
 * Runs the popup as one coroutine, started by SetUp: for each pack from rewardIndex on it plays
 * the arrival, gets the cards, and shows them until something leads on. The buttons send events to
 * the popup's root and the coroutine waits for these by name, so a name must be the same where it
 * is sent and where it is awaited. Input comes from the blackboard, which also holds _isAuto from
 * one result to the next. A select pack that yields no card ends the loop early; either way the
 * save flag is cleared before the popup closes.
 */
#include "core/text/StringTableUtils.h"
#include "events/Trigger.h"
#include "meta/card_album/CardAlbum.h"
#include "meta/card_album/CardList.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "views/PopupView.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Common.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace ClientModels;
using namespace MergeCardUtils;
using BlackboardQueryUtils::ReadValue;

// Opens the packs of a reward, one after the other. The cards of most are drawn already; out of a select pack the
// player chooses one. After those of a letter it asks the inbox for the next one of their group.
class PopupMergeCardCardPackOpenController : public PopupView {
    OBJECT(PopupMergeCardCardPackOpenController)

    static constexpr float ARRIVAL_TIME = 0.6f, OPENING_TIME = 0.7f, AUTO_TIME = 3;

protected:
    void SetUp() override {
        isSelect = Read<RewardType>("rewardType") == RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK;
        isInbox = Read<bool>("isInboxCell", false);
        metaSessionId = Read<std::string>("metaSessionId", "");
        SetSaveCardPackOpen(true);
        for (const char* const part : {"Pack", "Selection", "Result"}) SetActive(part, false);
        OnClick("Selection/Button Cancel", [this] { Root().Send({"OnCancel"}); });
        OnClick("Result/Button Collect", [this] { Root().Send({"OnCollect"}); });
        OnClick("Result/Button Next", [this] { Root().Send({"OnNext"}); });
        OnClick("Result/Button Auto Open", [this] {
            Write("_isAuto", !Read<bool>("_isAuto", false));
            Root().Send({"OnAuto"});
        });
        OpenPacks();
    }
    // Presses what leads on.
    void OnBack() override {
        // The order decides when two are visible: on the last pack of a letter with more to come,
        // back presses Collect and not Next, so no further letter is opened.
        for (const char* const button : {"Selection/Button Cancel", "Result/Button Collect", "Result/Button Next"})
            if (Find(button).GetObject()->IsActiveInScene()) return Find(button).Click();
    }

private:
    Routine OpenPacks() {
        const auto packs = Read<BlackboardList>("earnCardList", {});
        const auto ids = Read<List<int>>("selectCardPackIdList", {});
        const int count = static_cast<int>(isSelect ? ids.size() : packs.size());
        // With 5 packs and a rewardIndex of 2 this opens packs 2, 3 and 4. An index at or past the
        // count opens none, and the popup closes.
        for (int pack = Read<int>("rewardIndex", 0); pack < count; ++pack) {
            co_await ShowPack();
            List<int> cards =
                isSelect ? co_await ChooseCard(ids[pack]) : ReadValue<List<int>>(packs[pack], "cardIndexList");
            // An empty list means "not taken" for a select pack alone; a drawn pack without cards
            // still gets its result screen.
            if (isSelect && cards.IsNone()) {
                EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"});  // the inbox has it again
                break;
            }
            co_await ShowCards(cards, count - pack - 1);
        }
        SetSaveCardPackOpen(false);
        Close();
    }

    Routine ShowPack() {
        SetActive("Result", false);
        // The enum's text does two jobs: it picks the child of Looks with the same name, and it
        // ends the key of the caption.
        const std::string type = isSelect
                                     ? Value(Read<MergeCardAlbumSelectCardPackType>("rewardInfo/cardPackType")).Text()
                                     : Value(Read<MergeCardAlbumNormalCardPackType>("rewardInfo/cardPackType")).Text();
        for (const Element& look : Find("Pack/Looks").GetChildren()) look.SetActive(look.GetObject()->name == type);
        SetActive("Pack/Text", type != "UNKNOWN");
        if (type != "UNKNOWN") SetGlobalText("Pack/Text", "MERGE_CARD_CARD_PACK_" + type);
        SetActive("Pack", true);
        GSManager::Play("Meta_CardAlbum_PackGet");
        co_await Seconds(ARRIVAL_TIME);
        GSManager::Play("Meta_CardAlbum_PackOpen");
        for (const Element& look : Find("Pack/Looks").GetChildren())
            if (look.IsActive()) look.Get<Animator>()->SetTrigger("Open");
        co_await Seconds(OPENING_TIME);
        SetActive("Pack", false);
    }

    // None when he gives the pack back, or can't have it: then it is in the inbox.
    Task<List<int>> ChooseCard(int packId) {
        const MergeCardAlbumCancelSelectCardPackRequest giveBack{.selectCardPackId = packId,
                                                                 .metaSessionId = metaSessionId};
        const auto offer = co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumSelectCardPackCardList,
                                        {.selectCardPackId = packId, .metaSessionId = metaSessionId});
        if (!offer) {  // he has been told why
            co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumSelectCardPackCancel, giveBack,
                         {.refusals = {{ClientModels::Error::MERGE_CARD_ALBUM_INVALID_SELECT_CARD_PACK_ID_ERROR}},
                          .unlisted = Unlisted::GoOn});
            co_return List<int>();
        }
        const List<int> cards = LeaveOutUnknown(offer->cardIndexList);
        // The field still holds the place from the offer before. Left alone, a new offer could
        // open with a card ticked already.
        ticked = -1;
        ShowOffer(cards);
        SetActive("Selection", true);
        List<int> chosen;
        // A select request without an answer leaves chosen empty, so the offer stays up and the
        // player can try again. The triggers are made anew for each round.
        while (chosen.IsNone()) {
            EventTrigger cancelled(this, "OnCancel"), taken(this, "OnGetCard");
            co_await WaitUntilTrigger(&cancelled, &taken);
            if (cancelled.IsTrigger()) {
                co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumSelectCardPackCancel, giveBack);
                break;
            }
            const auto answer = co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumSelectCardPackSelect,
                                             {.selectCardPackId = packId,
                                              .cardIndex = taken.EventData->value.To<int>(),
                                              .metaSessionId = metaSessionId},
                                             {.apply = [](const auto&) { AddCardCount(1); }});
            if (answer) chosen = {answer->cardIndex};
        }
        SetActive("Selection", false);
        co_return chosen;
    }

    // Redraws the whole offer after every tick, as the handler calls this method again. The
    // handler outlives this call and therefore holds its own copy of cards.
    void ShowOffer(const List<int>& cards) {
        std::vector<CardPlace> places;
        // The size before the push is the card's place: with ticked at 2 the third card is marked,
        // since two places are there by then.
        for (const int card : cards) places.push_back({.card = card, .isTicked = ticked == std::ssize(places)});
        const auto tick = [this, cards](int place) {
            // Tapping the ticked card again takes the tick away: 2 and then 2 gives -1, 2 and then
            // 0 gives 0.
            ticked = ticked == place ? -1 : place;
            GSManager::Play("Meta_CardAlbum_Card_Select");
            ShowOffer(cards);
        };
        Find("Selection/Cards").Get<CardList>()->ShowCards(std::move(places), Act<int>(tick));
        const Element button = Find("Selection/Button Get Card");
        button.SetBool(ticked >= 0);
        // What he takes is what was ticked as he pressed.
        const int card = ticked >= 0 ? cards[ticked] : -1;
        button.OnClick(Act<>([this, card] { Root().Send({"OnGetCard", 0, card}); }));
    }

    Routine ShowCards(List<int> cards, int others) {
        // Letters count just for a reward from the inbox. With 2 more packs here and 3 letters
        // after it, remaining is 5; for any other source it is 2.
        const int letters = isInbox ? Read<int>("_remainingCount", 0) : 0, remaining = others + letters;
        std::vector<CardPlace> places;
        for (const int card : LeaveOutUnknown(cards)) places.push_back({.card = card, .isNew = IsNewCard(card)});
        SetActive("Result", true);
        Find("Result/Cards").Get<CardList>()->ShowCards(std::move(places));
        SetActive("Result/Text Remaining", remaining > 0);
        SetGlobalText("Result/Text Remaining", "MERGE_CARD_PACKS_LEFT", remaining);
        SetActive("Result/Button Next", remaining > 0);
        // Before the last pack there is no Collect, and Next is the button that leads on. On the
        // last pack with letters left, both are shown.
        SetActive("Result/Button Collect", others == 0);
        SetActive("Result/Button Auto Open", isInbox && remaining > 0);
        GSManager::Play("Meta_CardAlbum_CardGet");

        // These two outlive the loop's rounds, so a press is kept while the auto switch is
        // handled. The trigger for OnAuto and the timer are made anew, which starts the 3 seconds
        // over at each switch.
        EventTrigger collected(this, "OnCollect"), next(this, "OnNext");
        while (!collected.IsTrigger() && !next.IsTrigger()) {
            const bool isAuto = isInbox && Read<bool>("_isAuto", false);
            Find("Result/Button Auto Open").Find("Check").SetActive(isAuto);
            EventTrigger changed(this, "OnAuto");
            TimerTrigger over(isAuto ? AUTO_TIME : INFINITY);
            co_await WaitUntilTrigger(&collected, &next, &changed, &over);
            if (over.IsTrigger()) break;
        }
        if (!metaSessionId.empty()) SendClientCardAlbumPopupBiEvent("ad_reward", "collect", "click", metaSessionId);
        // Collect ends the chain of letters. Next or the timer's end carries it on, once this
        // reward's own packs are used up.
        if (others == 0 && letters > 0 && !collected.IsTrigger())
            EventSender::SendEvent(GetCaller(), {"AcceptNextInboxItem", 0, Read<bool>("_isAuto", false)});
    }

    bool isSelect = false, isInbox = false;
    std::string metaSessionId;  // of the visit to the album, if it comes from there
    int ticked = -1;            // in the offer
};
DESCRIBE(PopupMergeCardCardPackOpenController, PopupView)

}
