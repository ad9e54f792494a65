#pragma once

#include "views/Element.h"

// What the popups of great wins share.
namespace Korvane::EpicAlbum {

// All that the popup of a new one says, but for the stars.
void DescribeRecord(const Element& popup, bool isNewRecord);
// A button to share the player's record in a machine. It shows only where the server has a link for that. A gift for it
// comes with the inbox.
void OfferSharing(const Element& button, int gameId, const std::string& title);

}
