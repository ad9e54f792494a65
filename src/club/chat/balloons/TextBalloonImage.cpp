#include "club/chat/balloons/TextBalloonBase.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane::Chat {

// A picture, fitted into the balloon whatever its shape. A tap shows it large. The player's own has no address until
// the server's copy has come.
class TextBalloonImage : public TextBalloonBase {
    OBJECT(TextBalloonImage)

protected:
    void SetUp() override {
        TextBalloonBase::SetUp();
        OnClick("Text Balloon", &TextBalloonImage::OnClickImage);
    }

    void RefreshContent() override { ShowPlayerPicture(Find("Text Balloon/Image"), GetImageUrl()); }

private:
    const std::string& GetImageUrl() const { return chatData->chatPoll.data.As<ClientModels::ChatDataImage>()->url; }

    void OnClickImage() {
        if (!Find("Text Balloon/Image").IsActive()) return;
        if (const auto popup = OpenPopup("Popup Image Full"))
            ShowPlayerPicture(Element::Of(popup).Find("Image"), GetImageUrl());
    }
};
DESCRIBE(TextBalloonImage, TextBalloonBase)

}
