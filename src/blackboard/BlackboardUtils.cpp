#include "blackboard/BlackboardUtils.h"

#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "engine/base/Integer.h"
#include "engine/base/Log.h"

namespace RedoDoror {

namespace {

template <class... A>
Blackboard* Fail(fmt::format_string<A...> text, A&&... arguments) {
    Log::Warning(text, std::forward<A>(arguments)...);
    return nullptr;
}

// The segments of a path before its last one, one after the other.
class Walk {
public:
    explicit Walk(std::string_view path) : path(path), rest(path) {}

    bool IsOver() const { return rest.find(BlackboardUtils::SPLIT_CHARACTER) == rest.npos; }
    std::string_view Next() {
        const std::string_view segment = rest.substr(0, rest.find(BlackboardUtils::SPLIT_CHARACTER));
        rest.remove_prefix(segment.size() + 1);
        return segment;
    }

    Blackboard* Enter(const Blackboard* bb, std::string_view segment) {
        const Variable* const variable = bb->GetVariable(segment);
        if (variable && variable->Is<Ref<Blackboard>>())
            if (Blackboard* const child = variable->Get<Ref<Blackboard>>()) return child;
        if (variable && variable->Is<List<Ref<Blackboard>>>())
            if (const auto& list = variable->Get<List<Ref<Blackboard>>>(); !list.IsNone()) return Element(list);
        if (!variable || variable->IsNone())
            return Fail("[Blackboard] Null({}) blackboard variable founded in {}", segment, path);
        return Fail("[Blackboard] Unknown({}) blackboard founded in {}", segment, path);
    }

private:
    Blackboard* Element(const List<Ref<Blackboard>>& list) {
        if (IsOver()) return Fail("[Blackboard] ListIndexEmpty founded in {}", path);
        const std::string_view segment = Next();
        const auto index = ParseInteger<int>(segment);
        if (!index) return Fail("[Blackboard] IndexParseError({}) founded in {}", segment, path);
        if (*index < 0 || *index >= static_cast<int>(list.size()))
            return Fail("[Blackboard] IndexOutOfRange({}) founded in {}", *index, path);
        return list[*index];
    }

    const std::string_view path;
    std::string_view rest;
};

}

Blackboard* BlackboardUtils::FindBlackboard(Blackboard* bb, std::string_view path, std::string_view& variableName) {
    variableName = path.substr(path.rfind(SPLIT_CHARACTER) + 1);
    if (path.empty()) return nullptr;
    Walk walk(path);
    if (walk.IsOver()) return bb;
    const std::string_view first = walk.Next();
    if (first.empty()) bb = MainBlackboard::Get();
    else if (first == GAME_DIR) bb = ContentBlackboard::Get();
    else if (bb) bb = walk.Enter(bb, first);
    while (bb && !walk.IsOver()) bb = walk.Enter(bb, walk.Next());
    return bb;
}

Variable* BlackboardUtils::FindVariable(Blackboard* bb, std::string_view path) {
    std::string_view name;
    const Blackboard* const found = FindBlackboard(bb, path, name);
    return found ? found->GetVariable(name) : nullptr;
}

Variable* BlackboardUtils::FindVariable(Blackboard* bb, std::string_view path, const Type* type) {
    Variable* const found = FindVariable(bb, path);
    return found && (!type || IsKindOf(found->GetType(), *type)) ? found : nullptr;
}

Variable* BlackboardUtils::FindOrCreateVariable(Blackboard* bb, std::string_view path, const Type& ofType) {
    std::string_view name;
    Blackboard* const holder = FindBlackboard(bb, path, name);
    if (!holder) return nullptr;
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
    Variable* variable = bb->GetVariable(key, ofType);
    if (!variable) variable = bb->AddVariable(Name(key), ofType);
    if (variable) variable->Set(value);
}

}
