/*
 * Loading a clip turns its fields into a recipe and may order the samples early; GetSamples later
 * takes them by the same text and recipe, or hands out silence of the same length.
 */
#include "engine/sound/made/MadeClip.h"

#include "engine/sound/SoundOutput.h"
#include "engine/sound/made/SoundWorkshop.h"

namespace Engine {

void MadeClip::Load(std::string_view data, Content& content) {
    Asset::Load(data, content);
    // Two classes may read the same data, so the class name is part of the text.
    text = GetClass().name + std::string(data);
    recipe = Prepare(content);
    if (IsMadeAhead() && recipe.make && SoundOutput::Current().IsHeard())
        ahead = SoundWorkshop::Current().Order(text, recipe);
}

float MadeClip::GetLength() const { return static_cast<float>(recipe.length) / SoundOutput::RATE; }

std::shared_ptr<const Samples> MadeClip::GetSamples() const {
    if (!recipe.make || !SoundOutput::Current().IsHeard())
        return std::make_shared<Samples>(SoundOutput::RATE, recipe.length);
    return SoundWorkshop::Current().Take(text, recipe);
}

DESCRIBE(MadeClip, SoundClip)

}
