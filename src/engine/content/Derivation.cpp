/*
 * Writes derived content out whole in two passes. Deriving first expands the chain of bases from
 * the innermost outwards and merges each set of changes over it; Filling then walks the result and
 * puts values in place of their names. The passes must stay in this order: a base's text still
 * holds "$title" while it is merged, so a value given by the deriving content reaches it. Both
 * report through the same Content, and a fault leaves the rest of the work going on.
 */
#include "engine/content/Derivation.h"

#include <algorithm>

#include "engine/base/Integer.h"

namespace Engine {

namespace {

// A lone "$" is no value. IsChangeOf looks for that key by itself, to tell objects that are
// replaced whole.
bool IsValueKey(std::string_view key) { return key.size() > 1 && key[0] == '$'; }

Json* FindMember(Json& json, std::string_view key) { return const_cast<Json*>(json.Find(key)); }

// Moves the member out and erases it, so later loops over the object don't meet it. The result is
// null when there is none. Pointers to other members don't survive the erasure.
Json TakeMember(Json& json, std::string_view key) {
    Json* const found = FindMember(json, key);
    if (!found) return {};
    Json taken = std::move(*found);
    std::erase_if(*json.As<Json::Object>(), [&](const auto& member) { return member.first == key; });
    return taken;
}

// Whatever stands there and isn't a list, or nothing at all, gives way to an empty list.
Json::List& ListAt(Json& json, std::string_view key) {
    if (!json[key].Is<Json::List>()) json.Set(key, Json::List());
    return *FindMember(json, key)->As<Json::List>();
}

Json::List::iterator FindItem(Json::List& items, std::string_view name) {
    return std::ranges::find_if(items, [&](const Json& item) { return item["name"].Text() == name; });
}

// What a path has led to, and what holds it.
struct Spot {
    // An item by its name, in a list of this object or in this list; else a member, or an item by its number.
    static Spot Below(Json& json, std::string_view step) {
        if (Json::List* const items = json.As<Json::List>()) {
            if (const auto named = FindItem(*items, step); named != items->end()) return {&json, &*named};
            // Text that is no number becomes -1, which as a size_t is larger than any list, so the
            // check of the range below refuses it together with negative numbers.
            const size_t number = ParseInteger<int>(step).value_or(-1);
            return number < items->size() ? Spot{&json, &(*items)[number]} : Spot{};
        }
        // Named items come before members, so "Anchor/Body" passes through the lists of children
        // without naming them. The first list that has the name wins.
        if (Json::Object* const members = json.As<Json::Object>())
            for (auto& [key, member] : *members)
                if (Json::List* const items = member.As<Json::List>())
                    if (const auto named = FindItem(*items, step); named != items->end()) return {&member, &*named};
        return {&json, FindMember(json, step)};
    }

    // Needs a spot whose json was found. The item or member is identified by its address, so the
    // holder must not have changed since Below.
    void Remove() const {
        if (Json::List* const items = holder->As<Json::List>()) {
            items->erase(items->begin() + (json - items->data()));
        } else {
            Json::Object& members = *holder->As<Json::Object>();
            members.erase(std::ranges::find(members, json, [](auto& member) { return &member.second; }));
        }
    }

    Json* holder = nullptr;
    Json* json = nullptr;
};

// Lays what derives over its base. Values stay as they are: a later change may still give them anew.
class Deriving {
public:
    Deriving(Content& content, std::string_view ending) : content(content), ending(ending) {}

    // Even content without a base is merged, into an empty object. That is what expands its
    // children and applies its "change" and "+" members. Anything but an object comes back as it
    // is.
    Json Expand(Json json) {
        if (!json.Is<Json::Object>()) return json;
        const Place place(content, json["name"].Text());
        Json whole = Json::Object();
        if (const Json from = TakeMember(json, "from"); !from.IsNull()) {
            // Without the base the paths in "change" would lead nowhere and each would add a
            // fault, so they are dropped. The object's own members are still kept.
            if (std::optional<Json> base = ExpandBase(from.Text())) whole = std::move(*base);
            else TakeMember(json, "change");
            // Has to come before the merge, after which the base would have every value that is
            // given here.
            CheckValues(whole, json);
        }
        Merge(whole, std::move(json));
        return whole;
    }

private:
    std::optional<Json> ExpandBase(const std::string& name) {
        // The outermost content has no name here, so a circle through it is noticed one round
        // later: A derives from B and B from A, which puts B and A on the list, and A's second
        // request for B is refused.
        if (std::ranges::count(bases, name) > 0) return Refuse("\"" + name + "\" derives from itself");
        AssetSource* const assets = content.GetAssets();
        std::optional<Json> base = assets ? assets->Read(name + std::string(ending)) : std::nullopt;
        if (!base || !base->Is<Json::Object>()) return Refuse("there is no \"" + name + "\" to derive from");
        bases.push_back(name);
        base = Expand(std::move(*base));
        // The name stays on the list only during its own expansion, so two siblings may derive
        // from the same base.
        bases.pop_back();
        return base;
    }

