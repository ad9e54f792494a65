/*
 * Makes enumerations of the protocol known to the engine's type descriptions, by applying
 * REGISTER_TYPE to each name of one list. Forward.h is enough for that: an enumeration declared
 * with its underlying type is already complete, so its values needn't be seen here.
 */
#include "engine/describe/Describe.h"
#include "wire/messages/Forward.h"

// The enumerations of the protocol that content names as kinds of values: graphs wait for them, send and keep them.
namespace Korvane::ClientModels {

// An enumeration added to the protocol is not registered until it is named here.
ENGINE_EACH(REGISTER_TYPE, ActionChangeSceneType, ActionOpenPopupType, ActionType, BlockType, ChallengeMissionType,
            ChallengeRestartType, ChallengeType, ClubAuthority, ClubChallengeMissionType, ClubFeedFilterType,
            ClubJoinType, CompensationType, DailyBonusWheelRewardType, DailyMegaWheelRewardType, Error, EventCategory,
            EventInfoType, ExpiryTypes, FriendType, GameType, GameUnlockStatus, Gender, HiddenUniverseBoosterType,
            InAppMessageComponentType, InAppMessageTriggerType, InAppMessageType, InboxBannerTypes, InboxTypes,
            ItemType, JackpotAssetType, JackpotKudoType, JackpotType, KudoLikeType, LockedFeatureType, MetaJackpotType,
            NoticeTypes, Orientation, PeriodTypes, PokerHand, PollType, ProbType, ProductTagType, RewardCauseType,
            RewardType, ShopType, SlotFlagStatusType, SlotFlagTagType, SortTypes, StatusMatchResult, TournamentStatus,
            UserClubState, WinType)

}
