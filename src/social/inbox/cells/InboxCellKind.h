#pragma once

#include "engine/time/Routine.h"
#include "state/inbox/InboxCellData.h"

namespace Korvane {

class InboxRectController;

// What one kind of entry has of its own. Without a step it does what a plain message does.
struct InboxCellKind {
    // Who accepts the entry: it has the entry and the server's answer, and is the caller of all popups.
    using Agent = Ref<InboxRectController>;

    // Null, with an error, for one that is unknown.
    static const InboxCellKind* Of(Blackboard& entry);

    const char* button = "OK";  // behind "INBOX_ITEM_BUTTON_"
    InboxIconType icon = InboxIconType::WEB_IMAGE;
    InboxButtonType buttonType = InboxButtonType::ACCEPT;
    InboxCellData::DisappearType disappearType = InboxCellData::NOTHING;
    bool useWarningColor = false;
    bool quotesPlayers = false;  // its text has another player's words in it, and so no places to fill

    void (*describe)(InboxCellData& cell) = nullptr;
    // Before the server is asked. False leaves the entry where it is.
    Task<bool> (*checkExtra)(Agent agent) = nullptr;
    Routine (*onAcceptSuccess)(Agent agent) = nullptr;
};

// None, with an error, for a kind that this client doesn't know.
std::optional<InboxCellData> DescribeInboxEntry(Blackboard& entry, int groupCount = 1,
                                                StringTableType table = StringTableType::Global);

// Those with files of their own.
extern const InboxCellKind InboxCellDataReward, InboxCellDataHogDeal, InboxCellDataDidaRuvevozDeal;

// Tells the player of a game that is under construction.
Task<bool> InboxCellCheckGameCoroutine(InboxCellKind::Agent agent);

}
