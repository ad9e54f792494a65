/*
 * Makes an owner's commands from shared assets and finds them by name. Build creates them all and
 * binds them to the agent; Get hands out a view of one list and reads the selector at each call.
 * Such views, and pointers taken from them, are no longer valid after the next Build.
 */
#include "slot/engines2/commands/CommandSet.h"

namespace RedoDoror {

Commands CommandList::Create(Component& newAgent) const {
    Commands commands;
    for (const auto& asset : value)
        if (asset) commands.emplace_back(asset->Create())->SetAgent(newAgent);
    return commands;
}

std::span<const std::unique_ptr<Command>> SelectorableCommand::Get() const {
    if (commandList.empty()) return {};
    // Of three lists, a selector of 5 picks the last and one of -1 the first.
    return commandList[std::clamp(selector ? selector->value : 0, 0, static_cast<int>(commandList.size()) - 1)];
}

void CommandTable::Build(const CommandSet* set, Component& agent) {
    commands.clear();
    if (!set) return;
    for (const auto& [name, selector, lists] : set->commandSet) {
        // A name that occurs twice keeps its last entry only.
        SelectorableCommand& named = commands[name] = {selector};
        // A missing list becomes an empty one, so that the lists after it keep their numbers for
        // the selector.
        for (const auto& list : lists) named.commandList.push_back(list ? list->Create(agent) : Commands());
    }
}

std::span<const std::unique_ptr<Command>> CommandTable::Get(std::string_view name) const {
    const auto found = commands.find(name);
    if (found == commands.end()) return {};
    return found->second.Get();
}

DESCRIBE(CommandList, VariableListOf<Ref<CommandAsset>>)
DESCRIBE_RECORD(CommandSet::NamedCommand, FIELDS(name, selector, commandList))
DESCRIBE(CommandSet, Asset, FIELDS(commandSet))

}
