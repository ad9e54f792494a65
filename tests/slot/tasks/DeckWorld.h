#pragma once

#include <fmt/format.h>

#include "graph/tasks/ActionTask.h"
#include "slot/SlotWorld.h"
#include "slot/engine/records/ContentCustomData.h"

namespace RedoDoror {

// A slot of an open game, whose deck a test writes column by column, from the top: a number is a symbol, S a scatter, s
// carries the sub-symbol 2, x does so too but is out of play.
struct DeckWorld : SlotWorld {
    // Runs a task as a graph of the game does. What it hands over goes to the content blackboard: {"$": "result"}.
    void Run(std::string_view type, std::string_view fields = "", Status expected = Status::Success) {
        Content content("graph.json");
        Owned<ActionTask> task;
        const std::string json = fmt::format(R"({{"type": "Korvane.Tasks.Actions.Contents.{}"{}{}}})", type,
                                             fields.empty() ? "" : ", ", fields);
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(json), content);
        ASSERT_EQ(content.GetFaults(), 0) << json;
        EXPECT_EQ(task->Execute(nullptr, ContentBlackboard::Get()), expected) << json;
    }
    template <class T>
    static T Result(std::string_view name = "result") {
        return ContentBlackboard::Get()->GetValue<T>(name);
    }
    static std::string ResultText(std::string_view name = "result") {
        const auto list = Result<List<int>>(name);
        return fmt::format("{}", fmt::join(list.begin(), list.end(), " "));
    }

    // A list of blackboards that hold a list each, as the server's lists of lists arrive.
    static void AddLists(Blackboard* bb, std::string_view key, const std::vector<List<int>>& lists) {
        for (const List<int>& list : lists) {
            Blackboard* const element = BlackboardUtils::CreateBlackboard("element");
            BlackboardUtils::SetOrCreateValue(element, BlackboardUtils::LIST_WRAPPER_KEY, list);
            BlackboardUtils::AddToBlackboardList(bb, key, element);
        }
    }

    void SetDeck(const std::vector<std::string>& columns) {
        slot.column = static_cast<int>(columns.size());
        slot.row = static_cast<int>(columns[0].size());
        slot.visibleCounts = List(std::vector<int>(slot.column, slot.row));
        slot.deck->deck = List<SymbolList>::Empty();
        slot.deck->hitMap = List<List<bool>>::Empty();
        for (const std::string& column : columns) {
            slot.deck->deck.push_back(SymbolList::Empty());
            slot.deck->hitMap.push_back(List(std::vector<bool>(column.size())));
            for (const char c : column) {
                Shared symbol(SymbolInfo{.symbol = std::isdigit(c) ? c - '0' : c == 'S'});
                if (c == 'S') symbol->mask = SymbolAttribute::Scatter1;
                if (c == 'x') symbol->mask = SymbolAttribute::Reject;
                if (c == 's' || c == 'x') symbol->subSymbol = Shared(SubSymbolInfo{2});
                slot.deck->deck.back().push_back(symbol);
            }
        }
        Run("ClearDeckMask");
    }
    // The symbols of a column, whatever covers them.
    std::string Column(int column) const {
        std::string text;
        for (const auto& symbol : slot.deck->deck.at(column)) text += std::to_string(symbol->symbol);
        return text;
    }

    SceneObject& game = SceneObject::Create("Game");
    SlotData& slot = game.Add<SlotData>();
    BlackboardHolder& customData = game.Add<BlackboardHolder>();
    ContentCustomData& data =
        game.Add<ContentCustomData>([&](ContentCustomData& data) { data.slotDataList = {&slot}; });
};

}
