/*
 * Tells which chapters and stages of the hidden-objects game are open to the player, and how many
 * stars he has. The answers are looked up afresh in lists under HiddenObjectsInfo, while two
 * shared assets say which chapters the client can show and what their stories are. TakeStage
 * writes the outcome of a search into the same lists, so that later checks see it at once.
 * DescribeChapterLock goes through much the same conditions to name the first one not met.
 */
#include "state/metagames/HiddenChapters.h"

#include <fmt/format.h>

#include <algorithm>

#include "copiers/ClientAPI2Blackboard.h"
#include "core/settings/DebugPreferences.h"
#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/metagames/HiddenObjects.h"
#include "wire/messages/Game.h"

namespace Korvane {

DESCRIBE(HiddenObjectsChapterData, Asset, FIELDS(chapterSymbolList))
DESCRIBE(HiddenObjectsCustomChapterData, Component, FIELDS(data))
DESCRIBE_RECORD(CutSceneData, FIELDS(symbol, stage, name, character, position, message, triggerAnim))
DESCRIBE(HiddenObjectsCutSceneObject, Asset, FIELDS(cutSceneDataList))
DESCRIBE(HiddenObjectsCustomCutSceneData, Component, FIELDS(data))

namespace HiddenObjects::Utils {

using BlackboardQueryUtils::ReadValue;

namespace {

List<std::string> GetListedSymbols() {
    return ReadValue<List<std::string>>(HiddenObjectsInfo(), "hiddenUniverseSymbolList");
}

Blackboard* FindOfChapter(const char* list, int chapter) {
    return BlackboardQueryUtils::FindElement(ReadValue<BlackboardList>(HiddenObjectsInfo(), list), "chapter", chapter);
}
Blackboard* FindOfStage(const char* list, int chapter, int stage) {
    for (Blackboard* const each : ReadValue<BlackboardList>(HiddenObjectsInfo(), list))
        if (ReadValue<int>(each, "chapter") == chapter && ReadValue<int>(each, "stage") == stage) return each;
    return nullptr;
}

// For developers: which of the client's chapters takes the place of the first one.
constexpr const char* CHAPTER_SETTING = "HOG_CHAPTER_SETTING";

}

bool IsValidChapterIndex(int chapter) {
    List<std::string> listed = GetListedSymbols();
    const auto* const data = HiddenObjectsCustomChapterData::Instance();
    // Past this line the list has at least one symbol, and both listed[0] and listed[chapter - 1]
    // exist.
    if (chapter < 1 || chapter > std::ssize(listed) || !data || !data->data) return false;
    const List<std::string>& own = data->data->chapterSymbolList;
    // The setting counts from 1, and a number outside the client's own chapters is ignored. With
    // 2, the client's second chapter stands in first place for the search below.
    if (const int chosen = DebugPreferences::GetInt(CHAPTER_SETTING); chosen >= 1 && chosen <= std::ssize(own))
        listed[0] = own[chosen - 1];
    return std::ranges::find(own, listed[chapter - 1]) != own.end();
}

std::string ChapterNumberToSymbol(int chapter) {
    return IsValidChapterIndex(chapter) ? GetListedSymbols()[chapter - 1] : "";
}

// The first symbol gives 0, while ChapterNumberToSymbol takes 1 for the same chapter.
int ChapterSymbolToNumber(const std::string& symbol) {
    const List<std::string> listed = GetListedSymbols();
    const auto found = std::ranges::find(listed, symbol);
    return found == listed.end() ? -1 : static_cast<int>(found - listed.begin());
}

std::string GetStageAssetName(const std::string& chapter, int stage) {
    return chapter.empty() ? "" : fmt::format("{} Stage {}", chapter, stage);
}

std::vector<CutSceneData> GetCutSceneData(int chapter, int stage) {
    std::vector<CutSceneData> lines;
    const auto* const data = HiddenObjectsCustomCutSceneData::Instance();
    if (!data || !data->data) return lines;
    const std::string symbol = ChapterNumberToSymbol(chapter);
    // The lines keep the order that they have in the asset.
    for (const CutSceneData& line : data->data->cutSceneDataList)
        if (line.symbol == symbol && line.stage == stage) lines.push_back(line);
    return lines;
}

std::string GetCutSceneKey(const std::string& chapter, int stage) {
    // Stage 0 gets no suffix: chapter "A" gives SHOWN_CUT_SCENE_A, and its stage 3 gives
    // SHOWN_CUT_SCENE_A_3. Under another form, devices would no longer find what they remember.
    return fmt::format("SHOWN_CUT_SCENE_{}{}", chapter, stage ? "_" + std::to_string(stage) : "");
}

Blackboard* GetChapterInfo(int chapter) { return FindOfChapter("chapterInfoList", chapter); }
Blackboard* GetStageInfo(int chapter, int stage) { return FindOfStage("stageInfoList", chapter, stage); }

// A chapter that the server has unlocked still counts as closed while the client can't show it.
bool IsChapterOpen(int chapter) {
    return IsValidChapterIndex(chapter) && ReadValue<bool>(FindOfChapter("chapterUnlockList", chapter), "unlock");
}
bool IsStageOpen(int chapter, int stage) {
    return ReadValue<bool>(FindOfStage("stageUnlockList", chapter, stage), "unlock");
}

int CountStars(int chapter, int stage) { return ReadValue<int>(GetStageInfo(chapter, stage), "completedStarCount"); }
int CountStars(int chapter) {
    int stars = 0;
    for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage) stars += CountStars(chapter, stage);
    return stars;
}

void TakeStage(const ClientModels::HiddenUniverseStageInfo& played) {
    // Goes first, because CountStars below reads the stars from this entry. A stage that the
    // server hasn't listed isn't added.
    if (Blackboard* const known = GetStageInfo(played.chapter, played.stage))
        ClientAPI2Blackboard::Serialize(known, played);
    const auto open = [](Blackboard* lock) { BlackboardUtils::SetOrCreateValue(lock, "unlock", true); };
    if (played.completedStarCount >= NeedStarForStageUnlock())
        open(FindOfStage("stageUnlockList", played.chapter, played.stage + 1));
    const int next = played.chapter + 1;
    // The stage opened just above counts already. One closed stage keeps the next chapter closed,
    // however many stars there are.
    for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage)
        if (!IsStageOpen(played.chapter, stage)) return;
    // A chapter and its first stage have their locks in separate lists, so both are opened; with
    // the chapter alone, IsStageOpen would still say no to stage 1.
    if (CountStars(played.chapter) >= NeedStarForChapterUnlock() &&
        BlackboardQueryUtils::GetMyLevel() >= ReadValue<int>(GetChapterInfo(next), "unlockLevel"))
        for (Blackboard* const lock :
             {FindOfChapter("chapterUnlockList", next), FindOfStage("stageUnlockList", next, 1)})
            open(lock);
}

