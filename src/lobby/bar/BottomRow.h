#pragma once

#include <string_view>
#include <vector>

#include "wire/messages/Forward.h"

// Which buttons the lobby's bottom bar has, by the kinds that the server lists.
namespace Korvane {

// The buttons behind so many stand in the bar's extension.
constexpr size_t BOTTOM_ROW_LENGTH = 7;

struct BottomButton {
    ClientModels::BottomIconType type;
    std::string_view asset;
    bool isInExtension = false;  // the row that opens on demand

    bool operator==(const BottomButton&) const = default;
};

// Seven stand in the row that always shows. A feature that isn't on gives its place to a shop that the list doesn't
// have, or else to the next one; the extension is filled up for each place that was given away.
std::vector<BottomButton> ArrangeBottomButtons(std::vector<ClientModels::BottomIconType> types);

// Whether one button stands for the challenges of both kinds.
bool HasOneChallengeButton(const std::vector<ClientModels::BottomIconType>& types);

}
