#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "events/Trigger.h"
#include "social/kudos/KudoData.h"

// Others like what the player has done. The kind's text key is the beginning of those of its lines.
namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

constexpr int FACES = KudoController::PROFILE_COUNT;

void UpdateLikeKudo(const KudoData& kudo, int likeCount) {
    if (likeCount <= FACES) kudo.Toast().SetProfile(likeCount - 1, kudo.GetFeeds()[likeCount - 1]);
    kudo.Toast().SetFlexibleText(kudo.kind->textKey + std::to_string(std::min(likeCount - 1, FACES + 1)),
                                 likeCount - FACES);
}

// The server tells no more of them than their pictures.
void UpdateProfile(const KudoData& kudo, Blackboard* feed) {
    const auto urls = ReadValue<List<std::string>>(feed, "profileUrlList");
    for (int i = 0; i < std::min<int>(FACES, urls.size()); ++i) {
        Blackboard* const profile = BlackboardUtils::GetOrCreateBlackboard(feed, fmt::format("profile{}", i));
        profile->SetValue("userId", std::to_string(Random::Range(0, 1000)));
        profile->SetValue("profileUrl", urls[i]);
        profile->SetValue("tier", Random::Range(3, 12));
        kudo.Toast().SetProfile(i, profile);
    }
}

}

// Each like that comes meanwhile joins the toast, and makes it stay for a while: others wait for their turn.
Routine PlayLikes(Ref<KudoData> kudo) {
    KudoController& toast = kudo->Toast();
    toast.ActiveAnimator();
    kudo->SendBiKudo("trigger");
    const double& now = World::Current().clock.time;
    const double lastExtension = now + 2 * KudoController::KUDO_DISPLAY_TIME;
    TimerTrigger quiet(KudoController::KUDO_DISPLAY_TIME);
    for (int shown = 0; !quiet.IsTrigger() && toast.GetAnswer() == KudoController::Answer::None; quiet.Update()) {
        if (shown < std::ssize(kudo->GetFeeds())) {
            UpdateLikeKudo(*kudo, ++shown);
            if (now < lastExtension) quiet.Reset();
        }
        co_await NextFrame();
    }
    co_await toast.DisappearCoroutine();
}

// One feed tells of many likes for a win, which are counted up.
Routine PlayProgrammedLikes(Ref<KudoData> kudo) {
    constexpr float COUNTING_TIME = 5;
    KudoController& toast = kudo->Toast();
    const Ref feed = kudo->GetFeeds()[0];
    const std::string key = kudo->kind->textKey + Value(ReadValue<ClientModels::WinType>(feed, "winType")).Text();
    const int others = std::max(ReadValue<int>(feed, "likeCount") - FACES, 0);
    UpdateProfile(*kudo, feed);
    toast.SetActive("Button Close", false);
    toast.ActiveAnimator();
    kudo->SendBiKudo("trigger", nullptr, true);
    const int first = std::min(others, 2);  // "they and 2 others"
    for (float passed = 0; passed < COUNTING_TIME; passed += World::Current().clock.delta) {
        toast.SetFlexibleText(key, first + static_cast<int>((others - first) * (passed / COUNTING_TIME)));
        co_await NextFrame();
    }
    toast.SetFlexibleText(key, others);
    toast.SetActive("Button Close", true);
    co_await toast.WaitForAnswer();
    co_await toast.DisappearCoroutine();
}

}
