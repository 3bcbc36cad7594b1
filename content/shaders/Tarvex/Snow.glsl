// Terrain whose drifts are shaded at full height but drawn almost flat, so that feet and markers are not buried.
#define FLATTEN
#include Tarvex/Terrain
