/*
 * Reads the tracks of clips and looks up their steps. Find turns the name of a field into a
 * target, which decides how the rest is read: a number ends up in the curve, anything else in the
 * steps. A track that names nothing changeable, or has neither keys nor steps, is reported as a
 * fault and not stored.
 */
#include "engine/motion/animator/MotionTrack.h"

#include "engine/content/Content.h"
#include "engine/object/Component.h"

namespace Engine {

namespace {

// The kinds that are made of numbers, and how clips name these.
struct Numbers {
    const Type* type;
    std::vector<std::string_view> parts;
};

const Numbers* NumbersOf(const Type& type) {
    // A float has one part with an empty name, so a bare field name finds it as a number.
    static const Numbers KINDS[] = {
        {&TypeOf<float>(), {""}},
        {&TypeOf<Vector2>(), {"x", "y"}},
        {&TypeOf<Vector3>(), {"x", "y", "z"}},
        {&TypeOf<Vector4>(), {"x", "y", "z", "w"}},
        {&TypeOf<Color>(), {"r", "g", "b", "a"}},
        {&TypeOf<Rect>(), {"x", "y", "width", "height"}},
    };
    const auto found =
        std::find_if(std::begin(KINDS), std::end(KINDS), [&](const Numbers& n) { return n.type == &type; });
    return found == std::end(KINDS) ? nullptr : found;
}

// Finds what a clip names. False when there is no such thing.
bool Find(MotionTarget& target, std::string_view name) {
    using What = MotionTarget::What;
    const std::string_view field = name.substr(0, name.find('.'));
    // "at.y" splits into "at" and "y". Without a dot the start would lie one past the end, where
    // substr throws, so it is held to the size and the part is empty.
    std::string_view part = name.substr(std::min(name.size(), field.size() + 1));
    const Type* type = &TypeOf<Vector3>();
    if (!target.component) {
        if (name == "active") return target.what = What::Active, true;
        // Plain "turn" means the turn about z; with an empty part it would be refused below.
        if (name == "turn") part = "z";
        if (field == "at") target.what = What::Position;
        else if (field == "turn") target.what = What::Turn;
        else if (field == "scale") target.what = What::Scale;
        else return false;
    } else if (name == "enabled") {
        return target.what = What::Enabled, true;
    } else {
        target.field = target.component->FindField(field);
        if (!target.field) return false;
        type = target.field->type;
        target.what = What::Value;
    }
    const Numbers* numbers = NumbersOf(*type);
    // A type that isn't made of numbers changes only as a whole.
    if (!numbers) return part.empty();
    const auto found = std::find(numbers->parts.begin(), numbers->parts.end(), part);
    // A component's field may go without a part and then changes whole, in steps. A scene object's
    // place must name one: "at" alone is refused.
    if (found == numbers->parts.end()) return target.component && part.empty();
    // For "color.a" this is 3, and the target becomes a number in place of a whole value.
    target.part = static_cast<int>(found - numbers->parts.begin());
    if (target.component) target.what = What::Number;
    return true;
}

void ReadSteps(MotionTrack& track, const Json& json, Content& content) {
    const bool whole = track.target.what == MotionTarget::What::Value;
    // What is neither a number nor a whole field is active or enabled, thus a bool.
    const Type& type = track.target.IsNumber() ? TypeOf<float>() : whole ? *track.target.field->type : TypeOf<bool>();
    for (const Json& item : json.Items()) {
        const Place place(content, '[' + std::to_string(track.steps.size()) + ']');
        if (item.Items().size() != 2) return content.Fault("expected a time and a value");
        track.steps.push_back({static_cast<float>(item.Items()[0].Number()), Value(type)});
        type.Read(track.steps.back().value.Data(), item.Items()[1], content);
    }
    if (!track.target.IsNumber()) return;
    // Steps of a number become keys with step slopes, so that number tracks have their values in
    // the curve alone. The steps are emptied because GetEnd asks them first.
    for (const auto& [time, value] : track.steps)
        track.curve.keys.push_back({time, value.To<float>(), CurveKey::STEP, CurveKey::STEP});
    track.steps.clear();
}

}

// The last step that isn't later than the time, or the first step before that. With steps at 0 and
// 0.1, time 0.1 already gives the second. Needs at least one step, and the steps in order of time.
const Value& MotionTrack::StepAt(float time) const {
    const auto next =
        std::upper_bound(steps.begin(), steps.end(), time, [](float at, const Step& step) { return at < step.time; });
    return next == steps.begin() ? next->value : next[-1].value;
}

void Kind<MotionTrack>::Read(MotionTrack& to, const Json& json, Content& content) {
    // Filled apart from the result, which the early returns thus leave as it was.
    MotionTrack track;
    track.target.object = json["object"].Text();
    const std::string &component = json["component"].Text(), &field = json["field"].Text();
    if (!component.empty()) {
        track.target.component = Class::Find(component);
        if (!track.target.component || !track.target.component->IsA(Component::StaticClass()))
            return content.Fault("there is no component " + component);
    }
    if (!Find(track.target, field)) return content.Fault("there is no field \"" + field + "\" that a clip can change");
    const Json &curve = json["curve"], &steps = json["steps"];
    if (!curve.IsNull() && track.target.IsNumber()) {
        const Place place(content, "curve");
        TypeOf<Curve>().Read(&track.curve, curve, content);
    } else {
        const Place place(content, "steps");
        ReadSteps(track, steps, content);
    }
    if (track.curve.keys.empty() && track.steps.empty()) return content.Fault("\"" + field + "\" doesn't change");
    to = std::move(track);
}

}
