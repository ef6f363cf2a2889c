# Writes the texts of all shaders below FOLDER into the source file OUTPUT.
file(GLOB_RECURSE files RELATIVE ${FOLDER} ${FOLDER}/*.glsl)
set(entries "")
foreach(file ${files})
    file(READ ${FOLDER}/${file} text)
    string(APPEND entries "        {\"${file}\", R\"glsl(${text})glsl\"},\n")
endforeach()
file(WRITE ${OUTPUT} "#include \"engine/draw/shader/ShaderFiles.h\"

const std::map<std::string_view, std::string_view>& engine::ShaderFiles() {
    static const std::map<std::string_view, std::string_view> files{
${entries}    };
    return files;
}
")
