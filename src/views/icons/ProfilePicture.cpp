#include "views/icons/ProfilePicture.h"

#include "core/images/WebImageDownloader.h"
#include "events/AsyncActionUtils.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/rules/TierUtils.h"
#include "state/social/IgnoredUsers.h"
#include "ui/context/controls/ContextImage.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// Nobody else has the player's own.
static size_t ChooseFace(const std::string& userId, size_t count) {
    const auto choose = [count](const std::string& id) {
        uint64_t hash = 0;
        for (const unsigned char letter : id) hash = hash * 95 + letter;
        return hash % count;
    };
    const std::string me = GetMyUserId();
    const size_t face = choose(userId);
    return userId != me && face == choose(me) ? (face + 1) % count : face;
}

void ProfilePicture::Show(Blackboard* profile) {
    const auto userId = ReadValue<std::string>(profile, "userId");
    const auto url = ReadValue<std::string>(profile, "profileUrl");
    const size_t group = TierUtils::GetTierGroup(ReadValue<int>(profile, "tier"));
    Find("Ring").SetColor(ringColors.at(std::min(group, ringColors.size() - 1)));

    const Element face = Find("Face"), photo = Find("Image");
    face.SetActive(profile != nullptr);
    face.SetSprite(faces.at(ChooseFace(userId, faces.size())));
    const bool isIgnored = IsIgnoredUser(userId, ReadValue<int>(profile, "reportCount"));
    ShowPlayerPicture(photo, isIgnored ? "" : url);
}

void ShowPlayerPicture(const Element& image, const std::string& url) {
    constexpr int MOST_FAILURES = 3;
    constexpr float PAUSE = 5;
    static std::unordered_map<std::string, int> failures;
    const auto failed = failures.find(url);
    const bool isGivenUp = failed != failures.end() && failed->second >= MOST_FAILURES;
    image.SetActive(false);
    const auto askAgain = [image, url] {
        ++failures[url];
        // Whoever shows another picture there meanwhile takes the note away.
        const std::string note = "again " + url;
        const Ref shown = image.Get<ContextImage>();
        shown->SetHash(note);
        AsyncActionUtils::DelayedAction(WebImageDownloader::Instance(), PAUSE, [image, shown, url, note] {
            if (shown && shown->CheckHash(note)) ShowPlayerPicture(image, url);
        });
    };
    const auto show = [image] { image.SetActive(true); };
    image.SetWebImage(isGivenUp ? "" : url, show, askAgain);
}

DESCRIBE(ProfilePicture, View, FIELDS(faces, ringColors), OPERATIONS(Show))

}
