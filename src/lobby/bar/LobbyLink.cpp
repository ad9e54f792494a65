#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "views/View.h"

namespace Korvane {

// A button that leads to a scene of the lobby's bundle. A server may list a feature whose scene this client doesn't
// have: then the button says so, or stays away.
class LobbyLink : public View {
    OBJECT(LobbyLink)

    std::string scene;
    std::string event;  // on "OnMetaUIEvent", for who opens the scene; without one it opens as a popup
    bool staysAway = false;

protected:
    void SetUp() override {
        if (staysAway && !HasScene()) sceneObject->SetActive(false);
        OnClick("", [this] {
            if (!HasScene()) ShowMessage(StringTableUtils::GetGlobalText("LOBBY_FEATURE_MISSING"));
            else if (event.empty()) OpenPopup(scene);
            else EventSender::SendGlobalMetaEvent({event});
        });
    }

private:
    bool HasScene() const { return MetaObjectUtils::ExistPrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), scene); }
};
DESCRIBE(LobbyLink, View, FIELDS(scene, event, staysAway))

}
