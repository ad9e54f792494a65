#pragma once

#include "club/chat/screen/ChattingController.h"

namespace Korvane::Chat {

// The row of one line of the chat. What its template has of these, it fills: the date, the sender's name and picture,
// and for a line that couldn't be sent the buttons that send it again or drop it.
class TextBalloonBase : public ChatWidget {
    OBJECT(TextBalloonBase)

    bool usingProfile = false;  // it shows who has sent it

    void Refresh(const ChatLine& data);

protected:
    void SetUp() override;
    // What its kind shows of the line.
    virtual void RefreshContent() {}
    void SetUserName(const std::string& name) const { SetText("User Name Text", name); }

    ChatLine chatData;

private:
    void UpdateProfile();
    void ClickProfile();
};

}
