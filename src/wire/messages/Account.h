/*
 * Gives the messages of the account family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Account.h"

#define FAMILY "wire/messages/account/All.def"
#include "wire/codec/Structs.h"
