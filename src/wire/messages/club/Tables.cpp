// Defines the table of each message in the club family.
#define TABLES_OF "wire/messages/club/All.def"
#include "wire/codec/Tables.h"
