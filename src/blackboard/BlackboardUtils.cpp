/*
 * Resolves slash paths to variables in the tree of blackboards, and reads, adds or sets what they
 * name. Walk steps through the segments, Follow picks the starting blackboard and descends from
 * it, and the lookups by path all build on Follow, so they share its rules for roots, list indexes
 * and failures. Blackboards on the way are not created; only the variable at the end can be added.
 */
#include "blackboard/BlackboardUtils.h"

#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Integer.h"
#include "engine/base/Log.h"

namespace RedoDoror {

namespace {

template <class... A>
Blackboard* Fail(fmt::format_string<A...> text, A&&... arguments) {
    if (ApplicationSettings::LogSystem()) Log::Warning(text, std::forward<A>(arguments)...);
    return nullptr;
}

// Goes through the segments of a path one after the other.
class Walk {
public:
    explicit Walk(std::string_view path) : path(path) {}

    size_t GetStart() const { return start; }
    std::string_view Segment() const { return path.substr(start, end - start); }
    bool IsAtLast() const { return end == path.npos; }
    void Next() {
        // At the last segment end is npos, so adding 1 wraps start to 0. Follow's loop gets here
        // after an index that is missing, which is why it ignores the position once a step has
        // failed.
        start = end + 1;
        end = path.find(BlackboardUtils::SPLIT_CHARACTER, start);
    }

    // Where the segment leads, with the index after it when it names a list.
    Blackboard* Enter(const Blackboard& bb) {
        const Variable* const variable = bb.GetVariable(Segment());
        // A reference that holds null falls through to the checks below and ends as a failure.
        if (variable && variable->Is<Ref<Blackboard>>())
            if (Blackboard* const child = variable->Get<Ref<Blackboard>>()) return child;
        if (!variable || variable->IsNone())
            return Fail("[Blackboard] Null({}) blackboard variable founded in {}", Segment(), path);
        if (variable->Is<List<Ref<Blackboard>>>()) return Element(variable->Get<List<Ref<Blackboard>>>());
        return Fail("[Blackboard] Unknown({}) blackboard founded in {}", Segment(), path);
    }

private:
    Blackboard* Element(const List<Ref<Blackboard>>& list) {
        // Moves from the name of the list to the index. In "slotDataList/0/column" the walk then
        // stands at "0", and the loop in Follow moves it on to "column". A path can't end at the
        // index, since its last segment has to name a variable.
        Next();
        if (IsAtLast()) return Fail("[Blackboard] ListIndexEmpty founded in {}", path);
        const auto index = ParseInteger<int>(Segment());
        if (!index) return Fail("[Blackboard] IndexParseError({}) founded in {}", Segment(), path);
        if (*index < 0 || *index >= static_cast<int>(list.size()))
            return Fail("[Blackboard] IndexOutOfRange({}) founded in {}", *index, path);
        return list[*index];
    }

    // Only a view, so the text must outlive the walk. It has to be declared before end, whose
    // initializer searches it.
    const std::string_view path;
    size_t start = 0;
    size_t end = path.find(BlackboardUtils::SPLIT_CHARACTER);
};

// The blackboard that a path leads to, and where the name of the variable begins in the path.
std::pair<Blackboard*, size_t> Follow(Blackboard* bb, std::string_view path) {
    Walk walk(path);
    // A root replaces the given blackboard, which may then be null. A lone "." has no separator
    // and so is a variable's name, not a root.
    if (!walk.IsAtLast() && (walk.Segment().empty() || walk.Segment() == BlackboardUtils::GAME_DIR)) {
        bb = walk.Segment().empty() ? MainBlackboard::Get() : ContentBlackboard::Get();
        walk.Next();
    }
    for (; bb && !walk.IsAtLast(); walk.Next()) bb = walk.Enter(*bb);
    // The name comes from behind the last separator here. Without a separator rfind gives npos,
    // and adding 1 makes that 0, so the name is the whole path.
    if (!bb || path.empty()) return {nullptr, path.rfind(BlackboardUtils::SPLIT_CHARACTER) + 1};
    return {bb, walk.GetStart()};
}

}

Blackboard* BlackboardUtils::FindBlackboard(Blackboard* bb, std::string_view path, std::string_view& variableName) {
    const auto [found, name] = Follow(bb, path);
    variableName = path.substr(name);
    return found;
}

Variable* BlackboardUtils::FindVariable(Blackboard* bb, std::string_view path) {
    const auto [found, name] = Follow(bb, path);
    return found ? found->GetVariable(path.substr(name)) : nullptr;
}

Variable* BlackboardUtils::FindVariable(Blackboard* bb, std::string_view path, const Type* type) {
    Variable* const found = FindVariable(bb, path);
    return found && (!type || IsKindOf(found->GetType(), *type)) ? found : nullptr;
}

Variable* BlackboardUtils::FindOrCreateVariable(Blackboard* bb, std::string_view path, const Type& ofType) {
    std::string_view name;
    Blackboard* const holder = FindBlackboard(bb, path, name);
    if (!holder) return nullptr;
    // A variable that exists is returned with whatever type it has; ofType matters only when one
    // is added.
    Variable* const found = holder->GetVariable(name);
    return found ? found : holder->AddVariable(Name(name), ofType);
}

Variable* BlackboardUtils::Detail::FindOrReport(Blackboard* bb, std::string_view path) {
    Variable* const found = FindVariable(bb, path);
    if (!found) Log::Error("[Blackboard]({}) Null variable founded in {}", bb ? bb->GetName() : "none", path);
    return found;
}

Value BlackboardUtils::FindValue(Blackboard* bb, std::string_view path) {
    const Variable* const found = Detail::FindOrReport(bb, path);
    return found ? found->GetValue() : Value();
}

void BlackboardUtils::SetOrCreateValue(Blackboard* bb, std::string_view key, const Value& value, const Type& ofType) {
    if (!bb) return;
    // Looks for name and type together, unlike the search by path above.
    Variable* variable = bb->GetVariable(key, ofType);
    if (!variable) variable = bb->AddVariable(Name(key), ofType);
    if (variable) variable->Set(value);
}

}
