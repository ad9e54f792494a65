/*
 * Fills a label from a text looked up by key and from watched variables. GetValue fetches the raw
 * text, GetArguments gathers the values, ToString joins them, and UpdateText hands the result to
 * the property of the target. A change of any watched variable rebuilds the whole text.
 */
#include "core/text/StringSources.h"
#include "core/text/StringTableUtils.h"
#include "engine/text/Format.h"
#include "slot/engines2/mediators/Mediator.h"
#include "slot/engines2/tweens/PropertyStrategy.h"

namespace RedoDoror {

// Keeps a label filled with a text of a string source, and with the values of variables in its placeholders.
class TextMediator : public Mediator {
    OBJECT(TextMediator)

    Ref<Component> target;
    Ref<PropertyStrategy> propertyInjector;
    Ref<StringSources> sourcesInjector;
    EnableAction enableAction = EnableAction::EnableBehaviour;
    std::string key;
    std::vector<Ref<VariableAsset>> args;  // a list gives each of its items

    // The text before it is filled; the key in red where there is none.
    std::string GetValue() const {
        if (const std::string* const text = sourcesInjector ? sourcesInjector->GetString(key) : nullptr) return *text;
        // Reported just where a source exists but lacks the key; without a source the red key is
        // the only sign.
        if (sourcesInjector) Fault("missing text", "{} has no \"{}\"", sourcesInjector->Path(), key);
        return "<color=red>$" + key + "</color>";
    }
    void SetValue(std::string text) {
        // Without a source there is nowhere to keep the text, so the label isn't touched either.
        if (!sourcesInjector) return;
        sourcesInjector->SetString(key, text);
        UpdateText();
    }

    std::string ToString() const {
        const std::string text = GetValue();
        try {
            // With no args the text isn't formatted at all, so braces in it show as they stand.
            return args.empty() ? text : FormatText(text, GetArguments(), StringTableUtils::customProvider);
        } catch (const FormatError& error) {
            Fault("text doesn't fit", "{}: {}", Path(), error.what());
            // A text that can't be formatted is shown unfilled rather than not at all.
            return text;
        }
    }
    void UpdateText() {
        if (target && propertyInjector) propertyInjector->SetString(*target, ToString());
    }

protected:
    void Subscribe() override {
        for (const auto& argument : args) Watch(argument);
    }
    void OnValueChanged(VariableAsset&) override { UpdateText(); }
    void OnBegin() override {
        if (enableAction == EnableAction::EnableBehaviour) UpdateText();
    }

private:
    // Lists are spread out, which moves the numbers of later placeholders: a list of two items and
    // then a number fill 0, 1 and 2. An empty list takes up no place.
    std::vector<Value> GetArguments() const {
        std::vector<Value> arguments;
        for (const auto& argument : args) {
            // A missing variable still takes up one place, so that the later ones keep their
            // numbers.
            const Value value = argument ? argument->GetObjectValue() : Value("");
            // A value of None has no type to ask, and goes on as a single argument.
            const ListAccess* const list = value.IsNone() ? nullptr : value.GetType()->AsList();
            if (!list) arguments.push_back(value);
            for (size_t i = 0; list && i < list->count(value.Data()); ++i)
                arguments.emplace_back(list->item, list->at(value.Data(), i));
        }
        return arguments;
    }
};
DESCRIBE(TextMediator, Mediator, FIELDS(target, propertyInjector, sourcesInjector, enableAction, key, args),
         OPERATIONS(GetValue, SetValue, ToString, UpdateText))

}
