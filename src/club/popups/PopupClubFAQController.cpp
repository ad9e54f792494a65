#include "views/Performing.h"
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
    void ShowAnswer() {
        Perform(*this, "GetClubFAQAnswerText", {{"index", Find("Questions").GetInt()}});
        SetText("Text Answer", Read<std::string>("saveText"));
    }
};
DESCRIBE(PopupClubFAQController, PopupView)

}
