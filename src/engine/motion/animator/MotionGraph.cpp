/*
 * Reads a graph of states and turns its names into places in lists, so that playing needs no
 * search by text. Load first writes a short form out in full, then reads the fields, then hashes
 * the names, and only then resolves exits and parameters, which are found by those hashes. Exits
 * that can't be resolved are reported and dropped, so the places in those that remain can be used
 * as indices without a check.
 */
#include "engine/motion/animator/MotionGraph.h"

#include <charconv>

namespace Engine {

bool MotionCondition::Holds(double value) const {
    switch (test) {
    case Test::Is: return value != 0;
    case Test::IsNot: return value == 0;
    case Test::Equal: return value == than;
    case Test::NotEqual: return value != than;
    case Test::Greater: return value > than;
    case Test::Less: return value < than;
    case Test::AtLeast: return value >= than;
    case Test::AtMost: return value <= than;
    }
    return false;
}

// A condition is a bare name, a name after "!", or a comparison: "Level > 2" gives the parameter
// Level, the test Greater and the number 2.
void Kind<MotionCondition>::Read(MotionCondition& to, const Json& json, Content& content) {
    using Test = MotionCondition::Test;
    // The spaces belong to the signs: they keep " > " from matching within " >= ", and let a name
    // hold such a character.
    static constexpr std::pair<std::string_view, Test> COMPARISONS[] = {
        {" == ", Test::Equal},  {" != ", Test::NotEqual}, {" >= ", Test::AtLeast},
        {" <= ", Test::AtMost}, {" > ", Test::Greater},   {" < ", Test::Less},
    };
    if (json.Text().empty()) return Detail::Fault(content, "expected a condition such as \"Level > 2\"");
    const std::string_view text = json.Text();
    to = {json.Text()};
    if (text[0] == '!') to = {std::string(text.substr(1)), Test::IsNot};
    for (const auto& [sign, test] : COMPARISONS) {
        const size_t at = text.rfind(sign);
        if (at == text.npos) continue;
        const std::string_view number = text.substr(at + sign.size());
        to = {std::string(text.substr(0, at)), test};
        const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), to.than);
        // The number must fill the rest of the text; "2x" is a fault.
        if (error != std::errc() || end != number.data() + number.size())
            Detail::Fault(content, "expected a number after \"" + std::string(text.substr(0, at)) + '"');
        return;
    }
}

namespace {

// Adds the triggers that its states need to the parameters.
Json WriteShortLayerOut(const Json& graph, const Json& layer, Json::List& parameters) {
    Json::List states, fromAny;
    for (const auto& [name, written] : layer["states"].Members()) {
        // A state may be just a value: a number is the length of a clip without tracks, and
        // anything else that isn't an object is the clip itself. So 1.5 ends up as a clip with the
        // length 1.5.
        const Json given =
            written.Is<Json::Object>() ? written : Json::Object{{written.IsNumber() ? "length" : "clip", written}};
        Json state = Json::Object{{"name", name}};
        for (const auto& [key, value] : given.Members()) {
            if (key == "length") state.Set("clip", Json::Object{{"length", value}});
            else if (key == "then") state.Set("exits", Json::List{Json::Object{{"to", value}}});
            else if (key != "when" && key != "blend") state.Set(key, value);
        }
        states.push_back(std::move(state));
        // Without "when", a state is entered by a trigger of its own name, which is added unless
        // the graph lists a parameter called that.
        const Json when = given.Find("when") ? given["when"] : Json::List{name};
        if (!given.Find("when") && !graph["parameters"].Find(name))
            parameters.push_back(Json::Object{{"name", name}, {"kind", "Trigger"}});
        if (when == Json(Json::List())) continue;  // only played, or reached from another state
        fromAny.push_back(Json::Object{{"to", name},
                                       {"when", when.Is<Json::List>() ? when : Json::List{when}},
                                       {"blend", given["blend"].Number()}});
    }
    return Json::Object{{"name", "Base Layer"}, {"states", states}, {"fromAny", fromAny}};
}

Json WriteShortGraphOut(const Json& graph) {
    Json::List parameters, layers;
    for (const auto& [name, value] : graph["parameters"].Members()) {
        // The order matters: a double is a number too, so it has to be asked for before Int. What
        // is neither a Bool nor a number becomes a Trigger.
        const char* const kind = value.Is<bool>()     ? "Bool"
                                 : value.Is<double>() ? "Float"
                                 : value.IsNumber()   ? "Int"
                                                      : "Trigger";
        // Values are kept as numbers, so true is written as 1.
        parameters.push_back(
            Json::Object{{"name", name}, {"kind", kind}, {"value", value == Json(true) ? 1 : value.Number()}});
    }
    // With states at the top, the graph itself serves as its only layer.
    for (const Json& layer : graph.Find("states") ? Json::List{graph} : graph["layers"].Items())
        layers.push_back(WriteShortLayerOut(graph, layer, parameters));
    // Put together last, because writing the layers out may have added triggers to the parameters.
    return Json::Object{{"parameters", parameters}, {"layers", layers}};
}

}

