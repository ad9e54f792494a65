/*
 * Gives the messages of the bonus family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Bonus.h"

#define FAMILY "wire/messages/bonus/All.def"
#include "wire/codec/Structs.h"
