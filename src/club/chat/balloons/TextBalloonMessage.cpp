/*
 * Shows the words of a line and lets the player report them. Holding the balloon toggles the
 * report button, and a click on that button asks for confirmation before the report is sent. Which
 * lines offer the button is kept in ChatMessenger by the id of the line, not in the row, so the
 * choice survives when the row is given another line.
 */
#include "analytics/BiEventUtils.h"
#include "app/popup/CommonPopups.h"
#include "club/chat/balloons/LongClickButton.h"
#include "club/chat/balloons/TextBalloonBase.h"
#include "core/host/Analytics.h"
#include "core/text/StringTableUtils.h"

namespace Korvane::Chat {

// Words, typed or ready-made. Another player's, when they are held, show a button that reports them.
class TextBalloonMessage : public TextBalloonBase {
    OBJECT(TextBalloonMessage)

protected:
    void SetUp() override {
        TextBalloonBase::SetUp();
        reportButton = Optional("Button Report");
        // A template without the button needs no hold either, so LongClickButton is looked up only
        // past this point.
        if (!reportButton) return;
        // A row is put away and taken again with every new line, so the screen does the waiting.
        reportButton.OnClick(Act<>([this] { Report(&Owner(), chatData); }));
        Find("Text Balloon").Get<LongClickButton>()->onLongClick.listeners.Add(Bind(this, &TextBalloonMessage::Toggle));
    }

    void RefreshContent() override {
        const std::string& words = chatData->GetMessage();
        // An empty text, such as a ready-made phrase this client doesn't know, shows as an
        // ellipsis instead of an empty balloon.
        SetText("Text Balloon/Chatting Text", words.empty() ? "…" : words);
        reportButton.SetActive(ChatMessenger::Instance()->IsReportable(chatData->chatPoll.id));
    }

private:
    void Toggle() {
        // In this channel a hold has no effect.
        if (Owner().GetCurrentChannelType() == ChannelType::VIP_DM) return;
        // A second hold takes the button away again, and that isn't counted as a click.
        const bool isOffered = !reportButton.IsActive();
        ChatMessenger::Instance()->SetReportable(chatData->chatPoll.id, isOffered);
        reportButton.SetActive(isOffered);
        if (isOffered) SendClick(Owner(), chatData->chatPoll, "click");
    }

    // Static, with the screen and the line as its own parameters: while the question is open the
    // row may be showing another line, and the report must still be about this one.
    static Routine Report(Ref<ChattingController> screen, ChatLine line) {
        SendClick(*screen, line->chatPoll, "report");
        const Value answer = co_await PopupView::AnswerOf(
            MetaPopupUtils::OpenYesNo(StringTableUtils::GetGlobalText("POPUP_CHAT_REPORT_CONTENT"), nullptr));
        // Any answer but yes ends here, with the button still offered.
        if (!answer.To<bool>()) co_return;
        SendClick(*screen, line->chatPoll, "popup");
        ChatMessenger& messenger = *ChatMessenger::Instance();
        // Withdrawn before the request goes out. The button itself disappears when the row is next
        // refreshed, and a failed report doesn't bring it back.
        messenger.SetReportable(line->chatPoll.id, false);
        messenger.RequestReportAsync(
            line->chatPoll, Bind(screen.Get(), &ChattingController::Refresh),
            [](const KorvaneHTTPError&) { GlobalErrorHandler::OpenAlertPopup("CHAT_ERROR_TRY_AGAIN"); });
    }

    // The action tells the steps apart: "click" when a hold brings up the button, "report" when it
    // is clicked, "popup" when the question is answered with yes.
    static void SendClick(const ChattingController& screen, const ChatPoll& poll, const char* action) {
        const auto room = ChatMetaManager::Instance()->DescribeRoom(screen.GetCurrentChannelType());
        Analytics::CustomEvent("client_click_chat_message",
                               Columns{{"target_user_id", poll.userId},
                                       {"message", ChatPollExtension::GetString(poll)},
                                       {"chat_type", room.chatType},
                                       {"language", BiEventUtils::NullIfEmpty(room.language)},
                                       {"chat_room_id", poll.channelId},
                                       {"action_type", action},
                                       {"chat_message_type", BiEventUtils::LowerName(poll.type)}});
    }

    Element reportButton;
};
DESCRIBE(TextBalloonMessage, TextBalloonBase)

}
