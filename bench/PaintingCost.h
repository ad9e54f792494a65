#pragma once

#include <ctime>

#include "WholeFrame.h"
#include "engine/draw/TestCard.h"

// What the whole program costs with each painter, in processor time over all threads, times what it costs when the
// processor paints every frame whole.
class PaintingCost {
public:
    struct Parts {
        double ofTiles, ofCard;
    };
    // Plays frames again and again, each followed by the painting that is handed over. The painters take turns, and
    // each counts at its quickest. What is done to prepare a turn doesn't count.
    template <class F, class G>
    Parts Measure(F&& play, G&& prepare, int turns = 5) {
        double ofWhole = 1e12, ofTiles = 1e12, ofCard = 1e12;
        const auto measure = [&](double& least, auto&& paint) {
            prepare();
            const std::clock_t start = std::clock();
            play(paint);
            least = std::min(least, static_cast<double>(std::clock() - start));
        };
        for (int turn = 0; turn < turns; ++turn) {
            measure(ofWhole, [&] { whole.Paint(); });
            measure(ofTiles, [&] { pass.DrawFrame(frame); });
            measure(ofCard, [&] {
                Engine::GlPainter& painter = *card.painter;
                painter.Begin(frame.GetWidth(), frame.GetHeight(), 0xFF000000);
                pass.DrawFrame(painter);
                painter.Finish();
                painter.Show(frame.GetWidth(), frame.GetHeight());
                SDL_GL_SwapWindow(card.window);
            });
        }
        return {ofTiles / ofWhole, ofCard / ofWhole};
    }

private:
    WholeFrame whole;
    Engine::Texture frame{1280, 720};
    Engine::DrawPass pass;
    Test::TestCard card;
};
