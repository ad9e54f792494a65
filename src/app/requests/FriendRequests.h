#pragma once

#include "app/errors/GlobalErrorHandler.h"
#include "state/Lists.h"
#include "wire/enums/Session.h"

// What follows the server's answers about the player's friends, for Ask's `apply`. Each tells the views.
namespace Korvane::FriendRequests {

void AcceptAll(const ClientModels::FriendAcceptAllResponse& answer);
void RejectAll();
// Nobody waits for it, so the player isn't told of an error.
void ReadOnline();
void KeepOnline(const ClientModels::FriendOnlineListResponse& answer);
void Add(const ClientModels::FriendAddResponse& answer);
void AddList(const ClientModels::FriendAddListResponse& answer);
// Of those whom the server has paid for, which it does once.
void AddEncouraged(const ClientModels::FriendAddEncourageListResponse& answer);
void Accept(const std::string& userId);
void Forget(const std::string& userId);
// Coins and gifts. Returns from how many friends they were.
int CollectGifts(const ClientModels::FriendGiftCollectResponse& answer);
// The gifts count as sent at once; the answer puts the times right.
void StampGifts();
void SendGifts(const ClientModels::FriendGiftSendResponse& answer);

// However a friend request ends, the player reads of it. Without a refusal it has gone well.
std::string GetOutcome(ClientModels::Error refusal = ClientModels::Error::OK);
// Asks him to be the player's friend.
Routine AskToBeFriend(std::string userId);

// For who then tells GetOutcome.
inline const std::vector<GlobalErrorHandler::Refusal> ADDING{{ClientModels::Error::FRIEND_COUNT_MAX_ERROR},
                                                             {ClientModels::Error::CANT_ADD_MYSELF_FRIEND_ERROR},
                                                             {ClientModels::Error::TARGET_ALREADY_FRIEND_ERROR},
                                                             {ClientModels::Error::NOT_EXIST_FRIEND_CODE_ERROR}};
inline const std::vector<GlobalErrorHandler::Refusal> ACCEPTING{
    {ClientModels::Error::NO_FRIEND_REQUEST_INFO_ERROR},
    {ClientModels::Error::FRIEND_COUNT_MAX_ERROR, "ERROR_EXCEED_MAX_FRIEND"}};

// To the machine that the player is at: friends, or members of his club.
void InviteToMachine(const List<std::string>& userIds, ClientModels::InviteType type);

}
