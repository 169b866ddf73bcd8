// The fields of one record, as the schema of its kind lists them. Each field writes into the record only when the player
// has changed it.
#pragma once
#include "engine/ui/boxes.h"
#include "rules/content/entry_form.h"

#include <functional>

// Gives the record, or the row in one of its lists, to which the fields belong.
using Holder = std::function<Json&()>;

void add_fields(Element& column, EntryForm& form, const std::vector<SchemaField>& fields, const Holder& holder);
