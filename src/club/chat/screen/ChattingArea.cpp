/*
 * Holds the lines of the shown channel in chatDataList and keeps a recycling list in step with
 * them. The list knows only indexes: it asks GetKind which template an index needs and calls draw
 * to fill it. So chatDataList has to be changed before the list is told, and both by the same
 * lines. New lines are put in by their order, not simply at the end.
 */
#include "club/chat/screen/ChattingArea.h"

#include "club/chat/balloons/TextBalloonBase.h"
#include "club/chat/messenger/ChatStrategyMeta.h"
#include "state/rules/TimeUtils.h"
#include "state/social/IgnoredUsers.h"

namespace Korvane::Chat {

void ChattingArea::SetUp() {
    list = Find("List").Get<RecyclingList>();
    // Each template's place in list->templates is stored under its name, so the two have to grow
    // together. GetKind looks the name up with at(), which throws for a name without a template.
    for (const auto& balloon : balloons->GetChildren()) {
        kinds[balloon->name] = static_cast<int>(list->templates.size());
        list->templates.emplace_back(balloon.get());
    }
    const auto draw = [this](TextBalloonBase& balloon, int index) {
        chatDataList[index]->showDateTime = BeginsDay(index);
        balloon.Refresh(chatDataList[index]);
    };
    list->SetItems<TextBalloonBase>(0, draw, Bind(this, &ChattingArea::GetKind));
    list->onPulled.listeners.Add(Bind(this, &ChattingArea::OnPulled));
}

void ChattingArea::ScrollToLastAndRefresh(ChatLines lines) {
    chatDataList = std::move(lines);
    for (const ChatLine& line : chatDataList) line->isNew = false;
    list->ResetItems(chatDataList.size());
    MoveToLast();
}

void ChattingArea::ScrollToFirstAndRefresh(ChatLines lines) {
    // Looks up where the line that was first stands now. With 20 older lines before it that is
    // index 20, and the list moves there, so the player keeps his place.
    const auto top = chatDataList.empty() ? 0 : std::ranges::find(lines, chatDataList.front()) - lines.begin();
    chatDataList = std::move(lines);
    list->ResetItems(chatDataList.size());
    list->MoveToIndex(static_cast<int>(top));
}

void ChattingArea::InsertMyChatItem(const ChatLine& line) {
    InsertItem(line);
    MoveToLast();
}

void ChattingArea::InsertPollChat(const ChatLines& lines) {
    // Has to be asked before the lines go in, as they add to what remains below and could make the
    // end look far away.
    const bool follows = IsAtEnd();
    for (const ChatLine& line : lines)
        if (!BlackboardQueryUtils::IsIgnoreUserID(line->chatPoll.userId)) InsertItem(line);
    if (follows) MoveToLast();
}

void ChattingArea::InsertItem(const ChatLine& line) {
    // Searches from the end, where new lines nearly always belong. With ids 3 and 5 and a failed 4
    // in the list, a new 6 passes the failed one and lands at index 2.
    auto index = static_cast<int>(chatDataList.size());
    while (index > 0 && ChatStrategyMeta::ComesBefore(line, chatDataList[index - 1])) --index;
    chatDataList.insert(chatDataList.begin() + index, line);
    list->InsertItems(index, 1);
}

bool ChattingArea::RemoveItem(const ChatLine& line) {
    // Searches from the end too. The reverse distance less one is the index: the last of 10 lines
    // gives 10 - 1 = 9, and a line that isn't there gives 0 - 1 = -1.
    const auto index =
        static_cast<int>(chatDataList.rend() - std::find(chatDataList.rbegin(), chatDataList.rend(), line)) - 1;
    if (index < 0) return false;
    chatDataList.erase(chatDataList.begin() + index);
    list->RemoveItems(index, 1);
    return true;
}

void ChattingArea::ShowOthers(ChatLines lines) {
    if (lines == chatDataList) return;
    const bool follows = IsAtEnd();
    chatDataList = std::move(lines);
    list->ResetItems(chatDataList.size());
    if (follows) MoveToLast();
}

// Within its last twentieth, but a long chat has more in that than the player would have missed.
bool ChattingArea::IsAtEnd() const {
    constexpr double SHARE = 0.05, LEAST = 1, MOST = 200;
    // What is scrolled and what remains make up the whole way. Of 1000 a remainder below 50 counts
    // as the end, of 10 one below 1, and of 10000 one below 200.
    const double remaining = list->GetRemaining();
    return remaining < std::clamp(SHARE * (list->GetScrolled() + remaining), LEAST, MOST);
}

// A room has no past.
void ChattingArea::OnPulled(double beyond) {
    // Beyond is negative above the first line, so with a refreshHeight of 50 the pull has to reach
    // -50.
    if (beyond <= -refreshHeight && Owner().GetCurrentChannelType() != ChannelType::Game) Owner().RequestRecentAsync();
}

int ChattingArea::GetKind(int index) const {
    return kinds.at(chatDataList[index]->GetAssetName(IsUserFirstChatPoll(index)));
}

// A line opens a group if it is the first, begins a day or has another sender than the one before
// it. GetAssetName gets this and may choose another template.
bool ChattingArea::IsUserFirstChatPoll(int index) const {
    return index == 0 || BeginsDay(index) ||
           chatDataList[index - 1]->chatPoll.userId != chatDataList[index]->chatPoll.userId;
}

// Only the chat with the VIP host goes on over days.
bool ChattingArea::BeginsDay(int index) const {
    if (Owner().GetCurrentChannelType() != ChannelType::VIP_DM) return false;
    // The ids serve as timestamps here. A failed line at the end may be older than the one before
    // it, and since only a later day counts, it begins none.
    const auto dayOf = [this](int at) { return TimeUtils::TimestampToDays(chatDataList[at]->chatPoll.id); };
    return index == 0 || dayOf(index) > dayOf(index - 1);
}

DESCRIBE(ChattingArea, ChatWidget, FIELDS(balloons, refreshHeight))

}
