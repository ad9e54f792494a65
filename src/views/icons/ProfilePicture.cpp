/*
 * Shows a player's photo, with a face behind it that is computed from his id. Show reads the
 * record and draws everything; later events and enabling only check whether the player must be
 * hidden, and draw again if that has changed. The photo goes through ShowPlayerPicture, which has
 * its own retries and shares its count of failures among all images.
 */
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
    // Unsigned arithmetic wraps, so a long id does no harm, and the same id gives the same face
    // each time. For "ab" the hash is 97 * 95 + 98 = 9313, which with 10 faces picks number 3.
    const auto choose = [count](const std::string& id) {
        uint64_t hash = 0;
        for (const unsigned char letter : id) hash = hash * 95 + letter;
        return hash % count;
    };
    const std::string me = GetMyUserId();
    const size_t face = choose(userId);
    // Another player who lands on the same face gets the next one, and the last wraps round: of 10
    // faces, 9 becomes 0.
    return userId != me && face == choose(me) ? (face + 1) % count : face;
}

void ProfilePicture::Show(Blackboard* profile) {
    userId = ReadValue<std::string>(profile, "userId");
    photoUrl = ReadValue<std::string>(profile, "profileUrl");
    reportCount = ReadValue<int>(profile, "reportCount");
    const size_t group = TierUtils::GetTierGroup(ReadValue<int>(profile, "tier"));
    // A tier group past the end of the list takes the last colour.
    Find("Ring").SetColor(ringColors.at(std::min(group, ringColors.size() - 1)));

    SetActive("Face", profile != nullptr);
    // Set directly and not by UpdateHidden, which would skip the drawing when a new record is
    // hidden or shown just like the one before.
    isHidden = MustHide();
    ShowFace();
}

void ProfilePicture::SetUp() { OnMetaEvent("OnBlockedUserChanged", &ProfilePicture::UpdateHidden); }

void ProfilePicture::OnEnable() {
    View::OnEnable();
    UpdateHidden();
}

bool ProfilePicture::MustHide() const { return IsBlockedUserId(userId) || IsIgnoredUser(userId, reportCount); }

void ProfilePicture::UpdateHidden() {
    const bool wasHidden = std::exchange(isHidden, MustHide());
    if (isHidden != wasHidden) ShowFace();
}

void ProfilePicture::ShowFace() const {
    Find("Face").SetSprite(isHidden || userId.empty() ? plainFace : faces.at(ChooseFace(userId, faces.size())));
    // An empty address in place of a hidden player's photo also replaces the one shown before.
    ShowPlayerPicture(Find("Image"), isHidden ? "" : photoUrl);
}

void ShowPlayerPicture(const Element& image, const std::string& url) {
    constexpr int MOST_FAILURES = 3;
    constexpr float PAUSE = 5;
    static std::unordered_map<std::string, int> failures;
    // Failures are counted by address and aren't reset while the program runs, so an address given
    // up in one place is given up everywhere.
    const auto failed = failures.find(url);
    const bool isGivenUp = failed != failures.end() && failed->second >= MOST_FAILURES;
    image.SetActive(false);
    const auto askAgain = [image, url] {
        ++failures[url];
        // Whoever shows another picture there meanwhile takes the note away.
        const std::string note = "again " + url;
        const Ref shown = image.Get<ContextImage>();
        // The note marks the image as waiting for this address. After the pause the retry goes
        // ahead only if the note is still there, so an old address can't push out a newer picture.
        shown->SetHash(note);
        AsyncActionUtils::DelayedAction(WebImageDownloader::Instance(), PAUSE, [image, shown, url, note] {
            if (shown && shown->CheckHash(note)) ShowPlayerPicture(image, url);
        });
    };
    const auto show = [image] { image.SetActive(true); };
    // After the third failure one more call comes, finds the count at 3 and asks for an empty
    // address instead.
    image.SetWebImage(isGivenUp ? "" : url, show, askAgain);
}

DESCRIBE(ProfilePicture, View, FIELDS(faces, plainFace, ringColors), OPERATIONS(Show))

}
