export default `
bastardo, bollera, cabrón, caca, chupada, chupapollas, chupetón, concha de tu madre, coprofagía, coño, culo,
esperma, fiesta de salchichas, follador, follar, gilipichis, gilipollas, hacer una paja, haciendo el amor, hija
de puta, hijaputa, hijo de puta, hijoputa, idiota, imbécil, jilipollas, kapullo, lameculos, maciza, macizorra,
maldito, mamada, marica, mariconazo, maricón, mierda, nazi, pedo, pendejo, pervertido, pezón, pinche, pis,
prostituta, puta, ramera, semen, sexo, sexo oral, soplagaitas, soplapollas, sádico, tetas grandes, travesti, tía
buena, verga, vete a la mierda, vulva`
