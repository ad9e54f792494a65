/*
 * Fills the popup that presents a newly unlocked feature. The parts shared by the features are set
 * first, then the row of NEW_FEATURES for the given type chooses the icon, the button events and
 * the tutorial. A type without a row gets empty title and info texts, and the setup ends there.
 * Early access also shows a game or a text in its icon.
 */
#include "analytics/TutorialType.h"
#include "state/games/EarlyAccess.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/enums/Play.h"

namespace Korvane::MetaTasks {

namespace {

// A row is found by its type, so a new feature needs one here, together with title and info texts
// keyed by the type's name.
struct NewFeature {
    LockedFeatureType type;
    const char* icon;
    const char *checkEvent, *laterEvent, *closeEvent;  // without the second there is no button for it
    TutorialType tutorial;
};
constexpr NewFeature NEW_FEATURES[] = {
    {LockedFeatureType::CHALLENGE, "Icon Challenge", "OnChallenge", "OnClose", "OnClose", TutorialType::CHALLENGE},
    {LockedFeatureType::TOURNAMENT, "Icon Tournament", "OnTournament", nullptr, "OnClose", TutorialType::TOURNAMENT},
    {LockedFeatureType::CLUB, "Icon Club", "OnClub", nullptr, "OnClubClose", TutorialType::CLUB},
    {LockedFeatureType::EARLY_ACCESS, "Icon Early Access", "OnEarlyAccess", nullptr, "OnEarlyAccessClose",
     TutorialType::EARLY_ACCESS},
};

void ShowEarlyAccessGame(const Element& icon) {
    const BlackboardList games = GetEarlyAccessGameInfoList();
    // With fewer than three games the icon shows its text instead. Otherwise the second game of
    // the list, at index 1, gives the thumbnail.
    if (games.size() < 3) return icon.Find("Text").SetActive(true);
    MetaIconUtils::MakeSlotThumbnailIconObjectFromGameTitle(games[1]->GetValue<Text>("gameTitle"),
                                                            icon.Find("Slot Thumbnail Anchor").GetObject());
}

}

ACTION(InitPopupNewFeatureUnlocked, "Init Popup New Feature Unlocked", LockedFeatureType featureType,
       StringTableType tableType, Out<TutorialType> tutorialType) {
    const Element popup = RootOf(self);
    // A key is the prefix plus its ending: when NameOf gives CLUB, the title key becomes
    // POPUP_NEW_FEATURE_UNLOCKED_CLUB_TITLE.
    const auto text = [&](const Text& key) { return GetString(tableType, "POPUP_NEW_FEATURE_UNLOCKED_" + key); };
    popup.Optional("Icon Event Button").SetActive(false);
    popup.Find("Button Check/Text").SetText(text("CHECK_BUTTON"));
    popup.Find("Button Later/Text").SetText(text("LATER_BUTTON"));
    // The result is dropped, as the call only has to make sure that the variable exists.
    BlackboardUtils::GetOrCreateVariable<bool>("./autoSpin");

    // The search compares the type member of the rows and gives the end of the table if none
    // matches. That pointer must not be read, which is why isKnown guards the code below.
    const NewFeature* const feature = std::ranges::find(NEW_FEATURES, featureType, &NewFeature::type);
    const bool isKnown = feature != std::end(NEW_FEATURES);
    popup.Find("Title Text").SetText(isKnown ? text(NameOf(featureType) + "_TITLE") : "");
    popup.Find("Info Text").SetText(isKnown ? text(NameOf(featureType) + "_INFO") : "");
    // From here on the row is read. For an unknown type tutorialType stays as it was, and no
    // button is bound by this action.
    if (!isKnown) return;
    tutorialType = feature->tutorial;
    popup.Find(feature->icon).SetActive(true);
    // The pointer serves as the condition, so a null event hides the button, and the loop below
    // skips binding it.
    popup.Find("Button Later").SetActive(feature->laterEvent);
    for (const auto& [button, event] : {std::pair{"Button Check", feature->checkEvent},
                                        {"Button Later", feature->laterEvent},
                                        {"Button Close", feature->closeEvent}})
        if (event) MetaContextElementUtils::SetClickable(popup.Find(button), {event}, popup);
    if (featureType == LockedFeatureType::EARLY_ACCESS) ShowEarlyAccessGame(popup.Find(feature->icon));
};

}
