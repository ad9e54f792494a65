/*
 * Lets a graph open a popup of a given type or the promotion shop; both actions hand back the
 * coroutine of the opening, started on the caller's scene object.
 */
#include "shop/iam/FollowUps.h"
#include "tasks/MetaTask.h"

namespace Korvane::MetaTasks {

ACTION(OpenPopupAction, "Open Popup Action: {0}", ActionOpenPopupType type) {
    return IAMUtils::OpenPopupCoroutine(self.sceneObject, type);
};

ACTION(OpenPromotionShop, "Open Promotion Shop", List<EventInfoType> targetEventInfoTypeList, Text fromSceneType,
       Text saveAsEventInfoTypeKey) {
    const EventInfoType promotion = IAMUtils::GetPreemptivePromotionType(targetEventInfoTypeList);
    // An empty key means that the graph does not ask which promotion was picked.
    if (!saveAsEventInfoTypeKey.empty())
        BlackboardUtils::SetOrCreateValue(self.board, saveAsEventInfoTypeKey, promotion);
    return IAMUtils::OpenPromotionShopCoroutine(self.sceneObject, promotion, fromSceneType);
};

}
