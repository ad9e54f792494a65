#pragma once

#include "blackboard/stored/SharedDataAsset.h"
#include "engine/content/Asset.h"
#include "wire/messages/Forward.h"

// The chapters of the hidden-objects game. The server lists them by their symbols; it may know some whose pictures this
// client doesn't have. Chapters and stages count from 1.
namespace Korvane {

class HiddenObjectsChapterData : public Asset {
    OBJECT(HiddenObjectsChapterData)

    List<std::string> chapterSymbolList;  // those that this client can show
};

class HiddenObjectsCustomChapterData : public SharedDataAsset<HiddenObjectsCustomChapterData> {
    OBJECT(HiddenObjectsCustomChapterData)

    Ref<HiddenObjectsChapterData> data;
};

// A line of a story.
struct CutSceneData {
    RECORD(CutSceneData)

    std::string symbol;  // of the chapter
    int stage = 0;       // before which it is told; 0 opens the chapter
    std::string name;    // of who speaks; nobody does without one
    std::string character;
    std::string position;  // "right", or else left
    std::string message;
    std::string triggerAnim;  // a state of the figure, such as a mood
};

class HiddenObjectsCutSceneObject : public Asset {
    OBJECT(HiddenObjectsCutSceneObject)

    std::vector<CutSceneData> cutSceneDataList;
};

class HiddenObjectsCustomCutSceneData : public SharedDataAsset<HiddenObjectsCustomCutSceneData> {
    OBJECT(HiddenObjectsCustomCutSceneData)

    Ref<HiddenObjectsCutSceneObject> data;
};

namespace HiddenObjects::Utils {

// Whether the server lists it and the client can show it.
bool IsValidChapterIndex(int chapter);
// Empty for one that isn't valid.
std::string ChapterNumberToSymbol(int chapter);
// From 0; -1 for one that the server doesn't list.
int ChapterSymbolToNumber(const std::string& symbol);
// Its picture, a HiddenStage.
std::string GetStageAssetName(const std::string& chapter, int stage);

std::vector<CutSceneData> GetCutSceneData(int chapter, int stage);
// Under which the device remembers that it was told.
std::string GetCutSceneKey(const std::string& chapter, int stage);

// How far the player has come, as the server has told last.
inline constexpr int STAGES_OF_A_CHAPTER = 5, STARS_OF_A_STAGE = 5,
                     STARS_OF_A_CHAPTER = STAGES_OF_A_CHAPTER * STARS_OF_A_STAGE;
Blackboard* GetChapterInfo(int chapter);
Blackboard* GetStageInfo(int chapter, int stage);
bool IsChapterOpen(int chapter);
bool IsStageOpen(int chapter, int stage);
int CountStars(int chapter, int stage);
int CountStars(int chapter);
// A search has ended so. What its stars open is open at once, as the server has it by the next visit.
void TakeStage(const ClientModels::HiddenUniverseStageInfo& played);
// What he has to do for one that is closed.
std::string DescribeChapterLock(int chapter);

}

}
