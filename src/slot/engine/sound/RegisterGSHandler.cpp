#include "slot/engine/sound/GSHandlerList.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Makes the sounds of its scene known to the manager: those of a list, and those that stand on the blackboard itself.
class RegisterGSHandler : public Component {
    OBJECT(RegisterGSHandler)

    Ref<BlackboardHolder> gsHandler;
    Ref<GSHandlerList> source;

    void OnCreate() override {
        const auto& manager = GSManager::Instance();
        if (!manager) return;
        if (source)
            for (const auto& handler : source->handlers)
                gsHandler->GetBlackboard().SetValue(handler->handlerId, Value(handler));
        manager->handlers.push_back(gsHandler);
    }
};

// Where the authors of content keep their sounds.
class GSHandlersHelper : public Component {
    OBJECT(GSHandlersHelper)

    std::string googleSpreadSheetId;
    std::string tableName;
};

DESCRIBE(GSHandlerList, Asset, FIELDS(handlers))
DESCRIBE(RegisterGSHandler, Component, FIELDS(gsHandler, source))
DESCRIBE(GSHandlersHelper, Component, FIELDS(googleSpreadSheetId, tableName))

}
