// Turns the assets folder into the data folder that the game reads:
//     build_assets <assets> <data>

#include <cstdio>

#include "AssetBuild.h"

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fputs("usage: build_assets <assets> <data>\n", stderr);
        return 2;
    }
    return BuildAssets(argv[1], argv[2]) ? 0 : 1;
}
