#pragma once

#include <span>

#include "net/CallRequestContainer.h"

// Tells the player of failed calls and other trouble, with texts from the global string table.
namespace Korvane::GlobalErrorHandler {

// What most callers give as their HTTPErrorCallback. A refusal is an answer: the player reads it, and whoever waits
// goes on without what he has asked for. After any other error the app begins anew or quits, whoever still waits.
void GlobalError(const KorvaneHTTPError& httpError);
// Whether the server has understood the request, and says no to that alone.
bool IsRefusal(const KorvaneHTTPError& httpError);
// The player reads it, and the app begins anew or quits: for who can't go on without an answer.
void EndSession(const KorvaneHTTPError& httpError);
// Whether it says that the session can't go on, and so nothing of the request.
bool IsOfSession(ClientModels::Error error);
// A refusal that has no words for the player is a fault of ours. A call that got no answer is the line's.
void LogUnlisted(const KorvaneHTTPError& httpError);
// For an error that nobody hands to GlobalError: tells it all the same if the session can't go on after it.
void TellIfOfSession(const KorvaneHTTPError& httpError);

// A refusal, and the key of what the player reads of it, if anything. A caller lists those that he tells otherwise.
struct Refusal {
    ClientModels::Error error;
    const char* text = "";
};
// False when it is none of these.
bool TellRefusal(const KorvaneHTTPError& httpError, std::span<const Refusal> refusals);

// The text may have an argument.
void OpenAlertPopup(std::string_view messageKey);
void OpenAlertPopup(std::string_view messageKey, const Value& arg1);
// The player's room is gone: he then leaves the game.
void OpenNotInRoomPopup();

// Where a player who is banned may turn. A notice has a button for it only if the texts name one.
bool HasSupportPage();
void OpenSupportPage();
void OpenErrorOKPopup(std::string message, std::string buttonText, Callback<void()> callback);

}
