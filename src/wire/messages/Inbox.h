/*
 * Gives the messages of the inbox family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Inbox.h"

#define FAMILY "wire/messages/inbox/All.def"
#include "wire/codec/Structs.h"
