#include "social/BannerPlace.h"
#include "state/rules/AccountUtils.h"
#include "wire/messages/Notice.h"

namespace Korvane {

// Two kinds of notices are for who has no account yet, and for who hasn't linked Facebook.
class FriendsBanner : public BannerPlace {
    OBJECT(FriendsBanner)

protected:
    std::vector<ClientModels::NoticeTypes> GetNoticeTypes() const override {
        using enum ClientModels::NoticeTypes;
        std::vector<ClientModels::NoticeTypes> types;
        if (!AccountUtils::HasAccount()) types.push_back(FRIEND_BANNER_VIP_CLUB);
        if (AccountUtils::CanLinkFacebook()) types.push_back(FRIEND_BANNER_FACEBOOK);
        types.push_back(FRIEND_BANNER);
        return types;
    }
};
DESCRIBE(FriendsBanner, BannerPlace)

}