    std::nullopt_t Refuse(std::string_view why) {
        const Place place(content, "from");
        content.Fault(why);
        return std::nullopt;
    }

    // A value that the base doesn't have and that nothing here uses is misspelt.
    void CheckValues(const Json& base, const Json& changes) {
        for (const auto& [key, value] : changes.Members()) {
            if (!IsValueKey(key) || base.Find(key) || base.Members().empty()) continue;
            // Searches the written JSON for "${title}" inside a text or for "$title" as a whole
            // text. The latter must be followed by a comma or a closing bracket, since a colon
            // would make it the key that gives the value, not a use of it.
            const std::string text = base.Write() + changes.Write();
            const auto has = [&](const std::string& use) { return text.find(use) != text.npos; };
            const bool isUsed = has("${" + key.substr(1) + "}") || has('"' + key + "\",") || has('"' + key + "\"}") ||
                                has('"' + key + "\"]");
            if (!isUsed && ending != ".json") content.Fault("nothing takes the value \"" + key + '"');
        }
    }

    void Merge(Json& json, Json changes) {
        // Taken out first and applied last, so paths also reach the children and components that
        // this same merge adds.
        const Json byPath = TakeMember(changes, "change");
        for (auto& [key, value] : *changes.As<Json::Object>()) {
            if (key == "children" && value.Is<Json::List>()) AddChildren(ListAt(json, key), std::move(value));
            else if (key == "components" && ending != ".json") AddComponents(json, value);
            else if (key.starts_with('+')) AddItems(json, key.substr(1), value);
            else if (IsValueKey(key)) json.Set(key, std::move(value));
            else MergeMember(json, key, std::move(value));
        }
        for (const auto& [path, change] : byPath.Members())
            if (!path.starts_with("//")) Change(json, path, change);
    }

    // Null removes a member that is there; where there is none, the null itself is stored. Objects
    // merge member by member, and other values replace what was there.
    void MergeMember(Json& json, std::string_view key, Json value) {
        Json* const before = FindMember(json, key);
        if (before && value.IsNull()) TakeMember(json, key);
        else if (before && IsChangeOf(*before, value)) Merge(*before, std::move(value));
        else json.Set(key, std::move(value));
    }

    // Whether it changes the members of an object, or takes its place.
    static bool IsChangeOf(const Json& before, const Json& value) {
        // A "from" or a different "type" starts the object anew, since the old members belong to
        // something else. A "type" equal to the old one still counts as a change.
        return before.Is<Json::Object>() && value.Is<Json::Object>() && !before.Find("$") && !value.Find("$") &&
               !value.Find("from") && (!value.Find("type") || value["type"] == before["type"]);
    }

    void AddItems(Json& json, const std::string& key, const Json& added) {
        if (json[key].Is<std::string>()) content.Fault("items are added to \"" + key + "\", which is a value");
        std::ranges::copy(added.Items(), std::back_inserter(ListAt(json, key)));
    }

    void AddChildren(Json::List& children, Json added) {
        for (Json& child : *added.As<Json::List>()) {
            const Json before = TakeMember(child, "before");
            // An unknown name gives the end of the list, so the child is added there after the
            // fault. The search runs anew for each child, so one may stand before another that was
            // added just now.
            const auto place = before.IsNull() ? children.end() : FindItem(children, before.Text());
            if (place == children.end() && !before.IsNull())
                content.Fault("there is no \"" + before.Text() + "\" to stand before");
            children.insert(place, Expand(std::move(child)));
        }
    }

    // The long form, a list, becomes members, by which they can be changed.
    void AddComponents(Json& json, const Json& components) {
        // Counts within this list alone: two of type "Collider" become "Collider" and
        // "Collider#2". A list in derived content therefore changes the base's members of the same
        // keys.
        std::vector<std::string> types;
        for (Json component : components.Items()) {
            const std::string type = TakeMember(component, "type").Text();
            types.push_back(type);
            const auto count = std::ranges::count(types, type);
            if (!IsComponentKey(type))
                content.Fault((type.empty() ? "component" : type) + ": there is no such component");
            else MergeMember(json, count > 1 ? type + '#' + std::to_string(count) : type, std::move(component));
        }
    }

