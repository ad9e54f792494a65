#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/BlackboardHolder.h"

namespace RedoDoror {

enum class StringTableType { Global, Content, Badword };
ENUM_NAMES(StringTableType, Global, Content, Badword)

// The texts that the player sees, by key: those of the app, those of the game being played, and the words that players
// may not write, with what takes their place. StringTableUtils looks them up.
class StringTable : public WeakComponentSingleton<StringTable> {
    OBJECT(StringTable)

    Ref<BlackboardHolder> globalBlackboard, contentBlackboard, badwordBlackboard;

    // Null when the scenes don't have it.
    static Blackboard* Get(StringTableType type);
    static Blackboard* Global() { return Get(StringTableType::Global); }
    static Blackboard* Content() { return Get(StringTableType::Content); }
    static Blackboard* Badword() { return Get(StringTableType::Badword); }

    // What a player has written, without the bad words. Their keys are regular expressions, for whole words in any
    // case; one that is broken leaves the whole text as it was.
    static std::string BadWordFilter(const std::string& origText);
};

}
