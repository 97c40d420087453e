#include "app/ui/text/TextFitHelper.h"

#include "engine/text/Text.h"

void TextFitHelper::FitTextToWidth(Text& renderer, const std::string& text) {
    std::string rest = text;
    renderer.SetText(rest);
    while (renderer.PreferredWidth() > renderer.Size().x && !rest.empty()) {
        while (rest.size() > 1 && (rest.back() & 0xC0) == 0x80) rest.pop_back();  // a letter may be many bytes long
        rest.pop_back();
        renderer.SetText(rest + ".");
    }
}
