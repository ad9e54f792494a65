// Defines the table of each message in the bonus family.
#define TABLES_OF "wire/messages/bonus/All.def"
#include "wire/codec/Tables.h"
