#pragma once

/// Adds those steps of `HomeStart` that are the home screen's own.
void addStartSteps();
