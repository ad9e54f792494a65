/*
 * Fills the cells of the inbox from its entries and updates the shared inbox when an entry is
 * accepted, watched or removed. SetInboxBB describes an entry once, then writes the result both to
 * the graph's variables and to the cell itself; MakeInboxIconObject builds the icon from the type
 * and address found there. After an accept, RemoveAcceptInboxItem drops the entry, or
 * UpdateGroupRewardInfo moves the cell on to another of the same group. GetRestOfInboxGroup finds
 * those others.
 */
#include "core/text/StringUtility.h"
#include "core/text/TextsFrom.h"
#include "engine/motion/animator/Animator.h"
#include "events/EventSender.h"
#include "graph/GraphOwner.h"
#include "social/inbox/cells/InboxCellKind.h"
#include "social/inbox/cells/InboxIcons.h"
#include "state/inbox/Inbox.h"
#include "state/rules/NumberUtils.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "views/list/RecyclingList.h"
#include "wire/enums/Inbox.h"

// The cells of the inbox, and what becomes of their entries.
namespace Korvane::MetaTasks {

using InboxIcon = InboxCellData::IconType;

namespace {

// The other entries of the inbox that share a row with it.
BlackboardList GetRestOfInboxGroup(Blackboard* entry) {
    const auto groupId = ReadValue<Text>(entry, "groupId");
    const auto id = ReadValue<int64_t>(entry, "id");
    auto rest = BlackboardList::Empty();
    // Entries without a group have the same empty groupId, so without this line they would count
    // as one group.
    if (groupId.empty()) return rest;
    for (Blackboard* const other : InboxList())
        if (ReadValue<Text>(other, "groupId") == groupId && ReadValue<int64_t>(other, "id") != id)
            rest.push_back(other);
    return rest;
}

}

ACTION(SetInboxBB, "Set Inbox BB", Board inboxInfoBB, Color defaultColor, Color defaultGradientColor,
       Color warningColor, Color warningGradientColor, StringTableType tableType, Out<Text> saveButtonText,
       Out<Text> saveIconText, Out<Text> saveMessage, Out<Text> saveExpireText, Out<Text> imageUrl, Out<int> saveGameID,
       Out<int> bonusTag, Out<int> saveAsEventID, Out<int64_t> saveAsEventNumerator, Out<bool> isInboxBanner,
       Out<InboxIcon> iconType, Out<InboxBannerTypes> inboxBannerType, Out<InboxTypes> inboxType) {
    BlackboardUtils::SetOrCreateValue(inboxInfoBB, "graphOwner", self.sceneObject->Get<GraphOwner>());
    // The entry itself counts too: with 2 others in its group the count is 3.
    const int groupCount = static_cast<int>(GetRestOfInboxGroup(inboxInfoBB).size()) + 1;
    // If the entry cannot be described, a default InboxCellData stands in, and the outputs and the
    // cell are still written.
    const auto entry = DescribeInboxEntry(*inboxInfoBB, groupCount, tableType).value_or(InboxCellData());
    saveExpireText = entry.GetInboxExpireText();
    saveIconText = entry.iconText;
    imageUrl = entry.iconUrl;
    saveGameID = entry.gameId;
    bonusTag = entry.bonusTag == BonusTag::UNKNOWN ? -1 : static_cast<int>(entry.bonusTag);
    saveAsEventID = entry.eventId;
    // Without an event the numerator equals the denominator, which makes a ratio of 1.
    saveAsEventNumerator = entry.eventId != 0 ? entry.eventNumerator : NumberUtils::GetGlobalDenominator();
    iconType = entry.iconType;

    bool warns = false;
    // Only one of the two type outputs is written, and the other keeps its old value, so
    // isInboxBanner has to be checked before either is read. A banner does not take the warning
    // colours.
    if ((isInboxBanner = IsInboxBanner(inboxInfoBB)))
        inboxBannerType = ReadValue<InboxBannerTypes>(inboxInfoBB, "inboxBannerType");
    else warns = (inboxType = ReadValue<InboxTypes>(inboxInfoBB, "type")) == InboxTypes::MESSAGE_WARNING;

    const bool isSale = entry.buttonType == InboxButtonType::REDEEM;
    const Element cell = RootOf(self), button = cell.Find(isSale ? "Button Redeem" : "Button Accept");
    cell.Find("Cell Base").SetColor(warns ? warningColor : defaultColor);
    cell.Find("Cell Base/Cell Gradient").SetColor(warns ? warningGradientColor : defaultGradientColor);
    cell.Find("Text Message").SetText(saveMessage = entry.text);
    // One button is switched off and the other on, so the outcome does not depend on what the cell
    // showed before.
    cell.Find(isSale ? "Button Accept" : "Button Redeem").SetActive(false);
    button.SetActive(true);
    button.Find("Text").SetText(saveButtonText = entry.buttonText);
    MetaContextElementUtils::SetClickable(button, {"OnAccept"}, cell);
};

ACTION(MakeInboxIconObject, "", InboxIcon iconType, Text imageUrl, Out<ObjectRef> saveAs, Out<bool> isLoaded,
       StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    // The old icon is discarded while saveAs still refers to it; the next line overwrites that
    // reference.
    Discard(saveAs);
    saveAs = InboxUtils::MakeInboxIcon(RootOf(self), iconType, ReadValue<Board>(self.board, "inboxInfo"));
    if (iconType != InboxIcon::WEB_IMAGE) return;
    // Cleared before the request, so that an answer that comes at once is not overwritten. For
    // other icon types isLoaded is not touched.
    isLoaded = false;
    Element::Of(saveAs.Get()).SetWebImage(imageUrl, [isLoaded] { isLoaded = true; });
};

// What flies out of an accepted entry: nothing, coins, or VIP points.
ACTION(GetInboxDisappearType, "{0} = Get Inbox DisappearType", Out<int> saveAs, Board inboxInfoBB) {
    saveAs = DescribeInboxEntry(*inboxInfoBB).value_or(InboxCellData()).disappearType;
};

ACTION(GetInboxItemFromType, "{0} = get first type {1}", Out<BlackboardList> saveAs, InboxTypes type) {
    saveAs = GetBlackboardInboxInfoFromType(type);
};

// Rewards of one group share a row, which goes with the last of them.
ACTION(RemoveAcceptInboxItem, "Remove Accept Inbox Item") {
    const auto entry = BlackboardUtils::FindValue<Board>(self.board, "_currentInboxInfo");
    // Needs _currentInboxInfo on the board. The id is read before anything is removed; then the
    // row goes, then the entry, and then the sum to collect is updated. The event comes last, so
    // that its listeners find the new state.
    const auto id = entry->GetValue<int64_t>("id");
    const Value row[] = {id};
    Call(self.Need<RecyclingList>(), "RemoveItemFromID", row);
    RemoveInboxItem(id);
    UpdateCollectAllCredit();
    EventSender::SendGlobalEvent({"RefreshInboxItem"});
};

ACTION(RemoveInboxItem, "Remove Inbox Item {0}", int64_t removeInboxID) {
    RemoveInboxItem(removeInboxID);
    UpdateCollectAllCredit();
};

ACTION(RemoveInboxBannerItem, "Remove Inbox Banner Item {0}", int64_t removeInboxID) {
    RemoveInboxBannerItem(removeInboxID);
    // A banner is also recorded as watched, which the removal of other entries does not do.
    SetWatchedInboxBannerItem(removeInboxID);
};

ACTION(RemoveWatchedItemFromItemList, "Remove Watched Item From List {0}", BlackboardList itemList) {
    RemoveWatchedInboxItem(itemList);
};
ACTION(ApplyUsableInboxItemList, "Apply inbox item list{0}", BlackboardList itemList) {
    SetUsableInboxItemList(itemList);
};
CONDITION(CheckUsableInboxItem, "Check Usableinbox item {0}", int64_t itemID) { return IsUsableInboxItem(itemID); };

// One of a group is taken: its cell goes on to the next.
ACTION(UpdateGroupRewardInfo, "Update Group Reward Info", Out<Board> inboxInfo) {
    const Board entry = inboxInfo.Get();
    if (ReadValue<Text>(entry, "groupId").empty()) {
        // Without a group there is no entry to move on to, so the cell only plays its exit and
        // inboxInfo stays.
        if (Animator* const animator = self.sceneObject->Get<Animator>()) animator->SetTrigger("Disappear");
        return;
    }
    const BlackboardList rest = GetRestOfInboxGroup(entry);
    const int left = static_cast<int>(rest.size());
    if (left > 0) inboxInfo = rest[0];
    Text message =
        GetGlobalText("INBOX_ITEM_TEXT_MESSAGE", {entry->GetValue<Text>("title"), entry->GetValue<Text>("message")});
    // The count leaves out the entry just taken: a group of 3 gives 2. For the last one it is 0,
    // and inboxInfo stays unchanged.
    StringUtility::ReplaceAll(message, "{group_count}", GetGlobalText("INBOX_ITEM_SCRATCHER_GROUP", {left}));
    BlackboardUtils::SetOrCreateValue(self.board, "_message", message);
    RootOf(self).Optional("Text Message").SetText(message);
};

}