std::string DescribeChapterLock(int chapter) {
    using StringTableUtils::GetGlobalText;
    const int before = chapter - 1, missing = NeedStarForChapterUnlock() - CountStars(before);
    if (!IsChapterOpen(before))
        return GetGlobalText("HIDDEN_OBJECTS_CHAPTER_UNLOCK_INFO_UNLOCK_PREV_CHAPTER", {before});
    // The last stage is left out, since its stars open no further stage of the chapter. They do
    // count in the sum: with 15 needed and 12 earned in all, 3 are missing.
    for (int stage = 1; stage < STAGES_OF_A_CHAPTER; ++stage)
        if (CountStars(before, stage) < NeedStarForStageUnlock())
            return GetGlobalText("HIDDEN_OBJECTS_CHAPTER_UNLOCK_INFO_UNLOCK_ALL_STAGE", {before});
    if (missing > 0) return GetGlobalText("HIDDEN_OBJECTS_CHAPTER_UNLOCK_INFO_EARN_STAR", {missing, before});
    // Reached when the stars are enough, so that the level is what remains. It isn't compared
    // here, so the caller has to know that the chapter is closed.
    return GetGlobalText("HIDDEN_OBJECTS_CHAPTER_UNLOCK_INFO_LEVEL_UP",
                         {ReadValue<int>(GetChapterInfo(chapter), "unlockLevel")});
}

}

}
