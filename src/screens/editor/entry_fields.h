// The fields of one record, as its kind's schema lists them. Each writes into the record when the player changes it, and
// only then.
#pragma once
#include "engine/ui/boxes.h"
#include "rules/content/entry_form.h"

#include <functional>

// Gives the record, or the row inside it, that the fields belong to.
using Holder = std::function<Json&()>;

void add_fields(Element& column, EntryForm& form, const std::vector<SchemaField>& fields, const Holder& holder);
