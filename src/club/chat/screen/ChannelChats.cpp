/*
 * Draws the tabs of the chat's screen and the controls that belong to a single channel. When the
 * current channel changes, the screen calls OnChannelChanged on each widget, and these compare it
 * with their own channelType to show or hide themselves. Taps go the other way, through Owner(),
 * which changes the channel or sends the line. Each SetUp only wires the buttons; what is visible
 * is settled by the next OnChannelChanged.
 */
#include "app/objects/MetaObjectUtils.h"
#include "club/chat/screen/ChattingController.h"
#include "engine/device/NativeSide.h"
#include "engine/text/Encoding.h"
#include "state/PlayerRecord.h"
#include "views/icons/MetaImageUtils.h"
#include "wire/messages/Club.h"

// The tabs of the chat's screen, and what it shows only for one channel.
namespace Korvane::Chat {

class ChatToggleTab : public ChatWidget {
    OBJECT(ChatToggleTab)

    ChannelType channelType = ChannelType::None;

    // A hidden channel loses its whole tab, while one that the player merely doesn't have keeps
    // the tab with its bool set to false.
    void OnChannelChanged(ChannelType current) override {
        const ChatMetaManager& manager = *ChatMetaManager::Instance();
        Root().SetActive(!manager.IsHideChannel(channelType));
        Root().SetBool(manager.IsValidate(channelType));
        SetActive("Mark", current == channelType);
    }

protected:
    void SetUp() override {
        OnClick("", [this] {
            // Choosing the current channel again would empty the list and load it anew, so that
            // tap is ignored.
            if (Owner().GetCurrentChannelType() != channelType) Owner().ChangeChannelType(channelType);
        });
    }
};
DESCRIBE(ChatToggleTab, ChatWidget, FIELDS(channelType))

// Shows its elements only while its channel is the current one.
class ChannelChatBase : public ChatWidget {
    OBJECT(ChannelChatBase)

    ChannelType channelType = ChannelType::None;
    std::vector<Ref<SceneObject>> activeElementList;

    void OnChannelChanged(ChannelType current) override {
        for (const auto& element : activeElementList) element->SetActive(current == channelType);
    }
};
DESCRIBE(ChannelChatBase, ChatWidget, FIELDS(channelType, activeElementList))

// The choice of the language, and for who leads a club the button that advertises it.
class ChannelChatGlobal : public ChannelChatBase {
    OBJECT(ChannelChatGlobal)

    Ref<SceneObject> clubPrButton;

    // The base class goes first with the common elements. Closing the language list here also ends
    // a choice of language, because ChangeGlobalChannel leads back to this method by way of
    // ChangeChannelType.
    void OnChannelChanged(ChannelType current) override {
        ChannelChatBase::OnChannelChanged(current);
        clubPrButton->SetActive(current == channelType && EnableClubPr());
        SetActive("Bottom Base/Language Select Base", false);
        SetGlobalText("Bottom Base/Button Language/Text", "CHAT_GLOBAL_LANGUAGE_TEXT",
                      ChatMetaManager::Instance()->GetGlobalChannelName());
    }

protected:
    void SetUp() override {
        InitLanguageButton();
        Element::Of(clubPrButton).OnClick(Act<>([this] {
            // His rank in the club may have changed since the button was shown, so it is checked
            // again, and a button that is out of date goes away instead of sending.
            if (EnableClubPr()) Owner().SendChatMessageClubPr();
            else clubPrButton->SetActive(false);
        }));
    }

private:
    // Runs once from SetUp and makes one cell for each language, in the order of
    // GetGlobalChannelInfos. The cell keeps its index by value, and that index is what
    // ChangeGlobalChannel expects.
    void InitLanguageButton() {
        const Element selector = Find("Bottom Base/Language Select Base");
        OnClick("Bottom Base/Button Language", [selector] { selector.SetActive(!selector.IsActive()); });
        const auto& channels = ChatMetaManager::Instance()->GetGlobalChannelInfos();
        for (int index = 0; index < std::ssize(channels); ++index) {
            SceneObject* const made =
                MetaObjectUtils::MakePrefab("Language List Cell", selector.Find("Content").GetObject());
            made->name = channels[index].channelName;
            Element::Of(made).Find("Text").SetText(channels[index].channelName);
            Element::Of(made).OnClick(Act<>([this, index] {
                // The language that is already on only closes the list, without a reload.
                if (index != ChatMetaManager::Instance()->GetGlobalChannelIndex()) Owner().ChangeGlobalChannel(index);
                else SetActive("Bottom Base/Language Select Base", false);
            }));
        }
    }

    bool EnableClubPr() const {
        using ClientModels::ClubAuthority;
        const auto authority = Read<ClubAuthority>("/clubAuthority", ClubAuthority::UNKNOWN);
        // Without a club, or as long as the record has no authority and UNKNOWN is read, the
        // answer is no.
        return BlackboardQueryUtils::GetMyClubId() != 0 &&
               (authority == ClubAuthority::LEADER || authority == ClubAuthority::COLEADER);
    }
};
DESCRIBE(ChannelChatGlobal, ChannelChatBase, FIELDS(clubPrButton))

// To his VIP host the player may send a picture, on a device that lets him pick one.
class ChannelChatDM : public ChannelChatBase {
    OBJECT(ChannelChatDM)

    Ref<SceneObject> sendImageButton;

    void OnChannelChanged(ChannelType current) override {
        ChannelChatBase::OnChannelChanged(current);
        // Without a native side there is nothing to pick a picture with, so the button stays
        // hidden even in its own channel.
        sendImageButton->SetActive(current == channelType && NativeSide::Current());
    }

protected:
    void SetUp() override { Element::Of(sendImageButton).OnClick(Act<>(&ChannelChatDM::PickImage)); }

private:
    // The picture arrives later through the callback, as raw bytes. They are turned into Base64
    // because the message carries the picture as a string.
    void PickImage() {
        constexpr int MOST_PIXELS = 1024;
        const auto send = [this](const std::string& bytes) {
            // He may have turned to another channel while he was picking it.
            if (Owner().GetCurrentChannelType() == channelType) Owner().SendChatMessageImage(ToBase64(bytes));
        };
        MetaImageUtils::GetImageFile(MOST_PIXELS, MOST_PIXELS, Act<const std::string&>(send),
                                     [] { Log::Info("Cancel Image Upload"); });
    }
};
DESCRIBE(ChannelChatDM, ChannelChatBase, FIELDS(sendImageButton))

}
