#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

// The information popup, and what a page of it may have.
namespace Korvane {

class Element;

// Its dots and arrows, for more than one page.
void MakePageDots(const Element& popup, const std::string& dotAsset, int pageCount);
void ShowPlaceAmongPages(const Element& popup, int page, int pageCount);

// Takes what the popup's "datasList" has for its page.
class InformationDataBase : public Component {
    OBJECT(InformationDataBase)

    virtual void SetInformationData(const List<Value>& args) { dataArgs = args; }
    // The kind's default where there is none. A text may stand for a number.
    template <class T>
    T GetInformationData(size_t index) const {
        if (index >= dataArgs.size()) return T();
        const auto* const text = dataArgs[index].template As<std::string>();
        if constexpr (std::is_arithmetic_v<T>)
            if (text) return static_cast<T>(Json::Parse(*text).Number());
        return dataArgs[index].template To<T>();
    }

private:
    List<Value> dataArgs;
};

// Fills its page, once that has its data.
class IInformationPageSetter {
public:
    virtual ~IInformationPageSetter() = default;
    virtual void SetInformationPage() = 0;
};

}
