#pragma once

#include <map>

#include "core/variables/VariableAsset.h"
#include "slot/engines2/commands/Command.h"

namespace RedoDoror {

using Commands = std::vector<std::unique_ptr<Command>>;

class CommandList : public VariableListOf<Ref<CommandAsset>> {
    OBJECT(CommandList)

    Commands Create(Component& newAgent) const;
};

// What a slot or a reel does for each name that it is sent.
class CommandSet : public Asset {
    OBJECT(CommandSet)

    struct NamedCommand {
        RECORD(NamedCommand)

        std::string name;
        Ref<VariableInt> selector;  // picks one of the lists; the first one without it
        std::vector<Ref<CommandList>> commandList;
    };

    std::vector<NamedCommand> commandSet;
};

// An owner's commands of one name.
struct SelectorableCommand {
    // The list that the selector picks now, or the nearest one.
    std::span<const std::unique_ptr<Command>> Get() const;

    Ref<VariableInt> selector;
    std::vector<Commands> commandList;
};

// An owner's commands by their names.
class CommandTable {
public:
    void Build(const CommandSet* set, Component& agent);
    // None for a name that isn't there.
    std::span<const std::unique_ptr<Command>> Get(std::string_view name) const;

private:
    std::map<std::string, SelectorableCommand, std::less<>> commands;
};

}
