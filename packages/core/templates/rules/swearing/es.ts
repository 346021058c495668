export default `
asesinato, asno, bastardo, bollera, cabrón, caca, chupada, chupapollas, chupetón, concha, concha de tu madre,
coprofagía, coño, culo, drogas, esperma, fiesta de salchichas, follador, follar, gilipichis, gilipollas, hacer
una paja, haciendo el amor, heroína, hija de puta, hijaputa, hijo de puta, hijoputa, idiota, imbécil, infierno,
jilipollas, kapullo, lameculos, maciza, macizorra, maldito, mamada, marica, mariconazo, maricón, martillo,
mierda, nazi, orina, pedo, pendejo, pervertido, pezón, pinche, pis, prostituta, puta, racista, ramera, semen,
sexo, sexo oral, soplagaitas, soplapollas, sádico, tetas grandes, travesti, trio, tía buena, verga, vete a la
mierda, vulva`
