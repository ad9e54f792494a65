#pragma once

#include "club/chat/screen/ChattingController.h"
#include "views/list/RecyclingList.h"

namespace Korvane::Chat {

// The lines of a channel, as balloons in a list. One that comes or goes near the end costs the same however many there
// are. Pulled down beyond its first line, it asks for older ones.
class ChattingArea : public ChatWidget {
    OBJECT(ChattingArea)

    Ref<SceneObject> balloons;  // has a template below it for each name that a line may ask for
    float refreshHeight = 50;   // how far that pull has to go

    const ChatLines& GetChatDataList() const { return chatDataList; }

    void ScrollToLastAndRefresh(ChatLines lines);
    // The same lines with older ones before them. The one that was first stays on top.
    void ScrollToFirstAndRefresh(ChatLines lines);
    void InsertMyChatItem(const ChatLine& line);
    // It follows them only if it shows its end.
    void InsertPollChat(const ChatLines& lines);
    // False for one that it doesn't have.
    bool RemoveItem(const ChatLine& line);
    // In place of those that show, as the player ignores others now.
    void ShowOthers(ChatLines lines);

protected:
    void SetUp() override;

private:
    void InsertItem(const ChatLine& line);
    void MoveToLast() { list->ScrollTo(list->GetItemCount() - 1, 1, 1); }
    bool IsAtEnd() const;
    void OnPulled(double beyond);

    int GetKind(int index) const;
    bool IsUserFirstChatPoll(int index) const;
    bool BeginsDay(int index) const;

    Ref<RecyclingList> list;
    std::map<std::string, int> kinds;  // by the templates' names
    ChatLines chatDataList;
};

}
