# Precompiled headers, from cmake/precompiled/. They hold libraries' headers and those few of the
# engine that nearly every source includes anyway. A source still includes all that it uses.
#
# The compiled file holds absolute paths, so it bypasses ccache, and ccache identifies it by the
# ".sum" file beside it. That way all checkouts on a machine still share their object files.
# For the same reason CMakePresets.json has ccache ignore the header that CMake writes.
# CMake's own options would also name the header, in a form that ccache takes with its whole path.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include-pch <PCH_FILE>)

function(add_precompiled_header name)
    cmake_parse_arguments(PRECOMPILED "" "HEADER" "LIBRARIES" ${ARGN})
    set(source ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
    file(CONFIGURE OUTPUT ${source} CONTENT "")
    add_library(${name} OBJECT ${source})
    target_link_libraries(${name} PRIVATE ${PRECOMPILED_LIBRARIES})
    set(folder ${PROJECT_SOURCE_DIR}/cmake/precompiled)
    target_precompile_headers(${name} PRIVATE ${folder}/${PRECOMPILED_HEADER})
    target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src)
    set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")

    file(STRINGS ${folder}/Client.h ours REGEX "include \"engine/")
    list(TRANSFORM ours REPLACE ".*\"(.*)\"" "${PROJECT_SOURCE_DIR}/src/\\1")
    file(GLOB headers ${folder}/*.h)
    if(NOT PRECOMPILED_HEADER STREQUAL Tools.h)
        list(APPEND headers ${ours})
    endif()
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${headers})
    set(sum "${name}")
    foreach(header ${headers})
        file(SHA256 ${header} hash)
        string(APPEND sum " ${hash}")
    endforeach()
    file(CONFIGURE OUTPUT CMakeFiles/${name}.dir/cmake_pch.hxx.pch.sum CONTENT "${sum}")
endfunction()

function(use_precompiled_header target name)
    target_precompile_headers(${target} REUSE_FROM ${name})
endfunction()
