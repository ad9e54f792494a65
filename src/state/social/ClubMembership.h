#pragma once

#include "state/PlayerRecord.h"
#include "wire/enums/Club.h"

// What the player is to clubs, as the server's answers change it.
namespace Korvane::BlackboardQueryUtils {

// For SetMyClubId, which all these go through: what was known of another club goes.
void BeginMembership(int64_t clubId);
// What the answer about his club says of it, and who is online there.
void UpdateMyClub(const ClientModels::ClubInfoResponse& answer);
void UpdateClubStatus(const ClientModels::ClubStatusResponse& answer);
void EnterFoundedClub(const ClientModels::ClubCreateResponse& answer);
// He may have only asked a private club. The device remembers the level at which he has found it.
void EnterClub(const ClientModels::ClubJoinResponse& answer, int64_t clubId, int level);
// He may be in another one by now.
void LeaveClub(const ClientModels::ClubLeaveResponse& answer);
void ForgetClub(int64_t clubId);
// What its leader has changed. Nothing when that is another club.
void UpdateEditedClub(Ref<Blackboard> club, const ClientModels::ClubUpdateResponse& answer);

inline ClientModels::ClubJoinType GetClubJoinType(int choice) {
    return choice == 0 ? ClientModels::ClubJoinType::PUBLIC : ClientModels::ClubJoinType::PRIVATE;
}

}
