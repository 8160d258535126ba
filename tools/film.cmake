# The film of the house advert: the camera closes in on its two drawings, to the jingle and the chant. Without its format
# named, a drawing below a folder with "%20d" is taken for a numbered series.
set(film_drawings ${CMAKE_SOURCE_DIR}/assets/art/cards/house-advert_1.svg ${CMAKE_SOURCE_DIR}/assets/art/cards/house-advert_2.svg)
list(TRANSFORM film_drawings PREPEND "-f;svg_pipe;-i;" OUTPUT_VARIABLE film_inputs)
shipped_step(film
    COMMAND ffmpeg -v error -y ${film_inputs} -i ${SHIPPED}/audioIntro.ogg -stream_loop 3 -i ${SHIPPED}/audioChants.ogg
        -filter_complex_script ${CMAKE_SOURCE_DIR}/assets/art/cards/house-advert.film -map [pictures] -map [sound]
        -t 15 -c:v libx264 -preset veryfast -crf 26 -c:a aac -movflags +faststart ${SHIPPED}/house-advert.mp4
    DEPENDS ${film_drawings} ${CMAKE_SOURCE_DIR}/assets/art/cards/house-advert.film ${CMAKE_BINARY_DIR}/sounds.stamp)
