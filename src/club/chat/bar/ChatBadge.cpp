/*
 * Adds up the unread lines of the listed channels and shows the sum as a badge. It listens to
 * ChatMetaManager while it is enabled and recounts on every change, but draws nothing until SetUp
 * has run.
 */
#include "app/objects/MetaObjectUtils.h"
#include "club/chat/messenger/ChatMetaManager.h"
#include "views/View.h"

namespace Korvane::Chat {

// How many lines of some channels the player hasn't read.
class ChatBadge : public View {
    OBJECT(ChatBadge)

    std::vector<ChannelType> listenChannelTypes;

    void OnEnable() override {
        View::OnEnable();
        if (const auto& manager = ChatMetaManager::Instance())
            manager->SubscribeMessageChangeListener(Bind(this, &ChatBadge::RefreshCount));
        // Changes made while the badge was disabled weren't heard, so it counts again. Before
        // SetUp this is left out, as SetUp does the first count.
        if (isInit) RefreshCount();
    }
    void OnDisable() override {
        View::OnDisable();
        // Must bind the same object and method as in OnEnable, for that is how the listener is
        // told apart.
        if (const auto& manager = ChatMetaManager::Instance())
            manager->UnsubscribeMessageChangeListener(Bind(this, &ChatBadge::RefreshCount));
    }

    void RefreshCount() {
        const ChatMetaManager* const manager = ChatMetaManager::Instance();
        if (!manager || !isInit) return;
        const bool countsGlobal = !Read<bool>("/values/misc/REMOVE_GLOBAL_CHAT_NOTI", false);
        int count = 0;
        // The setting takes just the global channel out of the sum; the others count regardless.
        for (const ChannelType type : listenChannelTypes)
            if (countsGlobal || type != ChannelType::Global) count += manager->GetUnreadMessageCount(type);
        // Redraws only on a change: from 3 to 3 nothing happens, from 3 to 0 the badge is updated.
        // As shown starts at 0, a first count of 0 draws nothing.
        if (std::exchange(shown, count) != count) MetaObjectUtils::UpdateBadge(Root(), false, count);
    }

protected:
    void SetUp() override {
        isInit = true;
        RefreshCount();
    }

private:
    bool isInit = false;
    int shown = 0;
};
DESCRIBE(ChatBadge, View, FIELDS(listenChannelTypes), OPERATIONS(RefreshCount))

}
