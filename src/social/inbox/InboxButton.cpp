#include "app/objects/MetaObjectUtils.h"
#include "state/inbox/Inbox.h"
#include "state/shop/Bucks.h"
#include "views/View.h"

namespace Korvane {

// The way into the inbox, with the number of items that wait there.
class InboxButton : public View {
    OBJECT(InboxButton)

protected:
    void SetUp() override {
        OnClick("", &InboxButton::Open);
        OnEvent("OnEnterInbox", &InboxButton::Open);
        OnMetaEvent("OnInboxChanged", &InboxButton::UpdateBadge);
        UpdateBadge();
    }

private:
    void Open() {
        if (!inbox) inbox = OpenPopup("Inbox Scene");
    }
    void UpdateBadge() const {
        using namespace BlackboardQueryUtils;
        MetaObjectUtils::UpdateBadge(Find("Badge Area"), false,
                                     static_cast<int>(GetInboxList().size() + GetBucksGiftList().size()));
    }

    Ref<SceneObject> inbox;
};
DESCRIBE(InboxButton, View)

}
