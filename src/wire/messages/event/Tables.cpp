// Defines the table of each message in the event family.
#define TABLES_OF "wire/messages/event/All.def"
#include "wire/codec/Tables.h"
