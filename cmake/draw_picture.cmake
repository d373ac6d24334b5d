# Draws one picture. A script for `cmake -P`, with
#   RSVG_CONVERT  the program that draws
#   DRAWING       the SVG file
#   SHARED        the SVG files whose shapes and styles it may use
#   PICTURE       the PNG file to make
#   SCRATCH       how the names of files in between begin, in the build folder

# rsvg-convert follows no reference into a folder above the drawing, so what is shared is put into it.
set(shared "")
foreach(file ${SHARED})
  file(READ ${file} text)
  string(APPEND shared "${text}")
endforeach()
file(READ ${DRAWING} text)
string(FIND "${text}" "</svg>" end REVERSE)
string(SUBSTRING "${text}" 0 ${end} text)
file(WRITE ${SCRATCH}.svg "${text}<defs>${shared}</defs></svg>\n")
execute_process(COMMAND ${RSVG_CONVERT} ${SCRATCH}.svg --output ${SCRATCH}.png COMMAND_ERROR_IS_FATAL ANY)

# All build folders share the picture, and a test of another may be reading it: it is replaced in one
# step, from a file on its own disk, and only when it has changed.
file(SHA256 ${SCRATCH}.png new)
if(EXISTS ${PICTURE})
  file(SHA256 ${PICTURE} old)
endif()
if(NOT new STREQUAL old)
  string(MD5 builder ${SCRATCH})
  cmake_path(GET PICTURE PARENT_PATH folder)
  file(MAKE_DIRECTORY ${folder})
  file(COPY_FILE ${SCRATCH}.png ${DRAWING}.${builder}.png)
  file(RENAME ${DRAWING}.${builder}.png ${PICTURE})
endif()
