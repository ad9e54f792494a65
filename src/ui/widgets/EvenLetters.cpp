#include "core/Namespaces.h"
#include "engine/base/Temporarily.h"
#include "engine/ui/graphic/Label.h"

namespace RedoDoror {

namespace {

// Texts that shrink to fit all have the letters of the smallest of them: among several sums the greatest would be
// written smallest.
class EvenLetters : public UiComponent {
    OBJECT(EvenLetters)

    std::string texts = "Text";  // the name of those below that it means

    void OnFirstFrame() override {
        sceneObject->VisitBelow<Label>(true, [&](Label& label) {
            if (label.sceneObject->name != texts) return true;
            label.onLayoutChanged.Add(Bind(this, &EvenLetters::OnLayoutChanged));
            labels.emplace_back(&label);
            most = label.GetStyle().bestFitMax;
            return true;
        });
        lengths.resize(labels.size());
        OnLayoutChanged();
    }

    void OnLaidOut() override {
        bool hasChanged = false;  // one that counts up rarely gets longer
        for (size_t i = 0; i < labels.size(); ++i) {
            const size_t length = labels[i] ? labels[i]->GetText().size() : 0;
            hasChanged |= std::exchange(lengths[i], length) != length;
        }
        if (!hasChanged) return;
        const Temporarily evens(isEvening, true);
        float size = most;
        for (const auto& label : labels) {
            if (!label) continue;
            label->SetFontSize(most);
            size = std::min(size, label->GetLines().GetFontSize());
        }
        for (const auto& label : labels)
            if (label) label->SetFontSize(size);
    }

private:
    void OnLayoutChanged() {
        if (!isEvening) Layout::TellWhenDone(*this);
    }

    std::vector<Ref<Label>> labels;
    std::vector<size_t> lengths;  // of their texts, when they last were made even
    float most = 0;
    bool isEvening = false;
};
DESCRIBE(EvenLetters, UiComponent, FIELDS(texts))

}

}
