#pragma once

#include "app/popup/MetaPopupUtils.h"
#include "state/rules/ChallengeUtils.h"
#include "views/View.h"
#include "wire/enums/Event.h"

// The popup of all challenges, and what other features put into it.
namespace Korvane {

// A page of the challenge popup. It stands, inactive, among the "Pages" of "Popup Challenge Scene".
class ChallengePage : public View {
    OBJECT(ChallengePage)

    List<MetaChallengeType> tabs;  // that lead to it

    // Each time that the player chooses one of its tabs, and when the server has told of the challenges anew.
    virtual void Show(MetaChallengeType tab) = 0;
    // Whether its tab shows a badge, and whether a check mark.
    virtual bool HasNews(MetaChallengeType) { return false; }
    virtual bool IsComplete(MetaChallengeType) { return false; }

protected:
    // The popup's blackboard, with the "challengeInfoResponse".
    Blackboard& PopupBoard() const;
    Blackboard* GetInfo(MetaChallengeType tab) const;
    // Lets the popup show the badges of all tabs as they are now.
    void UpdateTabs() const;
    void ReportEntry(MetaChallengeType tab) const;
    // Closes the popup.
    void GoToClub() const;
    // For who is in no club: an invitation, or at which level clubs open. The button leads there from the lobby.
    void ShowWayToClub(std::string_view text, std::string_view button, std::string_view invitationKey) const;
};

// On the tab of a type, or without one on that of the first challenge to go on with. Who has none yet is told at which
// level they open.
SceneObject* OpenChallengePopup(SceneObject* caller, MetaChallengeType tab = MetaChallengeType::NONE,
                                PopupValues values = {});

}
