#pragma once

#include "views/View.h"

namespace Korvane {

// What a club offers to a visitor.
struct ClubJoinOffer {
    enum Face { NONE, JOINABLE, RESTRICTED, COOLTIME };

    // By the player's state and the server's answer about the club.
    static ClubJoinOffer For(Blackboard* clubInfoResponse, bool isInvited);

    Face face = NONE;
    const char* textKey = "";
    int64_t argument = 0;
    const char* uiJoinType = "";  // "default", "request" or "invite"
};

// Lets a player without a club join the one that the screen shows, or tells him why he can't.
class ClubJoinButton : public View {
    OBJECT(ClubJoinButton)

    void UpdateJoinButton();

protected:
    void SetUp() override { OnClick("Button Join", &ClubJoinButton::Join); }

private:
    Routine CountDown();
    Routine Join();

    ClubJoinOffer offer;
    SoleRoutine counting;
};

// Shows what the first club has brought, if the view's "response" has that, and then leads into the player's club.
Routine WelcomeToClub(Ref<View> view);

}
