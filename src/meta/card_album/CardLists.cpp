// The lists of the card album. A row of theirs shows several albums or cards.

#include "app/objects/MetaObjectUtils.h"
#include "meta/card_album/MergeCardAlbumData.h"
#include "state/Lists.h"
#include "state/metagames/MergeCards.h"
#include "views/list/ItemList.h"

namespace Korvane {

namespace {

// Both stand in the same list as card indices. Those count from 0, so a negative number can't be
// mistaken for a card.
constexpr int MERGE_CARD_EMTPY_CARD_INDEX = -1, MERGE_CARD_EXPAND_INDEX = -2;
constexpr size_t MERGE_CARD_TAB_CARD_LINE_MAX_COUNT = 5, MERGE_CARD_TAB_ALBUM_LINE_MAX_COUNT = 3,
                 MERGE_CARD_NEW_LINE_CARD_COUNT = 4, MERGE_CARD_DELETE_LINE_CARD_COUNT = 3,
                 MERGE_CARD_POPUP_PET_LINE_CARD_COUNT = 3;

// Only the last one may be shorter.
template <class T>
std::vector<List<T>> CutIntoRows(const List<T>& entries, size_t length) {
    std::vector<List<T>> rows;
    for (size_t index = 0; index < entries.size(); ++index) {
        // A new row begins at each multiple of length, which must not be 0. Seven entries at
        // length 3 begin rows at 0, 3 and 6, of 3, 3 and 1 entries. No entries give no rows, and
        // no row is ever empty.
        if (index % length == 0) rows.emplace_back();
        rows.back().push_back(entries[index]);
    }
    return rows;
}

}

// Fills itself when it starts, unless the album isn't known.
class CardAlbumList : public ItemList {
    OBJECT(CardAlbumList)

    void OnFirstFrame() override { CreateItemList(); }
    void CreateItemList() {
        if (MergeCardUtils::MergeCardAlbumInfo()) Fill();
    }

protected:
    // CreateItemList calls this only when the album is known, so an override may read its lists
    // without asking again.
    virtual void Fill() = 0;
};
DESCRIBE(CardAlbumList, ItemList, OPERATIONS(CreateItemList))

class Recycling_MergeCardTabAlbum : public CardAlbumList {
    OBJECT(Recycling_MergeCardTabAlbum)

    void RefreshItemList(std::string sessionId, int64_t event) {
        // Both are stored before the list is filled, since Draw passes them on to the rows.
        metaSessionId = std::move(sessionId);
        eventId = event;
        CreateItemList();
    }
    void OnFirstFrame() override {
        isInit = true;
        CreateItemList();
    }
    void OnEnable() override {
        // The list is filled anew whenever it is shown again. An enabling before the first frame
        // is left out, as OnFirstFrame fills the list anyway.
        if (isInit) CreateItemList();
    }

protected:
    void Fill() override { SetData(CutIntoRows(MergeCardUtils::AlbumInfoList(), MERGE_CARD_TAB_ALBUM_LINE_MAX_COUNT)); }
    void Draw(SceneObject& row, int index) const override {
        Tell(row, "RefreshCell", {data[index], metaSessionId, eventId});
    }

private:
    std::string metaSessionId;
    int64_t eventId = 0;
    bool isInit = false;
};
DESCRIBE(Recycling_MergeCardTabAlbum, CardAlbumList, OPERATIONS(RefreshItemList))

// The inventory with its empty places, and the button that expands it. A row of that button alone is of the second
// kind.
class Recycling_MergeCardTabCard : public CardAlbumList {
    OBJECT(Recycling_MergeCardTabCard)

    void RefreshItemList() { CreateItemList(); }
    void ScrollToLast() const { MoveToIndex(GetCount() - 1); }

protected:
    void Fill() override {
        using namespace MergeCardUtils;
        // The fillers are added to a copy, because the inventory itself must hold nothing but
        // cards.
        List<int> places = InventoryCardList().Copy();
        while (std::ssize(places) < InventorySize()) places.push_back(MERGE_CARD_EMTPY_CARD_INDEX);
        // The marker goes behind the empty places, so it is the last entry. With an inventory of
        // 10 it is the 11th and begins a third row alone; with 12 it is the third entry of that
        // row, behind two places.
        if (InventoryGemNeed() > MERGE_CARD_INVENTORY_NONE_EXPAND_GEM) places.push_back(MERGE_CARD_EXPAND_INDEX);
        // Badges are filled up to the number of places and cut at the same length, so that each
        // row finds its badges under its own index. They must be there before SetData, as Draw
        // reads them.
        List<bool> badges = GetSaveCardNewBadge();
        while (badges.size() < places.size()) badges.push_back(false);
        badgeData = CutIntoRows(badges, MERGE_CARD_TAB_CARD_LINE_MAX_COUNT);
        SetData(CutIntoRows(places, MERGE_CARD_TAB_CARD_LINE_MAX_COUNT));
    }
    // The first entry is enough to tell: nothing follows the marker, so a row that begins with it
    // holds nothing else. Reading it needs no check, since CutIntoRows makes no empty row.
    int GetKind(int index) const override { return data[index].To<List<int>>()[0] == MERGE_CARD_EXPAND_INDEX; }
    void Draw(SceneObject& row, int index) const override {
        Tell(row, "RefreshCell", {data[index], index, badgeData[index]});
    }

private:
    std::vector<List<bool>> badgeData;
};
DESCRIBE(Recycling_MergeCardTabCard, CardAlbumList, OPERATIONS(RefreshItemList, ScrollToLast))

// All cards of one album.
class Recycling_PopupMergeCardAlbumPet : public ItemList {
    OBJECT(Recycling_PopupMergeCardAlbumPet)

