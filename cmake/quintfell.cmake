# How this project's libraries and programs are compiled. Sources are found by folder: a new file needs no line here.

add_library(quintfell_options INTERFACE)
target_include_directories(quintfell_options INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
target_compile_options(quintfell_options INTERFACE
    -Wall -Wextra -Wpedantic -Wnon-virtual-dtor -Woverloaded-virtual -Wshadow=local
    -Wno-missing-field-initializers
    -Wno-subobject-linkage # a false warning for sources that are compiled as part of a unit
    -fmacro-prefix-map=${CMAKE_SOURCE_DIR}/= # compiles to the same code in every checkout
    -Wno-restrict -Wno-stringop-overflow -Wno-maybe-uninitialized) # GCC gives false ones in its own standard library
target_link_options(quintfell_options INTERFACE -fuse-ld=mold)
if(QUINTFELL_TESTS)
    set(checked
        -Og # with the checks on, it compiles quicker than -O0 and than -O1
        -D_GLIBCXX_ASSERTIONS # finds reads of an empty optional, or past a vector's size but within its memory
        -g1 -fno-omit-frame-pointer -fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all)
    target_compile_options(quintfell_options INTERFACE "$<$<NOT:$<BOOL:$<TARGET_PROPERTY:ONLY_READ>>>:${checked}>")
    # At a random address, a program may hang at its start in GCC 12's address checker.
    target_link_options(quintfell_options INTERFACE -fsanitize=address,undefined -no-pie)
endif()

# Most of the compile time goes into headers, so all sources of a folder are compiled as one unit. In a checkout that
# nobody edits, a whole library is one unit. That halves the time of a full build, but building after an edit takes
# several times as long. Because of these units, names in unnamed namespaces must differ within a library.
option(QUINTFELL_WHOLE_LIBRARIES "Compile each library as one unit, for a checkout that nobody edits" OFF)

# Each target has a twin that compiles every source by itself. Only "each_file" builds the twins. They let clangd and
# clang-tidy know all files, and show a missing #include.
add_custom_target(each_file)
function(quintfell_compile_by_folder target sources links)
    foreach(source IN LISTS sources)
        if(QUINTFELL_WHOLE_LIBRARIES)
            set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${target})
            continue()
        endif()
        file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
        cmake_path(GET path PARENT_PATH folder)
        string(MAKE_C_IDENTIFIER ${folder} group)
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
    endforeach()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP EXPORT_COMPILE_COMMANDS OFF)

    add_library(${target}_files OBJECT EXCLUDE_FROM_ALL ${sources})
    target_link_libraries(${target}_files PRIVATE quintfell_options ${links})
    target_compile_definitions(${target}_files PRIVATE $<TARGET_PROPERTY:${target},COMPILE_DEFINITIONS>)
    set_target_properties(${target}_files PROPERTIES ONLY_READ ON)
    target_compile_options(${target}_files PRIVATE -O0 -g0)
    add_dependencies(each_file ${target}_files)
endfunction()

# quintfell_library(NAME [LINKS library...]): the library of one folder, with all sources in it.
function(quintfell_library name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "LINKS")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.cpp)
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC quintfell_options ${arg_LINKS})
    quintfell_compile_by_folder(${name} "${sources}" "${arg_LINKS}")
endfunction()

# quintfell_messages(NAME FOLDER): the code that protoc generates from the .proto files in a folder. It is linked as
# objects, because the program finds an arriving message by its name: a static library would leave out messages that no
# code mentions.
function(quintfell_messages name folder)
    file(GLOB messages CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.proto)
    add_library(${name}_objects OBJECT ${messages})
    protobuf_generate(TARGET ${name}_objects)
    target_link_libraries(${name}_objects PRIVATE quintfell_options protobuf::libprotobuf)
    target_compile_options(${name}_objects PRIVATE -w $<$<CONFIG:Release>:-O1>)
    target_include_directories(${name}_objects PRIVATE ${CMAKE_CURRENT_BINARY_DIR})

    add_library(${name} INTERFACE)
    target_include_directories(${name} SYSTEM INTERFACE ${CMAKE_CURRENT_BINARY_DIR})
    target_link_libraries(${name} INTERFACE protobuf::libprotobuf $<TARGET_OBJECTS:${name}_objects>)
    add_dependencies(${name} ${name}_objects)
endfunction()

# quintfell_program(NAME FOLDER [LINKS library...]): a program from all sources of a folder.
function(quintfell_program name folder)
    cmake_parse_arguments(PARSE_ARGV 2 arg "" "" "LINKS")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.cpp)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE quintfell_options ${arg_LINKS})
    set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})
    quintfell_compile_by_folder(${name} "${sources}" "${arg_LINKS}")
endfunction()

# quintfell_compile_info(TARGET): gives the target the text that says what was built and when. The text is renewed
# whenever another revision is checked out.
set(QUINTFELL_TAG "sample" CACHE STRING "The tag of this build, which reports carry")
function(quintfell_compile_info target)
    execute_process(COMMAND git rev-parse --path-format=absolute --git-path logs/HEAD
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE history OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
    if(NOT EXISTS "${history}")
        set(history "")
    endif()
    set(script ${CMAKE_SOURCE_DIR}/cmake/compile_info.cmake)
    set(source ${CMAKE_CURRENT_BINARY_DIR}/compile_info_text.cpp)
    add_custom_command(OUTPUT ${source}
        COMMAND ${CMAKE_COMMAND} -DSOURCE=${source} -DTAG=${QUINTFELL_TAG} -DVERSION=${PROJECT_VERSION} -P ${script}
        DEPENDS ${script} ${history} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)
    target_sources(${target} PRIVATE ${source})
endfunction()

# quintfell_text(TARGET NAME FILE): gives the target the text of a file as the constant NAME.
function(quintfell_text target name file)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${file})
    file(READ ${file} text)
    file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp @ONLY
        CONTENT "namespace quintfell {\nextern const char* const @name@ = R\"(@text@)\";\n}\n")
    target_sources(${target} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
endfunction()
