// Defines the table of each message in the play family.
#define TABLES_OF "wire/messages/play/All.def"
#include "wire/codec/Tables.h"
