#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/text/StringTableUtils.h"
#include "ui/context/ContextUtils.h"

namespace RedoDoror {

namespace {

using BlackboardUtils::FindValue;
using StringTableUtils::GetString;
using Pays = List<int64_t>;  // for one of a kind, two, and so on

// Shows a text of the string tables when it is created.
class StaticField : public Component {
    OBJECT(StaticField)

    StringTableType tableType = StringTableType::Global;
    std::string key;
    Ref<ContextElement> staticField;

    void OnCreate() override { Show(GetString(tableType, key)); }

protected:
    void Show(const std::string& text) const { ContextUtils::SetText(staticField.Get(), text); }
};
DESCRIBE(StaticField, Component, FIELDS(tableType, key, staticField))

class SymbolNameStaticField : public StaticField {
    OBJECT(SymbolNameStaticField)

    int symbol = 0;

    void OnCreate() override { Show(GetString(tableType, key, {symbol})); }
};
DESCRIBE(SymbolNameStaticField, StaticField, FIELDS(symbol))

Pays FindPays(int paytableIndex, int symbol) {
    return FindValue<Pays>(fmt::format("./game/paytables/{}/value/{}/value", paytableIndex, symbol));
}

class SymbolPayStaticField : public StaticField {
    OBJECT(SymbolPayStaticField)

    int symbol = 0;
    int paytableIndex = 0;
    int index = 0;  // one less than the count that it pays for

    void OnCreate() override { Show(GetString(tableType, key, {FindPays(paytableIndex, symbol).at(index)})); }
};
DESCRIBE(SymbolPayStaticField, StaticField, FIELDS(symbol, paytableIndex, index))

// The pays for several counts in one text.
class PaysStaticField : public StaticField {
    OBJECT(PaysStaticField)

    int startPayCount = 3;
    int endPayCount = 5;

protected:
    PaysStaticField() = default;

    // Texts are written for up to four pays, or for eight. Any other number leaves what the page shows.
    void ShowPays(const Pays& pays, int fewest) const {
        const int count = endPayCount - startPayCount + 1;
        if (count < fewest || (count > 4 && count != 8)) return;
        std::vector<Value> values;
        for (int i = startPayCount; i <= endPayCount; ++i) values.emplace_back(pays.at(i - 1));
        Show(GetString(tableType, key, values));
    }
};
DESCRIBE(PaysStaticField, StaticField, FIELDS(startPayCount, endPayCount))

class SymbolPaysStaticField : public PaysStaticField {
    OBJECT(SymbolPaysStaticField)

    int symbol = 0;
    int paytableIndex = 0;

    void OnCreate() override { ShowPays(FindPays(paytableIndex, symbol), 1); }
};
DESCRIBE(SymbolPaysStaticField, PaysStaticField, FIELDS(symbol, paytableIndex))

class ScatterPaysStaticField : public PaysStaticField {
    OBJECT(ScatterPaysStaticField)

    std::string payTablePath;

    void OnCreate() override { ShowPays(FindValue<Pays>(payTablePath), 2); }
};
DESCRIBE(ScatterPaysStaticField, PaysStaticField, FIELDS(payTablePath))

}

}
