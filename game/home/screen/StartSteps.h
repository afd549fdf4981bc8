#pragma once

/// Adds the home screen's own steps to `HomeStart`.
void addStartSteps();
