/*
 * Offers phrases and emoticons that go out with one tap, and locks their buttons for a while
 * afterwards. A tap calls a send method of the controller, which announces a line that isn't typed
 * text with OnPostChatMessage; the timer hears that and starts the rest. The time at which it ends
 * lies in the ChatMetaManager, outside the screen.
 */
#include "app/objects/MetaObjectUtils.h"
#include "club/chat/screen/ChattingController.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/CanvasGroup.h"

// The lines that are ready to be sent: phrases and emoticons.
namespace Korvane::Chat {

using ClientModels::EmojiChat;
using ClientModels::InstantChat;

class ChatEmoticonButton : public ChatWidget {
    OBJECT(ChatEmoticonButton)

    EmojiChat emojiChat = EmojiChat::EMOJI_CHAT_0;

protected:
    void SetUp() override {
        // The enum's values count from 1 and the list from 0, so value 1 shows the first emoticon.
        // A value outside the list makes at() throw.
        SetText("Text", ChatMetaManager::Instance()->emoticonList.at(static_cast<int>(emojiChat) - 1));
        OnClick("", [this] {
            Owner().SendChatMessageEmoji(emojiChat);
            Owner().Root().Find("Emoticon List Base").SetActive(false);
        });
    }
};
DESCRIBE(ChatEmoticonButton, ChatWidget, FIELDS(emojiChat))

class ChattingButtonArea : public ChatWidget {
    OBJECT(ChattingButtonArea)

    void OnChannelChanged(ChannelType) override { emoticonListBase.SetActive(false); }

protected:
    void SetUp() override {
        // Has to be found before the first OnChannelChanged, which hides it. It lies under the
        // screen's root, not below this widget.
        emoticonListBase = Owner().Root().Find("Emoticon List Base");
        emoticonListBase.Find("Background Button").OnClick(Act<>([this] { emoticonListBase.SetActive(false); }));
        OnClick("Button Emoticon", &ChattingButtonArea::ShowEmoticons);
        SetUpPhrases("Button Hi", InstantChat::INSTANT_CHAT_0_0, InstantChat::INSTANT_CHAT_0_4);
        SetUpPhrases("Button Congrate", InstantChat::INSTANT_CHAT_1_0, InstantChat::INSTANT_CHAT_1_4);
        SetUpPhrases("Button Thank You", InstantChat::INSTANT_CHAT_2_0, InstantChat::INSTANT_CHAT_2_2);
    }

private:
    void SetUpPhrases(std::string_view button, InstantChat first, InstantChat last) {
        OnClick(button, [this, first, last] {
            // Picks one phrase from first to last, both included, hence the + 1. This relies on
            // the enum's values between them having no gaps.
            const int chosen = Random::Range(static_cast<int>(first), static_cast<int>(last) + 1);
            Owner().SendChatMessageInstant(static_cast<InstantChat>(chosen));
        });
    }

    void ShowEmoticons() {
        emoticonListBase.SetActive(true);
        SceneObject* const grid = emoticonListBase.Find("Emoticons").GetObject();
        const size_t count = ChatMetaManager::Instance()->emoticonList.size();
        // The buttons are made at the first opening. Later the grid already has its children, so
        // the loop starts at the count and adds nothing.
        for (size_t made = grid->GetChildren().size(); made < count; ++made) {
            auto* const button = MetaObjectUtils::MakePrefab<ChatEmoticonButton>("Chatting Button Emoticon", grid);
            button->sceneObject->name = fmt::format("Emoticon {}", made);
            // Has to be set before InitProperty, since SetUp reads it for the text. The screen
            // initialised its widgets before these existed, so they are initialised by hand.
            button->emojiChat = static_cast<EmojiChat>(made + 1);
            button->InitProperty();
        }
    }

    Element emoticonListBase;
};
DESCRIBE(ChattingButtonArea, ChatWidget)

// After each such line the buttons below it rest for as long as the server wants.
class ChattingButtonCoolTimer : public ChatWidget {
    OBJECT(ChattingButtonCoolTimer)

protected:
    void SetUp() override {
        OnMetaEvent("OnPostChatMessage", [this](const EventData& event) {
            // The event brings the time of sending in seconds, and the server's pause is in
            // milliseconds: sent at 100 with a pause of 3000, the buttons open again at 103.
            UnLockTime() = event.value.To<float>() + Read<int>("/instantMessageCooltime", 0) / 1000.0;
            RefreshInteractable();
        });
        // A screen that is opened again during the rest takes up what is left of it.
        RefreshInteractable();
    }

private:
    static double& UnLockTime() { return ChatMetaManager::Instance()->screenMemory.unLockTime; }

    Routine RefreshInteractable() {
        const auto left = static_cast<float>(UnLockTime() - World::Current().clock.realTime);
        // Covers the initial -1 as well, so nothing is locked before the first such line.
        if (left <= 0) co_return;
        Get<CanvasGroup>()->SetInteractable(false);
        co_await RealSeconds(left);
        Get<CanvasGroup>()->SetInteractable(true);
    }
};
DESCRIBE(ChattingButtonCoolTimer, ChatWidget)

}
