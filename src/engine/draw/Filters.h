#pragma once

#include "engine/draw/Painter.h"

namespace Engine {

// Shows the colours of a texture as grey as that, from 0 to 1.
Filter Greyed(float amount);
// Turns the hue by degrees; saturation and lightness go from -1 to 1, where 0 changes nothing.
Filter Shifted(float hue, float saturation, float lightness);
// Gives greys the colours from one for black to one for white.
Filter Graded(Color dark, Color light);
// Shows only what is more solid than the cutoff; the higher the sharpness, the harder the edge.
Filter CutOff(float cutoff, float sharpness);

// Clouds from 0 to 1 in how solid they are, for what dissolves.
const Texture& GetNoise();

}