    void Change(Json& json, std::string_view path, const Json& change) {
        const Place place(content, std::string(path));
        Spot spot{nullptr, &json};
        // "Anchor/Body" takes two steps: "Anchor" ends at 6, then "Body" runs to npos, which ends
        // the loop. A step that finds nothing ends it too. A path can't create its last step; to
        // add a member, change the object that holds it.
        for (size_t start = 0, end = 0; spot.json && end != path.npos; start = end + 1) {
            end = path.find('/', start);
            spot = Spot::Below(*spot.json, path.substr(start, end - start));
        }
        if (!spot.json) return content.Fault("this change leads nowhere");
        if (change.IsNull()) return spot.Remove();
        if (IsChangeOf(*spot.json, change)) {
            CheckValues(*spot.json, change);
            return Merge(*spot.json, change);
        }
        // Copied before the replacement overwrites it. An item replaced without a new name keeps
        // its old one, so later paths still find it.
        const Json name = (*spot.json)["name"];
        *spot.json = Expand(change);
        if (!name.IsNull() && change.Is<Json::Object>() && !change.Find("name")) spot.json->Set("name", name);
    }

    Content& content;
    const std::string_view ending;   // of the files of bases
    std::vector<std::string> bases;  // that are being expanded, one inside the other
};

// Puts values where they are named. Each is known in the object that gives it and below; the palette's everywhere.
class Filling {
public:
    explicit Filling(Content& content) : content(content) {}

    // Works as a stack: an object's values are pushed before its members are filled and dropped
    // afterwards, so siblings don't see them.
    void Fill(Json& json) {
        if (std::string* const text = json.As<std::string>()) return FillText(json, *text);
        if (Json::List* const items = json.As<Json::List>())
            for (Json& item : *items) Fill(item);
        Json::Object* const members = json.As<Json::Object>();
        if (!members) return;

        // What an object gives may name values from above it, not its own.
        Json::Object given;
        // The new values are filled while they are not on the stack yet, so "$size": "$size" takes
        // the outer value and can't refer to itself.
        for (auto& [key, value] : *members)
            if (IsValueKey(key)) Fill(given.emplace_back(key, std::move(value)).second);
        std::erase_if(*members, [](const auto& member) { return IsValueKey(member.first); });
        std::ranges::move(given, std::back_inserter(values));
        for (auto& [key, value] : *members) Fill(value);
        // Moving the elements out left the size of given as it was, so this drops exactly what was
        // pushed.
        values.resize(values.size() - given.size());
    }

private:
    void FillText(Json& json, std::string& text) {
        // A text that is nothing but a name takes the value with its type, so a number stays a
        // number. An unknown name leaves the text as it is.
        if (const Json* const whole = IsValueKey(text) && text[1] != '{' ? Find(text) : nullptr) {
            // The text lives inside json and is gone after this assignment, so nothing may use it
            // from here on.
            json = *whole;
            return;
        }
        for (size_t start = text.find("${"); start != text.npos; start = text.find("${", start + 1)) {
            const size_t end = text.find('}', start);
            if (const Json* const value =
                    end == text.npos ? nullptr : Find('$' + text.substr(start + 2, end - start - 2))) {
                const std::string part = value->Is<std::string>() ? value->Text() : value->Write();
                text.replace(start, end - start + 1, part);
                // Goes on after the inserted part, which isn't searched again. In "Hi ${who}!"
                // with "Ann", start goes from 3 to 5 and the next search begins at 6. For an empty
                // part the unsigned sum wraps, and start + 1 is the same place again.
                start += part.size() - 1;
            }
        }
    }

    const Json* Find(std::string_view key) {
        // From the back, so the innermost object that gives the value wins, and the palette comes
        // last.
        for (auto each = values.rbegin(); each != values.rend(); ++each)
            if (each->first == key) return &each->second;
        if (!palette) {
            AssetSource* const assets = content.GetAssets();
            const std::optional<Json> written = assets ? assets->Read("Palette.json") : std::nullopt;
            // Read at the first name that no object gives. Without a palette file a null is kept,
            // so the file isn't asked for again.
            palette = Deriving(content, ".json").Expand(written.value_or(Json()));
        }
        return palette->Find(key);
    }

    Content& content;
    Json::Object values;  // the innermost last
    std::optional<Json> palette;
};

Json Derive(Json json, Content& content, std::string_view ending) {
    json = Deriving(content, ending).Expand(std::move(json));
    Filling(content).Fill(json);
    return json;
}

}

// The ending completes the name of a base, "Window" to "Window.object.json", and also switches on
// the rules for components and for unused values.
Json DeriveObject(Json object, Content& content) { return Derive(std::move(object), content, ".object.json"); }
Json DeriveAsset(Json asset, Content& content) { return Derive(std::move(asset), content, ".json"); }

}
