// draw_levels SHEET.png (LEVEL | FIRST-LAST | FILE.level)...
//
// Draws the opening boards of levels on one sheet, with the game's own renderer.

#include <cairo.h>

#include <cstdio>

#include "board/grid/BorderBuilder.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataRules.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/util/Format.h"
#include "level/GamePlaySceneUI.h"
#include "level_text/ItemKinds.h"
#include "level_text/LevelFiles.h"
#include "level_text/LevelText.h"
#include "level_text/Words.h"
#include "play_levels/HeadlessLevel.h"

using Data::Level::LevelData;

namespace {

constexpr int MaxColumns = 10, CaptionHeight = 36;
constexpr float LeastCellsShown = 9, Margin = 0.7f;
constexpr uint32_t Background = 0x5878A8;

class Sheet {
public:
    explicit Sheet(int levels)
        : _columns(std::min(levels, MaxColumns)),
          _boardSize(levels == 1 ? 900 : 300),
          _surface(cairo_image_surface_create(CAIRO_FORMAT_RGB24, _columns * _boardSize,
                                              (levels + _columns - 1) / _columns * (_boardSize + CaptionHeight))),
          _pen(cairo_create(_surface)) {
        cairo_set_source_rgb(_pen, 0.1, 0.13, 0.2);
        cairo_paint(_pen);
    }
    ~Sheet() {
        cairo_destroy(_pen);
        cairo_surface_destroy(_surface);
    }
    Sheet(const Sheet&) = delete;

    void Add(const std::filesystem::path& file) {
        const auto level = std::make_shared<LevelData>(LevelText::Read(LevelFiles::Read(file)).level);
        cairo_identity_matrix(_pen);
        cairo_translate(_pen, _count % _columns * _boardSize, _count / _columns * (_boardSize + CaptionHeight));
        ++_count;
        DrawCaption(file.stem().string(), *level);
        DrawBoard(level);
    }

    bool Save(const char* path) const { return cairo_surface_write_to_png(_surface, path) == CAIRO_STATUS_SUCCESS; }

private:
    void DrawCaption(const std::string& name, const LevelData& level) {
        constexpr const char* Difficulties[] = {"", ", HARD", ", SUPER HARD"};
        std::string goals;
        for (const auto& goal : level.goaldata())
            goals += Format("{0} {1}  ", goal.amount(), std::string(ItemKinds::WithGoal(goal.goaltype())->name));
        cairo_set_source_rgb(_pen, 1, 1, 1);
        cairo_set_font_size(_pen, 14);
        cairo_move_to(_pen, 6, 15);
        cairo_show_text(_pen,
                        Format("{0}, {1} moves{2}", name, level.move(), Difficulties[level.leveldifficulty()]).c_str());
        cairo_set_font_size(_pen, 12);
        cairo_move_to(_pen, 6, 31);
        cairo_show_text(_pen, goals.c_str());
    }

    void DrawBoard(const std::shared_ptr<LevelData>& data) {
        if (const std::string fault = LevelDataRules::FindFault(*data); !fault.empty()) throw LevelTextError(fault);
        LevelDataRules::Complete(*data);
        HeadlessLevel level(
            data,
            TestEngine::Options{.graphics = true, .width = _boardSize, .height = _boardSize, .seed = uint32_t(_count)});
        BorderBuilder::Instance().CreateBorder(level.Grid());
        level.RunUntilRest();

        GamePlaySceneUI::Instance().BottomPanelController->Object()->SetActive(false);
        const Vec2 middle(float(data->width() - 1) / 2, float(data->height() - 1) / 2);
        Camera& camera = *Camera::Main();
        camera.Object()->SetLocalPosition(level.Grid().Container->LocalToWorld(middle));
        camera.SetOrthographicSize(std::max({LeastCellsShown, float(data->width()), float(data->height())}) / 2 +
                                   Margin);
        camera.SetBackground(Color::Hex(Background));
        level.Frame();

        const std::string path = Files::PersistentFolder() + "/board.png";
        if (!level.Engine().Screenshot(path)) throw std::runtime_error("the board can't be drawn");
        cairo_surface_t* const board = cairo_image_surface_create_from_png(path.c_str());
        cairo_set_source_surface(_pen, board, 0, CaptionHeight);
        cairo_paint(_pen);
        cairo_surface_destroy(board);
    }

    const int _columns, _boardSize;
    cairo_surface_t* const _surface;
    cairo_t* const _pen;
    int _count = 0;
};

}  // namespace

int main(int count, char** arguments) {
    std::vector<std::filesystem::path> files;
    for (int i = 2; i < count; ++i) {
        const std::vector<int> levels = LevelFiles::ReadRange(arguments[i]);
        if (levels.empty()) files.emplace_back(arguments[i]);
        for (const int level : levels) files.push_back(LevelFiles::OfMainLevel(level));
    }
    if (files.empty()) {
        std::fputs("usage: draw_levels SHEET.png (LEVEL | FIRST-LAST | FILE.level)...\n", stderr);
        return 2;
    }
    Sheet sheet(int(files.size()));
    bool isComplete = true;
    for (const std::filesystem::path& file : files) {
        try {
            sheet.Add(file);
        } catch (const std::exception& failure) {
            std::fprintf(stderr, "%s: %s\n", file.c_str(), failure.what());
            isComplete = false;
        }
    }
    return sheet.Save(arguments[1]) && isComplete ? 0 : 1;
}
