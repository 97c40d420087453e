# What every target of the project shares: flags, libraries, and the precompiled headers.

find_package(PkgConfig REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(Protobuf REQUIRED)
find_package(nlohmann_json REQUIRED)
pkg_check_modules(LIBRARIES REQUIRED IMPORTED_TARGET
  sdl2 epoxy harfbuzz libpng openssl libcurl
  sqlite3 protobuf icu-i18n icu-uc libpcre2-8 libzip liblz4 libzstd libsodium vorbisfile vorbisenc vorbis ogg)

add_library(common INTERFACE)
target_include_directories(common INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(common INTERFACE PkgConfig::LIBRARIES)
target_compile_options(common INTERFACE -pthread
  -Wall -Wextra -Wcomma -Wno-unused-parameter -Wno-missing-field-initializers
  -Wno-missing-designated-field-initializers
  -Wno-deprecated-declarations  # std::stable_sort of this library would warn at each use
  "SHELL:-Xclang -fno-pch-timestamp")
# Warnings are errors wherever the tests are built for real, which includes CI.
target_compile_options(common INTERFACE $<$<CONFIG:Test>:-Werror>)
target_link_options(common INTERFACE -pthread -fuse-ld=lld -Wl,--as-needed)

set(LEAVE_OUT "" CACHE STRING "Folders or files to keep out of this build, as in src/events/duck_race;tests/events")

# Finds the sources below the given folders, except for those in LEAVE_OUT.
function(find_sources result)
  list(TRANSFORM ARGN APPEND /*.cpp)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${ARGN})
  foreach(path ${LEAVE_OUT})
    file(GLOB_RECURSE left_out CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${path}/*.cpp)
    list(REMOVE_ITEM sources ${left_out} ${CMAKE_SOURCE_DIR}/${path})
  endforeach()
  set(${result} ${sources} PARENT_SCOPE)
endfunction()

# Headers of an updated package keep their old dates, but a precompiled header must be made anew. Their packages'
# lists of files have the date of the update.
file(GLOB system_headers CONFIGURE_DEPENDS /var/lib/dpkg/info/*-dev*.list)

# Precompiles a header, compiled like a source file. CMake's own target_precompile_headers writes
# the build folder's path into the result, which would keep build folders from sharing it and
# all that is compiled with it.
function(add_precompiled_header target header)
  add_library(${target} OBJECT ${header})
  target_link_libraries(${target} PRIVATE common ${ARGN})
  set_source_files_properties(${header} PROPERTIES
    LANGUAGE CXX OBJECT_DEPENDS "${system_headers}"
    COMPILE_OPTIONS "-x;c++-header;-fpch-instantiate-templates;-Wno-pragma-once-outside-header")
  set_target_properties(${target} PROPERTIES PRECOMPILED
    ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/${header}.o)
endfunction()

# Call it in the folder that made the target: properties of sources are read there.
function(use_precompiled_header target header)
  get_target_property(file ${header} PRECOMPILED)
  get_target_property(sources ${target} SOURCES)
  target_compile_options(${target} PRIVATE "SHELL:-include-pch \"${file}\"")
  set_property(SOURCE ${sources} PROPERTY OBJECT_DEPENDS ${file})
endfunction()
