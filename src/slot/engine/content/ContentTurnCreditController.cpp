/*
 * Listens on the credit channel while enabled and hands the turn's win to the ContentTurnCredit
 * beside it. The event says only how to show it; the amounts are read from the turn at that
 * moment, so they must be written before the event goes out.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/events/MessageDispatcher.h"
#include "engine/object/SceneObject.h"
#include "slot/engine/content/ContentTurnCredit.h"

namespace RedoDoror {

namespace {

// Shows what the turn has won on the text beside it when "UpdateTurnCredit" comes: at once if the event carries true,
// counting up if it carries false.
class ContentTurnCreditController : public Component {
    OBJECT(ContentTurnCreditController)

    static constexpr std::string_view ON_CREDIT_EVENT = "OnCreditEvent";
    static constexpr std::string_view turnPath = "./turn";
    static constexpr std::string_view betCreditPath = "./turn/totalBetCredit", turnCreditPath = "./turn/earnCredit";

    void OnEnable() override {
        MessageDispatcher::Register(ON_CREDIT_EVENT, Bind(this, &ContentTurnCreditController::OnCreditEvent));
    }
    void OnDisable() override {
        MessageDispatcher::UnRegister(ON_CREDIT_EVENT, Bind(this, &ContentTurnCreditController::OnCreditEvent));
    }

private:
    void OnCreditEvent(const EventData& event) {
        const bool* const isFast = event.value.As<bool>();
        // The count's own "UpdatedTurnCredit" comes back on this channel and is dropped here, as
        // is a value that isn't a bool. The turn is checked before GetOrCreateVariable() is used
        // on paths below it.
        if (event.name != "UpdateTurnCredit" || !isFast || !BlackboardUtils::FindVariable(nullptr, turnPath)) return;
        const int64_t unitCredit = BlackboardUtils::GetOrCreateVariable<int64_t>(betCreditPath).Or(0);
        const int64_t targetCredit = BlackboardUtils::GetOrCreateVariable<int64_t>(turnCreditPath).Or(0);
        auto* const creditText = Get<ContextElement>();
        const Ref<ContentTurnCredit> contentTurnCredit = Get<ContentTurnCredit>();
        if (*isFast) contentTurnCredit->SetCredit(creditText, targetCredit);
        else contentTurnCredit->UpdateCredit(creditText, unitCredit, targetCredit);
    }
};
DESCRIBE(ContentTurnCreditController, Component)

}

}
