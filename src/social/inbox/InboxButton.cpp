/*
 * Opens the inbox and keeps the number on its badge current. Game events and certain long poll
 * messages make it load the inbox again, but only while its own popup isn't open, and each load
 * ends in UpdateBadge.
 */
#include "app/objects/MetaObjectUtils.h"
#include "app/requests/InboxUtils.h"
#include "events/EventChannel.h"
#include "state/inbox/Inbox.h"
#include "state/shop/Bucks.h"
#include "views/View.h"
#include "wire/enums/Session.h"

namespace Korvane {

// The way into the inbox, with the number of items that wait there.
class InboxButton : public View {
    OBJECT(InboxButton)

protected:
    void SetUp() override {
        OnClick("", &InboxButton::Open);
        OnEvent("OnEnterInbox", &InboxButton::Open);
        // InboxController sends this whenever it refreshes, so the badge also follows while the
        // popup is open and Reload does nothing.
        OnMetaEvent("OnInboxChanged", &InboxButton::UpdateBadge);
        for (const char* const sender : {"OnCollectCommonRewards", "OnLeaveClubSuccess", "OnMetaGameOver"})
            OnMetaEvent(sender, &InboxButton::Reload);
        OnEvent(LONG_POLL.name, ANY_EVENT_NAME, [this](const EventData& event) {
            using enum ClientModels::PollType;
            // A message without an "__event__" counts as UNKNOWN and is passed over.
            const auto type = BlackboardQueryUtils::ReadValue(event.value.To<Ref<Blackboard>>(), "__event__", UNKNOWN);
            if (type == SOCIAL_CREDIT || type == TOURNAMENT_END) Reload();
        });
        UpdateBadge();
    }

private:
    void Open() {
        // Kept so that a second click, or OnEnterInbox during an open inbox, doesn't open another.
        if (!inbox) inbox = OpenPopup("Inbox Scene");
    }
    // Something may have come there. The open inbox asks by itself.
    void Reload() {
        if (!inbox) InboxUtils::Load(Act<>(&InboxButton::UpdateBadge)).Start();
    }
    void UpdateBadge() const {
        using namespace BlackboardQueryUtils;
        // Entries and bucks gifts are counted together: 3 entries and 2 gifts show 5.
        MetaObjectUtils::UpdateBadge(Find("Badge Area"), false,
                                     static_cast<int>(InboxList().size() + GetBucksGiftList().size()));
    }

    Ref<SceneObject> inbox;
};
DESCRIBE(InboxButton, View)

}
