# Most of a file's time in the compiler goes into what it includes, so the files of a folder are compiled as one, a few
# at a time. Their local names must therefore differ within a folder.
#
# A batch names its files from `root`, which is on the include path: so it reads the same in every checkout, and they
# all share the compiler's cache.
#
# What a file lacks, a neighbour may have. So the target "alone" reads each by itself, and makes nothing of it.
add_custom_target(alone)
function(add_batches target root size precompiled)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/${root} ${root}/*.cpp)
    list(REMOVE_ITEM files main.cpp)
    set(batches)
    foreach(file ${files})
        get_filename_component(folder ./${file} DIRECTORY)
        string(REGEX REPLACE "^\\." ${root} folder ${folder})
        string(REPLACE / - folder ${folder})
        math(EXPR number "(0${count_${folder}}) / ${size}")
        math(EXPR count_${folder} "0${count_${folder}} + 1")
        list(APPEND batches ${folder}-${number})
        string(APPEND text_${folder}-${number} "#include <${file}>\n")
    endforeach()
    list(REMOVE_DUPLICATES batches)
    foreach(batch ${batches})
        file(CONFIGURE OUTPUT batches/${batch}.cpp CONTENT "${text_${batch}}")
        target_sources(${target} PRIVATE ${CMAKE_BINARY_DIR}/batches/${batch}.cpp)
    endforeach()
    target_precompile_headers(${target} PRIVATE <${precompiled}>)

    list(TRANSFORM files PREPEND ${root}/)
    add_library(${target}-alone OBJECT EXCLUDE_FROM_ALL ${files})
    foreach(property COMPILE_OPTIONS INCLUDE_DIRECTORIES LINK_LIBRARIES)
        set_property(TARGET ${target}-alone PROPERTY ${property} $<TARGET_PROPERTY:${target},${property}>)
    endforeach()
    set_property(TARGET ${target}-alone PROPERTY CXX_COMPILER_LAUNCHER env ONLY_READS=yes ${CMAKE_CXX_COMPILER_LAUNCHER})
    target_precompile_headers(${target}-alone PRIVATE <${precompiled}>)
    add_dependencies(${target}-alone names)
    add_dependencies(alone ${target}-alone)
endfunction()
