# How this project's libraries and programs are compiled. Sources are found by folder: a new file needs no line here.

add_library(quintfell_options INTERFACE)
target_include_directories(quintfell_options INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
target_compile_options(quintfell_options INTERFACE
    -Wall -Wextra -Wpedantic -Werror -Wnon-virtual-dtor -Woverloaded-virtual -Wshadow=local
    -Wno-missing-field-initializers
    -Wno-restrict -Wno-stringop-overflow) # GCC 12 sees faults in its own standard library
target_link_options(quintfell_options INTERFACE -fuse-ld=mold)
if(QUINTFELL_TESTS)
    target_compile_options(quintfell_options INTERFACE
        -Wno-maybe-uninitialized # the checks themselves make the compiler see such things in the standard library
        -O1 -g1 -fno-omit-frame-pointer -fsanitize=address,undefined -fno-sanitize-recover=all)
    target_link_options(quintfell_options INTERFACE -fsanitize=address,undefined)
endif()

# quintfell_library(NAME [LINKS library...]): the library of one folder, with all sources in it.
function(quintfell_library name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "LINKS")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.cpp)
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC quintfell_options ${arg_LINKS})
endfunction()

# quintfell_messages(NAME FOLDER): what protoc makes of the .proto files in a folder. Messages are found by their names when
# they arrive, so programs hold all of them: as objects, since a static library leaves out what nobody calls.
function(quintfell_messages name folder)
    file(GLOB messages CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.proto)
    add_library(${name}_objects OBJECT ${messages})
    protobuf_generate(TARGET ${name}_objects)
    target_link_libraries(${name}_objects PRIVATE quintfell_options protobuf::libprotobuf)
    target_compile_options(${name}_objects PRIVATE -w)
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
endfunction()
