# Builds the game's libraries for browsers, because Debian has no WebAssembly packages. `web/build` downloads their
# sources to build-web/sources. Only the sources that the game needs are listed here. The libraries are built with the
# same options as the game, without their own configure scripts.
enable_language(C)
set(SOURCES ${CMAKE_SOURCE_DIR}/build-web/sources)

set(CMAKE_EXECUTABLE_SUFFIX .js)
set(CMAKE_CXX_FLAGS_RELEASE "-O3 -DNDEBUG")
set(CMAKE_C_FLAGS_RELEASE "-O3 -DNDEBUG")
set(CMAKE_C_COMPILER_LAUNCHER ${CMAKE_CXX_COMPILER_LAUNCHER})
add_link_options(-O2 -g0 -sENVIRONMENT=web -sINITIAL_MEMORY=96MB -sALLOW_MEMORY_GROWTH -sSTACK_SIZE=2MB -sWASM_BIGINT
    -sMIN_WEBGL_VERSION=2 -sMAX_WEBGL_VERSION=2 -sGL_TRACK_ERRORS=0 -sFORCE_FILESYSTEM
    # The properties that page.js sets in `Module`, because the default list depends on the version of Emscripten.
    # Without `noExitRuntime`, some versions end the program as soon as it waits.
    -sINCOMING_MODULE_JS_API=arguments,canvas,instantiateWasm,noExitRuntime,postMainLoop,postRun,preMainLoop,preRun)
add_link_options(--emit-symbol-map)  # names for the function numbers in crash reports

# Headers that configure scripts would have generated, and the header-only libraries.
set(headers ${CMAKE_BINARY_DIR}/headers)
file(MAKE_DIRECTORY ${headers})
file(CREATE_LINK /usr/include/glm ${headers}/glm SYMBOLIC)
file(CREATE_LINK /usr/include/nlohmann ${headers}/nlohmann SYMBOLIC)
set(sodium libsodium/src/libsodium)
file(CREATE_LINK ${SOURCES}/libsodium/builds/msvc/version.h ${SOURCES}/${sodium}/include/sodium/version.h SYMBOLIC)
file(CONFIGURE OUTPUT ${headers}/ogg/config_types.h CONTENT "
#include <stdint.h>
typedef int16_t ogg_int16_t;
typedef uint16_t ogg_uint16_t;
typedef int32_t ogg_int32_t;
typedef uint32_t ogg_uint32_t;
typedef int64_t ogg_int64_t;
typedef uint64_t ogg_uint64_t;
")
file(CONFIGURE OUTPUT ${headers}/config.h CONTENT "")
file(CONFIGURE OUTPUT ${headers}/font_modules.h CONTENT "
FT_USE_MODULE(FT_Driver_ClassRec, tt_driver_class)
FT_USE_MODULE(FT_Module_Class, sfnt_module_class)
")

add_library(libraries INTERFACE)
add_library(PkgConfig::LIBRARIES ALIAS libraries)  # the same name as on other platforms
target_include_directories(libraries SYSTEM INTERFACE ${headers})

# AddLibrary(NAME SOURCES FILES... FOLDERS FOLDERS... OWN_FOLDERS FOLDERS... DEFINE MACROS...): FOLDERS are include
# paths for the library and the game, OWN_FOLDERS only for the library.
function(AddLibrary name)
    cmake_parse_arguments(PARSE_ARGV 1 A "" "" "SOURCES;OWN_FOLDERS;FOLDERS;DEFINE")
    list(TRANSFORM A_SOURCES PREPEND ${SOURCES}/)
    list(TRANSFORM A_OWN_FOLDERS PREPEND ${SOURCES}/)
    list(TRANSFORM A_FOLDERS PREPEND ${SOURCES}/)
    file(GLOB files ${A_SOURCES})
    list(FILTER files EXCLUDE REGEX "/(barkmel|psytune|tone).c$")  # tools with a main() of their own
    add_library(${name} STATIC ${files})
    target_compile_options(${name} PRIVATE -w)
    target_compile_definitions(${name} PRIVATE ${A_DEFINE})
    target_include_directories(${name} PRIVATE ${headers} ${A_OWN_FOLDERS} ${A_FOLDERS})
    target_include_directories(libraries SYSTEM INTERFACE ${A_FOLDERS})
    target_link_libraries(libraries INTERFACE ${name})
endfunction()

set(parts)  # for each part of SDL, the common sources and those for Emscripten
foreach(part atomic audio cpuinfo events file filesystem haptic joystick libm loadso locale misc power render sensor
        stdlib thread timer video)
    list(APPEND parts libsdl2/src/${part}/*.c libsdl2/src/${part}/emscripten/*.c)
endforeach()
AddLibrary(sdl
    SOURCES libsdl2/src/*.c ${parts} libsdl2/src/audio/disk/*.c libsdl2/src/audio/dummy/*.c
        libsdl2/src/haptic/dummy/*.c libsdl2/src/sensor/dummy/*.c libsdl2/src/loadso/dlopen/*.c
        libsdl2/src/thread/generic/*.c libsdl2/src/timer/unix/*.c libsdl2/src/video/yuv2rgb/*.c
    FOLDERS libsdl2/include
    OWN_FOLDERS libsdl2/src/video/khronos)
AddLibrary(sdl_image
    SOURCES libsdl2-image/src/IMG*.c
    FOLDERS libsdl2-image/include
    OWN_FOLDERS libsdl2/include
    DEFINE LOAD_PNG LOAD_SVG USE_STBIMAGE)
AddLibrary(ogg SOURCES libogg/src/*.c FOLDERS libogg/include)
AddLibrary(vorbis
    SOURCES libvorbis/lib/*.c
    FOLDERS libvorbis/include
    OWN_FOLDERS libvorbis/lib libogg/include)
AddLibrary(bullet
    SOURCES bullet/src/btLinearMathAll.cpp bullet/src/btBulletCollisionAll.cpp bullet/src/btBulletDynamicsAll.cpp
    FOLDERS bullet/src)
AddLibrary(freetype
    SOURCES freetype/src/base/ftbase.c freetype/src/base/ftbitmap.c freetype/src/base/ftdebug.c
        freetype/src/base/ftinit.c freetype/src/base/ftmm.c freetype/src/base/ftsystem.c freetype/src/gzip/ftgzip.c
        freetype/src/sfnt/sfnt.c freetype/src/truetype/truetype.c
    FOLDERS freetype/include
    DEFINE FT2_BUILD_LIBRARY FT_CONFIG_MODULES_H=<font_modules.h>)
AddLibrary(harfbuzz
    SOURCES harfbuzz/src/harfbuzz.cc
    FOLDERS harfbuzz/src
    OWN_FOLDERS freetype/include
    DEFINE HB_LEAN HB_MINI HB_NO_MT HAVE_FREETYPE HAVE_FT_GET_TRANSFORM)
AddLibrary(sodium
    SOURCES ${sodium}/*/*.c ${sodium}/*/*/*.c ${sodium}/*/*/*/*.c
    FOLDERS ${sodium}/include
    OWN_FOLDERS ${sodium}/include/sodium
    DEFINE CONFIGURED=1 SODIUM_STATIC)
AddLibrary(md SOURCES libmd/src/md5.c FOLDERS libmd/include)
