#pragma once

#include "views/View.h"

namespace Korvane {

// A toast. All its parts are hidden until its kind shows them for a feed.
class KudoController : public View {
    OBJECT(KudoController)

    static constexpr float KUDO_DISPLAY_TIME = 4, KUDO_ACCEPTED_DISPLAY_TIME = 2;
    static constexpr int PROFILE_COUNT = 3;
    enum class Answer { None, Accept, Skip };

    bool keepsPlace = false;  // that of its scene

    template <class... A>
    void SetFlexibleText(std::string_view key, const A&... arguments) const {
        SetGlobalText("Flexible Kudo Text", key, arguments...);
    }
    // A small line above that.
    template <class... A>
    void SetJackpotText(std::string_view key, const A&... arguments) const {
        SetActive("Jackpot Text", true);
        SetGlobalText("Jackpot Text", key, arguments...);
    }
    void SetButtonText(std::string_view key) const;
    void SetButtonTextReceiveRp() const;
    void SetProfile(int index, Blackboard* profile) const;
    void MakeClubIcon(const std::string& clubSymbol) const;
    void MakeTierIcon(int clubLeagueTier) const;
    void MakeSlotThumbnailIcon(int gameId) const;
    void MakeKudoIcon(const std::string& iconName) const;
    using View::Find, View::SetActive, View::ShowPopup;

    void ActiveAnimator(const std::string& sound = "UI_Kudo_Appear");
    // What the player has pressed since it appeared.
    Answer GetAnswer() const { return answer; }
    Task<Answer> WaitForAnswer(float seconds = KUDO_DISPLAY_TIME);
    Routine ShowAccepted();
    Routine DisappearCoroutine();
    void OnDisappearKudo();

protected:
    void SetUp() override;

private:
    void Place();
    SceneObject* ShowArea(std::string_view path) const;
    void Press(Answer pressed);

    Answer answer = Answer::None;
    bool isAccepted = false;
};

}
