// The monsters of the meadow, where everybody's first errand leads. They stand there from the start and stay.
#pragma once

struct Stage;

void fill_meadow(Stage& stage);
