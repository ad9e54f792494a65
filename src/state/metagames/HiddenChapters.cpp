#include "state/metagames/HiddenChapters.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/settings/DebugPreferences.h"
#include "state/Lists.h"
#include "state/metagames/HiddenObjects.h"

namespace Korvane {

DESCRIBE(HiddenObjectsChapterData, Asset, FIELDS(chapterSymbolList))
DESCRIBE(HiddenObjectsCustomChapterData, Component, FIELDS(data))
DESCRIBE_RECORD(CutSceneData, FIELDS(symbol, stage, name, character, position, message))
DESCRIBE(HiddenObjectsCutSceneObject, Asset, FIELDS(cutSceneDataList))
DESCRIBE(HiddenObjectsCustomCutSceneData, Component, FIELDS(data))

namespace HiddenObjects::Utils {

namespace {

List<std::string> GetListedSymbols() {
    return BlackboardQueryUtils::ReadValue<List<std::string>>(HiddenObjectsInfo(), "hiddenUniverseSymbolList");
}

// For developers: which of the client's chapters takes the place of the first one.
constexpr const char* CHAPTER_SETTING = "HOG_CHAPTER_SETTING";

}

bool IsValidChapterIndex(int chapter) {
    List<std::string> listed = GetListedSymbols();
    const auto* const data = HiddenObjectsCustomChapterData::Instance();
    if (chapter < 1 || chapter > std::ssize(listed) || !data || !data->data) return false;
    const List<std::string>& own = data->data->chapterSymbolList;
    if (const int chosen = DebugPreferences::GetInt(CHAPTER_SETTING); chosen >= 1 && chosen <= std::ssize(own))
        listed[0] = own[chosen - 1];
    return std::ranges::find(own, listed[chapter - 1]) != own.end();
}

std::string ChapterNumberToSymbol(int chapter) {
    return IsValidChapterIndex(chapter) ? GetListedSymbols()[chapter - 1] : "";
}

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
    for (const CutSceneData& line : data->data->cutSceneDataList)
        if (line.symbol == symbol && line.stage == stage) lines.push_back(line);
    return lines;
}

std::string GetCutSceneKey(const std::string& chapter, int stage) {
    return fmt::format("SHOWN_CUT_SCENE_{}{}", chapter, stage ? "_" + std::to_string(stage) : "");
}

}

}
