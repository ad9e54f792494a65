/*
 * Holds the state of a room's spots and draws it, with a view for each spot and a ring of frames
 * around them, copied from templates on the first opening. Open must come before calls that touch
 * spots or frames, and before ShowRounds, since it hides the rounds. Which frames are shown is
 * kept only in their tags, and the lights of the spots are worked out from these at each change.
 * Player pictures are left to RoomProfiles, which may complete them later.
 */
#include "machines/common/community/CommunityBoard.h"

#include "core/objects/RedoDororSceneObject.h"
#include "core/text/FormatUtility.h"
#include "engine/motion/animator/Animator.h"
#include "state/PlayerRecord.h"

namespace ZaruDovido::Slot {

using RedoDororSceneObject::ShowCopy;

// Places count along the rows, so place 10 is row 1, column 2. A spot that is not collected keeps
// its empty user id, which is what CountLeft counts.
CommunitySpots::CommunitySpots(const List<Ref<Blackboard>>& rows) : CommunitySpots() {
    for (int place = 0; place < COUNT; ++place) {
        const Ref<Blackboard> spot =
            rows.at(place / COLUMNS)->GetValue<List<Ref<Blackboard>>>("value").at(place % COLUMNS);
        if (spot->GetValue<bool>("collected"))
            spots[place] = {spot->GetValue<std::string>("userId"), spot->GetValue<int64_t>("credit")};
    }
}

CommunitySpots::Spot& CommunitySpots::At(int column, int row) {
    // Both are checked apart, because column 8 of row 0 would otherwise give index 8, the first
    // spot of row 1.
    if (column < 0 || column >= COLUMNS || row < 0 || row >= ROWS) throw std::out_of_range("no such spot");
    return spots[row * COLUMNS + column];
}

int CommunitySpots::CountLeft() const { return static_cast<int>(std::ranges::count(spots, "", &Spot::userId)); }
int CommunitySpots::CountMine() const {
    return static_cast<int>(std::ranges::count(spots, Korvane::BlackboardQueryUtils::GetMyUserId(), &Spot::userId));
}

void CommunityBoard::Build() {
    // The frames serve as the mark that everything has been built, so opening again makes no
    // second set of copies.
    if (!frames.empty()) return;
    for (int place = 0; place < CommunitySpots::COUNT; ++place) {
        spotViews.push_back(Korvane::Element::Of(&ShowCopy(*spotTemplate)));
        spotViews.back().Find("Text Number").SetNumber(place + 1);
    }
    for (int i = 0; i < CommunitySpots::ROWS; ++i) frames.emplace_back(&ShowCopy(*frameTemplate, left));
    // Reversed before the others are added, so only the left side turns round. Indices 0 to 2 then
    // run from the bottom row to the top one, 3 to 10 are the columns and 11 to 13 the right side,
    // as FrameOfColumn and FrameOfRow expect.
    std::ranges::reverse(frames);
    for (int i = 0; i < CommunitySpots::COLUMNS; ++i) frames.emplace_back(&ShowCopy(*frameTemplate, top));
    for (int i = 0; i < CommunitySpots::ROWS; ++i) frames.emplace_back(&ShowCopy(*frameTemplate, right));
}

void CommunityBoard::Open(const CommunitySpots& spots, std::string title, std::string note) {
    Build();
    sceneObject->SetActive(true);
    SetTitle(std::move(title));
    detail->SetText(std::move(note));
    rounds->SetActive(false);
    // Clears the frames of an earlier showing, and with them the lights of the spots.
    for (int index = 0; index < FRAMES; ++index) HideFrame(index);
    for (int place = 0; place < CommunitySpots::COUNT; ++place) Dress(place, spots.spots[place]);
    ShowProfiles(spots.spots, 0);
}

void CommunityBoard::ShowRounds(const std::vector<std::string>& multipliers) {
    rounds->SetActive(true);
    total->SetText("0");
    while (lamps.size() < multipliers.size()) lamps.emplace_back(&ShowCopy(*lampTemplate));
    // Lamps are kept between calls, so those beyond the present multipliers are darkened and lose
    // their text.
    for (size_t i = 0; i < lamps.size(); ++i) {
        Light(i, false);
        Ref(lamps[i]->GetBelow<Label>())->SetText(i < multipliers.size() ? multipliers[i] : "");
    }
}

void CommunityBoard::PopUp(std::string text) const {
    sign->SetText(std::move(text));
    Ref(sign->sceneObject->GetParent()->Get<Animator>())->SetTrigger("Show");
}

void CommunityBoard::ShowSpot(int place, const CommunitySpots::Spot& spot) const {
    Dress(place, spot);
    ShowProfiles({spot}, place);
}

// Entry i belongs to the view at firstPlace + i: the full list starts at 0, a single spot at its
// own place. Free spots ask for no picture.
void CommunityBoard::ShowProfiles(const std::vector<CommunitySpots::Spot>& spots, int firstPlace) const {
    RoomProfiles::Shown pictures;
    for (size_t i = 0; i < spots.size(); ++i)
        if (!spots[i].userId.empty())
            pictures.emplace_back(spotViews[firstPlace + i].Find("Profile").Get<Korvane::ProfilePicture>(),
                                  spots[i].userId);
    profiles->Show(pictures);
}

void CommunityBoard::Dress(int place, const CommunitySpots::Spot& spot) const {
    const Korvane::Element& view = spotViews.at(place);
    const bool isTaken = !spot.userId.empty();
    view.Find("Plate").SetColor(!isTaken                                                      ? free
                                : spot.userId == Korvane::BlackboardQueryUtils::GetMyUserId() ? mine
                                                                                              : others);
    // The views are reused, so a spot that has become free must lose its old credit and picture.
    view.Find("Text Credit").SetText(isTaken ? FormatUtility::SimpleNumberFormat(spot.credit) : "");
    view.Find("Profile").SetActive(isTaken);
}

void CommunityBoard::ShowFrame(int index, std::string multiplier) {
    const Ref<SceneObject> tag = frames.at(index)->Find("Tag");
    tag->SetActive(true);
    Ref(tag->GetBelow<Label>())->SetText(std::move(multiplier));
    // Comes after the tag is set, because the lights are worked out from the tags.
    LightSpots();
}

void CommunityBoard::HideFrame(int index) {
    frames.at(index)->Find("Tag")->SetActive(false);
    LightSpots();
}

bool CommunityBoard::IsFrameShown(int index) const { return frames[index]->Find("Tag")->IsActive(); }

// A spot is covered by the frame of its column or by either end of its row: place 10 by frames 5,
// 1 and 12.
bool CommunityBoard::IsCovered(int place) const {
    const int column = place % CommunitySpots::COLUMNS, row = place / CommunitySpots::COLUMNS;
    return IsFrameShown(FrameOfColumn(column)) || IsFrameShown(FrameOfRow(row, true)) ||
           IsFrameShown(FrameOfRow(row, false));
}

// All spots are worked out anew, since two frames may cover the same one and hiding the first must
// not darken it.
void CommunityBoard::LightSpots() const {
    for (int place = 0; place < CommunitySpots::COUNT; ++place)
        Ref(spotViews[place].Find("Light").GetObject()->Get<Animator>())->SetBool("Lit", IsCovered(place));
}

// Goes by the frames shown at the moment of the call, so they must not be hidden before it.
void CommunityBoard::Cheer() const {
    for (int place = 0; place < CommunitySpots::COUNT; ++place)
        if (IsCovered(place)) CheerAt(place);
}

void CommunityBoard::CheerAt(int place) const {
    Ref(spotViews.at(place).GetObject()->Get<Animator>())->SetTrigger("Win");
}

DESCRIBE(CommunityBoard, Component,
         FIELDS(spotTemplate, frameTemplate, lampTemplate, left, top, right, caption, detail, rounds, total, sign,
                profiles, free, mine, others))

}