    void SetAlbumInfo(Ref<Blackboard> album, std::string sessionId, int64_t event) {
        // This only stores the values. If the first frame has passed already, RefreshItemList must
        // follow for the new album to show.
        albumInfoBB = album;
        metaSessionId = std::move(sessionId);
        eventId = event;
    }
    void OnFirstFrame() override { RefreshItemList(); }
    void RefreshItemList() {
        // Until an album is set, the list is left as it is, so a first frame that comes before
        // SetAlbumInfo does no harm.
        if (!albumInfoBB) return;
        const int album = BlackboardQueryUtils::ReadValue<int>(albumInfoBB, "albumIndex");
        SetData(
            CutIntoRows(MergeCardUtils::GetMergeCardAlbumCardDataList(album), MERGE_CARD_POPUP_PET_LINE_CARD_COUNT));
    }

protected:
    void Draw(SceneObject& row, int index) const override {
        Tell(row, "OnInit", {data[index], metaSessionId, eventId});
    }

private:
    Ref<Blackboard> albumInfoBB;
    std::string metaSessionId;
    int64_t eventId = 0;
};
DESCRIBE(Recycling_PopupMergeCardAlbumPet, ItemList, OPERATIONS(SetAlbumInfo, RefreshItemList))

class Recycling_PopupMergeCardDeleteCards : public CardAlbumList {
    OBJECT(Recycling_PopupMergeCardDeleteCards)

    Ref<Blackboard> popupBB;

protected:
    void Fill() override {
        // The cards alone, without the empty places and the expanding button that the tab adds.
        SetData(CutIntoRows(MergeCardUtils::InventoryCardList(), MERGE_CARD_DELETE_LINE_CARD_COUNT));
    }
    void Draw(SceneObject& row, int index) const override { Tell(row, "OnInit", {data[index], index, popupBB}); }
};
DESCRIBE(Recycling_PopupMergeCardDeleteCards, CardAlbumList, FIELDS(popupBB))

// The cards of a pack from which the player chooses one, in the popup's rows. The template that it names first stays.
class Recycling_PopupMergeCardSelect : public ItemList {
    OBJECT(Recycling_PopupMergeCardSelect)

    void RefreshItemList(List<List<int>> rows, std::string assetName, int cellsInRow, int chosenCard) {
        // These two are taken over even when the rows are refused below, and rows drawn from then
        // on get them.
        maxLineCellCount = cellsInRow;
        selectCardIndex = chosenCard;
        if (rows.IsNone() || assetName.empty()) return;
        // The template is made at most once. If it can't be made, the list is left without data,
        // and the next call tries again.
        if (Rows().templates.empty()) {
            SceneObject* const made = MetaObjectUtils::MakePrefab("mgmergecardalbumcommon", assetName, sceneObject);
            if (!made) return;
            // The made object serves as the pattern for the rows and must not show as one itself.
            made->SetActive(false);
            Rows().templates.emplace_back(made);
        }
        // The caller has cut the rows already, so they are used as they come.
        SetData(rows);
    }

protected:
    void Draw(SceneObject& row, int index) const override {
        Tell(row, "OnInit", {data[index], index, maxLineCellCount, selectCardIndex});
    }

private:
    int maxLineCellCount = 0, selectCardIndex = -1;
};
DESCRIBE(Recycling_PopupMergeCardSelect, ItemList, OPERATIONS(RefreshItemList))

// The last two are only for more rows than their popups have room for.

class Recycling_PopupNewCollectCards : public CardAlbumList {
    OBJECT(Recycling_PopupNewCollectCards)

    SceneEvent<> createAction;

protected:
    void Fill() override {
        auto rows = CutIntoRows(MergeCardUtils::AddedCollectedCardList(), MERGE_CARD_NEW_LINE_CARD_COUNT);
        // At 4 cards to a row, 8 cards fill two rows and the list stays empty, while a ninth
        // begins the third and all of them show here.
        if (rows.size() <= 2) rows.clear();
        SetData(rows);
        // Called for an emptied list as well, and after SetData, so that a listener finds the
        // final rows. It isn't called at all while the album isn't known.
        createAction();
    }
    void Draw(SceneObject& row, int index) const override { Tell(row, "OnInit", {data[index], 0.8f}); }
};
DESCRIBE(Recycling_PopupNewCollectCards, CardAlbumList, FIELDS(createAction))

class Recycling_PopupResultMergeCards : public CardAlbumList {
    OBJECT(Recycling_PopupResultMergeCards)

    SceneEvent<> createAction;

protected:
    void Fill() override {
        const BlackboardList merges = MergeCardUtils::MergeInfoList();
        // A row is one merge, so nothing is cut: three merges leave the list empty, and four show
        // here. The action below follows in both cases.
        SetData(merges.size() > 3 ? merges : BlackboardList());
        createAction();
    }
    void Draw(SceneObject& row, int index) const override { Tell(row, "OnInit", {data[index]}); }
};
DESCRIBE(Recycling_PopupResultMergeCards, CardAlbumList, FIELDS(createAction))

}
