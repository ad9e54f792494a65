#pragma once

#include "views/View.h"

namespace Korvane {

// A player's photo in a ring of his tier's colour. Who has none gets a face that is always the same. Who is blocked,
// ignored or not known shows neither.
class ProfilePicture : public View {
    OBJECT(ProfilePicture)

    std::vector<Ref<Picture>> faces;
    Ref<Picture> plainFace;
    std::vector<Color> ringColors;  // by tier group

    // From any record with "userId", "profileUrl", "tier" and "reportCount". Without one it is empty.
    void Show(Blackboard* profile);

    void OnEnable() override;

protected:
    void SetUp() override;

private:
    bool MustHide() const;
    void ShowFace() const;
    void UpdateHidden();

    std::string userId, photoUrl;
    int reportCount = 0;
    bool isHidden = false;
};

// A picture whose address a player has given. It is hidden until it has come, asked for again when it
// fails, and given up after three failures.
void ShowPlayerPicture(const Element& image, const std::string& url);

}
