#pragma once

#include "app/popup/Ask.h"
#include "wire/enums/Session.h"
#include "wire/messages/Forward.h"

// What clubs refuse, with what the player reads of it; and what the answers of several screens share.
namespace Korvane::ClubRequests {

using Refusals = std::vector<GlobalErrorHandler::Refusal>;
using ClientModels::Error;

inline constexpr const char* SOMETHING_WRONG = "ERROR_SOMETHING_WRONG";

inline const Refusals FOUNDING{{Error::NOT_ENOUGH_CREDIT_ERROR, "ERROR_CLUB_NOT_ENOUGH_COIN"},
                               {Error::ALREADY_EXIST_CLUB_NAME_ERROR, "ERROR_CLUB_ALREADY_NAME"},
                               {Error::INVALID_NAME_FORMAT_ERROR, SOMETHING_WRONG},
                               {Error::ALREADY_IN_CLUB_ERROR}};
inline const Refusals EDITING{{Error::INVALID_NAME_FORMAT_ERROR, SOMETHING_WRONG}};
inline const Refusals JOINING{{Error::SOMEONE_UPDATING_CLUB_ERROR, SOMETHING_WRONG},
                              {Error::CLUB_NOT_EXIST_ERROR, SOMETHING_WRONG},
                              {Error::CLUB_REACHED_MAX_MEMBER_ERROR, "ERROR_CLUB_MEMBER_FULL"},
                              {Error::CLUB_JOIN_REQUIREMENT_ERROR, "ERROR_CLUB_JOIN_REQUIREMENT"},
                              {Error::CLUB_ALREADY_DECLINED_ERROR, "ERRRO_CLUB_ALREADY_DECLINED"},
                              {Error::ALREADY_IN_CLUB_ERROR}};
inline const Refusals LEAVING{{Error::SOMEONE_UPDATING_CLUB_ERROR, SOMETHING_WRONG}, {Error::NOT_IN_CLUB_ERROR}};
inline const Refusals DONATING{{Error::SOMEONE_UPDATING_CLUB_ERROR, SOMETHING_WRONG},
                               {Error::CLUB_REACHED_MAX_LEVEL_ERROR}};

// For pieces that members ask each other for.
inline const Refusals SHARING{
    {Error::INVALID_CLUB_REQUEST_ERROR}, {Error::FEATURE_NOT_UNLOCKED_ERROR}, {Error::INVALID_META_GAME_ERROR}};
inline const Refusals GIVING{{Error::INVALID_CLUB_REQUEST_ERROR},
                             {Error::FEATURE_NOT_UNLOCKED_ERROR},
                             {Error::INVALID_META_GAME_ERROR},
                             {Error::TARGET_NOT_IN_CLUB_ERROR, "ERROR_TARGET_NOT_IN_CLUB_ERROR"},
                             {Error::MAX_CLUB_SHARE_COUNT_ERROR, "ERROR_MAX_CLUB_SHARE_COUNT_ERROR"}};
inline const Refusals ASKING{{Error::INVALID_SHARE_REQUEST_ERROR, SOMETHING_WRONG}, {Error::INVALID_META_GAME_ERROR}};
// False for any other error.
bool TellIfSharingIsOver(Error refusal);

// Of what only leaders do. Those of one request go before.
Refusals AsLeader(Refusals more = {});
Refusals PromotingAt(int clubLevel);
inline const Refusals DEMOTING = AsLeader({{Error::WRONG_MEMBER_PERMISSION_ERROR}, {Error::TARGET_NOT_IN_CLUB_ERROR}});
inline const Refusals REMOVING = AsLeader({{Error::TARGET_NOT_IN_CLUB_ERROR}, {Error::TARGET_CLUB_PERMISSION_ERROR}});
// Nobody learns from it that the other one is in a club already.
inline constexpr const char* INVITED = "POPUP_CLUB_INVITE_SUCCESS_MESSAGE";
inline const Refusals INVITING = AsLeader({{Error::TARGET_NOT_IN_CLUB_ERROR, SOMETHING_WRONG},
                                           {Error::ALREADY_IN_CLUB_ERROR, INVITED},
                                           {Error::CLUB_REACHED_MAX_MEMBER_ERROR, "POPUP_CLUB_INVITE_FAILED_FULL"}});
inline const Refusals READING_REQUESTS = AsLeader({{Error::TARGET_NOT_IN_CLUB_ERROR}});

// Requests to join. After some refusals one is settled all the same, and can leave the list.
extern const Refusals DECLINING, ACCEPTING;
bool IsSettledBy(Error refusal);
// That the club which he has asked doesn't want him. The server says it once.
void TellDecline(const ClientModels::ClubListResponse& answer);
// Tells how many more the club can take, when that aren't all.
void TellVacancies(const ClientModels::ClubMemberAcceptAllResponse& answer);

// The player has been put out of his club meanwhile. He is told, and so are the screens, which close.
void LoseClub(const char* buttonKey);
// The club that he has asked has let him in.
void JoinAccepted(int64_t clubId);
// With each answer about a club: his own one may no longer know him.
void CheckMembership(const ClientModels::ClubInfoResponse& answer);

}
