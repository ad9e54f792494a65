#include "meta/challenges/Challenges.h"

namespace Korvane {

// The season pass that is always on, as a page of the challenge popup.
class ChallengeVivoDizuController : public ChallengePage {
    OBJECT(ChallengeVivoDizuController)

    void Show(MetaChallengeType) override {}
};
DESCRIBE(ChallengeVivoDizuController, ChallengePage)

}
