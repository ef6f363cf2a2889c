# A layer is a static library made of whole folders below src/. It sees the layers named after BELOW
# and, through them, everything further down. A layer whose folders hold no source yet is skipped.
# EXCEPT names a source that does not belong to it.
function(add_layer name)
    cmake_parse_arguments(LAYER "" "EXCEPT" "FOLDERS;BELOW;LIBRARIES" ${ARGN})
    set(sources "")
    foreach(folder ${LAYER_FOLDERS})
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${folder}/*.cpp)
        list(APPEND sources ${found})
    endforeach()
    list(REMOVE_ITEM sources "" ${CMAKE_CURRENT_SOURCE_DIR}/${LAYER_EXCEPT})
    if(sources)
        add_library(${name} STATIC ${sources})
        use_precompiled_header(${name} precompiled_client)
        set(reach PUBLIC)
    else()
        add_library(${name} INTERFACE)
        set(reach INTERFACE)
    endif()
    target_include_directories(${name} ${reach} ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${name} ${reach} ${LAYER_BELOW} ${LAYER_LIBRARIES})
endfunction()

# The shaders go into the library as texts, so the client finds them wherever it is started.
function(embed_shaders layer folder)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${folder}/*.glsl)
    set(output ${CMAKE_CURRENT_BINARY_DIR}/ShaderFiles.cpp)
    add_custom_command(
        OUTPUT ${output}
        COMMAND ${CMAKE_COMMAND} -DFOLDER=${folder} -DOUTPUT=${output}
                -P ${PROJECT_SOURCE_DIR}/cmake/EmbedShaders.cmake
        DEPENDS ${files} ${PROJECT_SOURCE_DIR}/cmake/EmbedShaders.cmake
        VERBATIM)
    target_sources(${layer} PRIVATE ${output})
endfunction()
