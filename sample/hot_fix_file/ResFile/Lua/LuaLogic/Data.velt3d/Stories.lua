-- Camera flights by their ids, each seen once by a character. One with a `root` plays when its
-- scene is entered, around that point of the world, and `loads` lists the cells whose surroundings
-- it shows. One with a `boss` is the scene's cutscene. Captions are {seconds, text id}. Each needs its
-- `scene` and `flight`.
return {
    [1] = {
        scene = 1001, flight = "Animations/Flights/Arrival", root = {0, 20, 0}, loads = {{448, 350}, {448, 460}},
        captions = {{0.6, 97011}, {4, 97012}, {7.6, 97013}},
    },
    [2] = {scene = 1004, flight = "Animations/Flights/Warden", boss = 4, captions = {{0.5, 97014}}},
}
