#include "state/social/ClubForms.h"
#include "views/PopupView.h"

namespace Korvane {

// Questions about clubs, and the answer to the one that is chosen.
class PopupClubFAQController : public PopupView {
    OBJECT(PopupClubFAQController)

protected:
    void SetUp() override {
        OnClick("Questions", &PopupClubFAQController::ShowAnswer);
        ShowAnswer();
    }

private:
    void ShowAnswer() { SetText("Text Answer", ClubForms::GetAnswer(Find("Questions").GetInt())); }
};
DESCRIBE(PopupClubFAQController, PopupView)

}
