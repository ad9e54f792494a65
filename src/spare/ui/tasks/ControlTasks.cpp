/*
 * Sets up sliders, dropdowns and input fields from graphs. The dropdown tasks differ only in how
 * they make their list of texts: from a range of numbers, from strings, or from a list of any type
 * with or without a format. Their base finds the dropdown and replaces its options with that list.
 * They succeed without a dropdown, whereas the slider and input field tasks fail without their
 * control.
 */
#include <fmt/format.h>

#include "engine/text/Format.h"
#include "engine/ui/control/TextEdit.h"
#include "graph/AnyParameter.h"
#include "ui/context/controls/ContextRichDropdown.h"
#include "ui/context/controls/ContextSlider.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class SimpleSetContextSliderParameter : public NamedElementTask {
    OBJECT(SimpleSetContextSliderParameter)

    Parameter<bool> isUseRange;
    Parameter<float> minRange;
    Parameter<float> maxRange;

    std::string info() const override { return ElementText() + ".SliderParameter"; }

protected:
    std::string ElementName() const override { return agentObject->name; }
    bool Run() override {
        // The two bounds are passed on even when isUseRange is false; it is up to the slider what
        // it does with them.
        auto* const slider = Expect<ContextSlider>("IContextIntsliderElement");
        if (slider) slider->SetSliderRangeParameter(isUseRange, minRange, maxRange);
        return slider;
    }
};
DESCRIBE(SimpleSetContextSliderParameter, NamedElementTask, FIELDS(isUseRange, minRange, maxRange))

// Gives a dropdown other options. What is no dropdown stays as it is.
class SetDropdownOptions : public AgentElementTask {
protected:
    // Called only when there is a dropdown to fill. An empty result is handed on too and isn't
    // taken as a reason to keep the old options.
    virtual std::vector<std::string> MakeOptions() const = 0;
    bool Run() override {
        if (const auto* const element = Find<ContextRichDropdown>()) element->dropdown->SetOptions(MakeOptions());
        return true;
    }
};

class SetContextDropdownIntOptions : public SetDropdownOptions {
    OBJECT(SetContextDropdownIntOptions)

    Parameter<int> begin;
    Parameter<int> end;  // behind the last one

    std::string info() const override { return fmt::format("{0}({1}-{2})", AgentText(), begin.Text(), end.Text()); }

protected:
    std::vector<std::string> MakeOptions() const override {
        std::vector<std::string> texts;
        // From 1 to 4 this gives "1", "2" and "3". If end isn't greater than begin the list is
        // empty. Both parameters are read once, before the first number.
        for (int number = begin, last = end; number < last; ++number) texts.push_back(std::to_string(number));
        return texts;
    }
};
DESCRIBE(SetContextDropdownIntOptions, AgentElementTask, FIELDS(begin, end))

class SetContextDropdownStringOptions : public SetDropdownOptions {
    OBJECT(SetContextDropdownStringOptions)

    Parameter<List<std::string>> options;

    std::string info() const override { return fmt::format("{0}({1})", AgentText(), options.Text()); }

protected:
    std::vector<std::string> MakeOptions() const override { return *options.Get(); }
};
DESCRIBE(SetContextDropdownStringOptions, AgentElementTask, FIELDS(options))

class SetContextDropdownObjectOptions : public SetDropdownOptions {
    OBJECT(SetContextDropdownObjectOptions)

    FreeParameter options;  // a list of any kind

    std::string info() const override { return fmt::format("{0}({1})", AgentText(), options.Text()); }

protected:
    // The hook for turning one item into its text; the list itself is walked in MakeOptions.
    virtual std::string TextOf(const Value& option) const { return option.Text(); }
    // The items are reached through the type's list access, so their type needn't be known here. A
    // parameter without a value, or with one that is no list, leaves access null and gives an
    // empty list of options.
    std::vector<std::string> MakeOptions() const override {
        std::vector<std::string> texts;
        const Value list = options.Get();
        const ListAccess* const access = list.IsNone() ? nullptr : list.GetType()->AsList();
        // The test of access has to stand first, as it guards the call of count behind it.
        for (size_t i = 0; access && i < access->count(list.Data()); ++i)
            texts.push_back(TextOf(Value(access->item, access->at(list.Data(), i))));
        return texts;
    }
};
DESCRIBE(SetContextDropdownObjectOptions, AgentElementTask, FIELDS(options))

class SetContextDropdownCustomFormatOptions : public SetContextDropdownObjectOptions {
    OBJECT(SetContextDropdownCustomFormatOptions)

    Parameter<std::string> format;  // of each option: "{0} lines"

protected:
    std::string TextOf(const Value& option) const override {
        // The format gets the option's text and not its original value: 20 goes in as "20", and
        // "{0} lines" makes "20 lines" of it.
        const Value arguments[] = {option.Text()};
        return FormatText(format.Get(), arguments);
    }
    // An empty format counts as success and leaves the dropdown with the options it had, rather
    // than filling it with blank ones.
    bool Run() override { return format.Get().empty() || SetContextDropdownObjectOptions::Run(); }
};
DESCRIBE(SetContextDropdownCustomFormatOptions, SetContextDropdownObjectOptions, FIELDS(format))

class SetContextInputFieldAttribute : public AgentElementTask {
    OBJECT(SetContextInputFieldAttribute)

    Parameter<int> characterLimit;  // stays as it is for 0
    ContentType contentType = ContentType::Standard;

    std::string info() const override {
        return fmt::format("{0}.chracterLimit = {1}; .contentType = {2}", AgentText(), characterLimit.Text(),
                           TypeOf<ContentType>().Text(&contentType));
    }

protected:
    bool Run() override {
        auto* const field = Find<IContextInputField>();
        if (!field) return false;
        // Negative limits are passed over like 0, so this task can't lift a limit. The content
        // type below is set in any case.
        if (characterLimit > 0) field->SetCharacterLimit(characterLimit);
        field->SetContentType(contentType);
        return true;
    }
};
DESCRIBE(SetContextInputFieldAttribute, AgentElementTask, FIELDS(characterLimit, contentType))

}

}
