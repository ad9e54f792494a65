/*
 * Gives tests of tasks a logged-in player, a table of texts and short ways to build nested
 * blackboards. Child and Append return the blackboard they have filled, so calls can be nested to
 * describe a whole tree.
 */
#pragma once

#include "core/text/StringTableUtils.h"
#include "state/ServerValues.h"
#include "state/TimedEvents.h"
#include "tasks/RunByName.h"
#include "wire/messages/Forward.h"

namespace Test {

// One base for RunByNameIn to build on. ServerValues goes before TimedEvents, which creates a
// scene object as soon as it is constructed.
struct StateAndEvents : testing::Test, ServerValues, TimedEvents {};

// Tasks by their names, against the state of a player who has logged in.
struct MetaTasksFixture : RunByNameIn<StateAndEvents> {
    using Variables = std::initializer_list<std::pair<const char*, Engine::Value>>;

    MetaTasksFixture() {
        auto& table = Engine::SceneObject::Create("Texts").Add<Engine::BlackboardHolder>();
        // The table keeps its global texts on this blackboard, so it has to be in place before
        // AddTexts is called.
        table.sceneObject->Add<RedoDoror::StringTable>([&](auto& tables) { tables.globalBlackboard = &table; });
        Set("/me/tier", 0);
        Set("/me/level", 1);
        Set("/values/tier/TIER_MULTIPLIER_NUMERATOR_TABLE", Engine::List<int64_t>{100});
    }

    static void AddTexts(const Engine::Dictionary<std::string, std::string>& texts) {
        RedoDoror::StringTableUtils::UpdateString(RedoDoror::StringTableType::Global, texts);
    }
    static Engine::Blackboard* Fill(Engine::Blackboard* target, Variables variables) {
        for (const auto& [name, value] : variables) target->SetValue(name, value);
        return target;
    }
    static Engine::Blackboard* Child(Engine::Blackboard* parent, const char* name, Variables variables = {}) {
        return Fill(RedoDoror::BlackboardUtils::GetOrCreateBlackboard(parent, name), variables);
    }
    static Engine::Blackboard* Append(Engine::Blackboard* parent, const char* list, Variables variables = {}) {
        // The element is filled before it joins the list, and is named after that list.
        Engine::Blackboard* const element = Fill(RedoDoror::BlackboardUtils::CreateBlackboard(list), variables);
        RedoDoror::BlackboardUtils::AddToBlackboardList(parent, list, element);
        return element;
    }
    static size_t Count(Engine::Blackboard& parent, const char* list) {
        return parent.GetValue<RedoDoror::BlackboardList>(list).size();
    }
};

}
