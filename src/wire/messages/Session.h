/*
 * Gives the messages of the session family, on top of the common ones.
 */
#pragma once

#include "wire/enums/Session.h"
#include "wire/messages/Common.h"

#define FAMILY "wire/messages/session/All.def"
#include "wire/codec/Structs.h"
