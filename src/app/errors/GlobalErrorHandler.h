#pragma once

#include "net/CallRequestContainer.h"

// Tells the player of failed calls and other trouble, with texts from the global string table.
namespace Korvane::GlobalErrorHandler {

// What most callers give as their HTTPErrorCallback.
void GlobalError(const KorvaneHTTPError& httpError);

// The text may have an argument.
void OpenAlertPopup(std::string_view messageKey);
void OpenAlertPopup(std::string_view messageKey, const Value& arg1);
// The player's room is gone: he then leaves the game.
void OpenNotInRoomPopup();
void OpenErrorOKPopup(std::string message, std::string buttonText, Callback<void()> callback);

}