void MotionGraph::Load(std::string_view data, Content& content) {
    const Json json = Json::Parse(data);
    // States at the top, or parameters as an object instead of a list, mark the short form.
    ReadFields(*this, json.Find("states") || json["parameters"].Is<Json::Object>() ? WriteShortGraphOut(json) : json,
               content);
    for (MotionParameter& parameter : parameters) parameter.hash = parameter.name;
    for (int i = 0; i < static_cast<int>(layers.size()); ++i) {
        MotionLayer& layer = layers[i];
        const Place place(content, layer.name);
        // All states of the layer get their hashes before any exit is resolved, since an exit may
        // lead to a state further down.
        for (MotionState& state : layer.states) {
            state.hash = state.name;
            state.pathHash = layer.name + '.' + state.name;
        }
        // This is only reported; the animator then starts with the layer's first state.
        if (!layer.start.empty() && FindState(i, layer.start) < 0)
            content.Fault("there is no state \"" + layer.start + "\" to start with");
        Resolve(i, layer.fromAny, content);
        for (MotionExit& exit : layer.fromAny) exit.isFromAny = true;
        for (MotionState& state : layer.states) {
            const Place statePlace(content, state.name);
            Resolve(i, state.exits, content);
            // Both places are -1 where no parameter is named or known; the state then keeps its
            // plain speed, and its time runs by itself.
            state.speedPlace = Resolve(state.speedBy, content);
            state.timePlace = Resolve(state.timeBy, content);
        }
    }
}

void MotionGraph::Resolve(int layer, std::vector<MotionExit>& exits, Content& content) const {
    std::erase_if(exits, [&](MotionExit& exit) {
        exit.toPlace = FindState(layer, exit.to);
        if (exit.toPlace < 0) content.Fault("there is no state \"" + exit.to + "\" to go to");
        bool known = exit.toPlace >= 0;
        // Goes through all conditions even after a failure, so that each unknown parameter is
        // reported at once.
        for (MotionCondition& condition : exit.when) {
            condition.parameterPlace = Resolve(condition.parameter, content);
            if (condition.parameterPlace < 0) known = false;
            else condition.isTrigger = parameters[condition.parameterPlace].kind == ParameterKind::Trigger;
        }
        return !known;
    });
}

// An empty name means that none is wanted and gives -1 without a fault.
int MotionGraph::Resolve(const std::string& parameter, Content& content) const {
    const int place = parameter.empty() ? -1 : FindParameter(parameter);
    if (place < 0 && !parameter.empty()) content.Fault("there is no parameter \"" + parameter + '"');
    return place;
}

namespace {

// The first match wins where names repeat. Callers name T themselves, as it can't be deduced from
// a lambda.
template <class T>
int PlaceOf(const std::vector<T>& list, const std::function<bool(const T&)>& is) {
    const auto found = std::find_if(list.begin(), list.end(), is);
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

}

int MotionGraph::FindParameter(NameHash name) const {
    return PlaceOf<MotionParameter>(parameters, [&](const auto& each) { return each.hash == name; });
}

// Both "Idle" and "Base Layer.Idle" find the state. A layer out of range throws.
int MotionGraph::FindState(int layer, NameHash name) const {
    return PlaceOf<MotionState>(layers.at(layer).states,
                                [&](const auto& each) { return each.hash == name || each.pathHash == name; });
}

// The hashes, places and trigger marks that Load works out are not among these fields.
DESCRIBE(StateBehaviour, Object)
DESCRIBE_RECORD(MotionParameter, FIELDS(name, kind, value))
DESCRIBE_RECORD(MotionExit, FIELDS(to, when, after, blend))
DESCRIBE_RECORD(MotionState, FIELDS(name, clip, speed, speedBy, timeBy, exits, behaviours))
DESCRIBE_RECORD(MotionLayer, FIELDS(name, start, states, fromAny))
DESCRIBE(MotionGraph, Asset, FIELDS(parameters, layers))

}
