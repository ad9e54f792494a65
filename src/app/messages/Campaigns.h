#pragma once

#include "wire/messages/Forward.h"

// The server's messages and banners, which may change with what the player has seen or bought.
namespace Korvane::Campaigns {

void Update(const ClientModels::CampaignListResponse& campaigns);
// Asks for them, and has the lobby show them anew.
void Reload();

}
