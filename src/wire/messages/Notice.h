/*
 * Gives the messages of the notice family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Notice.h"

#define FAMILY "wire/messages/notice/All.def"
#include "wire/codec/Structs.h"
